/*
 * Carries the group to show, 0 if none is running, and an optional callback for when the panel
 * closes.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct QuestsPanelConfig : PanelConfig {
  explicit QuestsPanelConfig(std::uint64_t groupId = 0, std::function<void()> onClose = {})
      : GroupId(groupId), OnClose(std::move(onClose)) {}

  std::uint64_t GroupId;
  std::function<void()> OnClose;
};

}  // namespace Zemlo

/*
 * Tells the multi-offer panel which group to show, and hands the optional close callback on to
 * HomePopupConfig.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "game/shell/contracts/configs/HomePopupConfig.h"

namespace Zemlo {

enum class MultiOffersPanelType { MultiOfferPanel };

struct MultiOfferPanelConfig : HomePopupConfig {
  explicit MultiOfferPanelConfig(std::int64_t groupId, std::function<void()> onClose = {})
      : HomePopupConfig(std::move(onClose)), GroupId(groupId) {}

  std::int64_t GroupId;
};

}  // namespace Zemlo

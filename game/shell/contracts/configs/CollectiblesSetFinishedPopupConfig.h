/*
 * Adds the finished set's id to the home popup arguments. Here the close callback has no default
 * and must be passed.
 */
#pragma once

#include <cstdint>

#include "game/shell/contracts/configs/HomePopupConfig.h"

namespace Zemlo {

struct CollectiblesSetFinishedPopupConfig : HomePopupConfig {
  CollectiblesSetFinishedPopupConfig(std::uint64_t setId, std::function<void()> onClose)
      : HomePopupConfig(std::move(onClose)), SetId(setId) {}

  std::uint64_t SetId;
};

}  // namespace Zemlo

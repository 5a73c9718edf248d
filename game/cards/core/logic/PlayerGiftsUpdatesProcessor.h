#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/updates/UpdatesProcessorBase.h"
#include "game/flow/gifts/GiftsDiff.h"
#include "game/shell/contracts/ShellUpdateEvents.h"

namespace Zemlo {

// Knows which gifts have arrived but are still held back by a view that shows their arrival.
class PlayerGiftsUpdatesProcessor
    : public UpdatesProcessorBase<GiftsDiff, GiftsUpdatedEventData, GiftsUpdateDelay, GiftsUpdateExecute> {
 public:
  explicit PlayerGiftsUpdatesProcessor(const std::shared_ptr<ILogger>& logger)
      : UpdatesProcessorBase(logger->GetWrapper("PLAYER_GIFTS")) {}

  bool IsDelayed(std::int64_t giftId) const {
    return std::ranges::any_of(DelayedUpdates(), [&](const auto& diff) { return diff.AddedGifts.contains(giftId); });
  }
};

}  // namespace Zemlo

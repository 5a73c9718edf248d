#pragma once

#include <cstdint>

#include "game/cards/core/config/StaticCollectibleDecks.h"

namespace Zemlo {

// How many cards of a set a player has.
class CollectibleSetProgress {
 public:
  static constexpr std::int32_t SetSize = StaticCollectibleDeck::MaxCards;

  CollectibleSetProgress() = default;
  // An unknown set or player counts as 0 cards.
  CollectibleSetProgress(std::int64_t playerId, std::uint64_t setId);

  std::int32_t UniqueCollected() const { return _uniqueCollected; }
  float ProgressValue() const { return static_cast<float>(_uniqueCollected) / SetSize; }
  bool IsCompleted() const { return _uniqueCollected == SetSize; }

 private:
  std::int32_t _uniqueCollected = 0;
};

}  // namespace Zemlo

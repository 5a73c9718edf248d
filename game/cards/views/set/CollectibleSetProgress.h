#pragma once

#include <cstdint>

#include "game/cards/core/config/StaticCollectibleDecks.h"

namespace Zemlo {

// How many cards of a set a player has.
class CollectibleSetProgress {
 public:
  CollectibleSetProgress() = default;
  // An unknown set or player counts as 0 cards.
  CollectibleSetProgress(std::int64_t playerId, std::uint64_t setId);

  std::int32_t Size() const { return _size; }  // the number of cards in the set
  std::int32_t UniqueCollected() const { return _uniqueCollected; }
  float ProgressValue() const { return static_cast<float>(_uniqueCollected) / static_cast<float>(_size); }
  bool IsCompleted() const { return _uniqueCollected == _size; }

 private:
  std::int32_t _size = StaticCollectibleDeck::MaxCards;
  std::int32_t _uniqueCollected = 0;
};

}  // namespace Zemlo

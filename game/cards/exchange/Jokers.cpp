/*
 * Finds the jokers that the player can use, sorted by their end, and the reason why none can be
 * used at the moment.
 */
#include "game/cards/exchange/Jokers.h"

#include <algorithm>

#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/locks/CollectibleSetLocks.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"

namespace Zemlo {

std::vector<std::shared_ptr<Parts::Gift>> GetValidJokers() {
  auto jokers = GameServices::Game()->GiftsInventory->GetJokerCardGifts(GameServices::GetCurrentTimestamp());
  std::ranges::stable_sort(jokers, {}, [](const auto& joker) { return joker->EndTimestamp(); });
  return jokers;
}

std::optional<JokerObstacle> FindJokerObstacle() {
  const auto factory = CollectibleSetLockFactory::ForMyPlayer();
  std::optional<JokerObstacle> obstacle;
  for (const std::uint64_t id :
       StaticCollectibleDecks::GetAllActiveCollectibleEventsSets(GameServices::GetCurrentTimestamp())) {
    const CollectibleSetLocks locks = factory.GetCollectibleSetLocks(id);
    // One active set without locks is enough for a joker, so earlier locked sets no longer matter.
    if (locks.IsEmpty()) return std::nullopt;
    const auto* level = locks.Find<RequiredLevelCollectibleSetLock>();
    // Keeps the lowest level: sets that open at 30 and 12 give 12.
    if (level != nullptr && (!obstacle || level->Level < obstacle->Level)) obstacle = {"T_JOKER_LEVEL", level->Level};
  }
  // No level was found, for instance because no set is active.
  return obstacle ? obstacle : JokerObstacle{"I_NO_ACTIVE_CARD_EVENT"};
}

}  // namespace Zemlo

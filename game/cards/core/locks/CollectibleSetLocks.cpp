/*
 * Collects the reasons why a card set is closed, for one player or for none in particular. The
 * set's type decides which checks run: event sets are checked against the clock and campaign sets
 * against the player's active sets, while the level check applies to sets of any type once a
 * player is given. The other-player lock depends on what the earlier checks have added, so that
 * step must stay last.
 */
#include "game/cards/core/locks/CollectibleSetLocks.h"

#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/model/CampaignCollectibleSets.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayersCache.h"

namespace Zemlo {

namespace {

void AddEventLocks(std::uint64_t setId, CollectibleSetLocks& locks) {
  const auto events = CollectiblesDataProvider::CollectibleEvents();
  if (!events) return;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  if (const auto event = events->GetCurrentEventContainingSet(setId, now)) {
    const auto unlockTimestamps = event->SetsUnlockTimestamps();
    const auto unlock = unlockTimestamps.find(setId);
    // A set with no unlock time in the event counts as open, and so does one whose time is exactly
    // now.
    if (unlock != unlockTimestamps.end() && now < unlock->second) {
      locks.Add(std::make_shared<UnlockTimeCollectibleSetLock>(unlock->second));
    }
  } else if (events->IsEventCollectibleSetExpired(setId, now)) {
    locks.Add(std::make_shared<ExpiredEventCollectibleSetLock>());
  }
}

bool IsInactive(std::uint64_t setId, std::int64_t playerId) {
  // Without data for this player the set does not count as inactive.
  const auto sets = GetOrDefault(CollectiblesDataProvider::PlayersCampaignCollectibleSets(), playerId);
  return sets && !sets->IsActive(setId);
}

bool HasLevel(std::int64_t playerId, std::int32_t level) {
  // Without a running game the level counts as too low, even if the required level is 0.
  const Gameplay* game = GameServices::Game();
  return game != nullptr && game->PlayersCache->GetPlayerLevel(playerId) >= level;
}

}  // namespace

CollectibleSetLockFactory CollectibleSetLockFactory::ForMyPlayer() {
  const std::int64_t id = MyPlayerId();
  return CollectibleSetLockFactory(id == 0 ? std::nullopt : std::optional(id));
}

CollectibleSetLocks CollectibleSetLockFactory::GetCollectibleSetLocks(std::uint64_t collectibleSetId) const {
  CollectibleSetLocks locks;
  const auto set = FindCardSet(collectibleSetId);
  // An unknown set gets no locks, so to the caller it looks open.
  if (!set) return locks;
  if (set->Type == DeckType::Event) AddEventLocks(collectibleSetId, locks);
  if (!_playerId) return locks;
  if (set->Type == DeckType::Campaign && IsInactive(collectibleSetId, *_playerId)) {
    locks.Add(std::make_shared<InactiveCollectibleSetLock>());
  }
  if (!HasLevel(*_playerId, set->RequiredLevel)) {
    locks.Add(std::make_shared<RequiredLevelCollectibleSetLock>(set->RequiredLevel));
  }
  if (!locks.IsEmpty() && *_playerId != MyPlayerId()) locks.Add(std::make_shared<OtherPlayerLock>());
  return locks;
}

}  // namespace Zemlo

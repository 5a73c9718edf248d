/*
 * Presents a card set as a whole and forwards clicks on it with the set's key. The shorter Setup
 * overloads work out the progress and end in the one that takes it ready-made. That one stores the
 * set, derives the state from locks and progress, and then fills the parts that the scene has
 * connected. The stored set and state are used later by the click handler, the name refresh and
 * the rewards.
 */
#include "game/cards/views/set/CollectiblesSetBehaviour.h"

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/widgets/ColorBroadcast.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/cards/views/card/CollectibleBadges.h"
#include "game/cards/views/set/CollectibleSetLockViews.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Zemlo {

using CollectiblesSetState = CollectiblesSetBehaviour::State;
ENUM(CollectiblesSetState, Locked, InProgress, Completed);

TYPE(CollectiblesSetBehaviour, Component) {
  Field("_state", &CollectiblesSetBehaviour::_state);
  Field("_isExpired", &CollectiblesSetBehaviour::_isExpired);
  Field("_icon", &CollectiblesSetBehaviour::_icon).Optional();
  Field("_color", &CollectiblesSetBehaviour::_color).Optional();
  Field("_label", &CollectiblesSetBehaviour::_label).Optional();
  Field("_progressBar", &CollectiblesSetBehaviour::_progressBar).Optional();
  Field("_progressValues", &CollectiblesSetBehaviour::_progressValues).Optional();
  Field("_rewards", &CollectiblesSetBehaviour::_rewards).Optional().ListOf<ItemSpawner>();
  Field("_isNew", &CollectiblesSetBehaviour::_isNew).Optional();
  Field("_rewardsIcon", &CollectiblesSetBehaviour::_rewardsIcon).Optional();
  Field("_collectibleSetLock", &CollectiblesSetBehaviour::_collectibleSetLock).Optional();
  Event("_onClicked", &CollectiblesSetBehaviour::_onClicked);
  Handler("OnClicked", &CollectiblesSetBehaviour::OnClicked);
}

void CollectiblesSetBehaviour::Setup(std::uint64_t setId, const CollectibleSetLocks& setLocks) {
  Setup(setId, MyPlayerId(), setLocks);
}

void CollectiblesSetBehaviour::Setup(std::uint64_t setId, std::int64_t playerId, const CollectibleSetLocks& setLocks) {
  Setup(setId, CollectibleSetProgress(playerId, setId), setLocks);
}

void CollectiblesSetBehaviour::Setup(std::uint64_t setId, const CollectibleSetProgress& progress,
                                     const CollectibleSetLocks& setLocks) {
  const auto set = FindCardSet(setId);
  // Leaves before any member changes, so the view keeps showing the previous set, if there was
  // one.
  if (!set) {
    Services::Log()->Warning("Collectibles set data is null, aborting setup");
    return;
  }
  // Must come before SetupName, GetExpiredState and SetupRewards, which read the set from the
  // member.
  _set = set;
  SetupName();
  if (_icon) _icon->LoadAssetAsync(set->IconAssetId);
  if (_color) _color->SetColorFromText(set->Color.Value());
  if (_progressBar) _progressBar->SetValue(progress.ProgressValue());
  SafeSetText(_progressValues, progress.UniqueCollected(), progress.Size());
  // The state is needed by the next line and by SetupRewards, so it has to be set before both.
  _state = GetState(progress, setLocks);
  // Locked sets ignore clicks, except those with an expired event lock, which stay clickable.
  _disableClick = _state == State::Locked && !setLocks.Contains<ExpiredEventCollectibleSetLock>();
  if (_collectibleSetLock) _collectibleSetLock->Setup(setLocks);
  _isExpired = GetExpiredState();
  SetupRewards();
  if (_isNew) _isNew->Setup(setId);
}

CollectiblesSetBehaviour::State CollectiblesSetBehaviour::GetState(const CollectibleSetProgress& progress,
                                                                   const CollectibleSetLocks& setLocks) {
  // Locks outrank progress: a set with 9 of 9 cards and one lock is Locked, not Completed.
  if (!setLocks.IsEmpty()) return State::Locked;
  return progress.IsCompleted() ? State::Completed : State::InProgress;
}

// Expects _set to be stored. Sets of other types, and event sets while there is no event data,
// count as not expired.
bool CollectiblesSetBehaviour::GetExpiredState() const {
  const auto events = CollectiblesDataProvider::CollectibleEvents();
  return _set->Type == DeckType::Event && events &&
         events->IsEventCollectibleSetExpired(_set->Key, GameServices::GetCurrentTimestamp());
}

// Also runs when the language changes, which can happen before the first Setup, hence the check of
// _set.
void CollectiblesSetBehaviour::SetupName() const {
  if (_set && _label) _label->SetText(ClientStringsExt::Translate(_set->Name.Value()));
}

void CollectiblesSetBehaviour::SetupRewards() const {
  // The rewards icon is set further down, so a view without reward slots doesn't update its icon
  // either.
  if (!_rewards) return;
  const auto reward = CollectiblesDataProvider::StaticCollectiblesSetRewards().Get(_set->RewardId);
  // A missing reward gives an empty list, which leaves no slots, and the icon then gets id 0.
  const Configs items = reward && reward->Reward ? reward->Reward->Get() : Configs();
  _rewards->RebuildSlots<ItemSpawner>(items, [&](ItemSpawner& slot, const auto& item) {
    // The mark is written before slot.Setup so that the slot gets the item with it.
    item->IsTaken = _state == State::Completed;
    slot.Setup(item);
  });
  if (_rewardsIcon) _rewardsIcon->Setup(reward ? reward->IconAssetId : 0);
}

void CollectiblesSetBehaviour::OnClicked() {
  if (_set && !_disableClick) _onClicked.Invoke(_set->Key);
}

}  // namespace Zemlo

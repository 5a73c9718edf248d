/*
 * Celebrates finished card sets with a popup, one at a time. A Gifts event rebuilds the queue of
 * completed sets that have not been celebrated, then a sequence waits until no conflicting panel
 * is open and DisplayNext shows the front of the queue. When the popup ends, the set is remembered
 * in the local data and the next one is tried. Since time passes between queueing and showing,
 * DisplayNext checks again whether a set still needs its celebration.
 */
#include "game/cards/core/logic/CollectiblesSetsTrackerService.h"

#include <algorithm>
#include <array>

#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesSetFinishedPopupConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(CollectiblesSetsTrackerService, Component) {}

void CollectiblesSetsTrackerService::OnEnable() {
  if (!Services::Initialized()) return;
  Services::Core()->AddSceneService<CollectiblesSetsTrackerService>(this);
  ListeningWhileEnabled::OnEnable();
}

void CollectiblesSetsTrackerService::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  // Only the instance that is registered removes the service, so a newer one keeps its place.
  if (FindService<CollectiblesSetsTrackerService>() == this) {
    Services::Core()->RemoveService<CollectiblesSetsTrackerService>();
  }
}

void CollectiblesSetsTrackerService::OnEvent(Gifts&) {
  EnqueueFinishedSetsToDisplay();
  TryDisplayNext();
}

void CollectiblesSetsTrackerService::OnEvent(PopupOpenerChangedStateEvent& event) {
  SetSetCompletedDisplayEnabled(!event.IsActive);
}

void CollectiblesSetsTrackerService::OnEvent(GameStateEventData& state) {
  // Sets queued before a new startup are dropped; the next Gifts event fills the queue again.
  if (state.Is<GameStateStartup>()) _setsCompleted.clear();
}

void CollectiblesSetsTrackerService::SetSetCompletedDisplayEnabled(bool isEnabled) {
  // Only the change from off to on starts a display; a repeated true does nothing.
  if (std::exchange(_setCompletedDisplayEnabled, isEnabled) != isEnabled && isEnabled) TryDisplayNext();
}

namespace {

bool WasCelebrated(std::uint64_t setId) {
  return std::ranges::count(GameServices::LocalData()->DisplayedFinishedCollectiblesSets->Get(), setId) > 0;
}

void RememberCelebration(std::uint64_t setId) {
  if (WasCelebrated(setId)) return;
  GameServices::LocalData()->DisplayedFinishedCollectiblesSets->Modify([&](auto& sets) { sets.push_back(setId); });
}

bool IsToBeCelebrated(std::uint64_t setId) {
  return !WasCelebrated(setId) &&
         PlayerInventoryExtensions::IsCollectibleGroupCompleted(*GameServices::Game()->PlayerInventory, setId);
}

}  // namespace

void CollectiblesSetsTrackerService::EnqueueFinishedSetsToDisplay() {
  // The queue is rebuilt from the gifts, so sets that no longer qualify disappear from it.
  _setsCompleted.clear();
  for (const auto& gift : GameServices::Game()->GiftsInventory->GetGifts(GiftGroup::CardDeck)) {
    const auto set = FindCardSet(GiftsExtensions::CollectibleSetId(gift.get()));
    // Several gifts can belong to one set, which must be queued only once.
    if (set && IsToBeCelebrated(set->Key) && std::ranges::count(_setsCompleted, set) == 0) {
      _setsCompleted.push_back(set);
    }
  }
}

void CollectiblesSetsTrackerService::TryDisplayNext() {
  // One waiting sequence is enough: it reads the queue only after its wait, so it also finds sets
  // that were added meanwhile.
  if (!_setsCompleted.empty() && !_displaying.IsRunning()) _displaying = StartSequence(DisplayNextWhenPossible());
}

Sequence CollectiblesSetsTrackerService::DisplayNextWhenPossible() {
  co_await WaitForFrames(2);  // the answer that brought the last card may open a panel that shows it
  // An emptied queue ends the wait too, as there is nothing left to wait for; DisplayNext then
  // returns false.
  co_await Until([this] { return _setsCompleted.empty() || !IsDisallowedPanelOpened(); });
  DisplayNext({});
}

bool CollectiblesSetsTrackerService::IsDisallowedPanelOpened() {
  // The celebration popup is itself in the list, so a further set waits until the current popup
  // has gone.
  static const std::array<Halvik::PanelType, 5> Panels = {CollectiblesPanelType::CollectiblesSetFinishedPopup,
                                                          CollectiblesPanelType::CollectiblesClaim, "ChestOpeningPanel",
                                                          PanelType::Main, PanelType::Loading};
  return std::ranges::any_of(Panels, [](const auto& type) { return PanelsManager::IsPanelShowed(type); });
}

// Returns true only if a popup was opened and is still pending. If there is nothing to show or a
// celebration is already pending, it returns false without passing onClose on.
bool CollectiblesSetsTrackerService::DisplayNext(std::function<void()> onClose) {
  while (!_setsCompleted.empty() && !IsToBeCelebrated(_setsCompleted.front()->Key)) _setsCompleted.pop_front();
  if (_setsCompleted.empty() || _celebration.IsPending()) return false;
  const std::uint64_t setId = _setsCompleted.front()->Key;
  _celebration =
      PanelsManager::Open(CollectiblesPanelType::CollectiblesSetFinishedPopup,
                          std::make_shared<CollectiblesSetFinishedPopupConfig>(setId, std::move(onClose)), 0);
  // If the popup has ended at once, the set stays at the front of the queue for a later attempt.
  if (!_celebration.IsPending()) return false;
  _setsCompleted.pop_front();
  _celebration.Then(this, [this, setId](PanelEnd end) {
    // A set whose popup was not shown is not remembered, so the next Gifts event can queue it
    // again.
    if (end != PanelEnd::NotShown) RememberCelebration(setId);
    TryDisplayNext();
  });
  return true;
}

}  // namespace Zemlo

/*
 * Shows the player's stages on the home screen and decides where the banner stands. The spawner
 * listens to the controller's OnDataUpdated while it is enabled; each refresh hides the banner or
 * places it, activates it and has the view fill itself, which in turn sets up one slot for each
 * stage. The widgets take their data from MiniGamesController, so a refresh can be repeated at any
 * time. When enabled, the spawner also offers rewards that are still waiting in the gifts
 * inventory.
 */
#include "minigames/arithmetic_run/stages/MiniGamesBanner.h"

#include <algorithm>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/shell/panels/PanelsManager.h"
#include "minigames/arithmetic_run/host/ArithmeticRunPanels.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/view/widgets/GameViews.h"

namespace Zemlo::ArithmeticRun {

TYPE(MiniGameBannerSlot, Component) {
  Field("_state", &MiniGameBannerSlot::_state);
  Field("_rewards", &MiniGameBannerSlot::_rewards).ListOf<GenericItemSlot>();
}
TYPE(MiniGamesBannerView, Component) {
  Field("_areAllFinished", &MiniGamesBannerView::_areAllFinished);
  Field("_canPlay", &MiniGamesBannerView::_canPlay);
  Field("_spendEnergy", &MiniGamesBannerView::_spendEnergy);
  Field("_progressBar", &MiniGamesBannerView::_progressBar);
  Field("_resetTimer", &MiniGamesBannerView::_resetTimer);
  Field("_stages", &MiniGamesBannerView::_stages).ListOf<MiniGameBannerSlot>();
  // Makes the private method Play available under this name.
  Handler("Play", &MiniGamesBannerView::Play);
}
TYPE(MiniGamesBannerSpawner, Component) {
  Field("_banner", &MiniGamesBannerSpawner::_banner);
  Field("_defaultActiveParent", &MiniGamesBannerSpawner::_defaultActiveParent);
  Field("_otherBannersParents", &MiniGamesBannerSpawner::_otherBannersParents);
  Field("_finishedParent", &MiniGamesBannerSpawner::_finishedParent);
  Field("_forcedIndex", &MiniGamesBannerSpawner::_forcedIndex);
  Handler("Refresh", &MiniGamesBannerSpawner::Refresh);
}

void MiniGameBannerSlot::Setup(std::int32_t stageIndex) {
  const auto* controller = PartsContainer::Get<MiniGamesController>();
  // Without a controller the slot keeps what it showed before.
  if (controller == nullptr) return;
  _state = controller->GetGameState(stageIndex);
  const ItemConfigs rewards = controller->GetRewards(stageIndex);
  _rewards->RebuildSlots<GenericItemSlot>(rewards, [&](GenericItemSlot& slot, const auto& item) { slot.Setup(item); });
}

void MiniGamesBannerView::Setup() {
  const auto* controller = PartsContainer::Get<MiniGamesController>();
  if (controller == nullptr) return;
  const std::int32_t stages = controller->AllStages();
  const bool areAllFinished = controller->AllGamesFinished();
  _areAllFinished = areAllFinished;
  _canPlay = controller->CanPlayAnyGame();
  // The current time is passed as a function so that it can be read again while the timer runs;
  // the end is fixed until the next Setup.
  _resetTimer->SetTimer([] { return PartsContainer::GetCurrentTimestamp(); }, controller->GetEndTimestamp());
  _stages->RebuildSlots<MiniGameBannerSlot>(stages, [](MiniGameBannerSlot& slot, int index) { slot.Setup(index); });
  // There is something to spend energy on only while a stage is locked: with 2 of 5 stages
  // unlocked the hint is shown, with 5 of 5 it is hidden.
  const bool needsEnergy = !areAllFinished && controller->UnlockedStages() < stages;
  if (needsEnergy) _spendEnergy->SetText(controller->NextRequiredEnergySpend());
  _spendEnergy->Host().SetActive(needsEnergy);
  const auto completed = static_cast<float>(controller->StagesCompleted());
  // With 2 of 5 stages completed this gives 0.4. The casts prevent an integer division, which
  // would give 0 here, and the check avoids dividing by zero if there are no stages.
  _progressBar->SetValue(stages > 0 ? completed / static_cast<float>(stages) : 0);
}

void MiniGamesBannerView::Play() {
  if (auto* controller = PartsContainer::Get<MiniGamesController>()) controller->Play();
}

// --- MiniGamesBannerSpawner

void MiniGamesBannerSpawner::OnEnable() {
  // Must be set before the call of Refresh below, which does nothing otherwise.
  _isInitialized = true;
  if (auto* controller = PartsContainer::Get<MiniGamesController>()) {
    controller->OnDataUpdated.Subscribe(this, &MiniGamesBannerSpawner::Refresh);
  }
  Refresh();
  StartSequence(OfferLeftRewards());
}

// No other screen has the reward of a stage whose result the player has missed, for instance because the game ended.
Sequence MiniGamesBannerSpawner::OfferLeftRewards() {
  co_await NextFrame();
  // The inventory decides, so the offer comes back each time the spawner is enabled until the
  // gifts are collected.
  if (GameServices::Game()->GiftsInventory->GetGifts(GiftGroup::ArithmeticRun).empty()) co_return;
  auto config = std::make_shared<ArithmeticRunLevelResultPanelConfig>();
  // The panel fetches the gifts itself from the same gift group, so the result is all that is
  // filled in here.
  config->LevelResult.Result = LevelResult::Victory;
  PanelsManager::EnqueuePopup(ArithmeticRunPanelType::MiniGameRunLevelResult, std::move(config));
}

void MiniGamesBannerSpawner::OnDisable() {
  if (auto* controller = PartsContainer::Get<MiniGamesController>()) {
    // The counterpart of the subscription in OnEnable. Without it the controller would go on
    // calling a disabled spawner, and enabling it again would subscribe a second time.
    controller->OnDataUpdated.Unsubscribe(this, &MiniGamesBannerSpawner::Refresh);
  }
}

void MiniGamesBannerSpawner::Refresh() {
  // Refresh is public and also bound as a handler, so it may be called before OnEnable.
  if (!_isInitialized) return;
  const auto* controller = PartsContainer::Get<MiniGamesController>();
  if (controller == nullptr || !controller->MiniGamesEnabled()) {
    // Both parents are hidden along with the banner, so that no empty container stays on the
    // screen.
    _defaultActiveParent->SetActive(false);
    _finishedParent->SetActive(false);
    _banner->Host().SetActive(false);
    return;
  }
  Place(*controller);
  _banner->Host().SetActive(true);
  _banner->Setup();
}

void MiniGamesBannerSpawner::Place(const MiniGamesController& controller) {
  // The first case that applies wins: all stages finished, then a place among other banners, then
  // the default parent. The sorting order serves only as a switch here; the position itself comes
  // from _forcedIndex. TryPlaceAmongOthers moves the banner as part of the condition, and if it
  // finds no place the default parent is used.
  if (controller.AllGamesFinished()) {
    PutUnder(*_finishedParent);
    _defaultActiveParent->SetActive(false);
  } else if (controller.HomeBannerSortingOrder() != 0 && TryPlaceAmongOthers()) {
    _defaultActiveParent->SetActive(false);
    _finishedParent->SetActive(false);
  } else {
    PutUnder(*_defaultActiveParent);
    _finishedParent->SetActive(false);
  }
}

bool MiniGamesBannerSpawner::TryPlaceAmongOthers() {
  SceneObject& banner = _banner->Host();
  // The banner may already stand in one of these parents from an earlier refresh. It must not
  // count as another banner, or it would keep an otherwise empty parent in use.
  const auto isOther = [&](const auto& child) { return &*child != &banner && child->IsActive(); };
  const auto parent = std::ranges::find_if(_otherBannersParents, [&](const Ref<SceneObject>& candidate) {
    return candidate && candidate->IsActive() && std::ranges::any_of(candidate->Children(), isOther);
  });
  // Returns before the banner is touched, so the caller can still place it elsewhere.
  if (parent == _otherBannersParents.end()) return false;
  banner.SetParent(parent->Get());
  int place = 0;
  int active = 0;
  // Counts children up to and including the active one numbered _forcedIndex; inactive ones take
  // up an index but do not count as shown. With _forcedIndex 2 and the children active, inactive,
  // active, active and then the banner, the loop stops at place 3, so the banner comes after two
  // visible banners.
  for (const auto& child : (*parent)->Children()) {
    if (active >= _forcedIndex) break;
    ++place;
    if (child->IsActive()) ++active;
  }
  banner.SetSiblingIndex(place);
  return true;
}

void MiniGamesBannerSpawner::PutUnder(SceneObject& parent) {
  // The parent may have been hidden by an earlier refresh, and the banner would stay invisible
  // inside it.
  parent.SetActive(true);
  _banner->Host().SetParent(&parent);
}

}  // namespace Zemlo::ArithmeticRun

/*
 * Lets the player attack one slot of a restaurant and reports the outcome through the config.
 * Setup shows the victim and watches the offer's expiry; Reveal stops the watch and sends the
 * choice; OnAnswer shows the result and unlocks closing, while a failed request starts the watch
 * again or ends the offer. Closing leads to Finish, where _attacked decides between SuccessAction
 * and FailedAction.
 */
#include "parts/dormant/homeroll/panels/SabotagePanel.h"

#include "engine/base/Type.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/base/WhileAlive.h"
#include "parts/core/controller/GameBridges.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/homeroll/HomeRollController.h"
#include "parts/dormant/homeroll/RaiseEvent.h"

namespace Parts {

TYPE(SabotagePanel, GamePanel<PartsPanelSettings>) {
  Field("_isLoadedElements", &SabotagePanel::_isLoadedElements);
  Field("_slots", &SabotagePanel::_slots);
  Field("_playerId", &SabotagePanel::_playerId).Optional();
  Field("_shieldsLeft", &SabotagePanel::_shieldsLeft).Optional();
  Field("_softCurrencyGained", &SabotagePanel::_softCurrencyGained).Optional();
  Field("_animatedSoftCurrencyGained", &SabotagePanel::_animatedSoftCurrencyGained).Optional();
  Field("_animateSoftCurrencyGainedInstant", &SabotagePanel::_animateSoftCurrencyGainedInstant);
  Field("_userAvatars", &SabotagePanel::_userAvatars);
  Field("_resultShown", &SabotagePanel::_resultShown);
  Field("_isSuccess", &SabotagePanel::_isSuccess);
  Field("_successSound", &SabotagePanel::_successSound).Optional();
  Field("_failSound", &SabotagePanel::_failSound).Optional();
  Field("_delayClosePanelSeconds", &SabotagePanel::_delayClosePanelSeconds);
  Event("_onClickCloseEvent", &SabotagePanel::_onClickCloseEvent);
  Handler("Reveal", &SabotagePanel::Reveal);
  Handler("OnClickClose", &SabotagePanel::OnClickClose);
  Handler("AnimateSoftCurrencyGained", &SabotagePanel::AnimateSoftCurrencyGained);
}

// --- Showing and closing

void SabotagePanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  // Settles a former showing first, because Finish still reads _attacked, _attackPosition and
  // _sabotageResult, which are reset below.
  Finish();
  _clickedClose = _attacked = _selectedTarget = false;
  _attackPosition.reset();
  _sabotageResult = nullptr;
  _config = std::dynamic_pointer_cast<const Config>(config);
  const auto* controller = PartsContainer::Get<HomeRollController>();
  if (!_config || controller == nullptr || !controller->CanDoSabotageAction()) {
    ForceClose();
    Finish();
    return;
  }
  _resultShown = false;
  ShowVictim(*controller->GetSabotageData());
  WatchExpiry(*controller);
  _isLoadedElements.Load();
}

void SabotagePanel::ShowVictim(const SabotageData& sabotage) {
  if (_playerId) _playerId->SetText(sabotage.PlayerId);
  if (_animatedSoftCurrencyGained) _animatedSoftCurrencyGained->ForceSetValue(0);
  for (const auto& avatar : _userAvatars) {
    if (avatar) avatar->Setup(UserAvatarConfig(sabotage.PlayerId, /*showLevel=*/true, /*showOnline=*/false));
  }
}

void SabotagePanel::OnDisable() {
  StopWatchingExpiry();
  Finish();
}

void SabotagePanel::Finish() {
  // Takes the config away before calling out, so that a second call, such as the one from
  // OnDisable, finds null.
  const auto config = std::exchange(_config, nullptr);
  if (!config) return;
  if (_attacked) {
    // A blocked attack ends up here too; Block in the result tells it from a successful one.
    if (config->SuccessAction) config->SuccessAction(_attackPosition, _sabotageResult);
  } else if (config->FailedAction) {
    config->FailedAction();
  }
}

void SabotagePanel::OnClickClose() {
  // _attacked is tested first, so a click before the result isn't remembered in _clickedClose.
  if (!_attacked || std::exchange(_clickedClose, true)) return;
  _onClickCloseEvent.Invoke();
  StartSequence(CloseLater());
}

Sequence SabotagePanel::CloseLater() {
  co_await Seconds(_delayClosePanelSeconds);
  ForceClose();
  Finish();
}

// --- The end of the offer

void SabotagePanel::WatchExpiry(const HomeRollController& controller) {
  StopWatchingExpiry();
  ICoroutineRunner* runner = Services::Core()->CoroutineRunner();
  if (runner == nullptr) return;
  // The clock may still be asked after the controller is gone, and then reads 0.
  const auto clock = [watched = Ref(&controller)] { return watched ? watched->GetCurrentTimestamp() : 0; };
  _expiring = runner->ScheduleWithTimestamp(WhileAlive(this, [this] { OnExpired(); }),
                                            controller.GetSabotageExpireTimestamp(), clock);
}

void SabotagePanel::StopWatchingExpiry() {
  Sequences::Stop(_expiring);
}

void SabotagePanel::OnExpired() {
  RaiseEvent<AlertEventData>(Localize("I_SABOTAGE_EXPIRED"));
  ForceClose();
  Finish();
}

// --- The sabotage

void SabotagePanel::Reveal(int index) {
  auto* controller = PartsContainer::Get<HomeRollController>();
  if (_selectedTarget || !_config || controller == nullptr) return;
  if (!controller->CanDoSabotageAction()) {
    OnExpired();
    return;
  }
  _selectedTarget = true;
  // The offer may run out while the answer is on its way, and the panel has to stay open for the
  // result.
  StopWatchingExpiry();
  // Slots count from 0 here but from 1 in the controller, so index 2 is sent as 3.
  const auto answer = controller->ExecuteSabotage(index + 1);
  answer.Then(this, [this, index](std::shared_ptr<SabotageResult> result) { OnAnswer(index, std::move(result)); });
  answer.Catch(this, [this] { OnNoAnswer(); });
}

// The player may choose again.
void SabotagePanel::OnNoAnswer() {
  _selectedTarget = false;
  const auto* controller = PartsContainer::Get<HomeRollController>();
  if (!_config || controller == nullptr) return;
  // The offer may have run out while nothing watched it, so this is checked again before a new
  // watch.
  if (controller->CanDoSabotageAction()) {
    WatchExpiry(*controller);
  } else {
    OnExpired();
  }
}

void SabotagePanel::OnAnswer(int index, std::shared_ptr<const SabotageResult> result) {
  if (!result) {
    OnNoAnswer();
    return;
  }
  if (!_config) return;  // the panel has closed
  // ShowSlots and AnimateSoftCurrencyGained read the result from this member, so it is set before
  // they are called.
  _sabotageResult = result;
  if (_shieldsLeft) _shieldsLeft->SetText(result->ShieldsLeft);
  if (_softCurrencyGained) _softCurrencyGained->SetText(result->SoftCurrencyStolen);
  _resultShown = true;
  _isSuccess = !result->Block;
  if (const auto& sound = result->Block ? _failSound : _successSound) sound->Play();
  ShowSlots(index);
  if (_animateSoftCurrencyGainedInstant) AnimateSoftCurrencyGained();
  // From here on OnClickClose works and Finish calls SuccessAction.
  _attacked = true;
}

void SabotagePanel::ShowSlots(int chosen) {
  // The shields behind the two other slots, the last one first.
  std::vector<bool> shields{false, false};
  if (_sabotageResult->ShieldsLeft == 2) shields = {true, true};
  if (_sabotageResult->ShieldsLeft == 1) {
    // Only the number of shields is used, so the place of a single one is drawn at random. With
    // slot 1 of three chosen and a draw of 0.7, shields is {true, false}: slot 0 takes the last
    // entry and shows none, then slot 2 shows the shield.
    shields[Random::Shared().Float() > 0.5f ? 0 : 1] = true;
  }
  for (int index = 0; index < static_cast<int>(_slots.size()); ++index) {
    SabotageSlot& slot = *_slots[static_cast<std::size_t>(index)];
    if (index == chosen) {
      slot.ShowSelected(!_sabotageResult->Block);
      // Finish hands this position to SuccessAction.
      _attackPosition = slot.Host().Rect().WorldPosition();
    } else {
      // With more than two other slots the list runs empty, and the rest show no shield.
      slot.Reveal(!shields.empty() && shields.back());
      if (!shields.empty()) shields.pop_back();
    }
    // Raised after the slot has been shown, so that listeners get its new state; the number counts
    // from 1.
    RaiseEvent<SabotageSlotStateChangeEvent>(index + 1, slot.GetState());
  }
}

void SabotagePanel::AnimateSoftCurrencyGained() {
  // This is also a handler and may be called before an answer has come; it then does nothing.
  if (_animatedSoftCurrencyGained && _sabotageResult) {
    _animatedSoftCurrencyGained->SetValue(_sabotageResult->SoftCurrencyStolen);
  }
}

}  // namespace Parts

/*
 * Shows one wheel and plays its spins. Outside a spin, RefreshData reads the wheel from the
 * controller and rebuilds the slots; during a spin it does nothing, so the slots stay as they are
 * until the end. A spin runs from OnRollStarted over OnRollResult, which queues the rewards, to
 * OnRollAnimationFinished, which presents one reward per call and either starts the next or
 * reports to the controller that the presentation is over. The controller's closing event then
 * ends the rolling state and refreshes the data.
 */
#include "game/shop/wheel/screen/WheelScreen.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/math/Random.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/shop/wheel/logic/WheelController.h"
#include "game/shop/wheel/screen/PlayerWheelPiece.h"
#include "game/shop/wheel/screen/ResizeWheelSlots.h"
#include "game/shop/wheel/screen/WheelGraphicsLoader.h"
#include "game/shop/wheel/screen/WheelRewardSlot.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

TYPE(PlayerWheelPiece, PieceBase) {}

TYPE(ResizeWheelSlots, Component) {
  Field("_scales", &ResizeWheelSlots::_scales);
}

void ResizeWheelSlots::Setup() {
  const auto& children = Host().Children();
  if (children.empty() || _scales.empty()) return;
  // With the scales 1, 0.9 and 0.8, two children get 0.9 and eight get 0.8. The check above keeps
  // the index from dropping below 0.
  const float scale = _scales[std::min(children.size(), _scales.size()) - 1];
  for (const auto& child : children) child->Rect().SetScale(scale);
}

TYPE(WheelScreen, Component) {
  Field("_playerWheel", &WheelScreen::_playerWheel);
  Field("_timer", &WheelScreen::_timer);
  Field("_isActive", &WheelScreen::_isActive);
  Field("_rewards", &WheelScreen::_rewards).ListOf<WheelRewardSlot>();
  Field("_resizeWheel", &WheelScreen::_resizeWheel);
  Field("_rewardRotator", &WheelScreen::_rewardRotator);
  Field("_normalWin", &WheelScreen::_normalWin);
  Field("_fastNormalWin", &WheelScreen::_fastNormalWin);
  Field("_jackpotWin", &WheelScreen::_jackpotWin);
  Field("_isRolling", &WheelScreen::_isRolling);
  Field("_centerPoint", &WheelScreen::_centerPoint);
  Field("_animator", &WheelScreen::_animator);
  Field("_endingCount", &WheelScreen::_endingCount);
  Field("_rollDurationMinMS", &WheelScreen::_rollDurationMinMS);
  Field("_rollDurationMaxMS", &WheelScreen::_rollDurationMaxMS);
  Field("_remainingRolls", &WheelScreen::_remainingRolls);
  Field("_fakeRotationDurationMS", &WheelScreen::_fakeRotationDurationMS);
  Field("_fakeFastRotationDelayMS", &WheelScreen::_fakeFastRotationDelayMS);
  Field("_fakeFastRotationDurationMS", &WheelScreen::_fakeFastRotationDurationMS);
  Field("_finalRewardGraphics", &WheelScreen::_finalRewardGraphics);
  Field("_qualityToColor", &WheelScreen::_qualityToColor);
  Field("_delayRewardsPopupRollMS", &WheelScreen::_delayRewardsPopupRollMS);
  Field("_delayFastNormalRewardMS", &WheelScreen::_delayFastNormalRewardMS);
  Field("_delayFastJackpotMS", &WheelScreen::_delayFastJackpotMS);
  Field("_onlyForKeys", &WheelScreen::_onlyForKeys);
  Field("_title", &WheelScreen::_title).Optional();
  Field("_showOnlyX1Button", &WheelScreen::_showOnlyX1Button);
  Field("_graphicsLoader", &WheelScreen::_graphicsLoader);
  Field("_hasMilestones", &WheelScreen::_hasMilestones);
  Handler("OnRollAnimationFinished", &WheelScreen::OnRollAnimationFinished);
}

namespace {

WheelController* Controller() {
  return PartsContainer::Get<WheelController>();
}

double SecondsIn(std::int32_t milliseconds) {
  return milliseconds / 1000.0;
}

}  // namespace

void WheelScreen::OnEnable() {
  if (WheelController* controller = Controller()) {
    controller->OnRollStarted.Subscribe(this, &WheelScreen::OnRollStarted);
    controller->OnRollResult.Subscribe(this, &WheelScreen::OnRollResult);
    controller->OnRollAnimationFinished.Subscribe(this, &WheelScreen::OnRollFinished);
    controller->OnRollFailed.Subscribe(this, &WheelScreen::OnRollFailed);
  }
  // Has to come before RefreshData, which returns at once while a roll is marked as running.
  _isRolling = false;
  _rewardIndexesToShow.clear();
  RefreshData(true);
  _playerWheel->Refresh();
}

void WheelScreen::OnDisable() {
  if (WheelController* controller = Controller()) {
    controller->OnRollStarted.Unsubscribe(this, &WheelScreen::OnRollStarted);
    controller->OnRollResult.Unsubscribe(this, &WheelScreen::OnRollResult);
    controller->OnRollAnimationFinished.Unsubscribe(this, &WheelScreen::OnRollFinished);
    controller->OnRollFailed.Unsubscribe(this, &WheelScreen::OnRollFailed);
    // The rest of the presentation will not be played, so the controller is told not to wait for
    // its end.
    if (_isRolling) controller->AbandonRollAnimation();
  }
  // Makes the next SetWheel count as a change and draw the wheel in full. Until then, RefreshData
  // falls back to the controller's next wheel.
  _wheelId = 0;
}

// The wheel.

void WheelScreen::SetWheel(std::int64_t id) {
  const bool isShown = _playerWheel->Value() && _playerWheel->Value()->IsValid();  // it may have come too late
  if (id == 0) return;
  // A wheel that is already shown gets the light refresh. A full one is also needed for the same
  // id if no valid wheel was there before, since its art and title are still missing.
  const bool isOther = std::exchange(_wheelId, id) != id || !isShown;
  if (Host().IsActiveInHierarchy()) RefreshData(isOther);  // each day renews the spins of the same wheel
}

// The light refresh renews slots, spins, milestones and timer. The full one also loads the art and
// turns the rotator back to 0, so after a spin the light one is used and the rotator stays at the
// prize.
void WheelScreen::RefreshData(bool fullRefresh) {
  const WheelController* controller = Controller();
  if (_isRolling || controller == nullptr) return;
  const WheelData wheel = _wheelId != 0 ? controller->GetWheel(_wheelId) : controller->GetNextWheel();
  _playerWheel->SetValue(wheel);
  ShowSlots(wheel);
  UpdateRemainingRolls();
  _hasMilestones = controller->GetMilestone(wheel) != nullptr;
  // A new season may offer the same wheel again.
  _timer->SetTimer(WheelController::Now, wheel.EndTimestamp(), WhileAlive(this, [this] { RefreshData(false); }));
  _isActive = WheelController::Now() < wheel.EndTimestamp();
  if (fullRefresh) ShowWheel(wheel);
}

// The layout places the slots counter-clockwise.
void WheelScreen::ShowSlots(const WheelData& wheel) {
  auto slots = wheel.GetRewards();
  std::ranges::reverse(slots);
  _rewards->RebuildSlots<WheelRewardSlot>(
      slots, [&](WheelRewardSlot& slot, const auto& data) { slot.Setup(data, _centerPoint, ColorOf(data.Quality)); });
  ShowWin(nullptr);
}

void WheelScreen::ShowWheel(const WheelData& wheel) {
  // RefreshData, the one caller, has already checked that there is a controller.
  const WheelController& controller = *Controller();
  _graphicsLoader->RefreshData(wheel);
  _resizeWheel->Setup();
  _onlyForKeys = controller.OpenForKeysOnly(wheel);
  if (_title) {
    _title->ShowTag(wheel.StaticChest ? wheel.StaticChest->ChestNameTag() : "");
  }
  _rewardRotator->Rect().SetRotation(0);
  _showOnlyX1Button = wheel.StaticChest && wheel.StaticChest->IsOneTimeReward();
}

// Reads like a mechanical counter: 007.
void WheelScreen::UpdateRemainingRolls() {
  const auto& wheel = _playerWheel->Value();
  const std::string spins = std::to_string(wheel && wheel->PlayerWheel ? wheel->PlayerWheel->Remaining.Value() : 0);
  // For 7 spins two zeros are added, for 1234 none. Without the minimum, the unsigned subtraction
  // would wrap around for four digits or more.
  _remainingRolls->SetText(std::string(3 - std::min<std::size_t>(spins.size(), 3), '0') + spins);
}

Color WheelScreen::ColorOf(std::int32_t quality) const {
  return quality >= 0 && quality < std::ssize(_qualityToColor) ? _qualityToColor[static_cast<std::size_t>(quality)]
                                                               : Colors::White;
}

// A spin.

void WheelScreen::OnRollStarted() {
  _isRolling = true;
  ShowWin(nullptr);
  _animator->SetTrigger("StartRoll");
}

void WheelScreen::OnRollResult(WheelResult& result) {
  // RotateToReward divides by this number, so it must be set before the call below.
  _slotsCount = result.SlotsCount;
  _rewardsCount = result.Rewards.size();
  _rewardIndexesToShow.assign(result.Rewards.begin(), result.Rewards.end());
  // RefreshData is blocked during the spin, so the counter is renewed here on its own.
  UpdateRemainingRolls();
  if (!result.Rewards.empty()) RotateToReward(result.Rewards.front().Index, _fakeRotationDurationMS, 0);
  _animator->SetInt("Ending", Random::Shared().Integer(0, _endingCount));
  StartSequence(ShowEndingLater());
}

Sequence WheelScreen::ShowEndingLater() {
  co_await Seconds(SecondsIn(Random::Shared().Integer(_rollDurationMinMS, _rollDurationMaxMS + 1)));
  _animator->SetTrigger("ShowEnding");
}

void WheelScreen::RotateToReward(std::int32_t index, std::int32_t durationMS, std::int32_t delayMS) {
  // With 8 slots, index 2 gives -45 * 6 = -270 degrees, the same position as 90. Index 0 gives
  // -360, which is the same as no rotation.
  const float degrees = -360.0f / static_cast<float>(_slotsCount) * static_cast<float>(_slotsCount - index);
  Tween::ShortestRotation(*_rewardRotator, degrees, static_cast<float>(SecondsIn(durationMS)))
      .SetDelay(static_cast<float>(SecondsIn(delayMS)));
}

void WheelScreen::OnRollAnimationFinished() {
  // A late call after a failed or finished spin must not present anything.
  if (!_isRolling) return;
  if (_rewardIndexesToShow.empty()) {  // the spin has won nothing
    StartSequence(FinishPresentation());
    return;
  }
  // A copy, because pop_front destroys the element while its values are still needed below.
  const WheelResultReward reward = _rewardIndexesToShow.front();
  _rewardIndexesToShow.pop_front();
  for (const Ref<Graphic>& graphic : _finalRewardGraphics) {
    if (graphic) graphic->SetTint(ColorOf(reward.SlotQuality));
  }
  // A jackpot has its own effects even among several rewards. Other prizes get the fast effects if
  // the result holds more than one reward.
  ShowWin(reward.IsJackpot ? &_jackpotWin : _rewardsCount > 1 ? &_fastNormalWin : &_normalWin);
  _rewards->ExecuteOnEach<WheelRewardSlot>([&](WheelRewardSlot& slot) {
    // Later rewards of the same result may hit this slot again, and the data is not refreshed
    // before the end, so the slot has to change now.
    if (slot.Index() == reward.Index) slot.ForceCollectReplacementReward();
  });
  // The current reward has already left the queue, so an empty queue means that it was the last
  // one.
  StartSequence(_rewardIndexesToShow.empty() ? FinishPresentation() : ShowNextReward(reward.IsJackpot));
}

Sequence WheelScreen::ShowNextReward(bool wasJackpot) {
  co_await Seconds(SecondsIn(wasJackpot ? _delayFastJackpotMS : _delayFastNormalRewardMS));
  // The queue may have been cleared during the wait, and front must not be called on an empty one.
  if (_rewardIndexesToShow.empty()) co_return;
  RotateToReward(_rewardIndexesToShow.front().Index, _fakeFastRotationDurationMS, _fakeFastRotationDelayMS);
  // Goes straight to the ending, without another random rolling time. When that ending is over,
  // OnRollAnimationFinished takes the next reward from the queue.
  _animator->SetTrigger("SkipRolling");
  _animator->SetTrigger("ShowEnding");
}

Sequence WheelScreen::FinishPresentation() {
  co_await Seconds(SecondsIn(_delayRewardsPopupRollMS));
  // Looked up after the wait, since the controller may have gone by then. The screen still counts
  // as rolling until OnRollFinished.
  if (WheelController* controller = Controller()) controller->RollAnimationFinished();
}

// Hides all others. An object that is shown again plays its effects again.
void WheelScreen::ShowWin(const std::vector<Ref<SceneObject>>* win) {
  for (const auto* hidden : {&_normalWin, &_fastNormalWin, &_jackpotWin}) {
    for (const Ref<SceneObject>& object : *hidden) ChangeActive(object, false);
  }
  if (win == nullptr) return;
  for (const Ref<SceneObject>& object : *win) ChangeActive(object, true);
}

void WheelScreen::OnRollFinished(WheelAnimationFinishedEventArgs&) {
  // Must be cleared first, or RefreshData would return without doing anything.
  _isRolling = false;
  RefreshData(false);
}

void WheelScreen::OnRollFailed() {
  if (!_isRolling) return;
  _isRolling = false;
  _rewardIndexesToShow.clear();
  // Stops a waiting ShowEndingLater or ShowNextReward, which would otherwise set triggers on the
  // animator after it has been reset below.
  Sequences::StopAll(*this);
  _animator->Rebind();
  RefreshData(false);
}

}  // namespace Zemlo

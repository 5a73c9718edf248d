/*
 * Turns the points of the running event into a position on a looping bar, and the bar's movement
 * back into the numbers and rewards on screen. Setup loads the data and decides whether the bar is
 * active; SetupView then jumps to the current points. A roll result moves the bar gradually, and
 * the bar's own events drive the rest: progress rewrites the count, an edge plays the animation
 * and swaps the reward, and completion sets the view anew from the data. The _initialized flag
 * guards these paths, because the event pointers may be null or outdated without it.
 */
#include "game/events/hitthree/widgets/HitThreeEventProgressBar.h"

#include <cmath>

#include "engine/ui/graphic/Label.h"
#include "framework/core/util/StringUtils.h"
#include "framework/ui/base/TextSetter.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/events/hitthree/widgets/HitThreeWidgets.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/animation/TweenComposite.h"

namespace Zemlo {

TYPE(HitThreeEventProgressBar, Component) {
  Field("_isActiveSwitch", &HitThreeEventProgressBar::_isActiveSwitch);
  Field("_progressBar", &HitThreeEventProgressBar::_progressBar);
  Field("_progressBarColor", &HitThreeEventProgressBar::_progressBarColor);
  Field("_points", &HitThreeEventProgressBar::_points).Optional();
  Field("_thresholdPoints", &HitThreeEventProgressBar::_thresholdPoints).Optional();
  Field("_rewardsPresenter", &HitThreeEventProgressBar::_rewardsPresenter);
  Field("_hitThreeEventPanelButton", &HitThreeEventProgressBar::_hitThreeEventPanelButton);
  Field("_onThresholdReachedAnimation", &HitThreeEventProgressBar::_onThresholdReachedAnimation);
  Field("_badge", &HitThreeEventProgressBar::_badge).Optional();
  Event("_onThresholdReached", &HitThreeEventProgressBar::_onThresholdReached);
  Field("_isUnlocked", &HitThreeEventProgressBar::_isUnlocked);
  Field("_requiredLevel", &HitThreeEventProgressBar::_requiredLevel);
}

void HitThreeEventProgressBar::OnEnable() {
  _progressBar->EdgeReachedEvent.Add(this, &HitThreeEventProgressBar::OnEdgeReached);
  _progressBar->ProgressUpdateEvent.Add(this, &HitThreeEventProgressBar::OnProgressUpdate);
  _progressBar->CompletedEvent.Add(this, &HitThreeEventProgressBar::OnCompleted);
  // The bar's listeners are attached before Setup moves the bar, so whatever it raises during that
  // first placement is handled too.
  ListeningWhileEnabled::OnEnable();
  Setup();
}

void HitThreeEventProgressBar::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  _progressBar->EdgeReachedEvent.Remove(this, &HitThreeEventProgressBar::OnEdgeReached);
  _progressBar->ProgressUpdateEvent.Remove(this, &HitThreeEventProgressBar::OnProgressUpdate);
  _progressBar->CompletedEvent.Remove(this, &HitThreeEventProgressBar::OnCompleted);
  _onThresholdReachedAnimation->StopCurrentAnimations(/*rewind=*/true);
  // Clearing the flags makes a late callback, such as the end of the threshold animation, return
  // without touching the view. The next OnEnable loads the data again.
  _initialized = false;
  _waitingForResult = false;
}

void HitThreeEventProgressBar::Setup() {
  // The flag has to be set first, since Unlock reads it and SetupView relies on the pointers that
  // it vouches for.
  _initialized = UpdateData();
  _isActiveSwitch->SetState(_initialized);
  _requiredLevel->SetText(HitThreeLogic::RequiredLevel());
  Unlock();
  if (_initialized) SetupView();
}

void HitThreeEventProgressBar::Unlock() {
  _isUnlocked = _initialized && !HitThreeLogic::IsLocked();
}

bool HitThreeEventProgressBar::UpdateData() {
  // When the setting is off, the pointers keep their earlier values, so it is the returned flag,
  // not the pointers, that tells whether there is an event to show.
  if (!HitThreeDataProvider::GameSettings()->EventProgressBarEnabled.Value()) return false;
  _event = HitThreeDataProvider::RunningEvent();
  _staticEvent = HitThreeDataProvider::StaticEvent(_event ? _event->Id.Value() : 0);
  _staticRewards = HitThreeDataProvider::Rewards(_staticEvent.get());
  return _event && _staticEvent && _staticRewards;
}

void HitThreeEventProgressBar::SetupView() {
  if (const auto color = Color::Parse(_staticEvent->Color.Value())) _progressBarColor->SetTint(*color);
  // The number of loops goes in before the value, because UpdateProgress sends a value between 0
  // and that number.
  _progressBar->SetLoopsAmount(MilestonesCount());
  _hitThreeEventPanelButton->Setup(_event);
  if (_badge) _badge->Refresh();
  UpdateProgress(/*instant=*/true);
}

std::int32_t HitThreeEventProgressBar::MilestonesCount() const {
  return _staticRewards->Threshold ? static_cast<std::int32_t>(_staticRewards->Threshold->Value().size()) : 0;
}

void HitThreeEventProgressBar::UpdateProgress(bool instant) {
  const std::uint64_t points = HitThreeDataProvider::Points(_event->Id.Value());
  const float progress = GetCurrentProgress(points);
  if (instant) {
    // With every milestone reached there is no next index, so the last milestone's reward stays on
    // show. With no milestones at all this gives -1, which SetupRewards ignores.
    SetupRewards(_staticRewards->NextThresholdIndex(points).value_or(MilestonesCount() - 1));
    SetupPoints(points);
    _progressBar->ForceSetValue(progress);
    return;
  }
  _progressBar->SetValue(progress);
  // Normally OnProgressUpdate writes the count while the bar moves. Beyond the last milestone the
  // value stays at the milestone count, so the bar has no way left to go and the points are
  // written here.
  if (points > _staticRewards->MaxPoints()) SetupPoints(points);
}

// One unit for each milestone.
float HitThreeEventProgressBar::GetCurrentProgress(std::uint64_t points) const {
  // The whole part is the number of the milestone being worked on and the fraction is the way
  // through it. With thresholds 100 and 300, 150 points give index 1, last 100, next 300 and a
  // share of 50 / 200, so 1.25.
  const auto index = _staticRewards->NextThresholdIndex(points);
  if (!index) return static_cast<float>(MilestonesCount());
  const std::uint64_t last = _staticRewards->LastReachedThresholdPoints(points);
  const std::uint64_t next = _staticRewards->NextThresholdPoints(points).value_or(last);
  // The comparison keeps the divisor above zero and the unsigned subtraction from wrapping when no
  // higher threshold is found.
  const float share = next > last ? static_cast<float>(points - last) / static_cast<float>(next - last) : 0;
  return static_cast<float>(*index) + share;
}

void HitThreeEventProgressBar::SetupRewards(std::int32_t milestone) {
  if (milestone >= 0) _rewardsPresenter->Setup(_staticRewards->GetMilestoneReward(milestone));
}

void HitThreeEventProgressBar::SetupPoints(std::uint64_t points) {
  const auto threshold = _staticRewards->NextThresholdPoints(points);
  // Without a next threshold this text is a dash, and the count below loses its second half: with
  // thresholds 100 and 300, 150 points are shown against 300, but 320 points stand alone.
  if (_thresholdPoints) _thresholdPoints->SetText(threshold ? std::to_string(*threshold) : "-");
  if (!_points) return;
  const auto text = [](std::uint64_t count) { return StringUtils::FormatLongNumber(static_cast<std::int64_t>(count)); };
  _points->SetText(threshold ? text(points) + " / " + text(*threshold) : text(points));
}

void HitThreeEventProgressBar::OnEvent(HitThreeEventUpdateData&) {
  // An inactive bar is not woken here; that happens through the Season handler, which compares
  // event ids.
  if (_initialized) Setup();
}

void HitThreeEventProgressBar::OnEvent(RollResultEventData&) {
  if (!_initialized) return;
  // Is cleared before the bar moves, so that OnCompleted may set up the view when the movement
  // ends.
  _waitingForResult = false;
  UpdateProgress(/*instant=*/false);
}

void HitThreeEventProgressBar::OnEvent(DiceRollEventData& event) {
  // An action of None leaves the flag as it was; Start sets it, and any other action clears it.
  if (_initialized && event.Action != DiceRollEventData::ActionType::None) {
    _waitingForResult = event.Action == DiceRollEventData::ActionType::Start;
  }
}

// The schedule may arrive after the screen has opened.
void HitThreeEventProgressBar::OnEvent(Season&) {
  const auto running = HitThreeDataProvider::RunningEvent();
  const std::uint64_t shown = _initialized ? _event->Id.Value() : 0;
  // Comparing ids spares a bar that already shows this event from jumping in the middle of a
  // movement. If an event runs but the bar is inactive, the shown id counts as 0, so each new
  // Season tries Setup again.
  if ((running ? running->Id.Value() : 0) != shown) Setup();
}

// The count runs up with the bar.
void HitThreeEventProgressBar::OnProgressUpdate(LoopingInertProgressBar::Progress progress) {
  if (!_initialized) return;
  const std::int32_t loop = progress.LoopsFinished;
  // A full bar has finished as many loops as there are milestones, so there is no threshold to
  // measure against and the real points are shown.
  if (loop < 0 || loop >= MilestonesCount()) {
    SetupPoints(HitThreeDataProvider::Points(_event->Id.Value()));
    return;
  }
  const std::uint64_t base = loop == 0 ? 0 : _staticRewards->Threshold->Get(loop - 1);
  const auto length = static_cast<float>(_staticRewards->Threshold->Get(loop) - base);
  // Reverses GetCurrentProgress: with thresholds 100 and 300, one finished loop and a bar value of
  // 0.25 give 100 + 0.25 * 200 = 150. Rounding matters because a float product just under a whole
  // number would otherwise lose a point in the cast.
  SetupPoints(base + static_cast<std::uint64_t>(std::nearbyint(progress.ProgressBarValue * length)));
}

void HitThreeEventProgressBar::OnEdgeReached(int edge) {
  // Edge 1 is the end of the first milestone, so edge 0 has no reward behind it.
  if (!_initialized || edge < 1) return;
  _onThresholdReachedAnimation->PlayAnimations().Then(this, [this, edge, rewards = _staticRewards] {
    // The reward changes after the animation, when another event may have been loaded; the
    // captured pointer then differs and the new event's reward is left alone. Edge n ends
    // milestone n - 1 and so brings up index n; after the last one the old reward stays.
    if (_initialized && rewards == _staticRewards && edge < MilestonesCount()) SetupRewards(edge);
  });
  if (_badge) _badge->Refresh();
  _onThresholdReached.Invoke();
}

// Points of a roll whose result is not shown yet stay hidden.
void HitThreeEventProgressBar::OnCompleted() {
  // SetupView reads the current points from the data, which would give away the roll in progress.
  // When it is skipped, the result event moves the bar later.
  if (_initialized && !_waitingForResult) SetupView();
}

}  // namespace Zemlo

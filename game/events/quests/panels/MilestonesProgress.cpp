/*
 * Shows a group's points on a bar whose milestones stand at their share of the highest threshold.
 * Setup places everything at once, without animation. Later, new data only moves the milestones,
 * and the bar waits for PlayerQuestPointsExecute, which sends the gained points flying and fills
 * the bar when the animator calls back. The points shown or already in flight are remembered, so
 * that each gain is counted once.
 */
#include "game/events/quests/panels/MilestonesProgress.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/ui/graphic/Graphic.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/progress/InertProgressBar.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/events/quests/panels/QuestsMilestoneSlot.h"
#include "game/flow/GameServices.h"
#include "parts/view/counters/CurrencyAnimator.h"

namespace Zemlo {

TYPE(MilestonesProgress, Component) {
  Field("_progressBar", &MilestonesProgress::_progressBar);
  Field("_progressBarForeground", &MilestonesProgress::_progressBarForeground);
  Field("_pointsAsset", &MilestonesProgress::_pointsAsset);
  Field("_points", &MilestonesProgress::_points);
  Field("_milestones", &MilestonesProgress::_milestones).ListOf<QuestsMilestoneSlot>();
  Field("_currencyAnimator", &MilestonesProgress::_currencyAnimator);
  Field("_currencyBumper", &MilestonesProgress::_currencyBumper);
}

// The milestones must be known before the rest, as every share is measured against them. If the
// group is missing, the picture and colour stay as they were.
void MilestonesProgress::Setup(std::uint64_t groupId) {
  _groupId = groupId;
  _questsGroup = QuestsDataProvider::Group(groupId);
  _milestoneReward = QuestsDataProvider::Milestones(_questsGroup.get());
  if (_questsGroup) {
    _pointsAsset->LoadAssetAsync(_questsGroup->RewardAssetId);
    _progressBarForeground->SetTint(Color::Parse(_questsGroup->BarColor.Value()).value_or(Colors::White));
  }
  PlaceMilestones();
  ShowPoints(Points());
}

void MilestonesProgress::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  // Cleared here as well, so that the flag does not depend on StopBumpingIn reaching its end.
  _currencyBumper->SetBool("isCollecting", false);
}

// New points wait for their animation. Fewer points mean that the group has started again.
void MilestonesProgress::OnEvent(Model::PlayerQuests&) {
  PlaceMilestones();
  if (Points() < _shownPoints) ShowPoints(Points());
}

void MilestonesProgress::OnEvent(PlayerQuestPointsExecute& event) {
  const std::uint64_t points = Points();
  // The event carries no amount, so the gain is worked out from the record. Without new points
  // there is nothing to fly.
  if (points <= _shownPoints) return;
  const auto gained = static_cast<std::int64_t>(points - _shownPoints);
  // Set before the flight ends: if 40 are shown and the record has 55, then 15 fly, and a second
  // event right after finds nothing new.
  _shownPoints = points;
  _currencyAnimator->Animate(event.AnimationStart,
                             WhileAlive(this, [this, points](float seconds) { CollectPoints(points, seconds); }),
                             gained, _questsGroup ? std::optional(_questsGroup->RewardAssetId) : std::nullopt);
}

std::uint64_t MilestonesProgress::Points() const {
  const auto record = QuestsDataProvider::PlayerQuest(_groupId);
  return record ? record->Points.Value() : 0;
}

// With a last threshold of 120, 30 points give 0.25 and 150 give 1. The lower limit of 1 avoids a
// division by zero when there are no milestones.
float MilestonesProgress::ShareOf(std::uint64_t points) const {
  const std::uint64_t last = _milestoneReward ? _milestoneReward->MaxPoints() : 0;
  return std::min(1.f, static_cast<float>(points) / static_cast<float>(std::max<std::uint64_t>(last, 1)));
}

void MilestonesProgress::PlaceMilestones() {
  const int count = _milestoneReward ? _milestoneReward->GetMilestonesCount() : 0;
  _milestones->RebuildSlots<QuestsMilestoneSlot>(count, [&](QuestsMilestoneSlot& slot, int index) {
    using enum QuestsMilestoneSlot::MilestoneAlignmentY;
    const auto milestone = _milestoneReward->GetMilestone(index);
    // The group is not null here, because without it there are no milestones and the count is 0.
    // With four slots the alignments are bottom, top, bottom and middle.
    slot.Setup(*_questsGroup, milestone, Points(), index == count - 1 ? Middle : index % 2 == 0 ? Bottom : Top);
    const float place = ShareOf(milestone->Threshold);
    slot.Host().Rect().SetAnchors({place, 0.5f}, {place, 0.5f});
  });
}

void MilestonesProgress::ShowPoints(std::uint64_t points) {
  _shownPoints = points;
  // Callbacks of earlier flights carry older totals and must not overwrite the points set here.
  _currencyAnimator->ClearCollectStartedCallbacks();
  _points->ForceSetScore(static_cast<std::int64_t>(points));
  _progressBar->ForceSetValue(ShareOf(points));
}

void MilestonesProgress::CollectPoints(std::uint64_t points, float seconds) {
  _progressBar->SetValue(ShareOf(points));
  _points->SetScore(static_cast<std::int64_t>(points));
  // A new arrival restarts the wait, or the earlier one would end the bump too soon.
  StopSequence(_bumping);
  _currencyBumper->SetBool("isCollecting", seconds > 0);
  if (seconds > 0 && IsRunning()) _bumping = StartSequence(StopBumpingIn(seconds));
}

Sequence MilestonesProgress::StopBumpingIn(float seconds) {
  co_await Seconds(seconds);
  _currencyBumper->SetBool("isCollecting", false);
}

}  // namespace Zemlo

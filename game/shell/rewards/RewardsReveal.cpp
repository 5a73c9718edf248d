/*
 * Runs a timed presentation as one sequence. OnEnable shrinks the rewards and the later objects to
 * nothing and starts Play, which opens the box, lets the rewards grow in turn and then shows the
 * rest. Finish stops that sequence and jumps to the end state. Both paths go through Open, and
 * _isOpen makes sure that the sound and the onOpened event come once per enabling.
 */
#include "game/shell/rewards/RewardsReveal.h"

#include "engine/animation/Tween.h"
#include "engine/sound/AudioRuntime.h"
#include "framework/core/engine/SceneObjectExtensions.h"

namespace Zemlo {

TYPE(RewardsReveal, Component) {
  Field("_box", &RewardsReveal::_box).Optional();
  Field("_groups", &RewardsReveal::_groups);
  Field("_afterwards", &RewardsReveal::_afterwards);
  Field("_openSound", &RewardsReveal::_openSound);
  Event("onOpened", &RewardsReveal::_opened);
  Handler("Finish", &RewardsReveal::Finish);
}

namespace {

constexpr float BoxAppears = 0.25f;
constexpr float BoxShakes = 0.6f;
constexpr float BoxTilt = 14;  // degrees
constexpr float BoxBursts = 0.12f;
constexpr float RewardJumps = 0.35f;
constexpr float BetweenTwoRewards = 0.14f;

void SetScale(SceneObject& object, float scale) {
  // A scale tween that is still running would overwrite the new value on its next step, so it is
  // stopped first.
  Tween::KillAll(&object);
  object.Rect().SetScale(scale);
}

}  // namespace

// The list is built afresh on each call, so children that were added or switched off since then
// are taken into account.
std::vector<Ref<SceneObject>> RewardsReveal::Rewards() const {
  std::vector<Ref<SceneObject>> rewards;
  for (const Ref<SceneObject>& group : _groups) {
    for (const auto& child : group->Children()) {
      if (child->IsActive()) rewards.emplace_back(child.get());
    }
  }
  return rewards;
}

void RewardsReveal::OnEnable() {
  _isOpen = false;
  // This must come before the sequence starts, or the rewards would be visible at full size while
  // the box is still closed.
  for (const Ref<SceneObject>& reward : Rewards()) SetScale(*reward, 0);
  for (const Ref<SceneObject>& object : _afterwards) SetScale(*object, 0);
  _playing = StartSequence(Play());
}

Sequence RewardsReveal::Play() {
  if (_box) co_await OpenBox();
  Open();
  for (const Ref<SceneObject>& reward : Rewards()) {
    // The sequence waits between rewards, and an object may be destroyed in the meantime.
    if (!reward) continue;
    AudioRuntime::Play("event:/reward/card");
    Tween::Scale(*reward, {1, 1}, RewardJumps).SetEase(Ease::OutBack);
    co_await Seconds(BetweenTwoRewards);
  }
  // The last reward needs time to land. Three rewards start at 0, 0.14 and 0.28 seconds, the loop
  // ends at 0.42, and the later objects follow at 0.77.
  co_await Seconds(RewardJumps);
  ShowAfterwards();
}

Sequence RewardsReveal::OpenBox() {
  ChangeActive(_box, true);
  SetScale(*_box, 0);
  co_await Tween::Scale(*_box, {1, 1}, BoxAppears).SetEase(Ease::OutBack);
  // The tilt grows with the share of time that has passed: four full swings of 0.15 seconds each.
  // At share 9/16 the sine is 1 and the tilt is 14 * 9/16, or about 7.9 degrees. At share 1 the
  // sine is back at 0, so the box ends upright.
  const auto shake = [this](float share) {
    constexpr float Swings = 4;
    _box->Rect().SetRotation(BoxTilt * share * std::sin(share * Swings * 2 * std::numbers::pi_v<float>));
  };
  co_await Tween::FromTo(&*_box, 0.f, 1.f, BoxShakes, shake).SetEase(Ease::Linear);
  co_await Tween::Scale(*_box, {1.3f, 1.3f}, BoxBursts).SetEase(Ease::InQuad);
}

void RewardsReveal::Open() {
  if (std::exchange(_isOpen, true)) return;
  ChangeActive(_box, false);
  AudioRuntime::Play(_openSound);
  _opened.Invoke();
}

void RewardsReveal::ShowAfterwards() {
  for (const Ref<SceneObject>& object : _afterwards) {
    // Objects that already have their full size are left alone, so they do not bounce again.
    if (object && object->Rect().Scale().X < 1) Tween::Scale(*object, {1, 1}, RewardJumps).SetEase(Ease::OutBack);
  }
}

void RewardsReveal::Finish() {
  // If no sequence was stopped, the presentation is over and a further tap changes nothing.
  if (!StopSequence(_playing)) return;
  Open();
  for (const Ref<SceneObject>& reward : Rewards()) SetScale(*reward, 1);
  ShowAfterwards();
}

}  // namespace Zemlo

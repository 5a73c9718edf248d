/*
 * Turns the result of a roll into a presentation. While enabled, the presenter listens for result
 * events, picks the visualizer whose Result() matches the type of the move, and raises
 * HomeRollRewardPresented once the promise of ShowReward resolves. Without a matching visualizer
 * it raises that event at once, so whatever waits for it still goes on. The base visualizer adds a
 * timed display of its own object.
 */
#include "parts/dormant/homeroll/rewards/HomeRollRewardsPresenter.h"

#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "parts/dormant/homeroll/RaiseEvent.h"

namespace Parts {

TYPE(HomeRollRewardVisualizer, Component) {}
TYPE(HomeRollRewardsPresenter, Component) {
  Field("_visualizers", &HomeRollRewardsPresenter::_visualizers);
}

// --- Visualizers

void HomeRollRewardVisualizer::ShowFor(float seconds) {
  Host().SetActive(true);
  // A second call starts the time anew; without this, the older sequence would hide the object too
  // early.
  StopSequence(_hiding);
  _hiding = StartSequence(HideAfter(seconds));
}

void HomeRollRewardVisualizer::OnDisable() {
  // An ancestor may have been hidden, which stopped the sequence.
  if (StopSequence(_hiding)) Host().SetActive(false);
}

Sequence HomeRollRewardVisualizer::HideAfter(float seconds) {
  co_await Seconds(seconds);
  // Cleared before the object is hidden, so that OnDisable finds no running sequence and does not
  // hide it a second time.
  _hiding = {};
  Host().SetActive(false);
}

// --- The presenter

void HomeRollRewardsPresenter::OnEnable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<HomeRollResultEventData>(this);
}
void HomeRollRewardsPresenter::OnDisable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<HomeRollResultEventData>(this);
}

HomeRollRewardVisualizer* HomeRollRewardsPresenter::GetVisualizer(HomeRollResult type) const {
  for (const auto& visualizer : _visualizers) {
    if (visualizer && visualizer->Result() == type) return visualizer.Get();
  }
  if (Services::Initialized()) {
    Services::Log()->Warning("home roll reward visualizer not found for type: " + std::string(NameOf(type)));
  }
  return nullptr;
}

void HomeRollRewardsPresenter::OnEvent(HomeRollResultEventData& result) {
  const std::shared_ptr<const HomeMove> move = result.Move;
  HomeRollRewardVisualizer* visualizer = GetVisualizer(move ? move->Type : HomeRollResult::Unknown);
  if (visualizer == nullptr) {
    FinishPresenting(move, {});
    return;
  }
  // The callback holds only the move and calls a static method, so it does not need this presenter
  // to be alive still.
  visualizer->ShowReward(result).Then([move](std::optional<Vector2> start) { FinishPresenting(move, start); });
}

void HomeRollRewardsPresenter::FinishPresenting(const std::shared_ptr<const HomeMove>& move,
                                                std::optional<Vector2> animationStartPosition) {
  RaiseEvent<HomeRollRewardPresented>(move, animationStartPosition);
}

}  // namespace Parts

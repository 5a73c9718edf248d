/*
 * Holds the actions of one transition and runs them when the animation calls the handlers.
 * BeginTransition replaces what an earlier transition left over.
 */
#include "game/events/lottery/board/LotteryTransitionHelper.h"

#include <algorithm>

namespace Zemlo {

TYPE(LotteryTransitionHelper, Component) {
  Event("_begin", &LotteryTransitionHelper::_begin);
  Handler("OnTransitionStageFinished", &LotteryTransitionHelper::OnTransitionStageFinished);
  Handler("OnTransitionFinished", &LotteryTransitionHelper::OnTransitionFinished);
}

void LotteryTransitionHelper::BeginTransition(std::vector<Action> onStageFinished, Action onTransitionFinished) {
  // Reversed so that pop_back yields the given order: {A, B} is stored as {B, A}, and A runs
  // first.
  std::ranges::reverse(onStageFinished);
  _stageActions = std::move(onStageFinished);
  _endAction = std::move(onTransitionFinished);
  _begin.Invoke();
}

void LotteryTransitionHelper::OnTransitionStageFinished() {
  if (_stageActions.empty()) return;
  // Taken off the list before the call, so the action may itself begin a new transition.
  const Action action = std::move(_stageActions.back());
  _stageActions.pop_back();
  action();
}

void LotteryTransitionHelper::OnTransitionFinished() {
  while (!_stageActions.empty()) OnTransitionStageFinished();
  if (const Action action = std::exchange(_endAction, nullptr)) action();
}

void LotteryTransitionHelper::OnDisable() {
  _stageActions.clear();
  _endAction = nullptr;
}

}  // namespace Zemlo

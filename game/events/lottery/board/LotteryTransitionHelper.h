#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Zemlo {

// Runs actions at the points of an animation that its clip calls out. Wire the event to the start of the animation.
// What the clip leaves out runs at its end.
class LotteryTransitionHelper : public Component {
 public:
  using Action = std::function<void()>;

  void BeginTransition(std::vector<Action> onStageFinished, Action onTransitionFinished);
  void OnTransitionStageFinished();
  void OnTransitionFinished();

 protected:
  void OnDisable() override;

 private:
  friend struct LotteryTransitionHelperType;

  Event<> _begin;

  std::vector<Action> _stageActions;  // the next one is last
  Action _endAction;
};

}  // namespace Zemlo

#pragma once

#include "engine/scene/Component.h"
#include "parts/dormant/clicker/view/components/ProgressBarCursor.h"

namespace Halvik {
class InertProgressBar;
}

namespace Parts::ClickerMiniGames {

// Shows the bonus that a stage has reached.
class ProgressBarBonusBehaviour : public Component {
 public:
  // Hides the bar if the stage has no bonus cursor.
  void Setup(PositionEvent progressAmountEvent);

 protected:
  void OnDestroy() override { Unsubscribe(); }

 private:
  friend struct ProgressBarBonusBehaviourType;
  void Unsubscribe();
  void Show(float amount);
  void MoveBar();

  Ref<InertProgressBar> _progressBar;

  PositionEvent _progressAmountEvent;
  float _amount = 0;
  bool _isMoving = false;
};

}  // namespace Parts::ClickerMiniGames

#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Parts {

// Passes the calls of a pot's clips on to whatever its template wires to them.
class CookingPotAnimationEvents : public Component {
 public:
  void ShowRandomResult() { _randomResultEvent.Invoke(); }
  void ShowFinalResult() { _finalResultEvent.Invoke(); }
  void ShowRewards() { _showRewardsEvent.Invoke(); }
  void StartFlameSound() { _startFlameSoundEvent.Invoke(); }
  void StartBoilingSound() { _startBoilingSoundEvent.Invoke(); }

 private:
  friend struct CookingPotAnimationEventsType;

  Event<> _randomResultEvent;
  Event<> _finalResultEvent;
  Event<> _showRewardsEvent;
  Event<> _startFlameSoundEvent;
  Event<> _startBoilingSoundEvent;
};

}  // namespace Parts

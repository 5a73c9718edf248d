#pragma once

#include <optional>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "game/model/battle/BattleMove.h"

namespace Engine {
class Animator;
}

namespace Zemlo {

class DieCube;

// One of the three dice of a roll. Its animator plays each step, and the clips report when a step has ended:
//
//   RollAnimationFinished       once in each roll, when the die lies still
//   PostRollAnimationFinished   once after ShowWinAnimation
//   ShowReward1, ShowReward2    after ShowWinAnimation, from one die only
class Dice : public Component {
 public:
  void StartRoll(int diceIndex);
  // `amountOfTypesRolled` is 1 for a win. With 2 the last die nearly shows the others' symbol before it falls.
  virtual void FinishRoll(RollSlotType result, int amountOfTypesRolled);
  virtual void FinishAlmostWinRoll(RollSlotType result, RollSlotType almostWinType);
  void ShowWinAnimation(bool isWin);
  void ResetState(int diceIndex);

  // The position of a symbol in the list of faces. An unknown symbol logs a warning and gives 0.
  static int FaceOf(RollSlotType symbol);

 protected:
  void Awake() override;

 private:
  friend struct DiceType;

  void ResetTriggers();
  // Called by the clip while the upper face is turned away.
  void ShowFace();
  void RollAnimationFinished() { _rollAnimationFinishedEvent.Invoke(); }
  void PostRollAnimationFinished() { _postRollAnimationFinishedEvent.Invoke(); }
  void ShowReward1() { _showReward1Event.Invoke(); }
  void ShowReward2() { _showReward2Event.Invoke(); }

  Ref<Animator> _animator;
  Ref<DieCube> _cube;
  std::optional<Vector2> _defaultPosition;  // defaults to the position in the template
  Event<> _rollAnimationFinishedEvent;
  Event<> _postRollAnimationFinishedEvent;
  Event<> _showReward1Event;
  Event<> _showReward2Event;

  std::optional<int> _almostWinFace;
};

}  // namespace Zemlo

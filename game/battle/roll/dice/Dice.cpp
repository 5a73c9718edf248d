/*
 * Turns the steps of a roll into numbers and triggers for one die's animator, and passes the
 * reports of its clips on as events. FinishRoll stores the result in the animator's "face" number,
 * and ShowFace reads it back when the clip asks for the symbols. The symbol of a near win is kept
 * in _almostWinFace instead, which each FinishRoll clears.
 */
#include "game/battle/roll/dice/Dice.h"

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"
#include "game/battle/roll/dice/DieCube.h"

namespace Zemlo {

TYPE(Dice, Component) {
  Field("_animator", &Dice::_animator);
  Field("_cube", &Dice::_cube);
  Field("_defaultPosition", &Dice::_defaultPosition);
  Event("_rollAnimationFinishedEvent", &Dice::_rollAnimationFinishedEvent);
  Event("_postRollAnimationFinishedEvent", &Dice::_postRollAnimationFinishedEvent);
  Event("_showReward1Event", &Dice::_showReward1Event);
  Event("_showReward2Event", &Dice::_showReward2Event);
  Handler("ShowFace", &Dice::ShowFace);
  Handler("RollAnimationFinished", &Dice::RollAnimationFinished);
  Handler("PostRollAnimationFinished", &Dice::PostRollAnimationFinished);
  Handler("ShowReward1", &Dice::ShowReward1);
  Handler("ShowReward2", &Dice::ShowReward2);
}

namespace {

// The number of ways in which a die can come to rest.
constexpr int Landings = 5;

}  // namespace

int Dice::FaceOf(RollSlotType symbol) {
  switch (symbol) {
    case RollSlotType::Energy:
      return 0;
    case RollSlotType::Xp:
      return 1;
    case RollSlotType::BigXp:
      return 2;
    case RollSlotType::Attack:
      return 3;
    case RollSlotType::Gift:
      return 4;
    case RollSlotType::Crit:
      return 5;
    case RollSlotType::Shield:
      return 6;
    default:
      // A symbol without a case of its own is drawn with the face of Energy.
      Services::Log()->Warning(Format("unknown slot to animation key {0}", symbol));
      return 0;
  }
}

void Dice::Awake() {
  // A position set in the field wins. ResetState reads it without a check, so Awake must have run
  // by then.
  if (!_defaultPosition) _defaultPosition = Host().Rect().LocalPosition();
}

void Dice::ResetTriggers() {
  for (const char* trigger : {"roll", "start", "showWin"}) _animator->ResetTrigger(trigger);
}

void Dice::StartRoll(int diceIndex) {
  ResetTriggers();
  _animator->SetInt("diceID", diceIndex);
  _animator->SetTrigger("start");
}

void Dice::FinishRoll(RollSlotType result, int amountOfTypesRolled) {
  ResetTriggers();
  _almostWinFace.reset();
  // Changes only the way the die lands. The symbol comes from "face".
  _animator->SetInt("rotation", Random::Shared().Integer(0, Landings));
  _animator->SetInt("amountOfTypesRolled", amountOfTypesRolled);
  _animator->SetInt("face", FaceOf(result));
  _animator->SetTrigger("roll");
}

void Dice::FinishAlmostWinRoll(RollSlotType result, RollSlotType almostWinType) {
  FinishRoll(result, 2);
  // Set after FinishRoll, which would clear it.
  _almostWinFace = FaceOf(almostWinType);
}

void Dice::ShowFace() {
  _cube->SetFaces(_animator->GetInt("face"), _almostWinFace);
}

void Dice::ShowWinAnimation(bool isWin) {
  _animator->SetBool("isWin", isWin);
  _animator->SetTrigger("showWin");
}

void Dice::ResetState(int diceIndex) {
  _animator->SetInt("diceID", diceIndex);
  _animator->SetTrigger("init");
  Host().Rect().SetLocalPosition(*_defaultPosition);
  Host().Rect().SetScale(1);
  // "init" is not among the triggers cleared here, so the one just set survives, while leftovers
  // of a roll that was cut short do not.
  ResetTriggers();
}

}  // namespace Zemlo

/*
 * Animates one die. Tumble starts an endless sequence that swaps the face and moves the body at
 * random; Rest stops it and puts the body back; Land does the same and then shows the rolled face
 * with a short bounce. DiceTable uses PictureOf as well, so the result has the same picture as the
 * die.
 */
#include "app/live/Die.h"

#include <array>

#include "engine/animation/Tween.h"
#include "engine/base/Type.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioRuntime.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Image.h"
#include "game/model/battle/BattleMove.h"

namespace Wavecrest {

TYPE(Die, Component) {
  Field("_body", &Die::_body);
  Field("_face", &Die::_face);
}

namespace {

constexpr std::array Faces{RollSlotType::Attack, RollSlotType::Energy, RollSlotType::Xp,
                           RollSlotType::Shield, RollSlotType::Gift,   RollSlotType::Crit};
constexpr float SecondsForAFace = 0.09f;
constexpr float Hop = 46;

}  // namespace

const char* Die::PictureOf(RollSlotType face) {
  switch (face) {
    case RollSlotType::Attack:
    case RollSlotType::Attack2x:
      return "icons/sword";
    case RollSlotType::Crit:
      return "icons/crit";
    case RollSlotType::Energy:
      return "icons/energy";
    case RollSlotType::Xp:
    case RollSlotType::BigXp:
      return "icons/xp";
    case RollSlotType::Shield:
      return "icons/shield";
    case RollSlotType::Gift:
      return "icons/gift";
    case RollSlotType::SetRecipe:
      return "icons/pot";
    case RollSlotType::SoftCurrency:
      return "icons/coin";
    case RollSlotType::Sabotage:
      return "icons/bomb";
    default:
      return "icons/dice";
  }
}

void Die::Tumble() {
  StopSequence(_tumbling);
  _tumbling = StartSequence(KeepTumbling());
}

Sequence Die::KeepTumbling() {
  Random& random = Random::Shared();
  for (;;) {
    _face->SetSprite(Sprites::Find(PictureOf(Faces[static_cast<std::size_t>(random.Integer(0, Faces.size()))])));
    const float height = random.Float(0, Hop);
    const float turn = random.Float(-28, 28);
    Tween::PositionY(*_body, height, SecondsForAFace);
    Tween::Rotation(*_body, turn, SecondsForAFace);
    // The tweens last just as long as this pause, so one ends as the next begins. In a throw of
    // 0.7 seconds the face changes about 8 times.
    co_await Seconds(SecondsForAFace);
  }
}

void Die::Land(RollSlotType face) {
  // Comes first, as Rest sets the face to None and the scale to 1.
  Rest();
  _face->SetSprite(Sprites::Find(PictureOf(face)));
  _body->Rect().SetScale(1.25f);
  Tween::Scale(*_body, {1, 1}, 0.35f).SetEase(Ease::OutBack);
  AudioRuntime::Play("event:/dice/stop");
}

void Die::Rest() {
  _face->SetSprite(Sprites::Find(PictureOf(RollSlotType::None)));
  // The sequence stops before its tweens are killed, or it could start new ones; the body is reset
  // last, so that no tween moves it again.
  StopSequence(_tumbling);
  Tween::KillAll(_body.Get());
  _body->Rect().SetAnchoredPosition({});
  _body->Rect().SetRotation(0);
  _body->Rect().SetScale(1);
}

}  // namespace Wavecrest

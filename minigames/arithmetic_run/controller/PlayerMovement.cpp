/*
 * Computes the player's speed for the next step, either steering towards the input position or
 * braking. Both movements are const and keep no speed of their own: the caller passes in the
 * previous one. The forward movement needs Init first and gives zero speed until then.
 */
#include "minigames/arithmetic_run/controller/PlayerMovement.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "engine/space/SpaceWorld.h"
#include "framework/core/ServiceLocator.h"
#include "minigames/arithmetic_run/controller/InputController.h"

namespace Zemlo::ArithmeticRun {

TYPE(BaseForwardMovement, Component) {
  Field("_maxHorizontalSpeed", &BaseForwardMovement::_maxHorizontalSpeed);
}

namespace {

float Approach(float value, float target, float rate) {
  // Covers a share of the gap, so the change shrinks near the target. With a share of 0.1, a speed
  // of 4 and a target of 10 give 4.6. The clamp prevents overshooting.
  return value + (target - value) * std::clamp(SpaceWorld::StepSeconds * rate, 0.f, 1.f);
}

}  // namespace

void BaseForwardMovement::Init(std::shared_ptr<IRoot> root) {
  _root = std::move(root);
  _inputController = Services::Core()->GetService<InputController>();
}

Vector2 BaseForwardMovement::GetSpeed(Vector2 previousSpeed, float maxSpeed, float maxAcceleration,
                                      float maxDeceleration) const {
  if (_root == nullptr || _root->Data() == nullptr) return {};
  float lateral = 0;
  const IStaticLevel* level = _root->StaticData().Levels().GetLevel(_root->Data()->Level()->Id());
  if (_inputController && level != nullptr) {
    const float way = _inputController->CurrentInputPosition() - _root->Data()->Player()->LevelPosition().X;
    // The sideways speed shrinks as the player nears the input position, so steering settles
    // without a jump.
    lateral = std::clamp(way * static_cast<float>(level->Width()), -_maxHorizontalSpeed, _maxHorizontalSpeed);
  }
  // With a highest speed of 10, steering at 2 lowers the forward target to 8.
  const float target = maxSpeed - std::abs(lateral);
  const float rate = previousSpeed.Y < target ? maxAcceleration : maxDeceleration;
  return {lateral, Approach(previousSpeed.Y, target, rate)};
}

Vector2 StopMovement::GetSpeed(Vector2 previousSpeed, float /*maxSpeed*/, float /*maxAcceleration*/,
                               float maxDeceleration) const {
  return {0, Approach(previousSpeed.Y, 0, maxDeceleration)};
}

}  // namespace Zemlo::ArithmeticRun

/*
 * Shows an arithmetic gate with up to two sides and reports which one the player runs into. The
 * gate hands each used side its index, and the side reads its operation from the gate's data. A
 * collision goes from the side to the gate and on to the controller of the running game, after
 * which the side refreshes itself.
 */
#include "minigames/arithmetic_run/view/ArithmeticGateBehaviour.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/controller/ArithmeticGatesController.h"
#include "minigames/arithmetic_run/controller/Game.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArithmeticGateBehaviourBase, ObstacleView) {}
TYPE(ArithmeticGateSideBehaviour, Component) {
  Field("_isPositive", &ArithmeticGateSideBehaviour::_isPositive);
  Field("_text", &ArithmeticGateSideBehaviour::_text);
  Field("_isChosen", &ArithmeticGateSideBehaviour::_isChosen);
  Handler("OnDetectPlayerCollision", &ArithmeticGateSideBehaviour::OnDetectPlayerCollision);
}
TYPE(ArithmeticGateNewBehaviour, ArithmeticGateBehaviourBase) {
  Field("_leftSide", &ArithmeticGateNewBehaviour::_leftSide).Optional();
  Field("_rightSide", &ArithmeticGateNewBehaviour::_rightSide).Optional();
  Field("_scoreChangeDuration", &ArithmeticGateNewBehaviour::_scoreChangeDuration);
}

// The index selects the operation and also the meaning of the side: 0 is left and 1 is right.
void ArithmeticGateSideBehaviour::Setup(ArithmeticGateNewBehaviour& gate, std::int32_t index) {
  _gateBehaviour = &gate;
  _gateSideIndex = index;
  Refresh();
}

void ArithmeticGateSideBehaviour::OnDetectPlayerCollision() {
  // A side that was never set up belongs to no gate and ignores the collision.
  if (!_gateBehaviour) return;
  _gateBehaviour->ResolveGate(*this);
  // Comes after resolving, so that the side can show the state the gate has now. The other side is
  // not refreshed here.
  Refresh();
}

void ArithmeticGateSideBehaviour::Refresh() {
  const IArithmeticGateData* data = _gateBehaviour->Data();
  if (data == nullptr) return;
  const IArithmeticGateOperation& operation = *data->Operations()[static_cast<std::size_t>(_gateSideIndex)];
  _isPositive.SetValue(operation.IsPositive());
  _text->SetText(operation.GetValueAsText());
  const ArithmeticGateState own =
      _gateSideIndex == 0 ? ArithmeticGateState::LeftChosen : ArithmeticGateState::RightChosen;
  _isChosen.SetValue(data->State() == own);
}

void ArithmeticGateNewBehaviour::SetupInternal(std::shared_ptr<IArithmeticGateData> data) {
  // Must be stored first, because setting up the sides reads it.
  _data = std::move(data);
  SetupSide(_leftSide, 0);
  SetupSide(_rightSide, 1);
}

void ArithmeticGateNewBehaviour::SetupSide(const Ref<ArithmeticGateSideBehaviour>& side, std::int32_t index) {
  if (!side) return;
  const bool isUsed =
      _data->Operations()[static_cast<std::size_t>(index)]->OperationType() != ArithmeticGateOperationType::None;
  side->Host().SetActive(isUsed);
  if (isUsed) side->Setup(*this, index);
}

void ArithmeticGateNewBehaviour::ResolveGate(const ArithmeticGateSideBehaviour& side) {
  const auto* game = FindService<Controller::Game>();
  // Without a running game the collision has no effect on the score.
  if (game != nullptr) game->ArithmeticGates()->ResolveGate(*this, side, _scoreChangeDuration);
}

}  // namespace Zemlo::ArithmeticRun

/*
 * Connects two kinds of arithmetic gate views to the gates controller and mirrors the result on
 * screen. Collisions enter through the handlers bound in the TYPE blocks; the controller resolves
 * them, and the view then reads state and texts back from the gate data rather than computing
 * them. The gate with separate sides hands itself to each used side during setup, and the sides
 * forward their touches through it. A side raises Refreshed after each completed redraw, which
 * drives the scaling component.
 */
#include "minigames/arithmetic_run/view/obstacles/ArithmeticGateBehaviour.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/space/SpaceTransform.h"
#include "engine/ui/graphic/Label.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/obstacles/ArithmeticGatesController.h"
#include "minigames/arithmetic_run/view/weapons/WeaponProjectileBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArithmeticGateBehaviourBase, ObstacleView) {}
TYPE(ArithmeticGateBehaviour, ArithmeticGateBehaviourBase) {
  Field("_state", &ArithmeticGateBehaviour::_state);
  Field("_leftText", &ArithmeticGateBehaviour::_leftText);
  Field("_rightText", &ArithmeticGateBehaviour::_rightText);
  Field("_scoreChangeDuration", &ArithmeticGateBehaviour::_scoreChangeDuration);
  Handler("ResolveGate", &ArithmeticGateBehaviour::ResolveGate);
}
TYPE(ArithmeticGateSideBehaviour, Component) {
  Field("_isPositive", &ArithmeticGateSideBehaviour::_isPositive);
  Field("_text", &ArithmeticGateSideBehaviour::_text);
  Field("_isChosen", &ArithmeticGateSideBehaviour::_isChosen);
  Event("onRefreshed", &ArithmeticGateSideBehaviour::Refreshed);
  Handler("OnDetectPlayerCollision", &ArithmeticGateSideBehaviour::OnDetectPlayerCollision);
  Handler("OnDetectWeaponProjectile", &ArithmeticGateSideBehaviour::OnDetectWeaponProjectile);
}
TYPE(ArithmeticGateNewBehaviour, ArithmeticGateBehaviourBase) {
  Field("_leftSide", &ArithmeticGateNewBehaviour::_leftSide).Optional();
  Field("_rightSide", &ArithmeticGateNewBehaviour::_rightSide).Optional();
  Field("_scoreChangeDuration", &ArithmeticGateNewBehaviour::_scoreChangeDuration);
}
TYPE(ArithmeticGateSideScalePoints, Component) {
  Field("_side", &ArithmeticGateSideScalePoints::_side);
  Field("_transform", &ArithmeticGateSideScalePoints::_transform);
  Field("_minSize", &ArithmeticGateSideScalePoints::_minSize);
  Field("_maxSize", &ArithmeticGateSideScalePoints::_maxSize);
  Field("_curve", &ArithmeticGateSideScalePoints::_curve);
}

void ArithmeticGateBehaviour::SetupInternal(std::shared_ptr<IArithmeticGateData> data) {
  _data = std::move(data);
  FillLevelWidth(*SpaceTransform::Of(Host()));
  // Operations()[0] belongs to the left and [1] to the right, so the data must hold two entries.
  _leftText->SetText(_data->Operations()[0]->GetValueAsText());
  _rightText->SetText(_data->Operations()[1]->GetValueAsText());
  _state.SetValue(_data->State());
}

void ArithmeticGateBehaviour::ResolveGate() {
  auto* gates = FindInGame(&Controller::Game::ArithmeticGates);
  if (gates == nullptr || _data == nullptr) return;
  gates->ResolveGate(*this, _scoreChangeDuration);
  // The state is read after the controller call, so that a choice made there shows at once.
  _state.SetValue(_data->State());
}

void ArithmeticGateSideBehaviour::Setup(ArithmeticGateNewBehaviour& gate, std::int32_t index) {
  _gateBehaviour = &gate;
  _gateSideIndex = index;
  Refresh();
}

void ArithmeticGateSideBehaviour::OnDetectPlayerCollision() {
  if (!_gateBehaviour) return;
  _gateBehaviour->ResolveGate(*this);
  Refresh();
}

void ArithmeticGateSideBehaviour::OnDetectWeaponProjectile(const Ref<Collider>& collider) {
  auto* projectile = collider ? collider->Host().GetComponent<WeaponProjectileBehaviour>() : nullptr;
  if (!_gateBehaviour || projectile == nullptr) return;
  _gateBehaviour->ResolveWeaponProjectile(*this, *projectile);
  Refresh();
}

const IArithmeticGateOperation* ArithmeticGateSideBehaviour::Operation() const {
  const IArithmeticGateData* data = _gateBehaviour ? _gateBehaviour->Data() : nullptr;
  return data == nullptr ? nullptr : data->Operations()[static_cast<std::size_t>(_gateSideIndex)].get();
}

void ArithmeticGateSideBehaviour::Refresh() {
  const IArithmeticGateOperation* operation = Operation();
  // A non-null operation implies that gate and data exist, which the unchecked access to Data()
  // below relies on.
  if (operation == nullptr) return;
  _isPositive.SetValue(operation->IsPositive());
  _text->SetText(operation->GetValueAsText());
  const ArithmeticGateState own =
      _gateSideIndex == 0 ? ArithmeticGateState::LeftChosen : ArithmeticGateState::RightChosen;
  _isChosen.SetValue(_gateBehaviour->Data()->State() == own);
  // Raised last, so that listeners find the switches and the text up to date.
  Refreshed.Invoke();
}

void ArithmeticGateNewBehaviour::SetupInternal(std::shared_ptr<IArithmeticGateData> data) {
  // Must come first: side->Setup refreshes at once and reads the operations through Data().
  _data = std::move(data);
  SetupSide(_leftSide, 0);
  SetupSide(_rightSide, 1);
}

void ArithmeticGateNewBehaviour::SetupSide(const Ref<ArithmeticGateSideBehaviour>& side, std::int32_t index) {
  if (!side) return;
  const bool isUsed =
      _data->Operations()[static_cast<std::size_t>(index)]->OperationType() != ArithmeticGateOperationType::None;
  side->Host().SetActive(isUsed);
  // An unused side is not linked to the gate, so its Operation() stays null and its collision
  // handlers return early.
  if (isUsed) side->Setup(*this, index);
}

void ArithmeticGateNewBehaviour::ResolveGate(const ArithmeticGateSideBehaviour& side) {
  if (auto* gates = FindInGame(&Controller::Game::ArithmeticGates))
    gates->ResolveGate(*this, side, _scoreChangeDuration);
}

void ArithmeticGateNewBehaviour::ResolveWeaponProjectile(const ArithmeticGateSideBehaviour& side,
                                                         WeaponProjectileBehaviour& projectile) {
  if (auto* gates = FindInGame(&Controller::Game::ArithmeticGates))
    gates->ResolveWeaponProjectile(*this, side, &projectile);
}

void ArithmeticGateSideScalePoints::OnEnable() {
  _side->Refreshed.Add(this, &ArithmeticGateSideScalePoints::UpdateScale);
  // Catches up on refreshes that were raised while this component was not subscribed.
  UpdateScale();
}
void ArithmeticGateSideScalePoints::OnDisable() {
  // The check covers a side that is gone by the time this component is disabled.
  if (_side) _side->Refreshed.Remove(this, &ArithmeticGateSideScalePoints::UpdateScale);
}

void ArithmeticGateSideScalePoints::UpdateScale() {
  const IArithmeticGateOperation* operation = _side->Operation();
  // An empty or reversed range keeps the present scale. Equal limits would otherwise lead to a
  // division by zero below.
  if (operation == nullptr || operation->MinScoreForScale() >= operation->MaxScoreForScale()) return;
  const auto min = static_cast<float>(operation->MinScoreForScale());
  const auto max = static_cast<float>(operation->MaxScoreForScale());
  const bool isDivision = operation->OperationType() == ArithmeticGateOperationType::Division;
  // A division is measured by its negated value, so a larger divisor gives a smaller share. Its
  // limits have to be on the same negated scale: with limits -5 and -1, a divisor of 2 gives -2
  // and a share of 0.75.
  const float value = isDivision ? -operation->Value() : operation->Value();
  // With limits 0 and 20 a value of 5 gives 0.25, while 30 is clamped to 20 and gives 1. The
  // easing thus gets a share from 0 to 1.
  const float share = (std::clamp(value, min, max) - min) / (max - min);
  _transform->SetScale(Lerp(_minSize, _maxSize, Easing(_curve.value_or(Ease::Linear))(share)));
}

}  // namespace Zemlo::ArithmeticRun

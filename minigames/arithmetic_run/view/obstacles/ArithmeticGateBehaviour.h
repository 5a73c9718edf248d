/*
 * Declares two gate views over the same data interface: one keeps both texts itself and is
 * resolved as a whole, the other delegates to side components. In the second, the gate holds the
 * data and each used side keeps a reference back to the gate plus its index, so a side reads its
 * operation through the gate. A further component listens to a side and scales a transform by its
 * value.
 */
#pragma once

#include <optional>

#include "engine/math/Easing.h"
#include "engine/scene/Event.h"
#include "engine/space/Collider.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/view/obstacles/ObstacleBehaviour.h"

namespace Engine {
class Label;
}

namespace Zemlo::ArithmeticRun {

class ArithmeticGateNewBehaviour;
class WeaponProjectileBehaviour;

class ArithmeticGateBehaviourBase : public ObstacleBehaviour<IArithmeticGateData> {};

// A gate that is touched as a whole. The side on which the player is counts.
class ArithmeticGateBehaviour : public ArithmeticGateBehaviourBase {
 public:
  void ResolveGate();

 protected:
  void SetupInternal(std::shared_ptr<IArithmeticGateData> data) override;

 private:
  // Lets the TYPE block in the .cpp bind the private fields by name.
  friend struct ArithmeticGateBehaviourType;

  MultiSwitchProperty<ArithmeticGateState> _state;
  Ref<Label> _leftText;
  Ref<Label> _rightText;
  float _scoreChangeDuration = 0.5f;
  // Empty until SetupInternal has run; ResolveGate returns early while it is.
  std::shared_ptr<IArithmeticGateData> _data;
};

// A side of a gate, which the army can touch.
class ArithmeticGateSideBehaviour : public Component {
 public:
  std::int32_t GateSideIndex() const { return _gateSideIndex; }  // 0: left, 1: right
  void Setup(ArithmeticGateNewBehaviour& gate, std::int32_t index);

  void OnDetectPlayerCollision();
  void OnDetectWeaponProjectile(const Ref<Collider>& collider);

  const IArithmeticGateOperation* Operation() const;  // null before Setup
  // Raised at the end of Refresh, and not while Operation() is null.
  Event<> Refreshed;

 private:
  friend struct ArithmeticGateSideBehaviourType;

  void Refresh();

  MultiSwitchProperty<bool> _isPositive;
  Ref<Label> _text;
  MultiSwitchProperty<bool> _isChosen;
  std::int32_t _gateSideIndex = 0;
  // Set by Setup. While it is empty, both collision handlers do nothing.
  Ref<ArithmeticGateNewBehaviour> _gateBehaviour;
};

// A gate with two sides of its own.
class ArithmeticGateNewBehaviour : public ArithmeticGateBehaviourBase {
 public:
  // Null until SetupInternal has run. The pointer doesn't share ownership, so don't keep it longer
  // than the gate.
  const IArithmeticGateData* Data() const { return _data.get(); }
  void ResolveGate(const ArithmeticGateSideBehaviour& side);
  void ResolveWeaponProjectile(const ArithmeticGateSideBehaviour& side, WeaponProjectileBehaviour& projectile);

 protected:
  void SetupInternal(std::shared_ptr<IArithmeticGateData> data) override;

 private:
  friend struct ArithmeticGateNewBehaviourType;

  void SetupSide(const Ref<ArithmeticGateSideBehaviour>& side, std::int32_t index);

  Ref<ArithmeticGateSideBehaviour> _leftSide;
  Ref<ArithmeticGateSideBehaviour> _rightSide;
  float _scoreChangeDuration = 0.5f;
  std::shared_ptr<IArithmeticGateData> _data;
};

// Lets a side grow with its value.
class ArithmeticGateSideScalePoints : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct ArithmeticGateSideScalePointsType;

  void UpdateScale();

  Ref<ArithmeticGateSideBehaviour> _side;
  Ref<SpaceTransform> _transform;
  // Both sizes are equal by default, so the value has no visible effect until one of them is
  // changed.
  Vector3 _minSize{1, 1, 1};
  Vector3 _maxSize{1, 1, 1};
  std::optional<Ease> _curve;  // linear by default
};

}  // namespace Zemlo::ArithmeticRun

/*
 * Splits a gate obstacle into one component for the gate and one for each of its two sides. The
 * gate holds the data and a reference to both sides; Setup gives a side its gate and its index,
 * and ResolveGate takes the side as its argument, so the gate can tell which half is meant.
 */
#pragma once

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/view/ObstacleBehaviour.h"

namespace Engine {
class Label;
}

namespace Zemlo::ArithmeticRun {

class ArithmeticGateNewBehaviour;

class ArithmeticGateBehaviourBase : public ObstacleBehaviour<IArithmeticGateData> {};

// A side of a gate, which the army can touch.
class ArithmeticGateSideBehaviour : public Component {
 public:
  std::int32_t GateSideIndex() const { return _gateSideIndex; }  // 0: left, 1: right
  void Setup(ArithmeticGateNewBehaviour& gate, std::int32_t index);

  void OnDetectPlayerCollision();

 private:
  friend struct ArithmeticGateSideBehaviourType;

  void Refresh();

  MultiSwitchProperty<bool> _isPositive;
  Ref<Label> _text;
  MultiSwitchProperty<bool> _isChosen;
  // Starts at 0, which is also the index of the left side, so the index alone does not show
  // whether Setup has run.
  std::int32_t _gateSideIndex = 0;
  Ref<ArithmeticGateNewBehaviour> _gateBehaviour;
};

// A gate with two sides of its own.
class ArithmeticGateNewBehaviour : public ArithmeticGateBehaviourBase {
 public:
  // Null until the gate has data. The caller gets no share in the ownership.
  const IArithmeticGateData* Data() const { return _data.get(); }
  void ResolveGate(const ArithmeticGateSideBehaviour& side);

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

}  // namespace Zemlo::ArithmeticRun

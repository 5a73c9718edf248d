#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/space/ContactWorld.h"

namespace Engine {

class SteppedComponent;

// The order of a step's work. Components with the same number run in the order in which they were enabled.
struct StepOrders {
  static constexpr int Default = 0;
  static constexpr int Bodies = 1000;
};

// Simulates the objects below it in fixed steps of game time, so that the same input has the same result at any frame
// rate: in each step, first the SteppedComponents run, then contacts are reported.
class SpaceWorld final : public Component {
 public:
  static constexpr int StepsPerSecond = 60;
  static constexpr float StepSeconds = 1.f / StepsPerSecond;

  ContactWorld& Contacts() { return _contacts; }

  // Starts counting anew: the next step comes a full step's time after this frame.
  void RestartClock() { _time = 0; }
  // Lets the next steps pass without simulating anything, so that a blow is felt.
  void SkipSteps(int count) { _stepsToSkip = count; }

  void Add(SteppedComponent& component);
  void Remove(SteppedComponent& component);

 protected:
  void Update() override;

 private:
  struct Entry {
    Ref<SteppedComponent> Component;
    int Order;
  };
  void Step();

  ContactWorld _contacts;
  std::vector<Entry> _stepped;
  double _time = 0;  // game time that no step has covered yet
  int _stepsToSkip = 0;
};

// A component that runs in the steps of the SpaceWorld above it. Overrides of OnEnable and OnDisable must call the base
// version.
class SteppedComponent : public Component {
 protected:
  virtual void Step(float seconds) = 0;
  virtual int StepOrder() const { return StepOrders::Default; }
  SpaceWorld* World() const { return _world.Get(); }

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class SpaceWorld;
  Ref<SpaceWorld> _world;
};

}  // namespace Engine

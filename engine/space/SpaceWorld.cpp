#include "engine/space/SpaceWorld.h"

#include <algorithm>

#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

TYPE(SpaceWorld, Component) {}
TYPE(SteppedComponent, Component) {}

void SteppedComponent::OnEnable() {
  _world = Host().GetComponentInParent<SpaceWorld>();
  if (_world) _world->Add(*this);
}

void SteppedComponent::OnDisable() {
  if (_world) _world->Remove(*this);
}

void SpaceWorld::Add(SteppedComponent& component) {
  const int order = component.StepOrder();
  const auto place = std::ranges::upper_bound(_stepped, order, {}, &Entry::Order);
  _stepped.insert(place, {&component, order});
}

void SpaceWorld::Remove(SteppedComponent& component) {
  std::erase_if(_stepped, [&](const Entry& entry) { return entry.Component == &component; });
}

void SpaceWorld::Update() {
  if (Host().IsDestroyed()) return;  // it goes at the end of the frame, and its objects may have been given up already
  constexpr double Slack = 1e-6;     // keeps rounding from delaying a step by a frame
  constexpr double StepTime = 1.0 / StepsPerSecond;
  _time += Time::DeltaTime();
  while (_time + Slack >= StepTime) {
    _time -= StepTime;
    Step();
  }
}

void SpaceWorld::Step() {
  if (_stepsToSkip > 0) {
    --_stepsToSkip;
    return;
  }
  // Iterate over a copy: a component may enable or destroy others.
  const std::vector<Entry> now = _stepped;
  for (const Entry& entry : now) {
    if (!entry.Component || !entry.Component->IsRunning()) continue;
    try {
      entry.Component->Step(StepSeconds);
    } catch (...) {
      Console::WriteException({}, ScenePath());
    }
  }
  _contacts.Update();
}

}  // namespace Engine

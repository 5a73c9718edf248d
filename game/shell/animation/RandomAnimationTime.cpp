#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/math/Random.h"

namespace Zemlo {

// Starts an idle animation at a random time, so that its copies do not move in step.
class RandomAnimationTime : public Component {
  friend struct RandomAnimationTimeType;

  // The animator may be enabled after this component, so the jump waits for the next update.
  void OnEnable() override { _isDue = true; }
  void Update() override {
    if (!std::exchange(_isDue, false) || !_animator) return;
    // The first layer of a controller usually has no name.
    const std::string& state = _animator->CurrentState(std::max(_animator->LayerIndex(_baseLayerName), 0));
    if (std::ranges::count(_randomizeAnimationNames, state) == 0) return;
    _animator->Advance(Random::Shared().Float(0, _animationRandomizeValue));
  }

  Ref<Animator> _animator;
  std::string _baseLayerName = "Base Layer";
  std::vector<std::string> _randomizeAnimationNames = {"Idle"};
  float _animationRandomizeValue = 5;  // seconds

  bool _isDue = false;
};

TYPE(RandomAnimationTime, Component) {
  Field("_animator", &RandomAnimationTime::_animator);
  Field("_baseLayerName", &RandomAnimationTime::_baseLayerName);
  Field("_randomizeAnimationNames", &RandomAnimationTime::_randomizeAnimationNames);
  Field("_animationRandomizeValue", &RandomAnimationTime::_animationRandomizeValue);
}

}  // namespace Zemlo

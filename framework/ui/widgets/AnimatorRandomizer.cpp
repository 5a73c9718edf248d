/*
 * Advances the animator by a random time between 0 and the configured seconds whenever the
 * component is enabled or Randomize is called; without an animator it does nothing.
 */
#include "framework/ui/widgets/AnimatorRandomizer.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

TYPE(AnimatorRandomizer, Component) {
  Field("_animator", &AnimatorRandomizer::_animator).OrOnSameObject();
  Field("_randomTimeSeconds", &AnimatorRandomizer::_randomTimeSeconds);
}

void AnimatorRandomizer::Randomize() {
  if (!_animator) _animator = Host().GetComponent<Animator>();
  if (_animator) _animator->Advance(Random::Shared().Float(0, _randomTimeSeconds));
}

}  // namespace Halvik

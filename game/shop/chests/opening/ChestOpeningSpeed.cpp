/*
 * Raises the speed of the animators below _root at most once per opening, and remembers them so
 * that SlowDown can set them back to 1.
 */
#include "game/shop/chests/opening/ChestOpeningSpeed.h"

#include "engine/scene/SceneObject.h"

namespace Zemlo {

TYPE(ChestOpeningSpeed, Component) {
  Field("_root", &ChestOpeningSpeed::_root);
  Field("_fastSpeed", &ChestOpeningSpeed::_fastSpeed);
  Event("onSkip", &ChestOpeningSpeed::_onSkip);
  Handler("SpeedUp", &ChestOpeningSpeed::SpeedUp);
}

void ChestOpeningSpeed::SpeedUp() {
  // Also true after SlowDown, so a late tap neither speeds anything up nor raises _onSkip.
  if (std::exchange(_animationFinished, true)) return;
  _animators.clear();
  for (Animator* animator : _root->GetComponentsInChildren<Animator>(true)) {
    _animators.emplace_back(animator);
    animator->SetSpeed(_fastSpeed);
  }
  _onSkip.Invoke();
}

void ChestOpeningSpeed::OnDisable() {
  SlowDown();
  // Has to follow SlowDown, which sets the flag.
  _animationFinished = false;
}

void ChestOpeningSpeed::SlowDown() {
  for (const Ref<Animator>& animator : _animators) {
    if (animator) animator->SetSpeed(1);
  }
  _animators.clear();
  _animationFinished = true;
}

}  // namespace Zemlo

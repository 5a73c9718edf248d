/*
 * Scales an object from nothing to full size whenever it is enabled, later for each further
 * position among its siblings.
 */
#include "engine/animation/Tween.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

// Lets the children of a list pop up one after another.
class ChildObjectShowAnim : public Component {
  friend struct ChildObjectShowAnimType;

  void OnEnable() override {
    // Needed at once, or the child would show at its old size during the delay.
    Host().Rect().SetScale(0);
    // With the defaults, index 3 starts after 0.2 + 3 * 0.08 = 0.44 and ends at 0.94.
    _showAnimTween = Tween::Scale(Host(), {1, 1}, _scaleDuration)
                         .SetEase(Easing(Ease::OutBack).WithOvershoot(1))
                         .SetDelay(_initialDelay + _siblingDelay * static_cast<float>(Host().SiblingIndex()));
  }
  void OnDisable() override { _showAnimTween.Kill(); }

  float _scaleDuration = 0.5f;
  float _initialDelay = 0.2f;
  float _siblingDelay = 0.08f;

  Tween _showAnimTween;
};

TYPE(ChildObjectShowAnim, Component) {
  Field("_scaleDuration", &ChildObjectShowAnim::_scaleDuration);
  Field("_initialDelay", &ChildObjectShowAnim::_initialDelay);
  Field("_siblingDelay", &ChildObjectShowAnim::_siblingDelay);
}

}  // namespace Zemlo

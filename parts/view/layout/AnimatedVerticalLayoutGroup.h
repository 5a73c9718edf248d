#pragma once

#include <vector>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Parts {

// A stack that grows upwards: the last child lies at the bottom. Children glide to their new places when others come or
// go, and what is added slides in from the side.
class AnimatedVerticalLayoutGroup : public Component {
 public:
  void AddElement(SceneObject& element);
  void AddElement(SceneObject& element, bool animateFromLeft);
  void RefreshLayout(bool animate);

 protected:
  void OnEnable() override { RefreshLayout(false); }
  void OnDisable() override;
  void OnChildrenChanged() override { RefreshLayout(true); }

 private:
  friend struct AnimatedVerticalLayoutGroupType;
  void KillTweens();

  float _spacing = 10;
  float _paddingTop = 0;
  float _paddingBottom = 0;
  float _animationDuration = 0.5f;
  Ease _animationEase = Ease::OutBack;
  bool _animateFromLeft = true;
  float _entryHorizontalDistance = 300;

  std::vector<Tween> _activeTweens;
  Ref<SceneObject> _elementAdded;
};

}  // namespace Parts

#pragma once

#include <vector>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Parts {

// A bottom-aligned vertical stack with the last child at the bottom. Children animate to their new positions when
// others are added or removed, and new ones slide in from the side.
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

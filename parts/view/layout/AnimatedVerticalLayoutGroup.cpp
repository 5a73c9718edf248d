/*
 * Stacks the active children of its host from the bottom up, either at once or with tweens. Each
 * refresh kills the tweens of the one before and computes all targets anew, so no child is moved
 * by two of them. AddElement notes the new child in _elementAdded, and the animated refresh that
 * reaches it starts it at the side.
 */
#include "parts/view/layout/AnimatedVerticalLayoutGroup.h"

#include <cmath>
#include <ranges>
#include <utility>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Parts {

TYPE(AnimatedVerticalLayoutGroup, Component) {
  Field("_spacing", &AnimatedVerticalLayoutGroup::_spacing);
  Field("_paddingTop", &AnimatedVerticalLayoutGroup::_paddingTop);
  Field("_paddingBottom", &AnimatedVerticalLayoutGroup::_paddingBottom);
  Field("_animationDuration", &AnimatedVerticalLayoutGroup::_animationDuration);
  Field("_animationEase", &AnimatedVerticalLayoutGroup::_animationEase);
  Field("_animateFromLeft", &AnimatedVerticalLayoutGroup::_animateFromLeft);
  Field("_entryHorizontalDistance", &AnimatedVerticalLayoutGroup::_entryHorizontalDistance);
}

void AnimatedVerticalLayoutGroup::AddElement(SceneObject& element, bool animateFromLeft) {
  _animateFromLeft = animateFromLeft;
  AddElement(element);
}

void AnimatedVerticalLayoutGroup::AddElement(SceneObject& element) {
  // Noted before SetParent, because the change of children may already cause a refresh, which has
  // to know the new child.
  _elementAdded = &element;
  element.SetParent(&Host());
  RefreshLayout(true);
}

void AnimatedVerticalLayoutGroup::RefreshLayout(bool animate) {
  KillTweens();
  const bool moves = animate && IsRunning();
  float y = std::trunc(_paddingBottom);
  // Goes from the last child upward: with no bottom padding, a spacing of 10 and a lowest child 50
  // high, the targets are 0 and 60.
  for (const auto& child : std::views::reverse(Host().Children())) {
    if (!child->IsActive() || child->IsDestroyed()) continue;
    RectTransform& rect = child->Rect();
    rect.SetPivot({0.5f, 0});
    rect.SetAnchors({0.5f, 0}, {0.5f, 0});
    rect.SetWidth(Host().Rect().Width());
    const Vector2 target{0, y};
    y += rect.Height() + _spacing;
    if (!moves) {
      rect.SetAnchoredPosition(target);
      continue;
    }
    if (_elementAdded == child.get()) {
      rect.SetAnchoredPosition({_animateFromLeft ? -_entryHorizontalDistance : _entryHorizontalDistance, target.Y});
      // Forgotten once placed, so that the next refresh moves the child on from where it is.
      _elementAdded = nullptr;
    }
    _activeTweens.push_back(Tween::Position(*child, target, _animationDuration).SetEase(_animationEase));
  }
}

void AnimatedVerticalLayoutGroup::OnDisable() {
  KillTweens();
  _elementAdded = nullptr;
}

void AnimatedVerticalLayoutGroup::KillTweens() {
  for (const Tween& tween : std::exchange(_activeTweens, {})) tween.Kill();
}

}  // namespace Parts

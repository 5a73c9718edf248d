#include "framework/ui/grids/LoopGridSlotFollower.h"

#include "engine/base/Type.h"
#include "framework/ui/layout/FollowTransformWithinRect.h"

namespace Halvik {

TYPE(LoopGridSlotFollower, Component) {
  Field("_loopGridController", &LoopGridSlotFollower::_loopGridController).ListOf<Component>();
  Field("_horizontal", &LoopGridSlotFollower::_horizontal);
  Field("_inverted", &LoopGridSlotFollower::_inverted);
  Field("_follow", &LoopGridSlotFollower::_follow).OrOnSameObject();
  Field("_slotIndex", &LoopGridSlotFollower::_slotIndex);
}

void LoopGridSlotFollower::OnEnable() {
  if (_loopGridController) _loopGridController->ShowingRange.Add(this, &LoopGridSlotFollower::OnShowingRange);
}
void LoopGridSlotFollower::OnDisable() {
  if (_loopGridController) _loopGridController->ShowingRange.Remove(this, &LoopGridSlotFollower::OnShowingRange);
}
void LoopGridSlotFollower::OnShowingRange(const ShowingRangeEventArg& range) {
  _showingRange = range;
  Setup(_slotIndex);
}

void LoopGridSlotFollower::Setup(int index) {
  _slotIndex = index;
  if (!_follow) _follow = Host().GetComponent<FollowTransformWithinRect>();
  if (!_loopGridController || !_follow) return;
  SceneObject* slot = _loopGridController->GetElementAtIndex(index);
  _follow->SetTarget(slot);
  if (slot != nullptr || !_showingRange) return;
  if (index < _showingRange->Min) {
    HoldAtEnd(true);
  } else if (index > _showingRange->Max) {
    HoldAtEnd(false);
  }
}

void LoopGridSlotFollower::HoldAtEnd(bool isFirstEnd) {
  using Follow = FollowTransformWithinRect;
  const bool isLeftOrTop = isFirstEnd != _inverted;
  if (_horizontal) {
    _follow->ForceSnap({}, isLeftOrTop ? Follow::SnapLeftOrRight::Left : Follow::SnapLeftOrRight::Right);
  } else {
    _follow->ForceSnap(isLeftOrTop ? Follow::SnapTopOrBottom::Top : Follow::SnapTopOrBottom::Bottom, {});
  }
}

}  // namespace Halvik

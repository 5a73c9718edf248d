/*
 * Lets one finger drag either this view or its configured receivers, and turns pulling the content
 * down into events. OnBeginDrag picks the side, and OnDrag and OnEndDrag follow that choice
 * through _draggingFinger and _routeToParent. Independently of this, Update compares the pull
 * distance with the offset and acts when the state flips.
 */
#include "framework/ui/lists/scroll/ScrollRectEx.h"

#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/controls/Pointer.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"

namespace Halvik {

TYPE(ScrollRectEx, ScrollView) {
  Field("_parentScroll", &ScrollRectEx::_parentScroll).Optional();
  Field("_parentWithNormalScroll", &ScrollRectEx::_parentWithNormalScroll).Optional();
  Field("_parentSnap", &ScrollRectEx::_parentSnap).Optional();
  Field("_disablePullUpdate", &ScrollRectEx::_disablePullUpdate);
  Field("_pullToUpdateOffset", &ScrollRectEx::_pullToUpdateOffset);
  Event("onPullStart", &ScrollRectEx::OnPullStart);
  Event("onPullEnd", &ScrollRectEx::OnPullEnd);
}

void ScrollRectEx::SetParentSnap(ScrollRectSnap* snap) {
  _parentSnap = snap;
}

void ScrollRectEx::SetNormalizedPositionFast(Vector2 value) {
  SetNormalizedPositionOptimized(value.X, 0);
  SetNormalizedPositionOptimized(value.Y, 1);
}

void ScrollRectEx::SetNormalizedPositionOptimized(float value, int axis) {
  if (!IsRunning() || Content() == nullptr) return;
  constexpr float noticeable = 0.01f;
  const Vector2 next = ContentPositionFor(value, axis);
  // The threshold is compared with the distance the content would move, not with the normalized
  // value, so tiny changes cost no update.
  if (Distance(next, Content()->Rect().AnchoredPosition()) > noticeable) SetContentAnchoredPosition(next);
}

template <class THandler>
void ScrollRectEx::Route(void (THandler::*event)(Pointer&), Pointer& pointer) {
  if (_parentScroll) ((*_parentScroll).*event)(pointer);
  if (_parentWithNormalScroll) ((*_parentWithNormalScroll).*event)(pointer);
  if (_parentSnap) ((*_parentSnap).*event)(pointer);
}

void ScrollRectEx::OnBeginDrag(Pointer& pointer) {
  // Further fingers are ignored until the first one ends its drag.
  if (_draggingFinger || pointer.Button != 0) return;
  _draggingFinger = pointer.Id;
  // The direction is judged once, so a drag that turns later stays where it began. Without
  // receivers, this view takes the drag itself.
  _routeToParent = IsAcross(pointer.Delta) && HasReceivers();
  if (_routeToParent) {
    Route(&IBeginDragHandler::OnBeginDrag, pointer);
  } else {
    ScrollView::OnBeginDrag(pointer);
  }
}

void ScrollRectEx::OnDrag(Pointer& pointer) {
  if (_draggingFinger != pointer.Id || pointer.Button != 0) return;
  if (_routeToParent) {
    Route(&IDragHandler::OnDrag, pointer);
  } else {
    ScrollView::OnDrag(pointer);
  }
}

void ScrollRectEx::OnEndDrag(Pointer& pointer) {
  if (_draggingFinger != pointer.Id || pointer.Button != 0) return;
  _draggingFinger.reset();
  // Both drag fields are cleared before the event goes out. If a handler disables this object,
  // OnDisable then finds no drag to end a second time.
  if (std::exchange(_routeToParent, false)) {
    Route(&IEndDragHandler::OnEndDrag, pointer);
  } else {
    ScrollView::OnEndDrag(pointer);
  }
}

void ScrollRectEx::OnEnable() {
  _pullInProgress = false;
  ScrollView::OnEnable();
}

void ScrollRectEx::OnDisable() {
  // End a forwarded drag, so that its receivers do not wait forever.
  if (_draggingFinger && _routeToParent) {
    // The id has to match the recorded finger, or OnEndDrag would ignore this pointer.
    Pointer gone{.Id = *_draggingFinger};
    OnEndDrag(gone);
  }
  _draggingFinger.reset();
  ScrollView::OnDisable();
}

// ContentBounds expands content that is shorter than the view to fill it.
float ScrollRectEx::PullDistance() const {
  return ViewBounds().Top() - ContentBounds().Top();
}

void ScrollRectEx::Update() {
  if (_disablePullUpdate || Content() == nullptr) return;
  const bool isPulled = PullDistance() >= static_cast<float>(_pullToUpdateOffset);
  if (isPulled == _pullInProgress) return;
  // The state is also cleared when no end event follows, so pulling down again with the finger
  // still held raises OnPullStart again.
  _pullInProgress = isPulled;
  if (isPulled) {
    OnPullStart.Invoke();
  } else if (!Input::IsHeld(0) && !Input::IsHeld(2)) {
    // Pushing the content back while holding it cancels the pull.
    OnPullEnd.Invoke();
  }
}

}  // namespace Halvik

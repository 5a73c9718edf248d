/*
 * Keeps one normalized position per page in _points and moves the view to one of them. Snap stores
 * a request, and LateUpdate hands it to SnapStart, which picks the target and calls SnapBegin. The
 * view then jumps at once or is moved by Glide until SnapEnd reports the page. Between snaps,
 * scroll events make the nearest page the current one. SetScreens has to run before _children is
 * read, because those plain pointers do not keep the pages alive.
 */
#include "framework/ui/lists/scroll/ScrollRectSnap.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/ScrollView.h"
#include "engine/frame/Time.h"
#include "engine/ui/Screen.h"
#include "engine/ui/layout/Layout.h"

namespace Halvik {
namespace {

constexpr float MaxSwipeSeconds = 0.3f;   // seconds
constexpr float MinScrollLength = 0.01f;  // lengths below this count as zero

}  // namespace

TYPE(ScrollRectSnap, Component) {
  Requires<ScrollView>();
  Field("_threshold", &ScrollRectSnap::_threshold);
  Field("_useSwipe", &ScrollRectSnap::_useSwipe);
  Field("_useDrag", &ScrollRectSnap::_useDrag);
  Field("_useWheel", &ScrollRectSnap::_useWheel);
  Field("_snapHorizontally", &ScrollRectSnap::_snapHorizontally);
  Field("_snapVertically", &ScrollRectSnap::_snapVertically);
  Field("_neglectSomeChildren", &ScrollRectSnap::_neglectSomeChildren);
  Field("_tryMoveSnapToViewportCenter", &ScrollRectSnap::_tryMoveSnapToViewportCenter);
  Field("_snapTime", &ScrollRectSnap::_snapTime);
  Event("onDragStart", &ScrollRectSnap::OnDragStartEvent);
  Event("onSnapBegin", &ScrollRectSnap::OnSnapBeginEvent);
  Event("onSnapEnd", &ScrollRectSnap::OnSnapEndEvent);
  Event("onDragEndIndex", &ScrollRectSnap::OnDragEndIndexEvent);
  Event("onTargetIndexChanged", &ScrollRectSnap::TargetIndexChangedEvent);
  Handler("OnScrollValueChanged", &ScrollRectSnap::OnScrollValueChanged);
  Handler("NextTarget", &ScrollRectSnap::NextTarget);
  Handler("PreviousTarget", &ScrollRectSnap::PreviousTarget);
}

// Also called before Awake, because panels are set up while inactive.
void ScrollRectSnap::FindScroll() {
  if (_scroll) return;
  _scroll = Host().GetComponent<ScrollView>();
  // Read once, before any snap, because SnapBegin switches inertia off and SnapEnd restores this
  // value.
  if (_scroll) _cachedInertia = _scroll->HasInertia();
}

void ScrollRectSnap::Start() {
  _swipeThreshold = _threshold;
  SetScreens();
}

void ScrollRectSnap::OnEnable() {
  Screen::Resized().Add(this, &ScrollRectSnap::StayOnPage);
}

// An interrupted drag gets no end event, which would leave the view between pages.
void ScrollRectSnap::OnDisable() {
  Screen::Resized().Remove(this, &ScrollRectSnap::StayOnPage);
  // Snap merely stores the request, so the page is restored by the next LateUpdate that runs.
  if (std::exchange(_isDragged, false)) Snap(_currentTarget, true);
}

// The pages change their size with the window, but the content keeps its offset.
void ScrollRectSnap::StayOnPage() {
  // A waiting request is left alone, since calling Snap here would replace its page with the old
  // one.
  if (_useDrag && _currentTarget >= 0 && !_callAfterRectTransformUpdate) Snap(_currentTarget, true);
}

SceneObject* ScrollRectSnap::Content() const {
  return _scroll ? _scroll->Content() : nullptr;
}

// --- Screens

void ScrollRectSnap::SetScreens() {
  FindScroll();
  _children.clear();
  const SceneObject* content = Content();
  if (content == nullptr) return;
  for (const auto& child : content->Children()) {
    if (child->IsActive() && !child->IsDestroyed()) _children.push_back(child.get());
  }
  const auto isCounted = [](const SceneObject* child) { return !child->Name().starts_with("__"); };
  if (_neglectSomeChildren) {
    // This lowers the count but does not filter _children. Points are made for the first _screens
    // children, so the uncounted ones have to come last.
    _screens = static_cast<int>(std::ranges::count_if(_children, isCounted));
  } else {
    _screens = HasVirtualChildren() ? _virtualChildrenCount : static_cast<int>(_children.size());
  }
  if (_screens < 1) return;

  _points.clear();
  for (int i = 0; i < _screens; ++i) {
    if (HasVirtualChildren()) {
      // Virtual pages are spread evenly: five of them give 0, 0.25, 0.5, 0.75 and 1. A single page
      // gets 0, which avoids dividing by zero. Vertical lists are reversed because their
      // normalized position is 1 at the top.
      const float share = _screens == 1 ? 0 : static_cast<float>(i) / static_cast<float>(_screens - 1);
      _points.push_back(_snapHorizontally ? share : 1 - share);
    } else {
      _points.push_back(PointOf(*_children[static_cast<std::size_t>(i)]));
    }
  }
  if (_tryMoveSnapToViewportCenter) {
    const Vector2 share = _scroll->ViewBounds().Size() * 0.5f;
    const Vector2 size = content->Rect().Size();
    // Half a view as a share of the content. A view of 400 in content of 2000 gives 0.1, so a
    // point at 0.05 moves to 0 and one at 0.95 moves to 1.
    const float step = _snapHorizontally ? share.X / size.X : share.Y / size.Y;
    for (float& point : _points) {
      if (point < step) point = 0;
      if (point > 1 - step) point = 1;
    }
  }
  if (!HasVirtualChildren()) {
    // Trailing pages can start beyond the last scroll position: an edge at 1900 with 1600 hidden
    // gives about 1.19, which becomes 1. Virtual points are already within the range.
    for (float& point : _points) point = std::clamp(point, 0.f, 1.f);
  }
}

// Returns the position that aligns the child's left or top edge with the view's.
float ScrollRectSnap::PointOf(const SceneObject& child) const {
  const Rect content = Content()->Rect().LocalRect();
  const Vector2 hidden = content.Size() - _scroll->ViewBounds().Size();
  // The child's rect is shifted by its local position, which puts it in the same space as the
  // content's rect.
  const Rect place = child.Rect().LocalRect().Moved(child.Rect().LocalPosition());
  if ((_snapHorizontally ? hidden.X : hidden.Y) < MinScrollLength) return 0;
  // With content of 2000 and a view of 400, 1600 is hidden, so a child 800 from the left edge gets
  // 0.5. Vertically, a child 800 below the top gets -800 / 1600 + 1 = 0.5.
  return _snapHorizontally ? (place.X - content.X) / hidden.X : (place.Top() - content.Top()) / hidden.Y + 1;
}

void ScrollRectSnap::OverrideChildrenCount(int count) {
  // A count of 0 returns to counting the real children.
  _virtualChildrenCount = count;
  SetScreens();
}

int ScrollRectSnap::FindNearest(float f, std::span<const float> list) {
  // On a tie the lower index wins, and an empty list gives 0.
  const auto nearest = std::ranges::min_element(list, {}, [f](float point) { return std::abs(point - f); });
  return nearest == list.end() ? 0 : static_cast<int>(nearest - list.begin());
}

void ScrollRectSnap::GetNearestScreens(int& first, int& second) const {
  first = second = -1;
  if (!_scroll) return;
  const Vector2 position = _scroll->NormalizedPosition();
  const float at = _scroll->ScrollsHorizontally() ? position.X : position.Y;
  const auto distance = [&](int screen) {
    return screen < 0 ? std::numeric_limits<float>::max() : std::abs(_points[static_cast<std::size_t>(screen)] - at);
  };
  for (int i = 0; i < static_cast<int>(_points.size()); ++i) {
    if (distance(i) < distance(first)) {
      // The former nearest screen moves down to second place. For points 0, 0.5 and 1 at position
      // 0.6, screen 1 pushes screen 0 to second, and screen 2 then replaces it there.
      second = std::exchange(first, i);
    } else if (distance(i) < distance(second)) {
      second = i;
    }
  }
}

// --- Targets

void ScrollRectSnap::SetCurrentTarget(int index) {
  // The new index is stored before the event, so listeners that read CurrentTarget already see it.
  if (std::exchange(_currentTarget, index) != index) TargetIndexChangedEvent.Invoke(index);
}

void ScrollRectSnap::UpdateCurrentTarget(int index) {
  SetScreens();
  if (!_scroll) return;
  const int count = static_cast<int>(_points.size());
  const Vector2 position = _scroll->NormalizedPosition();
  // Both targets begin at the present position, so an axis without snapping stays where it is.
  _targetH = position.X;
  _targetV = position.Y;
  if (index >= 0 && index < count) {
    const float point = _points[static_cast<std::size_t>(index)];
    if (_snapHorizontally) _targetH = point;
    if (_snapVertically) _targetV = point;
  }
  // The order of min and max matters: with no points the result is -1, the value for no target.
  SetCurrentTarget(std::min(std::max(index, 0), count - 1));
}

void ScrollRectSnap::OnScrollValueChanged(Vector2 /*position*/) {
  // While snapping, do not report the page being left: listeners would snap back to it.
  if (!_lerp && !_callAfterRectTransformUpdate) UpdateNearestTarget();
}

void ScrollRectSnap::UpdateNearestTarget() {
  if (!_scroll) return;
  const Vector2 position = _scroll->NormalizedPosition();
  if (_scroll->ScrollsHorizontally() && _snapHorizontally) UpdateCurrentTarget(FindNearest(position.X, _points));
  if (_scroll->ScrollsVertically() && _snapVertically) UpdateCurrentTarget(FindNearest(position.Y, _points));
}

void ScrollRectSnap::SetCenteredObject(int number) {
  if (!_scroll) return;
  const int count = static_cast<int>(_children.size());
  if (_neglectSomeChildren && (number < 0 || number >= count)) return;
  // With virtual pages the index can exceed the real children, and the last child is then used.
  _centeredObject = count == 0 ? nullptr : _children[static_cast<std::size_t>(std::clamp(number, 0, count - 1))];
}

// --- Snapping

void ScrollRectSnap::Snap(int index, bool instant) {
  _callAfterRectTransformUpdate = {index, instant};
}

void ScrollRectSnap::Snap(SceneObject* object, bool instant) {
  if (object == nullptr) return;
  _centeredObject = object;
  SetScreens();
  // An object that is not an active child is remembered as centered, but no snap is requested.
  const auto at = std::ranges::find(_children, object);
  if (at != _children.end()) Snap(static_cast<int>(at - _children.begin()), instant);
}

void ScrollRectSnap::NextTarget() {
  Snap(std::min(_currentTarget + 1, static_cast<int>(_points.size()) - 1));
}
void ScrollRectSnap::PreviousTarget() {
  Snap(std::max(_currentTarget - 1, 0));
}

void ScrollRectSnap::SnapHorizontal(float horizontalPosition, bool instant) {
  SnapAxis(_targetH, horizontalPosition, instant);
}
void ScrollRectSnap::SnapVertical(float verticalPosition, bool instant) {
  SnapAxis(_targetV, verticalPosition, instant);
}
void ScrollRectSnap::SnapAxis(float& target, float position, bool instant) {
  SetScreens();
  if (!_scroll) return;
  target = position;
  SnapBegin(instant);
}

void ScrollRectSnap::SnapStart(const Request& request) {
  // The points are measured from the children's rects, so the layout has to be up to date before
  // UpdateCurrentTarget reads them.
  if (Content() != nullptr) Layout::ForceRebuild(*Content());
  UpdateCurrentTarget(request.Index);
  if (_scroll) SnapBegin(request.IsInstant);
}

void ScrollRectSnap::SnapBegin(bool instant) {
  // Inertia would go on moving the content against the snap.
  _scroll->SetInertia(false);
  _lerp = !instant;
  SetCenteredObject(_currentTarget);
  OnSnapBeginEvent.Invoke();
  // The view is checked again because a listener may have destroyed it.
  if (!instant || !_scroll) return;
  _scroll->SetNormalizedPosition({_targetH, _targetV});
  SnapEnd();
}

void ScrollRectSnap::LateUpdate() {
  // The request is cleared before it is carried out. If a listener calls Snap meanwhile, the new
  // request survives until the next LateUpdate.
  if (_callAfterRectTransformUpdate) SnapStart(*std::exchange(_callAfterRectTransformUpdate, {}));
  _swipeTimer += Time::DeltaTime();
  if (_lerp && _scroll) Glide();
}

void ScrollRectSnap::Glide() {
  _currentSnapTime += Time::DeltaTime();
  const float share = _snapTime > 0 ? _tweenEase.EasedValue(_currentSnapTime / _snapTime) : 1;
  // Each step starts from the present position, not from where the glide began, so the view closes
  // in faster than the easing alone suggests. The last step has a share of 1 and lands exactly on
  // the target.
  _scroll->SetNormalizedPosition(Lerp(_scroll->NormalizedPosition(), {_targetH, _targetV}, std::min(share, 1.f)));
  if (share < 1) return;
  _currentSnapTime = 0;
  SnapEnd();
}

void ScrollRectSnap::SnapEnd() {
  _scroll->SetInertia(_cachedInertia);
  _lerp = false;
  // Saved first, so that all end events name the same page even if a listener changes the target.
  const int reached = _currentTarget;
  OnSnapEndEvent.Invoke();
  OnDragEndIndexEvent.Invoke(reached);
  SetScreens();  // a listener may have changed the children
  if (reached >= 0 && reached < static_cast<int>(_children.size())) {
    OnDragEndEvent.Invoke(_children[static_cast<std::size_t>(reached)]);
  }
}

// --- Drags

bool ScrollRectSnap::IgnoresDrag(Pointer& pointer) const {
  if (!_useDrag) pointer.IsUsed = false;
  return !_useDrag;
}

void ScrollRectSnap::OnBeginDrag(Pointer& pointer) {
  if (IgnoresDrag(pointer)) return;
  _isDragged = true;
  OnDragStartEvent.Invoke();
  if (Content() == nullptr) return;
  if (_currentTarget < 0) SetCurrentTarget(FindNearest(_scroll->NormalizedPosition().X, _points));
  _dragStartTarget = _currentTarget;
  _startPosX = Content()->Rect().LocalPosition().X;
  // LateUpdate keeps adding to this timer, so at release it holds the length of the drag.
  _swipeTimer = 0;
  _currentSnapTime = 0;
  SetScreens();
}

void ScrollRectSnap::OnDrag(Pointer& pointer) {
  if (IgnoresDrag(pointer)) return;
  // Dragging takes over from a running glide. SnapEnd will not run for it, so inertia is restored
  // here.
  _lerp = false;
  if (_scroll) _scroll->SetInertia(_cachedInertia);
}

void ScrollRectSnap::OnEndDrag(Pointer& pointer) {
  if (IgnoresDrag(pointer)) return;
  _isDragged = false;
  SetScreens();
  if (Content() == nullptr) return;
  // Positive when the content has moved left, towards the next page.
  const float way = _startPosX - Content()->Rect().LocalPosition().X;
  if (_useSwipe && std::abs(way) > static_cast<float>(_swipeThreshold) && _swipeTimer < MaxSwipeSeconds) {
    // Count from the starting page, because a long swipe has already made the next page the target.
    const int last = static_cast<int>(_points.size()) - 1;
    // Starting on page 2, a short swipe gives max(2, 3) = 3. If the drag has already made page 3
    // the target, the result is still 3, not 4. Going back mirrors this, and both ends are limited
    // to existing pages.
    Snap(way > 0 ? std::min(std::max(_currentTarget, _dragStartTarget + 1), last)
                 : std::max(std::min(_currentTarget, _dragStartTarget - 1), 0));
    return;
  }
  const Vector2 position = _scroll->NormalizedPosition();
  if (_scroll->ScrollsHorizontally() && _snapHorizontally) Snap(FindNearest(position.X, _points));
  if (_scroll->ScrollsVertically() && _snapVertically) Snap(FindNearest(position.Y, _points));
}

void ScrollRectSnap::OnScroll(Pointer& pointer) {
  const float way = pointer.Wheel.X - pointer.Wheel.Y;
  // Wheel input during a glide or before a waiting snap is dropped, so one spin does not skip
  // through several pages.
  if (!_useWheel || way == 0 || _lerp || _callAfterRectTransformUpdate) return;
  way > 0 ? NextTarget() : PreviousTarget();
}

}  // namespace Halvik

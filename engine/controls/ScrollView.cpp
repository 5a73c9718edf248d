/*
 * Moves a content rectangle inside a viewport in response to drags, wheel turns, scrollbars and
 * calls, and reports where it ends up. A press stops the movement, a drag places the content
 * directly while collecting samples, and the release turns these into a velocity. While no drag
 * runs, LateUpdate spends the remaining wheel distance and the velocity, then compares the bounds
 * with the last reported ones to update scrollbars and listeners. Gap measures how far the content
 * is out of bounds, and drag, wheel and glide all correct themselves by it.
 */
#include "engine/controls/ScrollView.h"

#include <cmath>

#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/PointerSystem.h"
#include "engine/controls/Scrollbar.h"
#include "engine/controls/SightGuard.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {
namespace {

constexpr double SampledSeconds = 0.1;   // window for measuring the release velocity
constexpr double RestingSeconds = 0.05;  // no inertia if the finger paused this long before release
constexpr float SlowestGlide = 12;       // units per second; slower movement stops
constexpr float ClickableGlide = 120;    // above this speed, a press stops the scrolling without clicking
// Tolerance in units, below which a remaining distance counts as covered and a hidden part as not
// there.
constexpr float Nearly = 0.5f;
constexpr float WheelSpeed = 18;  // exponential decay rate of the remaining wheel distance
// Also the share of the finger's way that the content follows at the very start of an overscroll.
constexpr float RubberSoftness = 0.55f;

float& At(Vector2& vector, int axis) {
  return axis == 0 ? vector.X : vector.Y;
}
float At(const Vector2& vector, int axis) {
  return axis == 0 ? vector.X : vector.Y;
}

// Rubber-band function: maps a drag distance to an overscroll that approaches the view's length.
float Stretched(float way, float length) {
  // Written as a negation so that NaN is caught along with zero, by which the next line would
  // divide.
  if (!(length > 0)) return 0;
  // With a length of 400, a pull of 100 gives (1 - 1 / 1.1375) * 400, about 48.
  return std::copysign((1 - 1 / (std::abs(way) * RubberSoftness / length + 1)) * length, way);
}
// The inverse of Stretched.
float Unstretched(float stretched, float length) {
  // The cap of 0.99 keeps the divisor 1 - share above zero when the content is a whole view length
  // or more out of bounds.
  const float share = std::min(std::abs(stretched) / std::max(length, 1.f), 0.99f);
  return std::copysign((1 / (1 - share) - 1) * length / RubberSoftness, stretched);
}

}  // namespace

ENUM(ScrollEnds, Elastic, Hard, Open);

TYPE(ScrollView, Component) {
  Field("content", &ScrollView::_content);
  Field("viewport", &ScrollView::_viewport).Optional();
  Field("horizontal", &ScrollView::_isHorizontal);
  Field("vertical", &ScrollView::_isVertical);
  Field("inertia", &ScrollView::_hasInertia);
  Field("ends", &ScrollView::_ends);
  Field("elasticity", &ScrollView::_elasticity);
  Field("decelerationRate", &ScrollView::_decelerationRate);
  Field("wheelStep", &ScrollView::_wheelStep);
  Field("horizontalScrollbar", &ScrollView::_horizontalScrollbar).Optional();
  Field("verticalScrollbar", &ScrollView::_verticalScrollbar).Optional();
  Event("onValueChanged", &ScrollView::ValueChanged);
  Handler("StopMovement", &ScrollView::StopMovement);
  Handler("SetHorizontalPosition", &ScrollView::SetHorizontalPosition);
  Handler("SetVerticalPosition", &ScrollView::SetVerticalPosition);
}

void ScrollView::SetContent(SceneObject* content) {
  _content = content;
  StopMovement();
}
SceneObject& ScrollView::Viewport() const {
  return _viewport ? *_viewport : Host();
}

Rect ScrollView::ViewBounds() const {
  return Viewport().Rect().LocalRect();
}
// Content smaller than the view is padded to the view's size around its pivot.
Rect ScrollView::ContentBounds() const {
  // Without content, the bounds are empty rather than padded.
  if (!_content) return {};
  const RectTransform& view = Viewport().Rect();
  Rect bounds;
  bool isFirst = true;
  for (const Vector2 corner : _content->Rect().WorldCorners()) {
    const Vector2 point = view.ToLocal(corner);
    const Vector2 low = isFirst ? point : Vector2{std::min(bounds.X, point.X), std::min(bounds.Y, point.Y)};
    const Vector2 high = isFirst ? point : Vector2{std::max(bounds.Right(), point.X), std::max(bounds.Top(), point.Y)};
    bounds = Rect::FromCorners(low, high);
    isFirst = false;
  }
  // The pivot decides which side grows. Content 100 high in a view of 400 lacks 300; with a pivot
  // Y of 1, all of it is added below and the top edge stays.
  const Vector2 pivot = _content->Rect().Pivot();
  const Vector2 missing{std::max(view.Width() - bounds.Width, 0.f), std::max(view.Height() - bounds.Height, 0.f)};
  return {bounds.X - missing.X * pivot.X, bounds.Y - missing.Y * pivot.Y, bounds.Width + missing.X,
          bounds.Height + missing.Y};
}

Vector2 ScrollView::NormalizedPosition() const {
  const Rect view = ViewBounds();
  const Rect content = ContentBounds();
  const Vector2 hidden = content.Size() - view.Size();
  // Content that fits reports the start position: left and top.
  return {hidden.X > Nearly ? (view.X - content.X) / hidden.X : 0,
          hidden.Y > Nearly ? (view.Y - content.Y) / hidden.Y : 1};
}
void ScrollView::SetNormalizedPosition(Vector2 position) {
  Place(position.X, 0);
  Place(position.Y, 1);
}
void ScrollView::SetHorizontalPosition(float position) {
  Place(position, 0);
}
void ScrollView::SetVerticalPosition(float position) {
  Place(position, 1);
}

// Moves the content even along an axis that is disabled for dragging, since it does not go through
// MoveBy.
void ScrollView::Place(float position, int axis) {
  if (!_content) return;
  // The bounds used below depend on the content's size, so the layout must be up to date before
  // they are read.
  Layout::ForceRebuild(*_content);
  // StopMovement clears only the velocity; a leftover wheel distance would carry the content away
  // from the new place.
  _wheelWay = {};
  StopMovement();
  SetContentAnchoredPosition(ContentPositionFor(position, axis));
}

// Needs content, which Place checks first. Only the chosen axis changes, the other keeps its
// current coordinate.
Vector2 ScrollView::ContentPositionFor(float position, int axis) const {
  const Rect view = ViewBounds();
  const Rect content = ContentBounds();
  const float hidden = At(content.Size() - view.Size(), axis);
  Vector2 next = _content->Rect().AnchoredPosition();
  // The first term aligns the lower left edges, which is position 0. The second moves the content
  // back by the hidden part: with 600 hidden, position 0.25 shifts it by -150.
  At(next, axis) += At(view.LowerLeft() - content.LowerLeft(), axis) - position * hidden;
  return next;
}

void ScrollView::SetContentAnchoredPosition(Vector2 position) {
  if (_content && position != _content->Rect().AnchoredPosition()) _content->Rect().SetAnchoredPosition(position);
}
// Needs content; the callers check for it.
void ScrollView::MoveBy(Vector2 way) {
  SetContentAnchoredPosition(_content->Rect().AnchoredPosition() +
                             Vector2{_isHorizontal ? way.X : 0, _isVertical ? way.Y : 0});
}

// The sign is that of the correction: for a view from 0 to 400 and content from 30 to 1030, the
// result is -30. As ContentBounds is at least as large as the view, both ends cannot be missing at
// once.
Vector2 ScrollView::Gap(Vector2 moved) const {
  if (_ends == ScrollEnds::Open) return {};
  const Rect view = ViewBounds();
  const Rect content = ContentBounds().Moved(moved);
  const auto missing = [](float viewLow, float viewHigh, float low, float high) {
    constexpr float rounding = 0.01f;  // without a tolerance the content would never settle
    if (low > viewLow + rounding) return viewLow - low;
    return high < viewHigh - rounding ? viewHigh - high : 0.f;
  };
  return {_isHorizontal ? missing(view.X, view.Right(), content.X, content.Right()) : 0,
          _isVertical ? missing(view.Y, view.Top(), content.Y, content.Top()) : 0};
}

void ScrollView::ShiftContent(Vector2 way) {
  SetContentAnchoredPosition(_content->Rect().AnchoredPosition() + way);
  // The drag computes positions from _contentStart, so without a new start the next drag step
  // would undo the shift.
  if (_isDragged) RestartDrag();
  // Past samples move along, or the jump would count as finger speed on release.
  for (Sample& sample : _samples) sample.Position += way;
}

// With both axes enabled this is never true, and an exact diagonal counts as along the axis.
bool ScrollView::IsAcross(Vector2 movement) const {
  const float x = std::abs(movement.X);
  const float y = std::abs(movement.Y);
  return (!_isHorizontal && x > y) || (!_isVertical && x < y);
}

void ScrollView::OnInitializePotentialDrag(Pointer& pointer) {
  // The speed must be tested before StopMovement clears it.
  if (_velocity.Length() > ClickableGlide) {
    pointer.MayClick = false;
    SightGuard::Restart(Host(), SightGuard::Known);  // a double tap is not meant for what has stopped there
  }
  _wheelWay = {};
  StopMovement();
  // An enclosing scroll view may be moving too.
  SceneObject* next = DragRelay::NextAbove(Host());
  if (next != nullptr) PointerSystem::Send(*next, &IInitializePotentialDragHandler::OnInitializePotentialDrag, pointer);
}

void ScrollView::OnBeginDrag(Pointer& pointer) {
  // A second pointer cannot take over a drag that is running here or has been relayed.
  if (_isDragged || _relay.IsOn()) return;
  // Set before relaying, because OnDrag and OnEndDrag let only this pointer through to the relay
  // as well.
  _finger = pointer.Id;
  if (IsAcross(pointer.Delta) && _relay.Begin(Host(), pointer)) return;
  if (pointer.Button != 0 || !_content) return;
  _isDragged = true;
  _dragStart = Viewport().Rect().ToLocal(pointer.DragStart);
  _dragWay = {};
  RestartDrag();
  _samples.clear();
  // Dated one frame back, so that a drag step in the current frame adds a second sample instead of
  // overwriting the start.
  Sampled(Time::UnscaledNow() - Time::UnscaledDeltaTime());
}

// Chooses _contentStart so that the current finger position yields the current content position.
void ScrollView::RestartDrag() {
  _contentStart = _content->Rect().AnchoredPosition() - _dragWay;
  if (_ends != ScrollEnds::Elastic) return;
  const Vector2 gap = Gap();
  const Vector2 view = ViewBounds().Size();
  // An overscroll on screen is already damped, and OnDrag will damp it again. So the start is
  // moved out to the undamped distance: 48 visible units in a view of 400 stand for a pull of 100.
  // Without this, the content would jump when caught while springing back.
  _contentStart += gap - Vector2{Unstretched(gap.X, view.X), Unstretched(gap.Y, view.Y)};
}

void ScrollView::OnDrag(Pointer& pointer) {
  if (pointer.Id != _finger) return;
  if (_relay.Drag(pointer) || !_isDragged || pointer.Button != 0 || !_content) return;
  // Measured from the start of the drag rather than from the last step, so errors do not add up.
  _dragWay = Viewport().Rect().ToLocal(pointer.Position) - _dragStart;
  const Vector2 wanted = _contentStart + _dragWay;
  Vector2 way = wanted - _content->Rect().AnchoredPosition();
  const Vector2 gap = Gap(way);
  // Puts the content exactly at the end. Elastic ends then let it out again by the damped part of
  // the same gap, Hard ends leave it there, and for Open ends the gap is zero.
  way += gap;
  if (_ends == ScrollEnds::Elastic) {
    const Vector2 view = ViewBounds().Size();
    way -= {Stretched(gap.X, view.X), Stretched(gap.Y, view.Y)};
  }
  MoveBy(way);
  Sampled(Time::UnscaledNow());
}

void ScrollView::OnEndDrag(Pointer& pointer) {
  if (pointer.Id != _finger) return;
  if (_relay.End(pointer) || pointer.Button != 0) return;
  // Without inertia, the velocity stays as it was, but Glide still springs elastic content back
  // because of its gap.
  if (_isDragged && _hasInertia) _velocity = SampledVelocity();
  _isDragged = false;
}

// Keeps the sample times strictly increasing, so that SampledVelocity never divides by zero. At
// least two samples stay, however old, so that long frames still give a velocity.
void ScrollView::Sampled(double time) {
  const Vector2 position = _content->Rect().AnchoredPosition();
  if (!_samples.empty() && _samples.back().Time >= time) {
    _samples.back().Position = position;
    return;
  }
  _samples.push_back({time, position});
  while (_samples.size() > 2 && _samples.front().Time < time - SampledSeconds) _samples.pop_front();
}
Vector2 ScrollView::SampledVelocity() const {
  if (_samples.size() < 2) return {};
  const Sample& first = _samples.front();
  const Sample& last = _samples.back();
  const double resting = Time::UnscaledNow() - last.Time;
  // The limit grows with the frame length: at 0.1 s per frame it is 0.15 s, or one slow frame
  // would pass for a pause.
  if (resting > std::max<double>(RestingSeconds, 1.5 * Time::UnscaledDeltaTime())) return {};
  return (last.Position - first.Position) / static_cast<float>(last.Time - first.Time);
}

void ScrollView::OnScroll(Pointer& pointer) {
  Vector2 way = Vector2{-pointer.Wheel.X, -pointer.Wheel.Y} * _wheelStep;
  if (!_isVertical && way.X == 0) way = {-way.Y, 0};  // turning it down leads on to the right
  way = {_isHorizontal ? way.X : 0, _isVertical ? way.Y : 0};
  // Limits the whole outstanding distance, not just this turn. With 50 units left to the end, a
  // turn of 120 gives 50; the next one adds nothing and goes to the nearest ancestor that handles
  // scrolling.
  const Vector2 possible = _wheelWay + way + Gap(_wheelWay + way);
  if (!_content || Distance(possible, _wheelWay) < Nearly) {  // already at the end
    SceneObject* next = PointerSystem::FindHandler<IScrollHandler>(Host().Parent());
    if (next != nullptr) PointerSystem::Send(*next, &IScrollHandler::OnScroll, pointer);
    return;
  }
  StopMovement();
  _wheelWay = possible;
}

void ScrollView::OnEnable() {
  if (_horizontalScrollbar) _horizontalScrollbar->ValueChanged.Add(this, &ScrollView::SetHorizontalPosition);
  if (_verticalScrollbar) _verticalScrollbar->ValueChanged.Add(this, &ScrollView::SetVerticalPosition);
}
void ScrollView::OnDisable() {
  _isDragged = false;
  Pointer gone;
  // No real pointer is at hand here, so a blank one ends a relayed drag.
  _relay.End(gone);
  _wheelWay = {};
  StopMovement();
}

void ScrollView::LateUpdate() {
  if (!_content) return;
  if (!_isDragged) {
    ScrollByWheel(Time::UnscaledDeltaTime());
    Glide(Time::UnscaledDeltaTime());
  }
  // Runs during drags too, and also picks up changes made by calls or by a new content size.
  NotifyChanges();
}

void ScrollView::ScrollByWheel(float seconds) {
  if (_wheelWay == Vector2{}) return;
  const bool isLast = _wheelWay.Length() < Nearly;
  // The decay alone would never arrive, so a remainder below Nearly is covered in one step. At 60
  // frames per second, each frame takes about 26% of the rest: 31 of 120 units in the first.
  const Vector2 way = isLast ? _wheelWay : _wheelWay * (1 - std::exp(-WheelSpeed * seconds));
  _wheelWay = isLast ? Vector2{} : _wheelWay - way;
  MoveBy(way);
}

void ScrollView::Glide(float seconds) {
  const Vector2 gap = Gap();
  if (gap == Vector2{} && _velocity == Vector2{}) return;
  Vector2 way;
  for (const int axis : {0, 1}) At(way, axis) = GlideAlong(At(_velocity, axis), At(gap, axis), seconds);
  // Hard ends have no spring: what would pass the end is cut off and that axis stops. Content
  // already out of bounds, such as after shrinking, snaps back in one frame.
  if (_ends == ScrollEnds::Hard) {
    const Vector2 missing = Gap(way);
    way += missing;
    if (missing.X != 0) _velocity.X = 0;
    if (missing.Y != 0) _velocity.Y = 0;
  }
  MoveBy(way);
}

// Uses closed-form solutions, so the result is independent of the frame rate.
float ScrollView::GlideAlong(float& velocity, float gap, float seconds) const {
  if (gap != 0 && _ends == ScrollEnds::Elastic) {
    // A critically damped spring.
    const float stiffness = 2 / std::max(_elasticity, 0.01f);
    // The displacement from the end is -gap. With 48 units of overscroll at rest, an elasticity of
    // 0.1 and a frame of 1/60 s, stiffness is 20 and push 960; left becomes about 45.9, so the
    // content moves by -2.1.
    const float push = velocity - stiffness * gap;
    const float fading = std::exp(-stiffness * seconds);
    const float left = (push * seconds - gap) * fading;
    velocity = (velocity - stiffness * push * seconds) * fading;
    // Both must be small, since content passing the end at speed has a small displacement too.
    // Once settled, the full gap is returned, which lands exactly on the end.
    if (std::abs(left) > Nearly || std::abs(velocity) > SlowestGlide) return left + gap;
    velocity = 0;
    return gap;
  }
  if (std::abs(velocity) < SlowestGlide) {
    velocity = 0;
    return 0;
  }
  // The clamp keeps the logarithm finite and nonzero, as the way is divided by it. At a rate of
  // 0.135 it is about 2, so 1000 units per second drop to 135 after a second, over some 432 units.
  const float slowing = -std::log(std::clamp(_decelerationRate, 0.0001f, 0.9999f));
  const float next = velocity * std::exp(-slowing * seconds);
  const float way = (velocity - next) / slowing;
  velocity = next;
  return way;
}

void ScrollView::NotifyChanges() {
  const Rect content = ContentBounds();
  const Rect view = ViewBounds();
  if (content == _lastContent && view == _lastView) return;
  // Stored before the calls below because ShowScrollbars reads both.
  _lastContent = content;
  _lastView = view;
  ShowScrollbars();
  ValueChanged.Invoke(NormalizedPosition());
}

void ScrollView::ShowScrollbars() {
  const Vector2 position = NormalizedPosition();
  const Vector2 pulled = Gap();
  for (const int axis : {0, 1}) {
    const Ref<Scrollbar>& scrollbar = axis == 0 ? _horizontalScrollbar : _verticalScrollbar;
    if (!scrollbar) continue;
    const float view = At(_lastView.Size(), axis);
    const float content = At(_lastContent.Size(), axis);
    scrollbar->Host().SetActive(content > view + Nearly);
    // Uses Show, not SetValue, whose event would come back as SetHorizontalPosition or
    // SetVerticalPosition and stop the movement. Overscroll shortens the handle: 40 units out, a
    // view of 400 over 1000 gives 0.36 instead of 0.4.
    scrollbar->Show(At(position, axis), content > 0 ? (view - std::abs(At(pulled, axis))) / content : 1);
  }
}

}  // namespace Engine

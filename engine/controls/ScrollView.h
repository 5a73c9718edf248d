#pragma once

#include <deque>

#include "engine/controls/DragRelay.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Engine {

class Scrollbar;

enum class ScrollEnds { Elastic, Hard, Open };

// Scrolls its content by dragging, with inertia and elastic ends. A press stops the movement. A drag across the scroll
// axis is forwarded to the nearest ancestor that handles drags.
class ScrollView : public Component,
                   public IInitializePotentialDragHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IScrollHandler {
 public:
  SceneObject* Content() const { return _content.Get(); }
  void SetContent(SceneObject* content);
  SceneObject& Viewport() const;  // defaults to the host
  void SetViewport(SceneObject* viewport) { _viewport = viewport; }

  bool ScrollsHorizontally() const { return _isHorizontal; }
  void SetHorizontal(bool isHorizontal) { _isHorizontal = isHorizontal; }
  bool ScrollsVertically() const { return _isVertical; }
  void SetVertical(bool isVertical) { _isVertical = isVertical; }
  bool HasInertia() const { return _hasInertia; }
  void SetInertia(bool hasInertia) { _hasInertia = hasInertia; }
  void SetEnds(ScrollEnds ends) { _ends = ends; }

  // 0 to 1, left to right and bottom to top. Outside this range during overscroll.
  Vector2 NormalizedPosition() const;
  // Rebuilds the content's layout first and stops any movement.
  void SetNormalizedPosition(Vector2 position);
  void SetHorizontalPosition(float position);
  void SetVerticalPosition(float position);
  Event<Vector2> ValueChanged;

  Vector2 Velocity() const { return _velocity; }  // viewport units per second
  void SetVelocity(Vector2 velocity) { _velocity = velocity; }
  void StopMovement() { _velocity = {}; }
  bool IsBeingDragged() const { return _isDragged; }

  // In viewport space.
  Rect ContentBounds() const;
  Rect ViewBounds() const;
  virtual void SetContentAnchoredPosition(Vector2 position);
  // Moves the content, e.g. after it has grown. A running drag goes on from there.
  void ShiftContent(Vector2 way);

  void OnInitializePotentialDrag(Pointer& pointer) override;
  void OnBeginDrag(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnEndDrag(Pointer& pointer) override;
  void OnScroll(Pointer& pointer) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void LateUpdate() override;

  // True if the movement is mainly along an axis that this view does not scroll.
  bool IsAcross(Vector2 movement) const;
  // Returns the anchored content position for a normalized position on one axis (0 horizontal, 1 vertical).
  Vector2 ContentPositionFor(float position, int axis) const;

 private:
  friend struct ScrollViewType;

  struct Sample {
    double Time;
    Vector2 Position;
  };

  void Place(float position, int axis);
  void MoveBy(Vector2 way);  // only along the enabled axes
  // Returns the offset that would bring the content back within bounds after moving it by `moved`.
  Vector2 Gap(Vector2 moved = {}) const;
  void RestartDrag();
  void Sampled(double time);
  Vector2 SampledVelocity() const;
  void Glide(float seconds);
  float GlideAlong(float& velocity, float gap, float seconds) const;
  void ScrollByWheel(float seconds);
  void NotifyChanges();
  void ShowScrollbars();

  Ref<SceneObject> _content;
  Ref<SceneObject> _viewport;
  bool _isHorizontal = true;
  bool _isVertical = true;
  bool _hasInertia = true;
  ScrollEnds _ends = ScrollEnds::Elastic;
  float _elasticity = 0.1f;          // approximate spring-back time in seconds
  float _decelerationRate = 0.135f;  // fraction of the speed left after one second
  float _wheelStep = 120;
  Ref<Scrollbar> _horizontalScrollbar;
  Ref<Scrollbar> _verticalScrollbar;

  Vector2 _velocity;
  bool _isDragged = false;
  int _finger = 0;  // the dragging pointer; others are ignored until it is released
  DragRelay _relay;
  Vector2 _dragStart;           // pointer position in viewport space
  Vector2 _contentStart;        // content position without the elastic resistance
  Vector2 _dragWay;             // of the pointer since _dragStart
  std::deque<Sample> _samples;  // recent drag positions
  Vector2 _wheelWay;            // remaining wheel scroll distance
  Rect _lastContent;
  Rect _lastView;
};

}  // namespace Engine

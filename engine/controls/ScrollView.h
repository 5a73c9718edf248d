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

// Moves its content under a finger. A flick glides on, ends give way and pull back, a press on what glides stops it. A
// drag across the way it scrolls goes to the next object above that takes drags.
class ScrollView : public Component,
                   public IInitializePotentialDragHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IScrollHandler {
 public:
  SceneObject* Content() const { return _content.Get(); }
  void SetContent(SceneObject* content);
  SceneObject& Viewport() const;  // its own object unless told otherwise
  void SetViewport(SceneObject* viewport) { _viewport = viewport; }

  bool ScrollsHorizontally() const { return _isHorizontal; }
  void SetHorizontal(bool isHorizontal) { _isHorizontal = isHorizontal; }
  bool ScrollsVertically() const { return _isVertical; }
  void SetVertical(bool isVertical) { _isVertical = isVertical; }
  bool HasInertia() const { return _hasInertia; }
  void SetInertia(bool hasInertia) { _hasInertia = hasInertia; }
  void SetEnds(ScrollEnds ends) { _ends = ends; }

  // 0 to 1: from the left end to the right, and from the bottom to the top. Beyond that while it is pulled.
  Vector2 NormalizedPosition() const;
  // Settles the layout before and stops what glides.
  void SetNormalizedPosition(Vector2 position);
  void SetHorizontalPosition(float position);
  void SetVerticalPosition(float position);
  Event<Vector2> ValueChanged;

  Vector2 Velocity() const { return _velocity; }  // units of the viewport in a second
  void SetVelocity(Vector2 velocity) { _velocity = velocity; }
  void StopMovement() { _velocity = {}; }
  bool IsBeingDragged() const { return _isDragged; }

  // In the viewport's space.
  Rect ContentBounds() const;
  Rect ViewBounds() const;
  virtual void SetContentAnchoredPosition(Vector2 position);

  void OnInitializePotentialDrag(Pointer& pointer) override;
  void OnBeginDrag(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnEndDrag(Pointer& pointer) override;
  void OnScroll(Pointer& pointer) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void LateUpdate() override;

  // A movement that is not this view's to follow.
  bool IsAcross(Vector2 movement) const;
  // Where the content has to be for one axis (0 across, 1 up and down) to stand at a normalized position.
  Vector2 ContentPositionFor(float position, int axis) const;

 private:
  friend struct ScrollViewType;

  struct Sample {
    double Time;
    Vector2 Position;
  };

  void Place(float position, int axis);
  void MoveBy(Vector2 way);  // along the axes that it scrolls
  // What is missing until no end of the content stands inside the view, after it was moved by this.
  Vector2 Gap(Vector2 moved = {}) const;
  void Sampled(double time);
  Vector2 SampledVelocity() const;
  void Glide(float seconds);
  float GlideAlong(float& velocity, float gap, float seconds) const;
  void RollOn(float seconds);
  void NotifyChanges();
  void ShowScrollbars();

  Ref<SceneObject> _content;
  Ref<SceneObject> _viewport;
  bool _isHorizontal = true;
  bool _isVertical = true;
  bool _hasInertia = true;
  ScrollEnds _ends = ScrollEnds::Elastic;
  float _elasticity = 0.1f;          // seconds in which most of a pull is gone
  float _decelerationRate = 0.135f;  // share of the speed that is left after a second
  float _wheelStep = 120;
  Ref<Scrollbar> _horizontalScrollbar;
  Ref<Scrollbar> _verticalScrollbar;

  Vector2 _velocity;
  bool _isDragged = false;
  int _finger = 0;  // that drags it; others don't count until it is lifted
  DragRelay _relay;
  Vector2 _dragStart;           // of the pointer, in the viewport's space
  Vector2 _contentStart;        // where the content would be if its ends did not hold it
  std::deque<Sample> _samples;  // of the last moments of a drag
  Vector2 _wheelWay;            // still to go
  Rect _lastContent;
  Rect _lastView;
};

}  // namespace Engine

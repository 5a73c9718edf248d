#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/controls/PointerHandlers.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "framework/ui/base/TweenEasing.h"

namespace Engine {
class ScrollView;
}

namespace Halvik {

// Turns a scroll view's children into pages: it snaps to the nearest page on release, and a swipe turns one page. Place
// it on the scroll view's object and connect the view's onValueChanged to OnScrollValueChanged.
class ScrollRectSnap : public Component,
                       public IBeginDragHandler,
                       public IDragHandler,
                       public IEndDragHandler,
                       public IScrollHandler {
 public:
  // The index counts active children. Snapping is deferred to LateUpdate so that new children are laid out first; the
  // last request wins.
  void Snap(int index, bool instant = false);
  void Snap(SceneObject* object, bool instant = false);
  void NextTarget();
  void PreviousTarget();
  // Snaps to a normalized position on one axis, without deferring.
  void SnapHorizontal(float horizontalPosition, bool instant = false);
  void SnapVertical(float verticalPosition, bool instant = false);

  // For virtualized lists.
  void OverrideChildrenCount(int count);
  bool HasVirtualChildren() const { return _virtualChildrenCount > 0; }
  void EnableHorizontalSnap(bool enable) { _snapHorizontally = enable; }
  void EnableVerticalSnap(bool enable) { _snapVertically = enable; }

  int CurrentTarget() const { return _currentTarget; }  // -1 until a target is set
  int GetCurrentIndex() const { return _currentTarget; }
  int GetScreensCount() const { return _screens; }
  SceneObject* GetCenteredObject() const { return _centeredObject.Get(); }
  bool IsLerping() const { return _lerp; }
  bool IsBeingDragged() const { return _isDragged; }
  // Returns the two screens nearest to the current position; -1 if missing.
  void GetNearestScreens(int& first, int& second) const;
  static int FindNearest(float f, std::span<const float> list);

  void OnScrollValueChanged(Vector2 position);

  Event<> OnDragStartEvent;
  Event<> OnSnapBeginEvent;
  Event<> OnSnapEndEvent;
  // Raised with the screen that a snap reached.
  Event<int> OnDragEndIndexEvent;
  Event<Ref<SceneObject>> OnDragEndEvent;
  // Also raised during a drag, when the nearest screen changes.
  Event<int> TargetIndexChangedEvent;

  void OnBeginDrag(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnEndDrag(Pointer& pointer) override;
  void OnScroll(Pointer& pointer) override;

 protected:
  void Awake() override { FindScroll(); }
  void Start() override;
  void OnEnable() override;
  void OnDisable() override;
  void LateUpdate() override;

 private:
  friend struct ScrollRectSnapType;

  struct Request {
    int Index;
    bool IsInstant;
  };

  void FindScroll();
  void StayOnPage();
  bool IgnoresDrag(Pointer& pointer) const;
  SceneObject* Content() const;
  void SetScreens();
  float PointOf(const SceneObject& child) const;
  void SetCurrentTarget(int index);
  void UpdateCurrentTarget(int index);
  void UpdateNearestTarget();
  void SnapStart(const Request& request);
  void SnapAxis(float& target, float position, bool instant);
  void SnapBegin(bool instant);
  void Glide();
  void SnapEnd();
  void SetCenteredObject(int number);

  int _threshold = 60;
  bool _useSwipe = true;
  bool _useDrag = true;
  bool _useWheel = false;  // for pages that have no lists of their own
  bool _snapHorizontally = true;
  bool _snapVertically = true;
  bool _neglectSomeChildren = false;
  bool _tryMoveSnapToViewportCenter = false;
  float _snapTime = 0.25f;

  Ref<ScrollView> _scroll;
  int _swipeThreshold = 0;
  std::vector<SceneObject*> _children;  // active children; valid only right after SetScreens
  int _screens = 0;
  std::vector<float> _points;
  int _virtualChildrenCount = 0;
  int _currentTarget = -1;
  Ref<SceneObject> _centeredObject;

  std::optional<Request> _callAfterRectTransformUpdate;
  bool _lerp = false;
  float _currentSnapTime = 0;
  float _targetH = 0;
  float _targetV = 0;
  TweenEasing _tweenEase = TweenEasing::CreateSimple(EasingType::EaseOut, 0.8f);
  bool _cachedInertia = false;
  bool _isDragged = false;
  float _swipeTimer = 0;
  float _startPosX = 0;
  int _dragStartTarget = 0;
};

}  // namespace Halvik

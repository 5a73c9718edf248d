#pragma once

#include <optional>

#include "engine/controls/ScrollView.h"

namespace Halvik {

class ScrollRectSnap;

// A scroll view for lists inside pagers, with pull-to-refresh. Drags across its axis are forwarded to the receivers set
// in the template, or else to an ancestor drag handler.
class ScrollRectEx : public ScrollView {
 public:
  // True for the whole drag, including a forwarded one.
  bool IsBeingDragged() const { return _draggingFinger.has_value(); }

  // Sets the position without rebuilding the layout or stopping inertia. For per-frame updates.
  void SetNormalizedPositionFast(Vector2 value);

  ScrollRectEx* GetParentScroll() const { return _parentScroll.Get(); }
  void SetParentScroll(ScrollRectEx* scroll) { _parentScroll = scroll; }
  void SetParentSnap(ScrollRectSnap* snap);

  // Raised when the content is pulled down by at least the configured offset.
  Event<> OnPullStart;
  // Raised when the content springs back after being released.
  Event<> OnPullEnd;

  void OnBeginDrag(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnEndDrag(Pointer& pointer) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 private:
  friend struct ScrollRectExType;

  void SetNormalizedPositionOptimized(float value, int axis);
  bool HasReceivers() const { return _parentScroll || _parentWithNormalScroll || _parentSnap; }
  template <class THandler>
  void Route(void (THandler::*event)(Pointer&), Pointer& pointer);
  float PullDistance() const;

  Ref<ScrollRectEx> _parentScroll;
  Ref<ScrollView> _parentWithNormalScroll;
  Ref<ScrollRectSnap> _parentSnap;
  bool _disablePullUpdate = false;
  int _pullToUpdateOffset = 100;

  std::optional<int> _draggingFinger;
  bool _routeToParent = false;
  bool _pullInProgress = false;
};

}  // namespace Halvik

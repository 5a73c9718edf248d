#pragma once

#include <optional>

#include "engine/controls/ScrollView.h"

namespace Halvik {

class ScrollRectSnap;

// A scroll view for lists inside of pagers. Drags across its way go to the receivers that its template names, or else
// to whatever takes drags above it. Pulled down far enough, its list asks for more.
class ScrollRectEx : public ScrollView {
 public:
  // From the first movement of a drag to its end, also while it is handed on.
  bool IsBeingDragged() const { return _draggingFinger.has_value(); }

  // Neither settles the layout nor stops what glides: for whoever steers it in every frame.
  void SetNormalizedPositionFast(Vector2 value);

  ScrollRectEx* GetParentScroll() const { return _parentScroll.Get(); }
  void SetParentScroll(ScrollRectEx* scroll) { _parentScroll = scroll; }
  void SetParentSnap(ScrollRectSnap* snap);

  // The content's top was pulled below its place by the offset or more.
  Event<> OnPullStart;
  // It sprang back after the player had let go of it.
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

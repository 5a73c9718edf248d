#pragma once

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Halvik {

// Normalized coordinates in a rectangle, from (0, 0) at the lower left to (1, 1) at the upper right.
struct AnchorSet {
  Vector2 Min;
  Vector2 Max{1, 1};

  bool operator==(const AnchorSet&) const = default;
};

struct SafeAreaChangedEventArgs {
  AnchorSet SafeArea;    // relative to the screen
  AnchorSet ScreenRect;  // the whole screen, relative to the safe area
};

// Tracks the screen area that is clear of notches, rounded corners and system bars, with configurable margins. One per
// scene.
class SafeAreaManager : public Component {
 public:
  static SafeAreaManager* Get();

  // Does nothing if the screen size and safe area are unchanged.
  void Refresh();

  const AnchorSet& CurrentSafeArea() const { return _current.SafeArea; }
  const AnchorSet& CurrentScreenArea() const { return _current.ScreenRect; }

  Event<SafeAreaChangedEventArgs> SafeAreaChangedEvent;

 protected:
  void Awake() override;
  void Start() override;

 private:
  friend struct SafeAreaManagerType;

  AnchorSet SafeAnchors(Rect area, Vector2 screen) const;

  bool _ignoreTopMargin = false;
  bool _ignoreBottomMargin = false;
  bool _ignoreLeftMargin = false;
  bool _ignoreRightMargin = false;
  // In pixels. Applied only on edges where the device has an inset.
  int _topMarginOffset = 0;
  int _bottomMarginOffset = 0;
  int _leftMarginOffset = 0;
  int _rightMarginOffset = 0;

  SafeAreaChangedEventArgs _current;
  Rect _lastRawSafeArea;
  Vector2 _lastScreen;
};

// Keeps the anchors of an object at one of the manager's two areas.
class AreaFollower : public Component {
 protected:
  using Area = AnchorSet SafeAreaChangedEventArgs::*;
  explicit AreaFollower(Area area) : _area(area) {}

  void Start() override;

 private:
  friend struct AreaFollowerType;
  void Apply(const SafeAreaChangedEventArgs& areas);

  Ref<SceneObject> _rectTransform;  // defaults to this object
  const Area _area;
};

// Fits its object into the safe area; the object's parent fills the screen.
class SafeArea : public AreaFollower {
 public:
  SafeArea() : AreaFollower(&SafeAreaChangedEventArgs::SafeArea) {}
};

// Stretches its object over the whole screen again, from within a safe area: for backgrounds.
class ScreenArea : public AreaFollower {
 public:
  ScreenArea() : AreaFollower(&SafeAreaChangedEventArgs::ScreenRect) {}
};

}  // namespace Halvik

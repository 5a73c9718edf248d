#pragma once

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Halvik {

// Shares of a rectangle: 0 is its left and its lower edge, 1 the right and the upper one.
struct AnchorSet {
  Vector2 Min;
  Vector2 Max{1, 1};

  bool operator==(const AnchorSet&) const = default;
};

struct SafeAreaChangedEventArgs {
  AnchorSet SafeArea;    // of the screen
  AnchorSet ScreenRect;  // the whole screen, as shares of the safe area
};

// One a scene: knows which part of the screen no notch, rounded corner or system bar covers, with the margins that the
// game wants there.
class SafeAreaManager : public Component {
 public:
  static SafeAreaManager* Get();

  // Does nothing while the device says the same as before.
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
  // In pixels, and only where the device keeps something free.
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

  Ref<SceneObject> _rectTransform;  // none: its own object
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

#pragma once

#include <vector>

#include "engine/math/Vector2.h"
#include "game/battle/bonus_bar/BonusBarView.h"

namespace Zemlo {

// A bar along a polyline. The points, the cursor and the fields need parents with the same origin.
class BonusBarViewPath : public BonusBarView {
 public:
  void SetValue(float ratio) override;
  void Stop(float ratio) override;

 protected:
  void SetupBonusPosition(BonusView& bonus, float position) override;

 private:
  friend struct BonusBarViewPathType;
  Vector2 GetPosition(float position);

  Ref<SceneObject> _target;  // the cursor
  std::vector<Ref<SceneObject>> _path;
  std::optional<float> _pathLength;
};

// The bar of the crit panels.
class CritBonusBarView : public BonusBarViewPath {};

// Maps 0 to 1 to the points of an arc, clockwise from one object to another.
class ArcPositioner : public Component {
 public:
  Vector2 GetPosition(float position) const;  // in the world

 private:
  friend struct ArcPositionerType;
  Ref<SceneObject> _positionMin;
  Ref<SceneObject> _positionMax;
  Ref<SceneObject> _pivot;
};

// A bar along an arc. Its fields are placed by their own setup.
class BonusBarArcPath : public BonusBarView {
 public:
  void SetValue(float ratio) override;
  void Stop(float ratio) override;

 private:
  friend struct BonusBarArcPathType;
  Ref<SceneObject> _target;  // the cursor
  Ref<ArcPositioner> _arcPositioner;
};

// Keeps its object turned towards another one.
class RotateToPoint2D : public Component {
 protected:
  void LateUpdate() override;

 private:
  friend struct RotateToPoint2DType;
  Ref<SceneObject> _target;
  bool _inverse = false;
};

}  // namespace Zemlo

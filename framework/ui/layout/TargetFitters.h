#pragma once

#include "engine/math/Vector2.h"
#include "engine/ui/layout/Fitters.h"

namespace Halvik {

// Sizes its object to fit the content of another object.
class ContentSizeFitterWithTarget : public Component, public ILayoutSelfController {
 public:
  FitMode HorizontalFit() const { return _horizontalFit; }
  void SetHorizontalFit(FitMode fit);
  FitMode VerticalFit() const { return _verticalFit; }
  void SetVerticalFit(FitMode fit);

  void SetLayoutHorizontal() override { Fit(0, _horizontalFit); }
  void SetLayoutVertical() override { Fit(1, _verticalFit); }

 protected:
  void OnEnable() override { MarkDirty(); }
  void OnDisable() override { MarkDirty(); }
  void OnRectChanged() override { MarkDirty(); }
  void OnFieldsChanged() override { MarkDirty(); }

  virtual float Limited(float size, int /*axis*/, FitMode /*mode*/) const { return size; }

 private:
  friend struct ContentSizeFitterWithTargetType;
  void Fit(int axis, FitMode mode);
  void MarkDirty();

  FitMode _horizontalFit = FitMode::Unconstrained;
  FitMode _verticalFit = FitMode::Unconstrained;
  Ref<SceneObject> _target;
};

// Clamps the preferred size.
class MinMaxContentSizeFitterWithTarget : public ContentSizeFitterWithTarget {
 protected:
  float Limited(float size, int axis, FitMode mode) const override;

 private:
  friend struct MinMaxContentSizeFitterWithTargetType;

  Vector2 _sizeMin;
  Vector2 _sizeMax{1920, 1080};
};

// Placed on the target object. After fitting itself, it updates the dependent fitter.
class ContentSizeFitterWithTargetNotifier : public ContentSizeFitter {
 public:
  void SetLayoutHorizontal() override;
  void SetLayoutVertical() override;

 private:
  friend struct ContentSizeFitterWithTargetNotifierType;
  // Records the current frame. Returns true if it was another one and there is a target.
  bool MarkFrame(int& frame) const;

  Ref<ContentSizeFitterWithTarget> _target;
  int _horizontalFrame = -1;
  int _verticalFrame = -1;
};

struct LayoutUtils {
  // Immediately rebuilds all layout groups on the object and its descendants.
  static void RefreshLayoutGroupsImmediateAndRecursive(SceneObject& root);
};

}  // namespace Halvik

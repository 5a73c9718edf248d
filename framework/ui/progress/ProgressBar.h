#pragma once

#include "framework/ui/progress/ProgressBarBase.h"

namespace Engine {
class Image;
}

namespace Halvik {

// Stretches its foreground in proportion to the value.
class ProgressBar : public StoredProgressBar {
 public:
  enum class Orientation { Horizontal, Vertical };

 protected:
  void OnValueChanged() override;

 private:
  friend struct ProgressBarType;

  Ref<SceneObject> _foregroundTransform;
  Orientation _orientation = Orientation::Horizontal;
};

// Also fills the remainder with a background and cross-fades two images.
class AlphaProgressBar : public ProgressBar {
 protected:
  void OnValueChanged() override;

 private:
  friend struct AlphaProgressBarType;

  Ref<SceneObject> _backgroundTransform;
  Ref<Image> _left;
  Ref<Image> _right;
  float _minAlpha = 0;
  float _maxAlpha = 1;
};

// Splits the bar between a left and a right side.
class MiddlePointProgressBar : public StoredProgressBar {
 protected:
  void OnValueChanged() override;

 private:
  friend struct MiddlePointProgressBarType;

  Ref<SceneObject> _leftTransform;
  Ref<SceneObject> _rightTransform;
};

// Scales its foreground horizontally, including its children.
class ProgressBarTransform : public StoredProgressBar {
 protected:
  void OnValueChanged() override;

 private:
  friend struct ProgressBarTransformType;

  Ref<SceneObject> _foregroundTransform;
};

// Fills an image, which may be radial.
class FilledProgressBar : public StoredProgressBar {
 protected:
  void OnValueChanged() override;

 private:
  friend struct FilledProgressBarType;

  Ref<Image> _image;
};

// Forwards its value to several bars.
class ProgressBarBroadcast : public StoredProgressBar {
 protected:
  void Awake() override {}
  void OnValueChanged() override;

 private:
  friend struct ProgressBarBroadcastType;

  std::vector<Ref<ProgressBarBase>> _progressBars;
};

}  // namespace Halvik

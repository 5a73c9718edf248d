#pragma once

#include "framework/ui/progress/ProgressBarBase.h"

namespace Engine {
class Image;
}

namespace Halvik {

// Stretches its foreground over its share of the bar.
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

// Gives the rest to a background, and fades two images against each other.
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

// Two sides that grow at each other's cost.
class MiddlePointProgressBar : public StoredProgressBar {
 protected:
  void OnValueChanged() override;

 private:
  friend struct MiddlePointProgressBarType;

  Ref<SceneObject> _leftTransform;
  Ref<SceneObject> _rightTransform;
};

// Scales its foreground in width, with all that is on it.
class ProgressBarTransform : public StoredProgressBar {
 protected:
  void OnValueChanged() override;

 private:
  friend struct ProgressBarTransformType;

  Ref<SceneObject> _foregroundTransform;
};

// Hands its value on to several bars.
class ProgressBarBroadcast : public StoredProgressBar {
 protected:
  void Awake() override {}
  void OnValueChanged() override;

 private:
  friend struct ProgressBarBroadcastType;

  std::vector<Ref<ProgressBarBase>> _progressBars;
};

}  // namespace Halvik

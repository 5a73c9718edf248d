#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Halvik {

// Shows progress from 0 to 1. Views refer to bars through this class.
class ProgressBarBase : public Component {
 public:
  virtual float Value() const = 0;
  virtual void SetValue(float value) = 0;
};

// Stores a value clamped to [0, 1] and calls OnValueChanged.
class StoredProgressBar : public ProgressBarBase {
 public:
  float Value() const override { return _value; }  // -1 until set
  void SetValue(float value) override;

 protected:
  virtual void OnValueChanged() = 0;
  // Shows the initial value unless a value has already been set.
  void Awake() override;

  // Anchors `piece` to a fraction of the bar's rectangle, from the lower left corner.
  static void Fill(SceneObject& piece, Vector2 share);
  void WarnAboutMissing(std::string_view what) const;

 private:
  friend struct StoredProgressBarType;

  float _initialValue = 0;
  float _value = -1;
};

}  // namespace Halvik

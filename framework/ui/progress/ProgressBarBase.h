#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Halvik {

// Shows how far something is, from 0 to 1. Views know their bars by this class alone.
class ProgressBarBase : public Component {
 public:
  virtual float Value() const = 0;
  virtual void SetValue(float value) = 0;
};

// Keeps its value, within 0 and 1, and shows each new one.
class StoredProgressBar : public ProgressBarBase {
 public:
  float Value() const override { return _value; }  // -1 before the first
  void SetValue(float value) override;

 protected:
  virtual void OnValueChanged() = 0;
  // Shows the initial value, unless somebody has set another one before.
  void Awake() override;

  // Gives a part of the bar's rectangle to one of its pieces, from the lower left corner.
  static void Fill(SceneObject& piece, Vector2 share);
  void WarnAboutMissing(std::string_view what) const;

 private:
  friend struct StoredProgressBarType;

  float _initialValue = 0;
  float _value = -1;
};

}  // namespace Halvik

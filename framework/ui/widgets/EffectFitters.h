#pragma once

#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Engine {
class ParticleEffect;
}

namespace Halvik {

// Colours several effects at once.
class ColorParticles : public Component {
 public:
  void SetColor(const Color& color);

 private:
  friend struct ColorParticlesType;

  bool _doNotReplaceAlphaComponent = false;
  std::vector<Ref<ParticleEffect>> _particles;
};

// Lets an effect whose area is 1 x 1 fill its rectangle, whatever size that takes.
class UIParticleSystemShapeScaler : public Component {
 protected:
  void OnEnable() override;
  void OnRectChanged() override;

 private:
  friend struct UIParticleSystemShapeScalerType;

  Ref<ParticleEffect> _particleSystem;  // none: that of its own object
  Ref<SceneObject> _rectTransform;      // none: its own object
};

// Scales something by how much larger its rectangle is than it was drawn for.
class UIRectDimensionsToScaleInterop : public Component {
 public:
  enum class Mode { Inverted, Proportional };

 protected:
  void OnEnable() override { SetScale(); }
  void OnRectChanged() override { SetScale(); }

 private:
  friend struct UIRectDimensionsToScaleInteropType;
  void SetScale();

  Ref<SceneObject> _customTargetTransform;  // none: its own object
  Mode _mode = Mode::Proportional;
  Vector2 _baseSize;
};

}  // namespace Halvik

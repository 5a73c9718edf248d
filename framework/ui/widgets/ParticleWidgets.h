#pragma once

#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Engine {
class ParticleEffect;
}

namespace Halvik {

// Sets the color of several particle effects.
class ColorParticles : public Component {
 public:
  void SetColor(const Color& color);

 private:
  friend struct ColorParticlesType;

  bool _doNotReplaceAlphaComponent = false;
  std::vector<Ref<ParticleEffect>> _particles;
};

// Scales a particle effect with a 1 x 1 area to fill a rectangle.
class UIParticleSystemShapeScaler : public Component {
 protected:
  void OnEnable() override;
  void OnRectChanged() override;

 private:
  friend struct UIParticleSystemShapeScalerType;

  Ref<ParticleEffect> _particleSystem;  // defaults to the one on this object
  Ref<SceneObject> _rectTransform;      // defaults to this object
};

// Scales a target by the ratio of this object's size to a base size.
class UIRectDimensionsToScaleInterop : public Component {
 public:
  enum class Mode { Inverted, Proportional };

 protected:
  void OnEnable() override { SetScale(); }
  void OnRectChanged() override { SetScale(); }

 private:
  friend struct UIRectDimensionsToScaleInteropType;
  void SetScale();

  Ref<SceneObject> _customTargetTransform;  // defaults to this object
  Mode _mode = Mode::Proportional;
  Vector2 _baseSize;
};

}  // namespace Halvik

/*
 * Adapts effects and objects to a colour or to the size of a rectangle. Both size components apply
 * their scale when enabled and again whenever the rectangle changes, computing it from the current
 * size each time, so repeated calls do not accumulate.
 */
#include "framework/ui/widgets/ParticleWidgets.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/ParticleEffect.h"

namespace Halvik {

using ScaleMode = UIRectDimensionsToScaleInterop::Mode;
ENUM(ScaleMode, Inverted, Proportional);

TYPE(ColorParticles, Component) {
  Field("_doNotReplaceAlphaComponent", &ColorParticles::_doNotReplaceAlphaComponent);
  Field("_particles", &ColorParticles::_particles);
  Handler("SetColor", &ColorParticles::SetColor);
}
TYPE(UIParticleSystemShapeScaler, Component) {
  Field("_particleSystem", &UIParticleSystemShapeScaler::_particleSystem).OrOnSameObject();
  Field("_rectTransform", &UIParticleSystemShapeScaler::_rectTransform).Optional();
}
TYPE(UIRectDimensionsToScaleInterop, Component) {
  Field("_customTargetTransform", &UIRectDimensionsToScaleInterop::_customTargetTransform).Optional();
  Field("_mode", &UIRectDimensionsToScaleInterop::_mode);
  Field("_baseSize", &UIRectDimensionsToScaleInterop::_baseSize);
}

void ColorParticles::SetColor(const Color& color) {
  for (const Ref<ParticleEffect>& particles : _particles) {
    if (!particles) continue;
    // With the flag set, each effect keeps its own alpha and takes only the other channels.
    particles->SetTint(_doNotReplaceAlphaComponent ? color.WithAlpha(particles->Tint().A) : color);
  }
}

void UIParticleSystemShapeScaler::OnEnable() {
  if (!_particleSystem) _particleSystem = Host().GetComponent<ParticleEffect>();
  OnRectChanged();
}
void UIParticleSystemShapeScaler::OnRectChanged() {
  if (!_particleSystem) return;
  const RectTransform& rect = (_rectTransform ? *_rectTransform : Host()).Rect();
  const Vector2 scale = rect.Scale();
  // Divides out the rectangle's own scale: a width of 200 at scale 2 gives an area scale of 100. A
  // zero scale leaves the previous area in place.
  if (scale.X != 0 && scale.Y != 0) _particleSystem->SetAreaScale({rect.Width() / scale.X, rect.Height() / scale.Y});
  // An effect without live particles is not restarted, so a resize does not set off an idle one.
  if (_particleSystem->LiveCount() == 0) return;
  _particleSystem->Clear();
  _particleSystem->Play();
}

void UIRectDimensionsToScaleInterop::SetScale() {
  SceneObject& target = _customTargetTransform ? *_customTargetTransform : Host();
  // A zero size gives scale 0 instead of a division by zero.
  const auto divide = [](float value, float by) { return by == 0 ? 0 : value / by; };
  const Vector2 size = Host().Rect().Size();
  const bool isInverted = _mode == Mode::Inverted;
  // For a base width of 100 and a current width of 200, Proportional gives 2 and Inverted 0.5. The
  // size is that of this object, even when another target is scaled.
  const Vector2 from = isInverted ? size : _baseSize;
  const Vector2 to = isInverted ? _baseSize : size;
  target.Rect().SetScale({divide(to.X, from.X), divide(to.Y, from.Y)});
}

}  // namespace Halvik

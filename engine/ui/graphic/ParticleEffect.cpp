/*
 * Simulates particles and draws them. Play emits a burst; after that, Update moves the live
 * particles, emits new ones at the set rate and raises Stopped once emission has ended and none
 * are left. The settings are looked up by name on first use and kept until SetEffect replaces
 * them. Particles hold raw pointers to sprites owned by those settings, so they must be cleared
 * before the settings are released.
 */
#include "engine/ui/graphic/ParticleEffect.h"

#include "engine/app/Resources.h"
#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "engine/bundle/BundleLookup.h"
#include "engine/frame/Time.h"
#include "engine/math/Random.h"

namespace Engine {

TYPE(ParticleSettings, void) {
  Member("sprites", &ParticleSettings::Sprites);
  Member("blend", &ParticleSettings::Blend);
  Member("burst", &ParticleSettings::Burst);
  Member("rate", &ParticleSettings::Rate);
  Member("duration", &ParticleSettings::Duration);
  Member("loop", &ParticleSettings::IsLooping);
  Member("area", &ParticleSettings::Area);
  Member("life", &ParticleSettings::Life);
  Member("speed", &ParticleSettings::Speed);
  Member("direction", &ParticleSettings::Direction);
  Member("gravity", &ParticleSettings::Gravity);
  Member("drag", &ParticleSettings::Drag);
  Member("angle", &ParticleSettings::Angle);
  Member("spin", &ParticleSettings::Spin);
  Member("size", &ParticleSettings::Size);
  Member("sizeOverLife", &ParticleSettings::SizeOverLife);
  Member("colors", &ParticleSettings::Colors);
  Member("colorOverLife", &ParticleSettings::ColorOverLife);
}

TYPE(ParticleEffect, Graphic) {
  Field("effect", &ParticleEffect::_effect);
  Field("playOnEnable", &ParticleEffect::_playsOnEnable);
  Field("startColors", &ParticleEffect::_startColors);
  Field("areaScale", &ParticleEffect::_areaScale);
  Event("onStopped", &ParticleEffect::Stopped);
  Handler("Play", &ParticleEffect::Play);
  Handler("Stop", &ParticleEffect::Stop);
  Handler("Clear", &ParticleEffect::Clear);
}

namespace {

constexpr std::size_t MaxParticles = 2000;  // keeps bad settings from stalling the game

float Between(Vector2 limits) {
  return Random::Shared().Float(std::min(limits.X, limits.Y), std::max(limits.X, limits.Y));
}

float Mix(float a, float b, float t) {
  return a + (b - a) * t;
}
Color Mix(const Color& a, const Color& b, float t) {
  return Lerp(a, b, t);
}
// Interpolates evenly spaced values at a position from 0 to 1.
template <class T>
T At(const std::vector<T>& values, float share, T otherwise) {
  if (values.empty()) return otherwise;
  // With three values and a share of 0.75, place is 1.5, so the second and third are mixed half
  // and half. With a single value both indices are 0. The clamps keep a share of 1 inside the
  // vector.
  const float place = share * static_cast<float>(values.size() - 1);
  const auto before = std::min(static_cast<std::size_t>(place), values.size() - 1);
  const std::size_t after = std::min(before + 1, values.size() - 1);
  return Mix(values[before], values[after], place - static_cast<float>(before));
}

}  // namespace

const ParticleSettings& ParticleEffect::Settings() {
  if (_settings != nullptr) return *_settings;
  _settings = BundleLookup::FindEffect(_effect);
  if (_settings == nullptr && !_effect.empty()) _settings = Resources::Load<ParticleSettings>("effects/" + _effect);
  if (_settings != nullptr) return *_settings;
  if (!_effect.empty()) Console::Write(LogType::Error, "there is no effect \"" + _effect + "\"", ScenePath());
  // The defaults are kept as well, so a missing effect is reported once and not on every frame.
  _settings = std::make_shared<ParticleSettings>();
  return *_settings;
}

void ParticleEffect::SetEffect(std::string name) {
  // Particles go first because they point to sprites of the old settings. This also ends emission,
  // so the new effect needs another Play.
  Clear();
  _effect = std::move(name);
  _settings.reset();
}

void ParticleEffect::Play() {
  _isEmitting = true;
  _emittedFor = 0;
  _owed = 0;
  Emit(Settings().Burst);
}
void ParticleEffect::Stop() {
  // While particles are alive, Update raises Stopped later, when the last one dies. The exchange
  // keeps a second Stop from raising it again.
  if (std::exchange(_isEmitting, false) && _particles.empty()) Stopped.Invoke();
}
// Ends the effect without raising Stopped, as Update returns early when nothing is playing.
void ParticleEffect::Clear() {
  _isEmitting = false;
  _particles.clear();
  MarkChanged();
}

void ParticleEffect::OnEnable() {
  Graphic::OnEnable();
  if (_playsOnEnable) Play();
}
void ParticleEffect::OnDisable() {
  Clear();
  Graphic::OnDisable();
}

Color ParticleEffect::RandomStartColor() {
  const std::vector<Color>& colors = _startColors.empty() ? Settings().Colors : _startColors;
  if (colors.size() == 2) return Lerp(colors[0], colors[1], Random::Shared().Float());
  return colors.empty()
             ? Colors::White
             : colors[static_cast<std::size_t>(Random::Shared().Integer(0, static_cast<int>(colors.size())))];
}

void ParticleEffect::Emit(int count, Vector2 place) {
  const ParticleSettings& settings = Settings();
  for (; count > 0 && _particles.size() < MaxParticles; --count) {
    Particle& born = _particles.emplace_back();
    const Vector2 half = settings.Area * _areaScale / 2;
    born.Position = place + Vector2{Between({-half.X, half.X}), Between({-half.Y, half.Y})};
    born.Velocity = Matrix::Rotate(Between(settings.Direction)).Right * Between(settings.Speed);
    // Draw divides by Life, so it must stay above zero.
    born.Life = std::max(Between(settings.Life), 0.001f);
    born.Angle = Between(settings.Angle);
    born.Spin = Between(settings.Spin);
    born.Size = Between(settings.Size);
    born.Tint = RandomStartColor();
    if (!settings.Sprites.empty()) {
      const int index = Random::Shared().Integer(0, static_cast<int>(settings.Sprites.size()));
      born.Look = settings.Sprites[static_cast<std::size_t>(index)].get();
    }
  }
  MarkChanged();
}

void ParticleEffect::EmitForThisFrame(float seconds) {
  const ParticleSettings& settings = Settings();
  // A one-shot effect emits for the part of the frame inside Duration: with 0.95 of 1 second gone
  // and a frame of 0.1, 0.05 seconds count. At a rate of 50 that owes 2.5 particles, so 2 are born
  // and 0.5 is carried over.
  const float left = settings.IsLooping ? seconds : std::clamp(settings.Duration - _emittedFor, 0.f, seconds);
  _emittedFor += seconds;
  _owed += left * settings.Rate;
  const int count = static_cast<int>(std::min(_owed, static_cast<float>(MaxParticles)));
  _owed -= static_cast<float>(count);
  Emit(count);
  if (!settings.IsLooping && _emittedFor >= settings.Duration) _isEmitting = false;
}

void ParticleEffect::Move(float seconds) {
  const ParticleSettings& settings = Settings();
  // The exponential makes drag independent of the frame rate: two half steps keep as much speed as
  // one full step.
  const float kept = std::exp(-settings.Drag * seconds);
  _bounds = {};
  for (Particle& particle : _particles) {
    particle.Age += seconds;
    const Vector2 before = particle.Velocity;
    particle.Velocity = (before + settings.Gravity * seconds) * kept;
    // Moves by the mean of the old and new velocity. From rest, with a gravity of -100 and no
    // drag, 0.1 seconds gives a speed of -10 and a move of -0.5, which is exact for constant
    // acceleration.
    particle.Position += (before + particle.Velocity) * (seconds / 2);
    particle.Angle += particle.Spin * seconds;
    // A rotated square reaches about 0.71 of its size from its centre, so 1.5 leaves room for
    // SizeOverLife values up to about 2.
    const float reach = particle.Size * 1.5f;
    _bounds = _bounds.Union({particle.Position.X - reach, particle.Position.Y - reach, 2 * reach, 2 * reach});
  }
  std::erase_if(_particles, [](const Particle& particle) { return particle.Age >= particle.Life; });
  MarkChanged();
}

void ParticleEffect::Update() {
  if (!IsPlaying()) return;
  const float seconds = Time::DeltaTime();
  // Moving comes before emitting, so new particles are first drawn at their birth place with age
  // 0.
  Move(seconds);
  if (_isEmitting) EmitForThisFrame(seconds);
  // It was still playing at the top, so it has ended in this frame and the event is raised once.
  // Coming last, it lets a handler call Play again.
  if (!IsPlaying()) Stopped.Invoke();
}

void ParticleEffect::Draw(DrawList& list, const Paint& paint) {
  const ParticleSettings& settings = Settings();
  const Matrix transform = list.Transform();
  const Paint base{Colors::White, settings.Blend, paint.IsGrey};
  for (const Particle& particle : _particles) {
    const float share = particle.Age / particle.Life;
    const float size = particle.Size * At(settings.SizeOverLife, share, 1.f);
    Paint own = base;
    own.Tint = paint.Tint * particle.Tint *
               At(_colorOverLife.empty() ? settings.ColorOverLife : _colorOverLife, share, Colors::White);
    list.SetTransform(transform * Matrix::Compose(particle.Position, particle.Angle, {size, size}));
    constexpr Rect UnitRect{-0.5f, -0.5f, 1, 1};
    particle.Look == nullptr ? list.DrawBox(UnitRect, own) : list.DrawSprite(*particle.Look, UnitRect, own);
  }
  list.SetTransform(transform);
}

}  // namespace Engine

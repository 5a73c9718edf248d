#pragma once

#include <string>
#include <vector>

#include "engine/scene/Event.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// Effect settings, loaded from <content>/settings/effects/<name>.json. Per-particle properties are (min, max) ranges
// from which each particle draws a random value.
struct ParticleSettings {
  std::vector<std::shared_ptr<Sprite>> Sprites;  // chosen at random per particle; plain boxes if empty
  BlendMode Blend = BlendMode::Normal;

  int Burst = 0;       // particles emitted at the start
  float Rate = 0;      // particles per second, during Duration
  float Duration = 0;  // seconds
  bool IsLooping = false;

  Vector2 Area;  // spawn area size, centred on the pivot
  Vector2 Life{1, 1};
  Vector2 Speed;
  Vector2 Direction{0, 360};  // degrees, counter-clockwise from the right
  Vector2 Gravity;            // units per second squared
  float Drag = 0;             // exponential velocity decay per second
  Vector2 Angle;
  Vector2 Spin;  // degrees per second

  Vector2 Size{32, 32};
  std::vector<float> SizeOverLife;  // evenly spaced multipliers
  std::vector<Color> Colors;        // two colours are blended at random; with more, one is picked
  std::vector<Color> ColorOverLife;
};

// A particle system for sparks, confetti and smoke. Runs in game time.
class ParticleEffect : public Graphic {
 public:
  ParticleEffect() { SetRaycastTarget(false); }

  void SetEffect(std::string name);
  // These override the colours in the settings.
  void SetStartColors(std::vector<Color> colors) { _startColors = std::move(colors); }
  void SetColorOverLife(std::vector<Color> colors) { _colorOverLife = std::move(colors); }
  // Scales the spawn area.
  void SetAreaScale(Vector2 scale) { _areaScale = scale; }

  void Play();  // restarts emission; existing particles continue
  void Stop();  // stops emission only
  void Clear();
  void Emit(int count, Vector2 place = {});

  // True while emitting or while any particle is alive.
  bool IsPlaying() const { return _isEmitting || !_particles.empty(); }
  int LiveCount() const { return static_cast<int>(_particles.size()); }
  Event<> Stopped;  // raised when emission has ended and no particles are left

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  Rect DrawnArea() const override { return _bounds; }
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 private:
  friend struct ParticleEffectType;

  struct Particle {
    Vector2 Position;
    Vector2 Velocity;
    float Age = 0;
    float Life = 1;
    float Angle = 0;
    float Spin = 0;
    float Size = 1;
    Color Tint;
    const Sprite* Look = nullptr;
  };

  const ParticleSettings& Settings();
  Color RandomStartColor();
  void EmitForThisFrame(float seconds);
  void Move(float seconds);

  std::string _effect;
  bool _playsOnEnable = true;
  std::vector<Color> _startColors;
  std::vector<Color> _colorOverLife;
  Vector2 _areaScale{1, 1};

  std::shared_ptr<const ParticleSettings> _settings;
  std::vector<Particle> _particles;
  Rect _bounds;
  bool _isEmitting = false;
  float _emittedFor = 0;
  float _owed = 0;  // fractional particles carried over to the next frame
};

}  // namespace Engine

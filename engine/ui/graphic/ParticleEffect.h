#pragma once

#include <string>
#include <vector>

#include "engine/scene/Event.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// What an effect looks like: <content>/settings/effects/<name>.json. Pairs of numbers are the limits between which each
// particle gets its own.
struct ParticleSettings {
  std::vector<std::shared_ptr<Sprite>> Sprites;  // one of them each; without any, boxes
  BlendMode Blend = BlendMode::Normal;

  int Burst = 0;       // at the start
  float Rate = 0;      // a second, for as long as Duration says
  float Duration = 0;  // seconds
  bool IsLooping = false;

  Vector2 Area;  // where they are born, around the pivot
  Vector2 Life{1, 1};
  Vector2 Speed;
  Vector2 Direction{0, 360};  // degrees, counter-clockwise from the right
  Vector2 Gravity;            // units a second, each second
  float Drag = 0;             // the part of its speed that a particle loses in a second, about
  Vector2 Angle;
  Vector2 Spin;  // degrees a second

  Vector2 Size{32, 32};
  std::vector<float> SizeOverLife;  // factors, evenly spaced
  std::vector<Color> Colors;        // one between the first two, or any of more
  std::vector<Color> ColorOverLife;
};

// Sparks, confetti, smoke. Runs in game time.
class ParticleEffect : public Graphic {
 public:
  ParticleEffect() { SetRaycastTarget(false); }

  void SetEffect(std::string name);
  // In place of those that the settings name.
  void SetStartColors(std::vector<Color> colors) { _startColors = std::move(colors); }
  void SetColorOverLife(std::vector<Color> colors) { _colorOverLife = std::move(colors); }
  // Of the area where particles are born.
  void SetAreaScale(Vector2 scale) { _areaScale = scale; }

  void Play();  // from the beginning; those that fly go on
  void Stop();  // no new ones
  void Clear();
  void Emit(int count, Vector2 place = {});

  // Something flies, or will.
  bool IsPlaying() const { return _isEmitting || !_particles.empty(); }
  int LiveCount() const { return static_cast<int>(_particles.size()); }
  Event<> Stopped;  // the last one is gone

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
  float _owed = 0;  // parts of a particle
};

}  // namespace Engine

#pragma once

#include <optional>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Engine {

// A tween defined in a template, such as a panel's show or hide animation:
//
//   <TweenAnimation field="position.y" from="-1920" to="0" seconds="0.3" ease="OutBack"/>
class TweenAnimation : public Component {
 public:
  // Returns the animated object: the template's target, or the host by default.
  SceneObject& Target() const;

  // Creates a new tween, which starts automatically unless added to a sequence. Logs an error and returns an empty
  // handle if the settings are invalid.
  Tween Create();
  // Restarts the tween kept by this component, creating it on first use.
  Tween Restart();
  void Play() { Restart(); }
  void Finish() { _tween.Finish(); }
  void Kill() { _tween.Kill(); }
  void SetPaused(bool isPaused) { isPaused ? _tween.Pause() : _tween.Play(); }

  // Changes the end value. Returns false if the animated field is not two-dimensional.
  bool SetEnd(Vector2 end);

  // Throws if the field does not exist on the target or the values do not match it.
  void Check() const;

  Event<> Completed;

 protected:
  void OnEnable() override;
  void OnDestroy() override { Kill(); }

 private:
  friend struct TweenAnimationType;

  Ref<SceneObject> _target;
  std::string _field = "scale";
  std::optional<std::string> _from;  // defaults to the current value
  std::string _to = "1";
  float _seconds = 0.3f;
  float _delay = 0;
  std::string _ease = "OutQuad";
  int _rounds = 1;
  Rounds _roundKind = Rounds::Restart;
  bool _isRelative = false;
  bool _isUnscaled = false;
  bool _playsOnEnable = false;

  Tween _tween;
};

}  // namespace Engine

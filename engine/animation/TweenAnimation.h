#pragma once

#include <optional>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Engine {

// A tween that a template describes, such as how a panel comes and goes:
//
//   <TweenAnimation field="position.y" from="-1920" to="0" seconds="0.3" ease="OutBack"/>
class TweenAnimation : public Component {
 public:
  // What it moves: the object that the template names, or its own.
  SceneObject& Target() const;

  // Another one each time, which starts by itself or goes into a sequence. None when the template names what the target
  // does not have; the console tells.
  Tween Create();
  // The one that stays with this component, from its beginning.
  Tween Restart();
  void Play() { Restart(); }
  void Finish() { _tween.Finish(); }
  void Kill() { _tween.Kill(); }

  // Where it goes from now on; false when it does not move a pair of numbers, such as a position.
  bool SetEnd(Vector2 end);

  // Throws when the template names what the target does not have, or values that do not fit.
  void Check() const;

  Event<> Completed;

 protected:
  void OnEnable() override;
  void OnDestroy() override { Kill(); }

 private:
  friend struct TweenAnimationType;

  Ref<SceneObject> _target;
  std::string _field = "scale";
  std::optional<std::string> _from;  // none: where the target is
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

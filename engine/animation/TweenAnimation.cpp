/*
 * Builds a tween from settings stored as text and plays it for a component. Create() validates the
 * settings, starts a tween on the named field and forwards its completion to Completed. Restart()
 * keeps one such tween in `_tween` and reuses it while it exists; playing on enable takes the same
 * path.
 */
#include "engine/animation/TweenAnimation.h"

#include <stdexcept>

#include "engine/animation/AnimatedProperty.h"
#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

ENUM(Rounds, Restart, Yoyo, Incremental);

TYPE(TweenAnimation, Component) {
  Field("target", &TweenAnimation::_target).Optional();
  Field("field", &TweenAnimation::_field);
  Field("from", &TweenAnimation::_from);
  Field("to", &TweenAnimation::_to);
  Field("seconds", &TweenAnimation::_seconds);
  Field("delay", &TweenAnimation::_delay);
  Field("ease", &TweenAnimation::_ease);
  Field("rounds", &TweenAnimation::_rounds);
  Field("roundKind", &TweenAnimation::_roundKind);
  Field("relative", &TweenAnimation::_isRelative);
  Field("unscaled", &TweenAnimation::_isUnscaled);
  Field("playOnEnable", &TweenAnimation::_playsOnEnable);
  Event("completed", &TweenAnimation::Completed);
  Handler("Play", &TweenAnimation::Play);
  Handler("Finish", &TweenAnimation::Finish);
  Handler("Kill", &TweenAnimation::Kill);
}

SceneObject& TweenAnimation::Target() const {
  SceneObject* target = _target.Get();
  return target == nullptr ? Host() : *target;
}

void TweenAnimation::Check() const {
  if (!Easing::Parse(_ease)) throw std::invalid_argument("there is no easing \"" + _ease + "\"");
  const AnimatedProperty property(Target(), _field);
  // Without `_from`, `_to` stands in for it and is checked twice.
  for (const std::string& value : {_from.value_or(_to), _to}) {
    if (!property.IsText() && property.Parse(value)) continue;
    throw std::invalid_argument("\"" + _field + "\" does not take \"" + value + "\"");
  }
}

Tween TweenAnimation::Create() {
  try {
    // Must come first: the code below dereferences the results of both Parse() functions without
    // testing them.
    Check();
    Tween tween = Tween::Field(Target(), _field, _to, _seconds);
    if (_from) {
      AnimatedProperty property(Target(), _field);
      const Numbers start = *property.Parse(*_from);
      // SetValues() also drops the getter, so the tween starts from `_from` instead of the value
      // found after the delay.
      tween.SetValues(start, *property.Parse(_to));
      property.Write(start);  // apply now so that the start value shows during the delay
    }
    tween.SetEase(*Easing::Parse(_ease)).SetDelay(_delay).SetRounds(_rounds, _roundKind);
    if (_isRelative) tween.SetRelative();
    if (_isUnscaled) tween.SetUnscaled();
    // OnDestroy() kills only `_tween`, so a tween handed to another caller may complete after this
    // component is gone; hence the Ref.
    return tween.OnComplete([self = Ref<TweenAnimation>(this)] {
      if (self) self->Completed.Invoke();
    });
  } catch (const std::exception& error) {
    Console::Write(LogType::Error, std::string("TweenAnimation: ") + error.what(), ScenePath());
    return {};
  }
}

Tween TweenAnimation::Restart() {
  if (_tween) {
    _tween.Restart();
  } else {
    // Invalid settings leave `_tween` empty, so the next call tries again.
    _tween = Create().SetKept();
  }
  return _tween;
}

bool TweenAnimation::SetEnd(Vector2 end) {
  if (AnimatedProperty(Target(), _field).Count() != 2) return false;
  // The text serves later Create() calls, while the kept tween takes the numbers directly.
  _to = std::to_string(end.X) + " " + std::to_string(end.Y);
  _tween.SetEnd(Numbers{end.X, end.Y, 0, 0});
  return true;
}

void TweenAnimation::OnEnable() {
  if (_playsOnEnable) Restart();
}

}  // namespace Engine

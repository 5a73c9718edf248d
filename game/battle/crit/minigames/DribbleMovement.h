#pragma once

#include <functional>
#include <optional>

#include "engine/controls/PointerHandlers.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Zemlo {

// The joystick under the player's finger.
class DribbleMovementView : public Component, public IPointerDownHandler, public IPointerUpHandler {
 public:
  std::function<void(bool isDown)> OnTap;

  // Without a start the joystick stays where it is, with its knob in the middle.
  void Setup(std::optional<Vector2> startPosition, std::optional<Vector2> endPosition, bool active);
  // Relative to the centre of the view.
  Vector2 PointerPosition() const;

  void OnPointerDown(Pointer&) override {
    if (OnTap) OnTap(true);
  }
  void OnPointerUp(Pointer&) override {
    if (OnTap) OnTap(false);
  }

 private:
  friend struct DribbleMovementViewType;

  Ref<MultiSwitch> _switch;
  Ref<SceneObject> _background;
  Ref<SceneObject> _joystick;
  float _range = 0;
};

// Steers the target with the joystick and keeps it inside the view.
class DribbleMovementController : public Tracked {
 public:
  struct Settings {
    float Speed = 135;   // units a second
    float Damping = 20;  // the loss of speed in each step after the finger has gone up
  };

  DribbleMovementController(SceneObject& target, DribbleMovementView& view, const Settings& settings);

  void SetEnabled(bool isEnabled);
  void Tick(float deltaTime);
  Vector2 Direction() const { return _direction; }
  float Speed() const { return _currentSpeed; }

 private:
  void OnTap(bool isDown);

  const Ref<SceneObject> _target;
  const Ref<DribbleMovementView> _view;
  const Settings _settings;
  std::optional<Vector2> _startPosition;  // where the finger went down
  Vector2 _direction;
  float _currentSpeed = 0;
  bool _enabled = true;
  bool _wasTap = false;
};

}  // namespace Zemlo

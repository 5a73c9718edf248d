#pragma once

#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "framework/core/ICustomService.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"

namespace Zemlo::ArithmeticRun {

// Reads where the player steers to from a horizontal scroll view that covers the lane.
class InputController : public Component, public ICustomService, public IPointerDownHandler {
 public:
  Event<> Pressed;  // a finger has touched the lane, and may go on to drag

  // Across the lane: 0 is the left edge, 1 the right one.
  float CurrentInputPosition() const { return _currentInputPosition; }
  void SetInputPosition(float position);

  void OnPointerDown(Pointer& /*pointer*/) override { Pressed.Invoke(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct InputControllerType;

  void OnScroll(Vector2 position);

  Ref<ScrollRectEx> _scroll;
  float _currentInputPosition = 0;
};

}  // namespace Zemlo::ArithmeticRun

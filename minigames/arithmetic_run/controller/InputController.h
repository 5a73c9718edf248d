#pragma once

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"

namespace Zemlo::ArithmeticRun {

// Reads where the player steers to from a horizontal scroll view that covers the lane.
class InputController : public Component, public ICustomService {
 public:
  // Across the lane: 0 is the left edge, 1 the right one.
  float CurrentInputPosition() const { return _currentInputPosition; }
  void SetInputPosition(float position);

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

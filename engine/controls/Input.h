#pragma once

#include <vector>

#include "engine/draw/InputEvent.h"

namespace Engine {

enum class TouchPhase { Began, Moved, Resting, Ended };

struct Touch {
  int Finger = 1;
  TouchPhase Phase = TouchPhase::Began;
  Vector2 Position;
};

// The raw input state of the current frame, without hit testing. Controls receive events instead.
class Input {
 public:
  // A touch counts as the primary button.
  static bool IsHeld(int button = 0);
  static bool WentDown(int button = 0);
  static bool WentUp(int button = 0);
  static Vector2 Position();  // last mouse or touch position
  static Vector2 Wheel();
  static const std::vector<Touch>& Touches();

  static bool WentDown(Key key);
  // The back key or Escape, even if a control handled it.
  static bool WentBack() { return WentDown(Key::Back) || WentDown(Key::Escape); }

  // --- Called by the pointer system
  static void BeginFrame();
  static void Take(const InputEvent& event);
  static void Forget();  // clears held input, whose release may never arrive
};

}  // namespace Engine

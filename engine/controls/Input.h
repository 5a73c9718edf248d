#pragma once

#include <vector>

#include "engine/draw/WindowEvent.h"

namespace Engine {

enum class TouchPhase { Began, Moved, Resting, Ended };

struct Touch {
  int Finger = 1;
  TouchPhase Phase = TouchPhase::Began;
  Vector2 Position;
};

// What the player's hands do in this frame, whatever lies below them. Controls hear of it as events instead.
class Input {
 public:
  // A finger counts as the main button.
  static bool IsHeld(int button = 0);
  static bool WentDown(int button = 0);
  static bool WentUp(int button = 0);
  static Vector2 Position();  // where the mouse or a finger was last
  static Vector2 Wheel();
  static const std::vector<Touch>& Touches();

  static bool WentDown(Key key);
  // The back key of phones, or Escape; also when somebody else had a use for it.
  static bool WentBack() { return WentDown(Key::Back) || WentDown(Key::Escape); }

  // --- Called by the pointer system ---
  static void BeginFrame();
  static void Take(const InputEvent& event);
  static void Forget();  // whatever was held: its end may never be told
};

}  // namespace Engine

#pragma once

#include <cstdint>
#include <string>
#include <variant>

#include "engine/math/Vector2.h"

// Window input events. Positions are in pixels from the lower left corner.

namespace Engine {

struct PointerEvent {
  enum class Kind : std::uint8_t { Down, Move, Up };

  Kind What = Kind::Move;
  int Pointer = 0;  // 0 is the mouse; fingers start at 1 and keep their id while down
  int Button = 0;   // 0 is primary (and touch), 1 middle, 2 right
  Vector2 Position;
};

struct WheelEvent {
  Vector2 Position;
  Vector2 Steps;  // up and right are positive
};

// Non-text keys, and the letters used in common shortcuts.
enum class Key : std::uint8_t {
  None,
  Enter,
  Escape,
  Back,
  Tab,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  PageUp,
  PageDown,
  A,
  C,
  V,
  X,
  Z,
  F1,
  F2,
  F3,
  F4,
  F5,
  F6,
  F7,
  F8,
  F9,
  F10,
  F11,
  F12
};

struct KeyEvent {
  Key Code = Key::None;
  bool IsDown = true;
  bool IsRepeated = false;
  bool HasShift = false;
  bool HasControl = false;  // or the Command key
  bool HasAlt = false;
};

struct TextEvent {
  std::string Text;
  bool IsPreview = false;  // IME composition, replaced by the next event
};

enum class WindowEvent : std::uint8_t {
  Resized,
  Uncovered,  // the contents were lost and must be redrawn
  Paused,     // minimised, or sent to the background
  Resumed,
  FocusGained,
  FocusLost,
  CloseRequested
};

using InputEvent = std::variant<PointerEvent, WheelEvent, KeyEvent, TextEvent, WindowEvent>;

}  // namespace Engine

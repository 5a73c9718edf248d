/*
 * Keeps one snapshot of buttons, touches, wheel and keys for code that polls input. BeginFrame
 * must run before the frame's first Take: it drops the edges, wheel steps and keys of the previous
 * frame, while holders, positions and live touches carry over. Take then folds in the events one
 * by one.
 */
#include "engine/controls/Input.h"

#include <algorithm>
#include <array>

namespace Engine {
namespace {

constexpr std::size_t ButtonCount = 3;

struct ButtonState {
  int Holders = 0;  // counts the mouse and each finger
  bool WentDown = false;
  bool WentUp = false;
};

struct InputState {
  std::array<ButtonState, ButtonCount> Buttons;
  Vector2 Position;
  Vector2 Wheel;
  std::vector<Touch> Touches;
  std::vector<Key> Pressed;
};

InputState& CurrentInput() {
  static InputState state;
  return state;
}

// An index outside 0 to 2 reads as a button that is neither held nor changed, so callers need no
// range check.
const ButtonState& ButtonAt(int index) {
  static const ButtonState none;
  return index >= 0 && static_cast<std::size_t>(index) < ButtonCount
             ? CurrentInput().Buttons[static_cast<std::size_t>(index)]
             : none;
}

void TakeTouch(const PointerEvent& event) {
  std::vector<Touch>& touches = CurrentInput().Touches;
  auto touch = std::ranges::find(touches, event.Pointer, &Touch::Finger);
  if (touch == touches.end()) {
    // A move or release of an unlisted finger is dropped, which happens when Forget cleared the
    // list while the finger was down.
    if (event.What != PointerEvent::Kind::Down) return;
    touches.push_back({.Finger = event.Pointer});
    touch = std::prev(touches.end());
  }
  touch->Position = event.Position;
  if (event.What == PointerEvent::Kind::Up) {
    touch->Phase = TouchPhase::Ended;
  } else if (touch->Phase == TouchPhase::Resting) {
    // Began is kept when the finger also moves in its first frame, so pollers do not miss the
    // start.
    touch->Phase = TouchPhase::Moved;
  }
}

void TakePointer(const PointerEvent& event) {
  InputState& state = CurrentInput();
  state.Position = event.Position;
  if (event.Pointer != 0) TakeTouch(event);
  const auto index = static_cast<std::size_t>(event.Button);
  if (event.What == PointerEvent::Kind::Move || index >= ButtonCount) return;
  ButtonState& button = state.Buttons[index];
  if (event.What == PointerEvent::Kind::Down) {
    // Only the step from 0 to 1 holders is an edge: a finger that joins a held mouse button raises
    // the count to 2 and sets nothing. The |= keeps an edge from earlier in the frame, so a quick
    // tap can set both WentDown and WentUp.
    button.WentDown |= button.Holders++ == 0;
  } else if (button.Holders > 0) {
    button.WentUp |= --button.Holders == 0;
  }
}

}  // namespace

bool Input::IsHeld(int button) {
  return ButtonAt(button).Holders > 0;
}
bool Input::WentDown(int button) {
  return ButtonAt(button).WentDown;
}
bool Input::WentUp(int button) {
  return ButtonAt(button).WentUp;
}
Vector2 Input::Position() {
  return CurrentInput().Position;
}
Vector2 Input::Wheel() {
  return CurrentInput().Wheel;
}
const std::vector<Touch>& Input::Touches() {
  return CurrentInput().Touches;
}
bool Input::WentDown(Key key) {
  return std::ranges::count(CurrentInput().Pressed, key) > 0;
}

void Input::BeginFrame() {
  InputState& state = CurrentInput();
  for (ButtonState& button : state.Buttons) button.WentDown = button.WentUp = false;
  state.Wheel = {};
  state.Pressed.clear();
  // Ended touches stay readable until the frame after their release.
  std::erase_if(state.Touches, [](const Touch& touch) { return touch.Phase == TouchPhase::Ended; });
  for (Touch& touch : state.Touches) touch.Phase = TouchPhase::Resting;
}

void Input::Take(const InputEvent& event) {
  if (const auto* pointer = std::get_if<PointerEvent>(&event)) {
    TakePointer(*pointer);
  } else if (const auto* wheel = std::get_if<WheelEvent>(&event)) {
    CurrentInput().Wheel += wheel->Steps;
  } else if (const auto* key = std::get_if<KeyEvent>(&event); key != nullptr && key->IsDown && !key->IsRepeated) {
    CurrentInput().Pressed.push_back(key->Code);
  }
}

void Input::Forget() {
  CurrentInput() = {};
}

}  // namespace Engine

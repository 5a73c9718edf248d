#include "framework/ui/input/MarletInputField.h"

#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/controls/PointerSystem.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/ui/input/IOnScreenKeyboard.h"

namespace Halvik {

TYPE(MarletInputField, TextInput) {
  Field("onlyManualKeyboardHide", &MarletInputField::_onlyManualKeyboardHide);
  Field("handOffMarletInputField", &MarletInputField::_handOffMarletInputField).Optional();
}

namespace {

Ref<SceneObject>& LastActivated() {
  static auto& field = *new Ref<SceneObject>;
  return field;
}

bool IsKeyboardTouched() {
  const auto* keyboard = FindService<IOnScreenKeyboard>();
  return keyboard != nullptr && Input::Position().Y < static_cast<float>(keyboard->Height());
}

}  // namespace

SceneObject* MarletInputField::FocusedMarletInputField() {
  return LastActivated().Get();
}

void MarletInputField::Awake() {
  Focused.Add(this, &MarletInputField::OnFocused);
  EditEnded.Add(this, &MarletInputField::OnEditEnded);
  Submitted.Add(this, &MarletInputField::OnSubmitted);
}
void MarletInputField::Start() {
  _originalCaretBlinkRate = CaretBlinkRate();
}

void MarletInputField::ActivateInputField() {
  if (!IsSelected()) TextInput::ActivateInputField();
  if (!IsSelected()) return;
  LastActivated() = &Host();
  _activatedFrame = Time::FrameCount();
}

void MarletInputField::DeactivateInputField() {
  if (!IsSelected()) return;
  Console::Write(LogType::Log, Host().Name() + " OnDeselect ----------");
  if (LastActivated() == &Host()) LastActivated() = nullptr;
  TextInput::DeactivateInputField();
}

void MarletInputField::OnFocused() {
  Console::Write(LogType::Log, Host().Name() + " onSelect");
}
void MarletInputField::OnEditEnded() {
  Console::Write(LogType::Log, Host().Name() + " onEndEdit");
}
void MarletInputField::OnSubmitted() {
  if (KeepsFocus()) return;
  DeactivateInputField();
  if (_handOffMarletInputField) _handOffMarletInputField->ActivateInputField();
}

void MarletInputField::Update() {
  CheckDeselectionUpdate();
}

void MarletInputField::CheckDeselectionUpdate() {
  // Ignore the tap that activated the field in this frame.
  if (!IsSelected() || _activatedFrame == Time::FrameCount()) return;
  if (_onlyManualKeyboardHide && LastActivated() == &Host()) {
    // Take back the keyboard focus that the tap cleared.
    if (PointerSystem::Selected() == nullptr) PointerSystem::Select(&Host());
  } else if (Input::WentDown() && !Host().Rect().ContainsWorldPoint(Input::Position()) && !IsKeyboardTouched()) {
    DeactivateInputField();
  }
}

// The caret does not blink while pressed.
void MarletInputField::OnPointerDown(Pointer& pointer) {
  TextInput::OnPointerDown(pointer);
  SetCaretBlinkRate(0);
}
void MarletInputField::OnPointerUp(Pointer& pointer) {
  TextInput::OnPointerUp(pointer);
  SetCaretBlinkRate(_originalCaretBlinkRate);
}

}  // namespace Halvik

/*
 * Decides for itself when typing ends, instead of following the engine's deselection. Activation
 * records the field in a shared reference, deactivation clears it, and the check made on each
 * Update either keeps the field selected or closes it.
 */
#include "framework/ui/device/MarletInputField.h"

#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/controls/PointerSystem.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

TYPE(MarletInputField, TextInput) {
  Field("onlyManualKeyboardHide", &MarletInputField::_onlyManualKeyboardHide);
  Field("handOffMarletInputField", &MarletInputField::_handOffMarletInputField);
}

namespace {

Ref<SceneObject>& LastActivated() {
  static auto& field = *new Ref<SceneObject>;
  return field;
}

}  // namespace

SceneObject* MarletInputField::FocusedMarletInputField() {
  return LastActivated().Get();
}

void MarletInputField::Awake() {
  SetSelectsAllOnFocus(false);
  SetSelectsWordsOnDoubleTap(false);
  SetSelectionTint(Colors::White.WithAlpha(0));
  Submitted.Add(this, &MarletInputField::OnSubmitted);
}
void MarletInputField::Start() {
  // Read once, so that OnPointerUp can restore the rate after OnPointerDown has set it to 0.
  _originalCaretBlinkRate = CaretBlinkRate();
}

void MarletInputField::ActivateInputField() {
  if (IsSelected()) return;
  TextInput::ActivateInputField();
  // The base call may not start editing, so the field is recorded only if it did.
  if (IsSelected()) LastActivated() = &Host();
}

void MarletInputField::DeactivateInputField() {
  if (!IsSelected()) return;
  // If another field has been activated since, its record must stay.
  if (LastActivated() == &Host()) LastActivated() = nullptr;
  TextInput::DeactivateInputField();
  if (std::exchange(_isSubmitted, false) && _handOffMarletInputField) _handOffMarletInputField->ActivateInputField();
}

void MarletInputField::Update() {
  CheckDeselectionUpdate();
  // Collapses any selection onto the caret.
  if (CaretPosition() != SelectionAnchor()) SetCaretPosition(CaretPosition());
}

void MarletInputField::CheckDeselectionUpdate() {
  if (!IsSelected()) return;
  if (_onlyManualKeyboardHide && LastActivated() == &Host()) {
    // The tap has taken the keys away from it.
    if (PointerSystem::Selected() == nullptr) PointerSystem::Select(&Host());
  } else if (Input::WentDown() && !Host().Rect().ContainsWorldPoint(Input::Position())) {
    // Reached by a tap outside the field, also for a manual-hide field that is no longer the last
    // one activated.
    DeactivateInputField();
  }
}

// Steady while it is pressed.
void MarletInputField::OnPointerDown(Pointer& pointer) {
  TextInput::OnPointerDown(pointer);
  SetCaretBlinkRate(0);
}
void MarletInputField::OnPointerUp(Pointer& pointer) {
  TextInput::OnPointerUp(pointer);
  SetCaretBlinkRate(_originalCaretBlinkRate);
}

}  // namespace Halvik

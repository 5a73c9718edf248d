#pragma once

#include "engine/controls/TextInput.h"

namespace Halvik {

// The text field of chats, names and searches. It never shows a selection; a tap elsewhere ends the typing, and a
// submitted field may hand over to the next one.
class MarletInputField : public TextInput {
 public:
  // The one that was activated last, until it is left.
  static SceneObject* FocusedMarletInputField();
  bool IsSelected() const { return IsEditing(); }

  void ActivateInputField() override;
  void DeactivateInputField() override;

  void OnDeselect() override {}  // CheckDeselectionUpdate decides
  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;

 protected:
  void Awake() override;
  void Start() override;
  void Update() override;
  virtual void CheckDeselectionUpdate();

 private:
  friend struct MarletInputFieldType;
  void OnFocused();
  void OnEditEnded();
  void OnSubmitted();

  bool _onlyManualKeyboardHide = false;  // taps elsewhere leave it open, as beside a chat's button
  Ref<MarletInputField> _handOffMarletInputField;

  float _originalCaretBlinkRate = 0;
  std::int32_t _activatedFrame = -1;
};

}  // namespace Halvik

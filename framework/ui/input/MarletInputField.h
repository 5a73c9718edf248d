#pragma once

#include "engine/controls/TextInput.h"

namespace Halvik {

// The text field for chats, names and searches. A tap elsewhere ends editing, and submitting may focus the next field.
class MarletInputField : public TextInput {
 public:
  // Returns the field being edited, or null.
  static SceneObject* FocusedMarletInputField();
  bool IsSelected() const { return IsEditing(); }

  void ActivateInputField() override;
  void DeactivateInputField() override;

  void OnDeselect() override {}  // handled by CheckDeselectionUpdate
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

  bool _onlyManualKeyboardHide = false;  // keep editing after taps elsewhere, such as on a send button
  Ref<MarletInputField> _handOffMarletInputField;

  float _originalCaretBlinkRate = 0;
  std::int32_t _activatedFrame = -1;
};

}  // namespace Halvik

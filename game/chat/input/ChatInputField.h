#pragma once

#include <vector>

#include "framework/core/WeakEvent.h"
#include "framework/ui/input/MarletInputField.h"

namespace Zemlo {

struct KeyboardChange {
  bool IsShown = false;
  int Height = 0;  // in screen pixels
};

// The text field of the chat. It reports the on-screen keyboard, so that the chat can move out of its way, and stays
// open while the player sends one message after another.
class ChatInputField : public MarletInputField {
 public:
  // Raised in every frame while the keyboard is shown, and once when it goes away.
  IWeakObservable<KeyboardChange>& OnShowKeyboard() { return _onShowKeyboard; }
  int GetKeyboardHeight() const;

  bool OnKey(const KeyEvent& key) override;

 protected:
  void OnDisable() override;
  void Update() override;
  void CheckDeselectionUpdate() override;

 private:
  friend struct ChatInputFieldType;

  void KeyboardShown(bool isShown);
  // True over an object that leaves the keyboard open.
  bool IsSelectedException(Vector2 position) const;

  std::vector<Ref<SceneObject>> _dontHideKeyboardWhenSelected;  // such as the send button
  int _fakeKeyboardHeight = 500;                                // in the editor, which has no on-screen keyboard

  bool _isKeyboardVisible = false;
  WeakEvent<KeyboardChange> _onShowKeyboard;
};

}  // namespace Zemlo

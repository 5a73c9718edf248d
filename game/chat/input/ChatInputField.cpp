/*
 * Asks for the height of the on-screen keyboard in each Update and turns it into events for the
 * rest of the chat. Update and OnDisable both report through KeyboardShown, which remembers the
 * last reported state. The other methods change when the base field loses its selection: a press
 * on a listed object keeps it, and so does sending with Enter.
 */
#include "game/chat/input/ChatInputField.h"

#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/controls/PointerSystem.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/input/IOnScreenKeyboard.h"

namespace Zemlo {

TYPE(ChatInputField, MarletInputField) {
  Field("_dontHideKeyboardWhenSelected", &ChatInputField::_dontHideKeyboardWhenSelected);
  Field("_fakeKeyboardHeight", &ChatInputField::_fakeKeyboardHeight);
}

int ChatInputField::GetKeyboardHeight() const {
  // In the editor the height follows the selection, so opening and closing are reported there too.
  if (DeviceInfo::IsEngineEditor()) return IsSelected() ? _fakeKeyboardHeight : 0;
  const auto* keyboard = FindService<IOnScreenKeyboard>();
  return keyboard == nullptr ? 0 : keyboard->Height();
}

void ChatInputField::Update() {
  const bool isShown = GetKeyboardHeight() > 0;
  // The remembered state lets one more report through after the height has dropped. Heights of 0,
  // 300, 300, 0, 0 raise the event in the second, third and fourth frame.
  if (isShown || _isKeyboardVisible) KeyboardShown(isShown);
  MarletInputField::Update();
}

void ChatInputField::OnDisable() {
  MarletInputField::OnDisable();
  KeyboardShown(false);
}

void ChatInputField::KeyboardShown(bool isShown) {
  _isKeyboardVisible = isShown;
  // OnDisable can report the closing while the keyboard still has a height, so the height is set
  // to 0 here.
  _onShowKeyboard.Raise({isShown, isShown ? GetKeyboardHeight() : 0});
}

void ChatInputField::CheckDeselectionUpdate() {
  if (!IsSelected()) return;
  if (Input::WentDown() && IsSelectedException(Input::Position())) return;
  // A tap on such an object has taken the keys away.
  if (!Input::WentDown() && PointerSystem::Selected() == nullptr) PointerSystem::Select(&Host());
  MarletInputField::CheckDeselectionUpdate();
}

bool ChatInputField::IsSelectedException(Vector2 position) const {
  for (const Ref<SceneObject>& object : _dontHideKeyboardWhenSelected) {
    // An object that is hidden does not hold the keyboard open, even if its area covers the point.
    if (!object || !object->IsActiveInHierarchy() || !object->Rect().ContainsWorldPoint(position)) continue;
    Console::Write(LogType::Log, "will not hide keyboard, tapped object: " + GetHierarchy(object));
    return true;
  }
  return false;
}

// Escape closes the keyboard as the back key does, and keeps what has been written.
bool ChatInputField::OnKey(const KeyEvent& key) {
  KeyEvent pressed = key;
  if (pressed.Code == Key::Escape) pressed.Code = Key::Back;
  // Must be read before the base handles the key, since the base may end the selection.
  const bool wasSelected = IsSelected();
  const bool isHandled = MarletInputField::OnKey(pressed);
  if (pressed.Code == Key::Enter && wasSelected && !IsSelected()) ActivateInputField();
  return isHandled;
}

}  // namespace Zemlo

#include "engine/base/Type.h"
#include "engine/controls/TextInput.h"
#include "engine/draw/InputEvent.h"

namespace Halvik::DevConsole {

// A text field with the keys of a terminal. Enter submits the line and keeps editing.
class ConsoleInputField : public TextInput {
 public:
  bool OnKey(const KeyEvent& key) override {
    if (!IsEditing()) return false;
    switch (key.Code) {
      case Key::Enter:
        Submitted.Invoke(std::string(Text()));
        return true;
      case Key::Tab:
        _completeAsked.Invoke();
        return true;
      case Key::Up:
        _previousAsked.Invoke();
        return true;
      case Key::Down:
        _nextAsked.Invoke();
        return true;
      case Key::Escape:
      case Key::Back:
        _closeAsked.Invoke();
        return true;
      default:
        return TextInput::OnKey(key);
    }
  }

 private:
  friend struct ConsoleInputFieldType;

  Event<> _completeAsked;
  Event<> _previousAsked;
  Event<> _nextAsked;
  Event<> _closeAsked;
};

TYPE(ConsoleInputField, TextInput) {
  Event("onComplete", &ConsoleInputField::_completeAsked);
  Event("onPrevious", &ConsoleInputField::_previousAsked);
  Event("onNext", &ConsoleInputField::_nextAsked);
  Event("onClose", &ConsoleInputField::_closeAsked);
}

}  // namespace Halvik::DevConsole

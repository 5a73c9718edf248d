#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Promise.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace Halvik {

// The dialog that the local stand-ins show where a phone would show one of its own. It covers everything else and
// survives scene changes. Dialogs are shown one at a time, in the order they were requested. Main thread only.
//
//   TestDialog::Show("App store", "Buy 80 gems for $0.99?", {{"buy", "Buy"}, {"decline", "Card declined"}})
//       .Then(this, [this](const TestDialog::Answer& answer) { ... });
//
// In a walk: `tap TestDialog/buy`, `tap TestDialog/cancel`.
class TestDialog : public Component, public IKeyHandler {
 public:
  struct Choice {
    std::string Name;  // the answer, and the name of the button's object
    std::string Text;
  };
  // The name of the choice, or nullopt for the cancel button and the back key.
  using Answer = std::optional<std::string>;

  // Resolves once and never rejects. A dialog that cannot be shown counts as cancelled; one that is still open when the
  // application quits is not answered.
  static Promise<Answer> Show(const std::string& title, const std::string& text, const std::vector<Choice>& choices);

  bool OnKey(const KeyEvent& key) override;
  void OnText(const TextEvent&) override {}

 protected:
  void Update() override;

 private:
  friend struct TestDialogType;

  static void ActivateOldest();
  void AddChoice(const Choice& choice);
  void Cancel() { Finish(std::nullopt); }
  void Finish(const Answer& answer);

  Ref<Label> _title;
  Ref<Label> _text;
  Ref<SceneObject> _choices;
  Promise<Answer> _answer;
};

}  // namespace Halvik

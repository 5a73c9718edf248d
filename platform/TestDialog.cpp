/*
 * Builds a dialog from templates, queues it among the scene's roots and resolves its promise with
 * the player's choice. Show() fills an inactive dialog, then ActivateOldest() activates the first
 * one in the queue. The choice buttons, the cancel handler and the back key all end in Finish(),
 * which removes the dialog and lets the next one appear.
 */
#include "platform/TestDialog.h"

#include "engine/base/Type.h"
#include "engine/controls/Button.h"
#include "engine/controls/PointerSystem.h"
#include "engine/draw/InputEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/ILogger.h"

namespace Halvik {

TYPE(TestDialog, Component) {
  Field("_title", &TestDialog::_title);
  Field("_text", &TestDialog::_text);
  Field("_choices", &TestDialog::_choices);
  Handler("Cancel", &TestDialog::Cancel);
}

Promise<TestDialog::Answer> TestDialog::Show(const std::string& title, const std::string& text,
                                             const std::vector<Choice>& choices) {
  TestDialog* dialog = nullptr;
  try {
    // Inactive while it is being filled, and it stays so afterwards if an older dialog is still
    // open.
    dialog = &Templates::CreateInactive<TestDialog>("TestDialog");
    dialog->Host().KeepAlive();
    dialog->_title->SetText(title);
    dialog->_text->SetText(text);
    for (const Choice& choice : choices) dialog->AddChoice(choice);
  } catch (...) {
    LoggerFor("TEST_DIALOG")->Exception(std::current_exception());
    if (dialog != nullptr) dialog->Host().Destroy();
    return Promise<Answer>::Resolved(std::nullopt);
  }
  ActivateOldest();
  return dialog->_answer;
}

// Waiting dialogs are inactive roots of the scene, so their order there is the queue.
void TestDialog::ActivateOldest() {
  for (const auto& root : SceneTree::Roots()) {
    if (root->IsDestroyed() || root->GetComponent<TestDialog>() == nullptr) continue;
    root->SetActive(true);
    return;
  }
}

void TestDialog::AddChoice(const Choice& choice) {
  Button& button = Templates::Create<Button>("TestDialogButton", &*_choices);
  button.Host().SetName(choice.Name);
  if (auto* label = button.Host().GetComponentInChildren<Label>(true)) label->SetText(choice.Text);
  button.Clicked.Add(this, [this, name = choice.Name] { Finish(name); });
}

// Holds the keyboard focus, so that keys do not reach the game underneath.
void TestDialog::Update() {
  if (PointerSystem::Selected() != &Host()) PointerSystem::Select(&Host());
}

bool TestDialog::OnKey(const KeyEvent& key) {
  // Repeats are ignored so that holding the back key does not close the next dialog as well.
  if (!key.IsRepeated && (key.Code == Key::Back || key.Code == Key::Escape)) Cancel();
  return true;
}

void TestDialog::Finish(const Answer& answer) {
  // A second click or key after the answer changes nothing.
  if (!_answer.IsPending()) return;
  Host().SetActive(false);
  Host().Destroy();
  // The next dialog in the queue is activated before the answer goes out, so a dialog that the
  // answer's handler requests has to wait behind it.
  ActivateOldest();
  _answer.Resolve(answer);
}

}  // namespace Halvik

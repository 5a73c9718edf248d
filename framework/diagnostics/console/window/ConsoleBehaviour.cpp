#include "framework/diagnostics/console/window/ConsoleBehaviour.h"

#include "engine/base/Type.h"
#include "engine/base/Utf8.h"
#include "engine/controls/Input.h"
#include "engine/controls/PointerSystem.h"
#include "engine/text/RichText.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/diagnostics/console/ConsoleText.h"
#include "framework/diagnostics/console/window/ConsoleSlots.h"

namespace Halvik::DevConsole {

TYPE(ConsoleBehaviour, Component) {
  Field("_slots", &ConsoleBehaviour::_slots);
  Field("_inputField", &ConsoleBehaviour::_inputField);
  Field("_info", &ConsoleBehaviour::_info).Optional();
  Handler("Execute", &ConsoleBehaviour::Execute);
  Handler("Complete", &ConsoleBehaviour::Complete);
  Handler("PrevCommand", &ConsoleBehaviour::PrevCommand);
  Handler("NextCommand", &ConsoleBehaviour::NextCommand);
  Handler("Clear", &ConsoleBehaviour::Clear);
  Handler("Close", &ConsoleBehaviour::Close);
}

void ConsoleBehaviour::Awake() {
  _inputField->ValueChanged.Add(this, &ConsoleBehaviour::LowerFirstCharacter);
  if (!Services::Initialized()) return;
  Services::Core()->EventsHub->Subscribe<ClearConsoleEvent>(this);
  Services::Core()->EventsHub->Subscribe<ConsoleInfoEvent>(this);
}

void ConsoleBehaviour::OnEnable() {
  FocusInput();
  StartSequence(FocusNextFrame());
  for (Line& line : std::exchange(_queue, {})) _visible.push_back(std::move(line));
  RebuildLines();
  if (Services::Initialized()) Services::Core()->EventsHub->Rise(std::make_shared<ConsoleShowedEvent>());
}

Sequence ConsoleBehaviour::FocusNextFrame() {
  co_await NextFrame();
  if (_inputField->Text() == "`") _inputField->SetText({});  // typed by a key that opened the window
  FocusInput();
}

// A press anywhere deselects the input. It gets the keyboard back afterwards, unless a field of the game took it.
void ConsoleBehaviour::Update() {
  if (!Input::WentUp() || _inputField->IsEditing()) return;
  const SceneObject* selected = PointerSystem::Selected();
  if (selected == nullptr || selected->IsWithin(Host())) FocusInput();
}

void ConsoleBehaviour::OnApplicationFocus(bool hasFocus) {
  if (hasFocus) FocusInput();
}

void ConsoleBehaviour::FocusInput() {
  if (!_inputField->IsRunning()) return;
  _inputField->ActivateInputField();
  _inputField->MoveCaretToEnd();
}

void ConsoleBehaviour::ReplaceInput(const std::string& text) {
  _inputField->SetText(text);
  FocusInput();
}

// Phone keyboards capitalise the first letter, but command names are in lower case.
void ConsoleBehaviour::LowerFirstCharacter() {
  const std::string& text = _inputField->Text();
  const std::string_view first = Utf8::Prefix(text, 1);
  const std::string lowerCase = ToLowerCase(first);
  if (lowerCase == first) return;
  const std::size_t caret = _inputField->CaretPosition();
  _inputField->SetTextSilently(lowerCase + text.substr(first.size()));
  _inputField->SetCaretPosition(caret);
}

void ConsoleBehaviour::AddText(MessageType type, const std::string& text) {
  if (!Host().IsActiveInHierarchy()) {
    _queue.push_back({type, text});
    return;
  }
  _visible.push_back({type, text});
  RebuildLines();
}

void ConsoleBehaviour::RebuildLines() {
  _slots->RebuildSlots<ConsoleTextSlot>(static_cast<int>(_visible.size()), [this](ConsoleTextSlot& slot, int index) {
    const Line& line = _visible[static_cast<std::size_t>(index)];
    slot.Set(line.Kind, line.Text);
  });
}

void ConsoleBehaviour::Execute() {
  _slots->ScrollToEnd();
  const std::string text = _inputField->Text();
  _inputField->SetText({});  // first, because the command may throw
  AddText(MessageType::Input, "> " + RichText::Escape(_console ? _console->Shell()->WithoutSecrets(text) : text));
  if (_console) _console->Shell()->Execute(text);
}

void ConsoleBehaviour::Complete() {
  ReplaceInput(_console ? _console->Shell()->AutoComplete(_inputField->Text()) : "");
}

void ConsoleBehaviour::PrevCommand() {
  Recall(&IHistory::MoveToPrevious);
}

void ConsoleBehaviour::NextCommand() {
  Recall(&IHistory::MoveToNext);
}

void ConsoleBehaviour::Recall(void (IHistory::*move)()) {
  if (!_console) {
    ReplaceInput({});
    return;
  }
  IHistory& history = _console->Shell()->History();
  (history.*move)();
  ReplaceInput(history.GetCurrent().value_or(""));
}

void ConsoleBehaviour::Clear() {
  _visible.clear();
  RebuildLines();
  _inputField->SetText({});
}

void ConsoleBehaviour::Close() {
  ChangeActive(&Host(), false);
}

void ConsoleBehaviour::OnEvent(ClearConsoleEvent&) {
  Clear();
}

void ConsoleBehaviour::OnEvent(ConsoleInfoEvent& event) {
  if (!_info) return;
  _info->SetText(event.Info);
  ChangeActive(&_info->Host(), !event.Info.empty());
}

}  // namespace Halvik::DevConsole

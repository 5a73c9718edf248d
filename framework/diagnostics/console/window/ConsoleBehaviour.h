#pragma once

#include <string>
#include <vector>

#include "engine/controls/TextInput.h"
#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "framework/diagnostics/console/Console.h"
#include "framework/diagnostics/console/ConsoleEvents.h"
#include "framework/diagnostics/console/window/MessageType.h"

namespace Halvik::DevConsole {

class ConsoleSlots;

// The console window. Without a console it only echoes what is typed.
class ConsoleBehaviour : public Component,
                         public IEventListener<ClearConsoleEvent>,
                         public IEventListener<ConsoleInfoEvent> {
 public:
  void Setup(Ref<Console> console) { _console = std::move(console); }
  // Lines added while the window is hidden appear when it opens.
  void AddText(MessageType type, const std::string& text);

  void Execute();
  void Complete();
  void PrevCommand();
  void NextCommand();
  void Clear();
  void Close();

  void OnEvent(ClearConsoleEvent& event) override;
  void OnEvent(ConsoleInfoEvent& event) override;

 protected:
  void Awake() override;
  void OnEnable() override;
  void Update() override;
  void OnApplicationFocus(bool hasFocus) override;

 private:
  friend struct ConsoleBehaviourType;

  struct Line {
    MessageType Kind;
    std::string Text;
  };

  Sequence FocusNextFrame();
  void FocusInput();
  void ReplaceInput(const std::string& text);
  void Recall(void (IHistory::*move)());
  void LowerFirstCharacter();
  void RebuildLines();

  Ref<ConsoleSlots> _slots;
  Ref<TextInput> _inputField;
  Ref<Label> _info;

  Ref<Console> _console;
  std::vector<Line> _queue;    // arrived while hidden
  std::vector<Line> _visible;  // oldest first
};

}  // namespace Halvik::DevConsole

#include "framework/diagnostics/console/window/Launcher.h"

#include "engine/base/Type.h"
#include "engine/controls/Input.h"

namespace Halvik::DevConsole {

TYPE(Launcher, Component) {
  Field("_consoleObject", &Launcher::_consoleObject);
  Handler("Show", &Launcher::ShowWindow);
  Handler("Toggle", &Launcher::ToggleWindow);
}

Ref<Launcher> Launcher::_instance;

void Launcher::Show() {
  if (_instance) _instance->ShowWindow();
}

void Launcher::Toggle() {
  if (_instance) _instance->ToggleWindow();
}

void Launcher::Awake() {
  _instance = this;
}

void Launcher::Update() {
  if (Input::WentDown(Key::F1)) ToggleWindow();
}

void Launcher::ShowWindow() {
  if (_consoleObject) _consoleObject->SetActive(true);
}

void Launcher::ToggleWindow() {
  if (_consoleObject) _consoleObject->SetActive(!_consoleObject->IsActive());
}

}  // namespace Halvik::DevConsole

#pragma once

#include "engine/scene/SceneObject.h"

namespace Halvik::DevConsole {

// Opens and closes the console window, also with the F1 key. The static methods use the launcher that woke last and do
// nothing without one.
class Launcher : public Component {
 public:
  static void Show();
  static void Toggle();

 protected:
  void Awake() override;
  void Update() override;

 private:
  friend struct LauncherType;

  void ShowWindow();
  void ToggleWindow();

  static Ref<Launcher> _instance;
  Ref<SceneObject> _consoleObject;
};

}  // namespace Halvik::DevConsole

#pragma once

#include "engine/app/Application.h"
#include "engine/app/DeviceFacts.h"
#include "engine/app/Preferences.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "platform/LocalPlatform.h"
#include "platform/TestDialog.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {

// The services on top of the local stand-ins, with real dialogs.
class StandInTest : public ViewTest {
 protected:
  StandInTest() {
    Application::Start({.DataFolder = Folder});
    Preferences::DeleteAll();
    Theme::Load(Application::ContentFolder() / "theme.json");
    Templates::Forget();
    DeviceFacts::Simulated.emplace();
  }
  ~StandInTest() override { DeviceFacts::Simulated.reset(); }

  // Replaces all services, as a new run of the app would. Stored data is kept.
  void Launch(Platform platform = Platform::Android) {
    // The locator and Core let go of the old services before new ones are created on the same
    // folder.
    Services::SetServiceLocator(nullptr);
    Core = nullptr;
    Core = ServiceLocator::Create({.FileStorage = std::make_shared<FileStorage>(Folder.Path()),
                                   .Device = {.Platform = platform},
                                   .Clock = Clock});
    Core->AddSceneService<ICoroutineRunner>(&Add<CoroutineRunner>());
    AddLocalPlatform(*Core);
  }

  static bool HasDialog() { return SceneTree::Find<TestDialog>(false) != nullptr; }

  static void Choose(const std::string& choice) {
    // A frame runs first, so that the dialog is laid out before its button is located.
    FrameLoop::Step();
    const RectTransform& rect = OnScreen::Get("TestDialog/" + choice).Rect();
    Tap(rect.ToWorld().Point(rect.LocalRect().Center()));
  }
};

}  // namespace Halvik

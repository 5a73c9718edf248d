#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "app/FrameworkScene.h"
#include "app/Options.h"
#include "app/live/LiveScene.h"
#include "engine/driver/Driver.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioRuntime.h"
#include "engine/template/NewTemplate.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "framework/core/ServiceLocator.h"
#include "platform/LocalPlatform.h"

namespace Wavecrest {

namespace {

constexpr const char* FirstScene = "Start";

// Without a display the game runs headless.
void ShowWindow() {
  try {
    Screen::Show(Window::Open({.Title = "Dice and guilds"}));
  } catch (const std::exception& error) {
    std::fprintf(stderr, "no window: %s\n", error.what());
  }
}

void Play(const Options& options) {
  Application::Start(options.Application);
  Theme::Load(Application::ContentFolder() / "theme.json");  // templates refer to theme colours
  Screen::SetBackground(Color::Parse("night").value_or(Colors::Black));
  if (!options.IsHeadless) {
    ShowWindow();
    AudioRuntime::OpenDevice();  // the game runs silently if there is no device
  }
  if (options.IsGallery) {
    Scenes::Register(FirstScene, BuildGalleryScene);
  } else if (!options.Page.empty()) {
    Scenes::Register(FirstScene, [&options](SceneObject& root) { BuildPageScene(root, options.Page); });
  } else if (!Scenes::IsRegistered(FirstScene)) {
    Scenes::Register(FirstScene, BuildLiveScene);
  }
  Scenes::Open(FirstScene);
  if (!Services::Initialized()) throw std::runtime_error("the framework did not start");
  AddLocalPlatform(*Services::Core());
  if (!options.Script.empty()) Driver::Start(options.Script, options.Pictures);

  const FrameHook countFrames(FramePhase::EndOfFrame, [&options] {
    if (options.Frames > 0 && Time::FrameCount() >= options.Frames) Application::Quit();
  });
  FrameLoop::Run();
}

int End(int status) {
  Application::End();
  AudioRuntime::CloseDevice();
  Screen::Show(nullptr);
  if (!Services::Initialized()) return status;
  if (!Services::Core()->Shutdown()) {
    // Background work is still running and may use any object, so exit without running destructors.
    std::fflush(nullptr);
    std::_Exit(status);
  }
  Services::SetServiceLocator(nullptr);
  return status;
}

}  // namespace

}  // namespace Wavecrest

int main(int count, char** arguments) {
  using namespace Wavecrest;
  try {
    const Options options = Options::Read({arguments + 1, arguments + count});
    if (options.WantsHelp) {
      std::fputs(Options::Usage, stdout);
      return EXIT_SUCCESS;
    }
    if (!options.NewTemplate.empty()) {
      std::fputs(NewTemplate(options.NewTemplate).c_str(), stdout);
      return EXIT_SUCCESS;
    }
    Play(options);
    return End(Driver::HasFailed() ? EXIT_FAILURE : EXIT_SUCCESS);
  } catch (const std::invalid_argument& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), Options::Usage);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
  }
  return End(EXIT_FAILURE);
}

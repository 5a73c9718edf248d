#include <cstdio>
#include <cstdlib>
#include <optional>
#include <stdexcept>

#include "app/FrameworkScene.h"
#include "app/Options.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Screen.h"
#include "framework/core/ServiceLocator.h"

namespace Wavecrest {

namespace {

constexpr const char* FirstScene = "Start";

void Play(const Options& options) {
  Application::Start(options.Application);
  if (!options.IsHeadless) Screen::Show(Window::Open({.Title = "Dice and guilds"}));
  if (!Scenes::IsRegistered(FirstScene)) Scenes::Register(FirstScene, BuildFrameworkScene);
  Scenes::Open(FirstScene);
  if (!Services::Initialized()) throw std::runtime_error("the framework did not start");

  const FrameHook countFrames(FramePhase::EndOfFrame, [&options] {
    if (options.Frames > 0 && Time::FrameCount() >= options.Frames) Application::Quit();
  });
  FrameLoop::Run();
  Screen::Show(nullptr);
}

// What still runs in the background may use anything: then the process ends without taking it down.
void EndServices() {
  if (!Services::Initialized()) return;
  if (!Services::Core()->Shutdown()) {
    std::fflush(nullptr);
    std::_Exit(EXIT_SUCCESS);
  }
  Services::SetServiceLocator(nullptr);
}

}  // namespace

}  // namespace Wavecrest

int main(int count, char** arguments) {
  using namespace Wavecrest;
  std::optional<Options> options;
  try {
    options = Options::Read({arguments + 1, arguments + count});
  } catch (const std::invalid_argument& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), Options::Usage);
    return EXIT_FAILURE;
  }
  try {
    Play(*options);
    EndServices();
    return EXIT_SUCCESS;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    Application::End();
    EndServices();
    return EXIT_FAILURE;
  }
}

#include "launcher/Program.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "engine/driver/Driver.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioRuntime.h"
#include "engine/template/NewTemplate.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/StartOptions.h"
#include "launcher/Options.h"
#include "platform/LocalPlatform.h"

namespace Wavecrest {

namespace {

constexpr const char* FirstScene = "Start";

// Without a display the program still runs, as with --headless.
void ShowWindow(const std::string& title) {
  try {
    Screen::Show(Window::Open({.Title = title}));
  } catch (const std::exception& error) {
    std::fprintf(stderr, "no window: %s\n", error.what());
  }
}

void Play(const Options& options, const Program& program) {
  Application::Start(options.Application);
  StartOptions::Set("server", options.Server);
  Theme::Load(Application::ContentFolder() / "theme.json");  // templates refer to its colours
  Screen::SetBackground(Color::Parse("night").value_or(Colors::Black));
  if (!options.IsHeadless) {
    ShowWindow(program.Title);
    AudioRuntime::OpenDevice();  // without a device the program is silent
  }
  if (!Scenes::IsRegistered(FirstScene)) Scenes::Register(FirstScene, program.BuildFirstScene);
  Scenes::Open(FirstScene);
  if (!Services::Initialized()) throw std::runtime_error("the framework did not start");
  AddLocalPlatform(*Services::Core());
  if (!options.Script.empty()) Driver::Start(options.Script, options.Pictures);

  const FrameHook countFrames(FramePhase::EndOfFrame, [&options] {
    if (options.Frames > 0 && Time::FrameCount() >= options.Frames) Application::Quit();
  });
  FrameLoop::Run();
}

int ShutDown(int status) {
  Application::End();
  AudioRuntime::CloseDevice();
  Screen::Show(nullptr);
  if (!Services::Initialized()) return status;
  if (!Services::Core()->Shutdown()) {
    // A background action is still running and may use any service, so exit without running destructors.
    std::fflush(nullptr);
    std::_Exit(status);
  }
  Services::SetServiceLocator(nullptr);
  return status;
}

}  // namespace

int RunProgram(int argc, char** argv, const Program& program) {
  try {
    Options options;
    if (const std::optional<int> status = options.Parse(argc, argv, program)) return *status;
    if (!options.NewTemplate.empty()) {
      std::fputs(NewTemplate(options.NewTemplate).c_str(), stdout);
      return EXIT_SUCCESS;
    }
    Play(options, program);
    return ShutDown(Driver::HasFailed() ? EXIT_FAILURE : EXIT_SUCCESS);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
  }
  return ShutDown(EXIT_FAILURE);
}

}  // namespace Wavecrest

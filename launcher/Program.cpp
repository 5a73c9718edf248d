/*
 * Takes a program from its command line to its exit status. RunProgram parses the options, Play
 * starts the engine, opens the screen and the first scene and stays in the loop until the
 * application quits, and ShutDown ends everything in a fixed order. An exception leads to ShutDown
 * as well, so that function must cope with a start that got only part of the way. Help, option
 * errors and the template printout return before anything is started.
 */
#include "launcher/Program.h"

#include <cstdio>
#include <cstdlib>
#include <set>
#include <stdexcept>
#include <thread>

#include "engine/app/DeviceFacts.h"
#include "engine/base/Console.h"
#include "engine/driver/OnScreen.h"
#include "engine/driver/TestAgent.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioRuntime.h"
#include "engine/stepping/BackgroundWork.h"
#include "engine/template/NewTemplate.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/Theme.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/HalvikInitializer.h"
#include "framework/core/engine/StartOptions.h"
#include "launcher/Options.h"
#include "platform/LocalPlatform.h"

namespace Wavecrest {

namespace {

constexpr const char* FirstScene = "Start";
constexpr float DesignedWidth = 1080;
constexpr Border NotchEdges{.Top = 0.055f, .Bottom = 0.025f};

WindowSettings SettingsOfWindow(const Options& options, const std::string& title) {
  WindowSettings settings{.Title = title};
  if (options.IsHeadless) {
    settings.Width = static_cast<int>(Screen::Size().X);
    settings.Height = static_cast<int>(Screen::Size().Y);
  }
  // Comes after the headless case, so that an explicit size wins over the current screen size.
  if (options.Size.first > 0) std::tie(settings.Width, settings.Height) = options.Size;
  if (options.HasNotch) settings.UnsafeEdges = NotchEdges;
  return settings;
}

// If a real window cannot be opened, the failure is reported and a hidden one takes its place, so
// the program still runs without a display.
void OpenScreen(const Options& options, const WindowSettings& settings) {
  if (!options.IsHeadless) {
    try {
      Screen::Show(Window::Open(settings));
      return;
    } catch (const std::exception& error) {
      std::fprintf(stderr, "no window: %s (running without one; press Ctrl+C to end)\n", error.what());
    }
  }
  Screen::Show(Window::OpenHidden(settings));
}

// Finds the texture pages by drawing all sprites of the atlases into a list that is never shown,
// then starts one thread for each distinct page. The set matters because many sprites can share a
// page. Each thread owns a reference to its page. The caller must keep the returned threads, since
// destroying a jthread waits for it to finish.
std::vector<std::jthread> DecodeInBackground(const std::vector<std::string>& atlases, int windowWidth) {
  DrawList list;  // picks the size of each page
  // The scale decides which page suits a sprite: a window 540 wide gives 540 / 1080 = 0.5, so
  // sprites are drawn at half size.
  list.SetTransform(Matrix::Scale(static_cast<float>(windowWidth) / DesignedWidth));
  for (const std::string& name : atlases) {
    const std::shared_ptr<SpriteAtlas> atlas = Sprites::FindAtlas(name);
    if (atlas == nullptr) continue;
    for (const auto& [spriteName, sprite] : atlas->Sprites()) {
      list.DrawSprite(*sprite, {0, 0, sprite->Size().X, sprite->Size().Y});
    }
  }
  std::set<std::shared_ptr<const Texture>> pages;
  for (const DrawBatch& batch : list.Batches()) pages.insert(batch.Page);
  std::vector<std::jthread> threads;
  for (const std::shared_ptr<const Texture>& page : pages) threads.emplace_back([page] { page->Pixels(); });
  return threads;
}

void Play(const Options& options, const Program& program) {
  Application::Start(options.Application);
  if (!Application::IsDevelopmentBuild()) Console::SetTerminalLevel(LogType::Warning);
  if (options.DriverPort != 0) TestAgent::Connect(options.DriverPort);
  if (!options.Language.empty()) DeviceFacts::Get().Language = options.Language;
  StartOptions::Set("server", options.Server);
  StartOptions::Set("link", options.Link);
  Theme::Load(Application::ContentFolder() / "theme.json");  // templates refer to its colours
  Screen::SetBackground(Color::Parse("night").value_or(Colors::Black));
  // Declared at this level so that the threads run on while the window opens and the frames are
  // shown. They are joined when Play ends, also by an exception.
  std::vector<std::jthread> decoding;
  const WindowSettings window = SettingsOfWindow(options, program.Title);
  if (options.DriverPort == 0) decoding = DecodeInBackground(program.FirstAtlases, window.Width);
  OpenScreen(options, window);
  if (!options.IsHeadless && !AudioRuntime::OpenDevice()) std::fputs("no sound device: running silently\n", stderr);
  // Has to be set before the scene is opened, because opening it starts the framework. The check
  // of Services below depends on that order.
  HalvikInitializer::SetPlatform([](ServiceLocator& services) { AddLocalPlatform(services); });
  if (!Scenes::IsRegistered(FirstScene)) Scenes::Register(FirstScene, program.BuildFirstScene);
  Scenes::Open(FirstScene);
  if (!Services::Initialized()) throw std::runtime_error("the framework did not start");

  // Checks both limits at the end of each frame: with --frames 3 the application quits once
  // FrameCount reaches 3. The hook refers to options, which RunProgram keeps alive beyond the
  // loop.
  const FrameHook end(FramePhase::EndOfFrame, [&options] {
    const bool isLastFrame = options.Frames > 0 && Time::FrameCount() >= options.Frames;
    if (isLastFrame || (!options.Until.empty() && !OnScreen::Find(options.Until).empty())) Application::Quit();
  });
  if (options.DriverPort != 0) {
    TestAgent::Serve();
  } else {
    FrameLoop::Run();
  }
}

// The services go last, so that they still exist while the application, the background stepping,
// the sound and the screen are ended. If the framework never started, there are none to shut down.
int ShutDown(int status) {
  Application::End();
  BackgroundWork::StopStepping();
  AudioRuntime::CloseDevice();
  Screen::Show(nullptr);
  if (!Services::Initialized()) return status;
  if (!Services::Core()->Shutdown()) {
    // A background action is still running and may use any service, so exit without running destructors.
    std::fflush(nullptr);
    // This call may leave buffered output unwritten, hence the flush before it.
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
    return ShutDown(EXIT_SUCCESS);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
  }
  // Reached after any standard exception, even one from the ShutDown above, so the steps of
  // ShutDown must bear being repeated.
  return ShutDown(EXIT_FAILURE);
}

}  // namespace Wavecrest

/*
 * Measures the home screen twice: the cost of an idle frame with the game running in this process,
 * and the time that the separate game program needs to reach the complete screen. Device holds the
 * data folder and the server, and HomeScreen plays a new player's first start on it. A Device must
 * therefore outlive the HomeScreen and the game programs that use it.
 */
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <thread>

#include <fmt/core.h>
#include <unistd.h>

#include "benchmarks/Bench.h"
#include "benchmarks/Programs.h"
#include "benchmarks/engine/CrowdedScreen.h"
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Theme.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/HalvikInitializer.h"
#include "framework/core/engine/StartOptions.h"
#include "platform/LocalPlatform.h"
#include "product/boot/StartScene.h"
#include "server/GameServer.h"

namespace Wavecrest {
namespace {

using Clock = std::chrono::steady_clock;

constexpr auto CompleteHome = "Main/scenery/painted";  // shown once the season's picture is there

// Keeps the player's files while it lives.
struct Device {
  const std::filesystem::path Data = std::filesystem::temp_directory_path() / fmt::format("home-bench-{}", getpid());
  Server::GameServer World{{.Content = Bench::ProgramsFolder().parent_path() / "content"}};
  // Must stay declared after World, whose port it reads while the members are initialized.
  const std::string Address = fmt::format("127.0.0.1:{}", World.Port());

  ~Device() { std::filesystem::remove_all(Data); }
};

// The game in this process, without a window. A new player has just reached the home screen.
class HomeScreen {
 public:
  explicit HomeScreen(const Device& device) {
    Application::Start({.DataFolder = device.Data});
    StartOptions::Set("server", device.Address);
    Theme::Load(Application::ContentFolder() / "theme.json");
    Screen::SetSize({1080, 1920});
    HalvikInitializer::SetPlatform([](ServiceLocator& services) { AddLocalPlatform(services); });
    Scenes::Register("Start", BuildStartScene);
    Scenes::Open("Start");
    Press("PrivacyPolicy/accept");
    Press("SocialLogin/guest");
    WaitFor(CompleteHome);
    // WaitFor returns as soon as the picture exists, so these frames keep the opening movement out
    // of an idle measurement.
    for (int frame = 0; frame < 300; ++frame) RunFrame();  // until everything has slid into place
  }
  ~HomeScreen() {
    Application::End();
    Services::Core()->Shutdown();
    Services::SetServiceLocator(nullptr);
  }

 private:
  static void RunFrame() {
    FrameLoop::Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // the server answers meanwhile
  }
  static void WaitFor(std::string_view path) {
    // Fails after a minute with a description of the screen, so a missing element does not hang
    // the benchmark.
    const auto end = Clock::now() + std::chrono::minutes(1);
    while (OnScreen::Find(path).empty()) {
      if (Clock::now() > end) throw std::runtime_error(fmt::format("no {}\n{}", path, OnScreen::Describe()));
      RunFrame();
    }
  }
  static void Press(std::string_view path) {
    WaitFor(path);
    OnScreen::Get(path).GetComponent<Button>()->Press();
  }
};

// A second of the home screen while nobody touches it, against a frame of a crowded screen.
BENCH(HomeIdle, "home-idle") {
  constexpr int Frames = 60;
  // Returns the mean over 60 frames. Callers keep the smallest of 30 such means, which filters out
  // moments when the machine was busy.
  const auto secondsOfFrame = [](auto&& run) {
    const auto start = Clock::now();
    for (int frame = 0; frame < Frames; ++frame) run();
    return std::chrono::duration<double>(Clock::now() - start).count() / Frames;
  };
  double busy = 1e9;
  {
    // The scope removes the crowded screen before the game starts, so that it does not add to the
    // idle frames.
    CrowdedScreen screen;
    for (int round = 0; round < 30; ++round) busy = std::min(busy, secondsOfFrame([&] { screen.BusyFrame(); }));
  }
  double idle = 1e9;
  const Device device;
  const HomeScreen home(device);
  // Steps directly and not through RunFrame, whose pause of 2 ms would count as frame time.
  for (int round = 0; round < 30; ++round) idle = std::min(idle, secondsOfFrame([] { FrameLoop::Step(); }));
  Bench::Report(name, idle * 1e3, "ms", busy * 1e3, "ui-frame");
}

// Time from process start to a returning player's complete home screen.
BENCH(StartHome, "start-home") {
  const Device device;
  {
    // Leaves a player's files in the data folder and closes the game again. The runs below get the
    // same folder and server, which makes them visits of a returning player.
    const HomeScreen firstVisit(device);
  }
  double game = 1e9;
  double bare = 1e9;
  for (int round = 0; round < 5; ++round) {
    // Game and bare window take turns, so that a slow phase of the machine affects both. The
    // smallest of five times counts for each.
    game = std::min(game, Bench::SecondsOf({Bench::ProgramsFolder() / "game", "--data", device.Data, "--server",
                                            device.Address, "--until", CompleteHome}));
    bare = std::min(bare, Bench::SecondsOfBareWindow());
  }
  Bench::Report(name, game * 1e3, "ms", bare * 1e3, "bare-window");
}

}  // namespace
}  // namespace Wavecrest

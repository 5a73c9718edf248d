/*
 * Starts the game and its server inside a benchmark and takes a new player to the home screen, as
 * a base class whose constructor finishes before the derived one runs. Derived classes drive the
 * game with Frame, RunUntil and Press, as nothing moves unless a frame is stepped. The destructor
 * resets the global state, so that another game can start later in the same process.
 */
#pragma once

#include <chrono>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <thread>

#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneTree.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/HalvikInitializer.h"
#include "framework/core/engine/StartOptions.h"
#include "platform/LocalPlatform.h"
#include "product/boot/StartScene.h"
#include "server/GameServer.h"

namespace Zemlo {

// The game in this process, without a window. A new player has reached the home screen.
class RunningGame {
 public:
  RunningGame() : _server({.Content = Application::ContentFolder()}) {
    Application::Start({.DataFolder = _data});
    StartOptions::Set("server", "127.0.0.1:" + std::to_string(_server.Port()));
    Theme::Load(Application::ContentFolder() / "theme.json");
    Screen::SetSize({1080, 1920});
    HalvikInitializer::SetPlatform([](ServiceLocator& services) { Wavecrest::AddLocalPlatform(services); });
    // The registration outlives a RunningGame, so a second one in the process finds the scene
    // already there.
    if (!Scenes::IsRegistered("Start")) Scenes::Register("Start", Wavecrest::BuildStartScene);
    Scenes::Open("Start");
    Press("PrivacyPolicy/accept");
    Press("SocialLogin/guest");
    RunUntil([] { return OnScreen::FindPanel("Main") != nullptr; });
  }
  ~RunningGame() {
    // The game and its scene go before the services they use, and the files last. The server is a
    // member and is destroyed after this body.
    Application::Quit();
    Application::End();
    SceneTree::DestroyAll();
    if (Services::Initialized()) Services::Core()->Shutdown();
    Services::SetServiceLocator(nullptr);
    std::filesystem::remove_all(_data);
  }

 protected:
  using Clock = std::chrono::steady_clock;

  static void Frame() {
    FrameLoop::StepAsInRealTime(1. / 60);
    // Gives the server's answers time to arrive between frames.
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  template <class TCondition>
  static void RunUntil(TCondition condition) {
    const auto start = Clock::now();
    while (!condition()) {
      if (Clock::now() - start > std::chrono::seconds(60)) {
        throw std::runtime_error("the game is stuck:\n" + OnScreen::Describe());
      }
      Frame();
    }
  }
  static void Press(std::string_view path) {
    // Keeps waiting while there is no match or more than one, so the button pressed is
    // unambiguous.
    RunUntil([path] { return OnScreen::Find(path).size() == 1; });
    OnScreen::Get(path).GetComponent<Button>()->Press();
  }

 private:
  const std::filesystem::path _data = std::filesystem::temp_directory_path() / "running-game-bench";
  Server::GameServer _server;
};

}  // namespace Zemlo

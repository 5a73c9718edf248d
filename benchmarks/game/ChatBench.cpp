#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

#include "benchmarks/Bench.h"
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
#include "framework/data/Json.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/chat/Chat.h"
#include "game/shell/panels/PanelsManager.h"
#include "platform/LocalPlatform.h"
#include "product/boot/StartScene.h"
#include "server/GameServer.h"

namespace Zemlo {
namespace {

using Clock = std::chrono::steady_clock;

// The open chat screen in the game itself.
class OpenChat {
 public:
  OpenChat() : _server({.Content = Application::ContentFolder()}) {
    Application::Start({.DataFolder = _data});
    StartOptions::Set("server", "127.0.0.1:" + std::to_string(_server.Port()));
    Theme::Load(Application::ContentFolder() / "theme.json");
    Screen::SetSize({1080, 1920});
    HalvikInitializer::SetPlatform([](ServiceLocator& services) { Wavecrest::AddLocalPlatform(services); });
    if (!Scenes::IsRegistered("Start")) Scenes::Register("Start", Wavecrest::BuildStartScene);
    Scenes::Open("Start");
    Press("PrivacyPolicy/accept");
    Press("SocialLogin/guest");
    RunUntil([] { return OnScreen::FindPanel("Main") != nullptr; });
    GameServices::Data()->Chat->Clear();
    PanelsManager::Show(PanelType::GuildChat);
    RunUntil([] { return OnScreen::FindPanel("GuildChat") != nullptr; });
  }
  ~OpenChat() {
    Application::Quit();
    Application::End();
    SceneTree::DestroyAll();
    if (Services::Initialized()) Services::Core()->Shutdown();
    Services::SetServiceLocator(nullptr);
    std::filesystem::remove_all(_data);
  }

  // Fills up the guild's channel and two others.
  void Hold(int messages) {
    for (; _count < messages; ++_count) Arrive(_count % 3 == 0 ? "" : _count % 3 == 1 ? R"(,"g2":11)" : R"(,"g2":12)");
    for (int frame = 0; frame < 30; ++frame) Frame();
  }

  // The seconds for a new message, from its merge until it has been drawn. The median of many.
  double Measure() {
    std::vector<double> times;
    for (int round = 0; round < 41; ++round) {
      const auto start = Clock::now();
      Arrive("");
      for (int frame = 0; frame < 3; ++frame) FrameLoop::StepAsInRealTime(1. / 60);
      times.push_back(std::chrono::duration<double>(Clock::now() - start).count());
    }
    if (OnScreen::Find("GuildChat/ChatSlot").size() < times.size())
      throw std::runtime_error("the messages are not shown");
    std::ranges::nth_element(times, times.begin() + 20);
    return times[20];
  }

 private:
  void Arrive(const std::string& fields) {
    const std::string key = std::to_string(1'749'643'800'000'000'000 + ++_sent * 1'000'000'000LL);
    GameServices::Data()->Update(*Json::Deserialize<Root>(R"({"chat":{"_)" + key +
                                                          R"(":{"t":"Normal","p":7,"msg":"Message )" +
                                                          std::to_string(_sent) + "\"" + fields + "}}}"));
    Services::Core()->EventsHub->RiseAs(GameServices::Data()->Chat);
  }
  static void Frame() {
    FrameLoop::StepAsInRealTime(1. / 60);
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
    RunUntil([path] { return OnScreen::Find(path).size() == 1; });
    OnScreen::Get(path).GetComponent<Button>()->Press();
  }

  const std::filesystem::path _data = std::filesystem::temp_directory_path() / "chat-bench";
  Server::GameServer _server;
  int _count = 0;
  std::int64_t _sent = 0;
};

// The time for a new message must not grow with the messages held.
BENCH(ChatMessage, "chat-message") {
  OpenChat chat;
  chat.Hold(50);
  const double few = chat.Measure();
  chat.Hold(2000);
  Bench::Report(name, chat.Measure() * 1e3, "ms", few * 1e3, "50-messages");
}

}  // namespace
}  // namespace Zemlo

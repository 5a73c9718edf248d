#include <algorithm>
#include <chrono>
#include <ctime>
#include <filesystem>
#include <thread>

#include "benchmarks/Bench.h"
#include "benchmarks/engine/CrowdedScreen.h"
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Theme.h"
#include "framework/core/engine/HalvikInitializer.h"
#include "framework/core/engine/StartOptions.h"
#include "game/battle/roll/button/PlayButton.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "platform/LocalPlatform.h"
#include "product/boot/StartScene.h"
#include "server/GameServer.h"

// The battle screen of two full guilds, in the game itself: twenty attacks a second arrive from the server while the
// player rolls in auto mode.

namespace Zemlo {
namespace {

using Clock = std::chrono::steady_clock;

constexpr std::int64_t Noon = 1749643800;  // a line is being played
constexpr int MovesPerSecond = 20;
constexpr int FramesPerSecond = 60;
constexpr int Fighters = 12;  // of each guild

// What this thread has worked, so that the load of the machine does not count.
double ThreadSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}
double SecondsSince(Clock::time_point start) {
  return std::chrono::duration<double>(Clock::now() - start).count();
}

class BusyBattle {
 public:
  BusyBattle() : _server(ServerOptions()) {
    Application::Start({.DataFolder = _data, .IsDevelopmentBuild = true});
    StartOptions::Set("server", "127.0.0.1:" + std::to_string(_server.Port()));
    Theme::Load(Application::ContentFolder() / "theme.json");
    Screen::SetSize({1080, 1920});
    HalvikInitializer::SetPlatform([](ServiceLocator& services) { Wavecrest::AddLocalPlatform(services); });
    if (!Scenes::IsRegistered("Start")) Scenes::Register("Start", Wavecrest::BuildStartScene);
    Scenes::Open("Start");
    Press("PrivacyPolicy/accept");
    Press("SocialLogin/guest");
    RunUntil([] { return OnScreen::FindPanel("Main") != nullptr && FindBattle() != nullptr; });
    for (int frame = 0; frame < 2 * FramesPerSecond; ++frame) PacedFrame();
    const auto battle = FindBattle();
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    while (!battle->Actions()->GetLineTimestamps(_line).Contains(now)) ++_line;
    _battleId = battle->Id;
    GameServices::BattleLogic()->OpenBattlePanel(battle, _line);
    RunUntil([] { return !OnScreen::Find("dice/roll").empty(); });
    for (int move = 0; move < 2 * Fighters; ++move) Attack();
    for (int frame = 0; frame < 2 * FramesPerSecond; ++frame) PacedFrame();
    _server.Ask(MyPlayerId(), "logged/player/console", {{"param", "addenergy 1000"}});
    OnScreen::Get("dice/roll").GetComponent<PlayButton>()->SetAutoMode(true);
  }
  ~BusyBattle() {
    Application::Quit();
    Application::End();
    SceneTree::DestroyAll();
    if (Services::Initialized()) Services::Core()->Shutdown();
    Services::SetServiceLocator(nullptr);
    std::filesystem::remove_all(_data);
  }

  // The seconds that each frame took, in ascending order.
  std::vector<double> Measure(int seconds) {
    std::vector<double> frames;
    for (int frame = 0; frame < seconds * FramesPerSecond; ++frame) {
      if (frame % (FramesPerSecond / MovesPerSecond) == 0) Attack();
      frames.push_back(PacedFrame());
    }
    std::ranges::sort(frames);
    return frames;
  }

 private:
  static Server::Options ServerOptions() {
    const auto start = Clock::now();
    return {.Content = Application::ContentFolder(), .Developer = true, .Clock = [start] {
              return Noon * 1'000'000'000 +
                     std::chrono::duration_cast<std::chrono::nanoseconds>(Clock::now() - start).count();
            }};
  }
  static std::shared_ptr<Battle> FindBattle() {
    const Root* root = GameServices::Data();
    auto* logic = GameServices::TryGetService<IBattleLogic>();
    if (root == nullptr || !root->BattleLog || logic == nullptr) return nullptr;
    IBattleLogic::Battles running, finished;
    logic->GetHomeBattles(GameServices::GetCurrentTimestamp(), running, finished);
    return running.empty() ? nullptr : running.front();
  }

  static double PacedFrame() {
    const auto start = Clock::now();
    const double before = ThreadSeconds();
    FrameLoop::StepAsInRealTime(1. / FramesPerSecond);
    const double seconds = ThreadSeconds() - before;
    std::this_thread::sleep_until(start + std::chrono::microseconds(1'000'000 / FramesPerSecond));
    return seconds;
  }
  template <class TCondition>
  static void RunUntil(TCondition condition) {
    const auto start = Clock::now();
    while (!condition()) {
      if (SecondsSince(start) > 60) throw std::runtime_error("the game is stuck:\n" + OnScreen::Describe());
      PacedFrame();
    }
  }
  static void Press(std::string_view path) {
    RunUntil([path] { return OnScreen::Find(path).size() == 1; });
    OnScreen::Get(path).GetComponent<Button>()->Press();
  }

  // Each fighter scores in turn.
  void Attack() {
    const int fighter = _moves++ % (2 * Fighters);
    const std::string id = std::to_string(900000 + fighter);
    _server.Faults.Push(R"({"battle_log":{")" + std::to_string(_battleId) + R"(":{"fighters":{")" +
                        std::to_string(_line) + R"(":[{"id":)" + id + R"(,"nm":"Fighter )" + id + R"(","tm":)" +
                        std::to_string(1 + fighter % 2) + R"(,"sc":)" + std::to_string(100 + 25 * _moves) + "}]}}}}");
  }

  const std::filesystem::path _data = std::filesystem::temp_directory_path() / "battle-bench";
  Server::GameServer _server;
  std::int64_t _battleId = 0;
  std::int32_t _line = 0;
  int _moves = 0;
};

struct BattleFrames {
  double Mean = 0;
  double Worst = 0;  // the 99.9th percentile
  double UiFrame = 0;
};

// Both cases share one run.
const BattleFrames& MeasureBattle() {
  static const BattleFrames frames = [] {
    BattleFrames result;
    {
      BusyBattle battle;
      const std::vector<double> seconds = battle.Measure(40);
      for (const double frame : seconds) result.Mean += frame / static_cast<double>(seconds.size());
      result.Worst = seconds[seconds.size() * 999 / 1000];
    }
    CrowdedScreen screen;
    result.UiFrame = 1e9;
    for (int round = 0; round < 30; ++round) {
      const double before = ThreadSeconds();
      for (int frame = 0; frame < 10; ++frame) screen.BusyFrame();
      result.UiFrame = std::min(result.UiFrame, (ThreadSeconds() - before) / 10);
    }
    return result;
  }();
  return frames;
}

BENCH(BattleFrame, "battle-frame") {
  Bench::Report(name, MeasureBattle().Mean * 1e3, "ms", MeasureBattle().UiFrame * 1e3, "ui-frame");
}

BENCH(BattleWorstFrame, "battle-worst-frame") {
  Bench::Report(name, MeasureBattle().Worst * 1e3, "ms", MeasureBattle().UiFrame * 1e3, "ui-frame");
}

}  // namespace
}  // namespace Zemlo

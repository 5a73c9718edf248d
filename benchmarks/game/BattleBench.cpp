/*
 * Measures frames of the whole game during a busy battle and reports their mean and their slow end
 * against frames of a crowded screen. BusyBattle starts a server and the game in this process,
 * clicks through the first start, opens the running battle and then injects attacks into the
 * connection while it steps frames. Frames of both kinds go through PacedFrame, so they are paced
 * and timed alike. The game depends on global services, so one BusyBattle has to be torn down
 * before other screens are measured.
 */
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <numeric>
#include <thread>

#include "benchmarks/Bench.h"
#include "benchmarks/ThreadTime.h"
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

double SecondsSince(Clock::time_point start) {
  return std::chrono::duration<double>(Clock::now() - start).count();
}

// Runs a frame and waits for the next one, as on a device, and returns what the frame took. After such a pause a frame
// is dearer than right after another one.
template <class TFrame>
double PacedFrame(const TFrame& run) {
  // The sleep comes after the second reading and is not part of the result. Its deadline counts
  // from the start, 16,666 microseconds on, so a frame that takes longer is followed by no pause.
  const auto start = Clock::now();
  const double before = Bench::ThreadSeconds();
  run();
  const double seconds = Bench::ThreadSeconds() - before;
  std::this_thread::sleep_until(start + std::chrono::microseconds(1'000'000 / FramesPerSecond));
  return seconds;
}

class BusyBattle {
 public:
  // The server is a member and so already exists when this body runs, which the start options need
  // for its port.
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
    for (int frame = 0; frame < 2 * FramesPerSecond; ++frame) NextFrame();
    const auto battle = FindBattle();
    // Looks for the line whose time span contains the current moment. The search has no upper
    // bound, so it relies on the server's clock standing at a time when a line is in play.
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    while (!battle->Actions()->GetLineTimestamps(_line).Contains(now)) ++_line;
    _battleId = battle->Id;
    GameServices::BattleLogic()->OpenBattlePanel(battle, _line);
    RunUntil([] { return !OnScreen::Find("dice/roll").empty(); });
    // Queues 24 attacks, one for each fighter, so that the fighters of both guilds have scored
    // before measuring starts. The two seconds of frames that follow take them in.
    for (int move = 0; move < 2 * Fighters; ++move) Attack();
    for (int frame = 0; frame < 2 * FramesPerSecond; ++frame) NextFrame();
    _server.Ask(MyPlayerId(), "logged/player/console", {{"param", "addenergy 1000"}});
    OnScreen::Get("dice/roll").GetComponent<PlayButton>()->SetAutoMode(true);
  }
  // The game is taken down before its services, and the folder goes last, when the game no longer
  // uses it. The server is a member and outlives this body.
  ~BusyBattle() {
    Application::Quit();
    Application::End();
    SceneTree::DestroyAll();
    if (Services::Initialized()) Services::Core()->Shutdown();
    Services::SetServiceLocator(nullptr);
    std::filesystem::remove_all(_data);
  }

  // Adds the seconds that each frame takes.
  void Measure(int seconds, std::vector<double>& frames) {
    // With 60 frames and 20 moves a second, an attack comes before every third frame. The 40
    // seconds of the benchmark make 2,400 frames and 800 attacks.
    for (int frame = 0; frame < seconds * FramesPerSecond; ++frame) {
      if (frame % (FramesPerSecond / MovesPerSecond) == 0) Attack();
      frames.push_back(NextFrame());
    }
  }

 private:
  // Static, because it runs before the members are built. The clock begins at Noon and advances in
  // real time, in nanoseconds; a value near 1.75e18 still fits into 64 bits.
  static Server::Options ServerOptions() {
    const auto start = Clock::now();
    return {.Content = Application::ContentFolder(), .Developer = true, .Clock = [start] {
              return Noon * 1'000'000'000 +
                     std::chrono::duration_cast<std::chrono::nanoseconds>(Clock::now() - start).count();
            }};
  }
  // Gives null while the data, the battle log or the logic is not there yet, so it can serve as a
  // condition to wait for during the start.
  static std::shared_ptr<Battle> FindBattle() {
    const Root* root = GameServices::Data();
    auto* logic = GameServices::TryGetService<IBattleLogic>();
    if (root == nullptr || !root->BattleLog || logic == nullptr) return nullptr;
    IBattleLogic::Battles running, finished;
    logic->GetHomeBattles(GameServices::GetCurrentTimestamp(), running, finished);
    return running.empty() ? nullptr : running.front();
  }

  static double NextFrame() {
    return PacedFrame([] { FrameLoop::StepAsInRealTime(1. / FramesPerSecond); });
  }
  template <class TCondition>
  static void RunUntil(TCondition condition) {
    const auto start = Clock::now();
    while (!condition()) {
      // Turns a wait that would hang into an error that describes the screen. The condition is
      // checked before each frame, so one that already holds costs no frame.
      if (SecondsSince(start) > 60) throw std::runtime_error("the game is stuck:\n" + OnScreen::Describe());
      NextFrame();
    }
  }
  static void Press(std::string_view path) {
    // Waits for exactly one match: with several, it would be unclear which button is meant.
    RunUntil([path] { return OnScreen::Find(path).size() == 1; });
    OnScreen::Get(path).GetComponent<Button>()->Press();
  }

  // Each fighter scores in turn.
  void Attack() {
    // The fighter comes from the count before the increment, the score from the count after it.
    // The first move gives id 900000, team 1 and 125 points, the second id 900001, team 2 and 150.
    // The 25th is 900000 again, now with 725, so a fighter's score rises with each attack.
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

// Needs at least one value. The sum starts from a double, as an integer start would cut off the
// fractions.
double Mean(const std::vector<double>& values) {
  return std::accumulate(values.begin(), values.end(), 0.) / static_cast<double>(values.size());
}

// The reference runs before and after the battle, so that both meet the machine's slow moments.
BENCH(BattleFrame, "battle-frame") {
  std::vector<double> battleFrames, uiFrames;
  const auto measureReference = [&] {
    CrowdedScreen screen;
    for (int frame = 0; frame < 10 * FramesPerSecond; ++frame) {
      uiFrames.push_back(PacedFrame([&] { screen.BusyFrame(); }));
    }
  };
  measureReference();
  // The temporary dies at the end of this statement, so the game is gone before the reference runs
  // again.
  BusyBattle().Measure(40, battleFrames);
  measureReference();
  std::ranges::sort(battleFrames);
  // Multiplies before dividing to keep the integer precision: 2,400 frames give index 2397, the
  // third slowest frame.
  const double worst = battleFrames[battleFrames.size() * 999 / 1000];  // the 99.9th percentile
  Bench::Report(name, Mean(battleFrames) * 1e3, "ms", Mean(uiFrames) * 1e3, "paced-ui-frame");
  Bench::Report("battle-worst-frame", worst * 1e3, "ms", Mean(uiFrames) * 1e3, "paced-ui-frame");
}

}  // namespace
}  // namespace Zemlo

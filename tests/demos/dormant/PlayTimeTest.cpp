/*
 * Checks that games and timed waits stand still while the player cannot play, and go on
 * afterwards. Each game is opened from its template with a small config, and a function that reads
 * the position of something moving shows whether its time runs. Play advances the core and the
 * frame loop together, and Moves watches a position over such frames. The tests interrupt a game
 * through the application, the input, an overlay, or the top panel and due flag that Panels
 * reports.
 */
#include <optional>

#include "engine/app/Application.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "framework/core/ICallDelayer.h"
#include "framework/core/InputBlock.h"
#include "framework/ui/base/PrefabsPools.h"
#include "framework/ui/panels/InputOverlay.h"
#include "framework/ui/panels/PlayClock.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "minigames/arithmetic_run/host/ArithmeticRunPanels.h"
#include "parts/dormant/clicker/model/config/StageConfigs.h"
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"
#include "parts/dormant/clicker/model/controller/FactoryCollectionOfStages.h"
#include "parts/dormant/clicker/model/stage/CollectionOfStages.h"
#include "tests/framework/ui/ViewTest.h"
#include "tests/minigames/arithmetic_run/RunTest.h"
#include "tests/parts/dormant/ModuleTest.h"

namespace Wavecrest {
namespace {

using namespace Parts::ClickerMiniGames;
using namespace Zemlo::ArithmeticRun;

struct PanelOnTop : Parts::RecordingPanels {
  GamePanelBase* GetCurrentPanel() const override { return Top.Get(); }
  bool IsPanelDue() const override { return IsDue; }
  Ref<GamePanelBase> Top;
  bool IsDue = false;
};

// Ignores the delay and runs the action before returning, so no frames have to be played for it.
// The result is true, as if the call had been delayed.
struct InstantCalls : ICallDelayer {
  bool TryToDelayCall(std::int32_t, std::function<void()> action) override {
    action();
    return true;
  }
  bool TryToDelayCallFrames(std::int32_t, std::function<void()> action) override { return TryToDelayCall(0, action); }
};

// Something that moves while a game is played.
using Moving = std::function<Vector2()>;

// The panels of all games in which time matters, without a server.
class PlayTimeTest : public ViewTest {
 protected:
  PlayTimeTest() {
    Core = ServiceLocator::Create({.FileStorage = std::make_shared<FileStorage>(Folder.Path()),
                                   .CallDelayer = std::make_shared<InstantCalls>(),
                                   .Clock = Clock});
    Core->AddService<ILocalization>(Localization);
    Core->AddSceneService<ICoroutineRunner>(&SceneObject::Create("runner").AddComponent<CoroutineRunner>());
    Application::Start({.DataFolder = Folder});
    Application::AddContentFolder(Application::InstallFolder() / "dormant-content");
    Theme::Load(Application::ContentFolder() / "theme.json");
    Templates::Forget();
    Core->AddService<IPanelsManager>(Panels);
    Core->AddService(std::make_shared<PrefabsPools>());
  }
  ~PlayTimeTest() override {
    // The objects go before the templates and resources. UnloadUnused comes last, when the scene
    // no longer holds on to anything.
    SceneTree::DestroyAll();
    Templates::Forget();
    Resources::UnloadUnused();
  }

  void Play(double seconds) {
    // Counts 60 frames to the second, so 0.05 is 3 frames. The product is rounded, because
    // truncating one that falls just below a whole number would lose a frame.
    for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) {
      Core->Tick();
      FrameLoop::Step();
    }
  }
  void Open(const std::string& name, const PanelConfigPtr& config) {
    // The panel of the game before has to go, or two games would run at once.
    Root->DestroyChildren();
    auto& panel = *Templates::Create(name, Root).GetComponent<GamePanelBase>();
    panel.GenerateSettings(PanelConfig());
    // Set before Setup, so that the game is the current panel from the start and does not begin
    // interrupted.
    Panels->Top = &panel;
    panel.Setup(config, 0);
    Play(0.5);
  }
  // Plays 12 frames itself, so each call also moves the game on by 0.2 seconds.
  bool Moves(const Moving& place) {
    const Vector2 before = place();
    bool hasMoved = false;  // it may return to the same place
    for (int frame = 0; frame < 12; ++frame) {
      Play(1. / 60);
      hasMoved |= place() != before;
    }
    return hasMoved;
  }

  const std::shared_ptr<PanelOnTop> Panels = std::make_shared<PanelOnTop>();
};

PanelConfigPtr Kitchen() {
  const auto stage = FactoryCollectionOfStages::GetGame(ClickerMiniGamesController::DeserializeConfig(
      R"({"StageType": "OneClick", "GameDuration": 60, "MaxScoreModifier": 1, "MovePerSeconds": 0.1,
          "ProgressBarActionConfig": {"Elements": [{"Size": 1, "Type": "Good", "RatingValue": 1}]},
          "ListBonusAmount": {"Bonuses": [{"Type": "Good", "Bonus": 1}]}})",
      VisualizationType::Slicing));
  return std::make_shared<MiniGamePanelConfig>(
      std::make_shared<CollectionOfStages>(std::vector{stage}), [](const MiniGamesResult&) {}, 100, 10);
}
PanelConfigPtr Crit() {
  return std::make_shared<Zemlo::CritAttackConfig>(std::make_shared<Zemlo::CritResult>(), false, 7, 11, 1,
                                                   [](std::int64_t) {});
}
PanelConfigPtr Lane() {
  auto config = std::make_shared<ArithmeticRunMainPanelConfig>();
  config->Levels = {Parse<StaticLevel>(LevelJson())};
  // Calls start at once, so that the level begins without waiting for anything else.
  config->CustomOnBeforeLevelStartAction = [](const std::function<void()>& start) { start(); };
  return config;
}

// Finds the object anew at each call, so the function can be made before its panel is open. It
// keeps only a view of the path, whose text must outlive it, as a literal does.
Moving Object(std::string_view path) {
  return [path] { return OnScreen::Get(path).Rect().AnchoredPosition(); };
}
// Reads the player from the running game's service and not from the screen, so it can be called
// only while that game is open.
Vector2 Army() {
  return Services::Core()->GetService<Controller::Game>()->Player()->LevelPosition();
}

TEST_F(PlayTimeTest, GamesWaitForThePlayer) {
  const struct {
    std::string Panel;
    PanelConfigPtr Config;
    Moving Place;
  } games[] = {{"ClickerMiniGames", Kitchen(), Object("bar/lane/cursor")},
               {"DribbleCritAttack", Crit(), Object("near")},
               {"TakeOverCrit", Crit(), Object("near")},
               {"LongPassCrit", Crit(), Object("near")},
               {"ArithmeticRunMain", Lane(), Army}};
  // The block lasts as long as the object in here: emplace starts it and reset ends it.
  std::optional<InputBlock> block;
  auto& overlay = Add<InputOverlay>("overlay", &SceneObject::Create("overlays")).Host();
  overlay.SetActive(false);
  // Set turns an interruption on or off. For another panel the top becomes null, as it is enough
  // that the game is no longer the current one.
  const struct {
    std::string_view Name;
    std::function<void(GamePanelBase* game, bool isOn)> Set;
  } interruptions[] = {
      {"the background", [](auto*, bool isOn) { Application::SetPaused(isOn); }},
      {"blocked input", [&](auto*, bool isOn) { isOn ? static_cast<void>(block.emplace()) : block.reset(); }},
      {"an overlay", [&](auto*, bool isOn) { overlay.SetActive(isOn); }},
      {"another panel", [&](auto* game, bool isOn) { Panels->Top = isOn ? nullptr : game; }},
      {"the moment before one opens", [&](auto*, bool isOn) { Panels->IsDue = isOn; }}};
  for (const auto& [panel, config, place] : games) {
    Open(panel, config);
    GamePanelBase* game = Panels->Top.Get();
    EXPECT_TRUE(Moves(place)) << panel;
    // One round takes 30 frames, 15 with the interruption and 15 after it. With the opening and
    // the first check a game is open for about 3.2 seconds, and it must not end by itself before
    // that.
    for (const auto& [name, set] : interruptions) {
      set(game, true);
      // Gives the change three frames to take effect before the position is compared.
      Play(0.05);
      EXPECT_FALSE(Moves(place)) << panel << " during " << name;
      set(game, false);
      Play(0.05);
      EXPECT_TRUE(Moves(place)) << panel << " after " << name;
    }
  }
}

// Automatic rolls and other actions wait like this.
class Waiter : public Component {
 public:
  Sequence Wait(double seconds) {
    co_await PlayClock::Wait(this, seconds);
    HasEnded = true;
  }
  bool HasEnded = false;
};

TEST_F(PlayTimeTest, AWaitCountsOnlyPlayedTimeAndEndsWhenThePlayerIsThere) {
  auto& waiter = Add<Waiter>();
  waiter.StartSequence(waiter.Wait(0));
  // No frame has been played yet, so a wait of 0 must end within StartSequence itself.
  EXPECT_TRUE(waiter.HasEnded) << "nothing interrupts it";
  waiter.HasEnded = false;
  waiter.StartSequence(waiter.Wait(1));
  Play(0.9);
  {
    // Blocks input until the end of this scope. These 2 seconds alone would be more than the wait
    // needs, so they show that blocked time is not counted.
    const InputBlock block;
    Play(2);
  }
  EXPECT_FALSE(waiter.HasEnded);
  // Adds 7 frames to the 54 played before the block. That makes 61, one more than the 60 of the
  // full second.
  Play(0.12);
  EXPECT_TRUE(waiter.HasEnded);
  // Held until the test ends. Even a wait of 0 may not end while input is blocked, so an action
  // that follows it cannot start without the player.
  const InputBlock block;
  waiter.HasEnded = false;
  waiter.StartSequence(waiter.Wait(0));
  Play(1);
  EXPECT_FALSE(waiter.HasEnded);
}

}  // namespace
}  // namespace Wavecrest

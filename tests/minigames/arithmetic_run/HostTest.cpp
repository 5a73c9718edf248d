/*
 * Runs levels through the panel that hosts the game and checks how starts, results and ways out
 * are passed on. ConfigOf puts callbacks of the test in place of the panel's own: they count the
 * starts, collect the results and keep the function that decides how to go on, which the test
 * calls as Choose. The tests of the bonus bar prepare their level directly through the fixture
 * instead and wait until the bar becomes active.
 */
#include "engine/controls/Button.h"
#include "engine/ui/Canvas.h"
#include "minigames/arithmetic_run/host/ArithmeticRunPanels.h"
#include "minigames/arithmetic_run/host/BonusBarBehaviour.h"
#include "minigames/arithmetic_run/host/LevelWithBonusBar.h"
#include "tests/minigames/arithmetic_run/RunTest.h"

namespace Zemlo::ArithmeticRun {

namespace {

class RunHostTest : public RunTest {
 protected:
  // Plays the level with the main panel, which calls the test instead of its start and result panels.
  SceneObject& Show(const std::string& levelJson) {
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.AddComponent<Canvas>();
    auto& panel = Templates::Create<ArithmeticRunMainPanel>("ArithmeticRunMain", &canvas);
    panel.Setup(ConfigOf(levelJson), 0);
    Frames(10);
    return panel.Host();
  }
  std::shared_ptr<ArithmeticRunMainPanelConfig> ConfigOf(const std::string& levelJson) {
    auto config = std::make_shared<ArithmeticRunMainPanelConfig>();
    config->Levels = {Parse<StaticLevel>(levelJson)};
    config->CustomOnBeforeLevelStartAction = [this](const std::function<void()>& start) {
      ++Starts;
      start();
    };
    config->CustomOnLevelFinishedAction = [this](bool nextLevelExists, const LevelResultData& result, auto choose) {
      Results.push_back(result.Result);
      NextLevelExists = nextLevelExists;
      Choose = choose;
    };
    config->CustomOnAllLevelsFinishedAction = [this] { HasEnded = true; };
    return config;
  }

  void LeaveBonusBar(const std::function<void(ArithmeticRunMainPanel&)>& leave) {
    // A failed assertion leaves only this helper, not the test that called it. Results then stays
    // empty, so the comparison in the caller fails too.
    ASSERT_EQ(PrepareLevel(LevelWithBonusBar::Create(Parse<StaticLevel>(LevelJson()), "RunBonusBar"), "level"), "");
    Start();
    auto& panel = Templates::Create<ArithmeticRunMainPanel>("ArithmeticRunMain");
    const auto& bar = *Scene().GetComponentInChildren<BonusBarBehaviour>(/*withInactive=*/true);
    for (int i = 0; i < 900 && !bar.Host().IsActive(); ++i) Frame();
    leave(panel);
    for (int i = 0; i < 900 && Results.empty(); ++i) Frame();
  }

  int Starts = 0;
  bool NextLevelExists = false;
  bool HasEnded = false;
  ArithmeticRunLevelRunner::OnContextActionSelected Choose;
};

TEST_F(RunHostTest, ALostLevelIsPlayedUntilItIsWon) {
  Show(LevelJson());
  EXPECT_EQ(Starts, 1);
  Core->GetService<IArithmeticRunGame>()->ForceFinish();
  EXPECT_EQ(Results, std::vector{LevelResult::Defeat});
  // There is just one level, but after a defeat it comes again, so a next one exists. After the
  // victory none is left, and the end is reported only once Choose has been called.
  EXPECT_TRUE(NextLevelExists);
  Choose(LevelFinishedContextAction::Continue);
  Frames(10);
  EXPECT_EQ(Starts, 2);
  for (int i = 0; i < 900 && Results.size() < 2; ++i) Frame();
  EXPECT_EQ(Results.back(), LevelResult::Victory);
  EXPECT_FALSE(NextLevelExists);
  EXPECT_FALSE(HasEnded);
  Choose(LevelFinishedContextAction::Continue);
  EXPECT_TRUE(HasEnded);
}

TEST_F(RunHostTest, ABonusBarStopsTheArmyUntilABonusIsWon) {
  const auto level = LevelWithBonusBar::Create(Parse<StaticLevel>(LevelJson()), "RunBonusBar");
  ASSERT_EQ(PrepareLevel(level, "level"), "");
  Start();
  auto& bar = *Scene().GetComponentInChildren<BonusBarBehaviour>(/*withInactive=*/true);
  for (int i = 0; i < 900 && !bar.Host().IsActive(); ++i) Frame();
  // Without a tap the bar must stay: while it waits, the run gives neither a result nor points.
  Frames(120);
  ASSERT_TRUE(bar.Host().IsActive());
  EXPECT_TRUE(Results.empty());
  EXPECT_EQ(Score().Score(), 10);

  bar.Host().GetComponentInChildren<BonusBarView>()->OnUserClicked.Raise();
  for (int i = 0; i < 900 && Results.empty(); ++i) Frame();
  EXPECT_EQ(Results, std::vector{LevelResult::Victory});
  EXPECT_FALSE(bar.Host().IsActive());
  // The bonus is added to the ten units of the army, so the difference has to be the value of one
  // of the fields.
  const std::int32_t won = Score().Score() - 10;
  EXPECT_TRUE(std::ranges::any_of(bar.Bonuses(), [&](const auto& bonus) { return bonus->Value() == won; })) << won;
}

TEST_F(RunHostTest, TheCrossAtTheBonusBarKeepsTheVictory) {
  LeaveBonusBar([](ArithmeticRunMainPanel& panel) {
    panel.Host().Find("playing/corner/giveUp")->GetComponent<Button>()->Press();
  });
  EXPECT_EQ(Results, std::vector{LevelResult::Victory});
}

TEST_F(RunHostTest, TheBackKeyAtTheBonusBarKeepsTheVictory) {
  LeaveBonusBar([](ArithmeticRunMainPanel& panel) { panel.OnAndroidBackButton(); });
  EXPECT_EQ(Results, std::vector{LevelResult::Victory});
}

TEST_F(RunHostTest, BonusesTileTheBar) {
  const auto& bonuses = Templates::Get("RunBonusBar").GetComponent<BonusBarBehaviour>()->Bonuses();
  ASSERT_FALSE(bonuses.empty());
  EXPECT_EQ(bonuses.front()->Min(), 0);
  EXPECT_FLOAT_EQ(bonuses.back()->Max(), 0.5f) << "a bouncing bar has its fields in the first half of the sweep";
  // Compared exactly: each field begins where the one before it ends, so there is no gap and no
  // overlap.
  for (std::size_t i = 1; i < bonuses.size(); ++i) EXPECT_EQ(bonuses[i]->Min(), bonuses[i - 1]->Max());
}

TEST_F(RunHostTest, AnotherSetupReplacesTheRun) {
  SceneObject& panel = Show(LevelJson());
  WeakEvent<> end;
  const auto config = ConfigOf(LevelJson());
  // The config holds only a pointer, so the event has to live as long as the run uses it.
  config->ForceFinishLevelEvent = &end;
  panel.GetComponent<ArithmeticRunMainPanel>()->Setup(ConfigOf(LevelJson()), 0);
  // Follows without a frame in between, so the setup before it is replaced before its start
  // callback runs. That leaves one start from Show and one from here.
  panel.GetComponent<ArithmeticRunMainPanel>()->Setup(config, 0);
  Frames(10);
  EXPECT_EQ(Starts, 2) << "the one in the middle never started";
  EXPECT_FALSE(panel.Find("failed")->IsActive());
  end.Raise();
  EXPECT_EQ(Results, std::vector{LevelResult::Defeat});
}

TEST_F(RunHostTest, TheRunWaitsInTheBackground) {
  Show(LevelJson());
  Application::SetPaused(true);
  // As many frames as the loop below allows for a victory, so a run that went on in the background
  // would have a result by now.
  Frames(900);
  EXPECT_TRUE(Results.empty());
  Application::SetPaused(false);
  for (int i = 0; i < 900 && Results.empty(); ++i) Frame();
  EXPECT_EQ(Results, std::vector{LevelResult::Victory});
}

TEST_F(RunHostTest, ABrokenLevelShowsANotice) {
  const SceneObject& panel = Show(R"({"ObjectGUID": "level"})");
  EXPECT_TRUE(panel.Find("failed")->IsActive());
  EXPECT_EQ(Starts, 0);
}

}  // namespace

}  // namespace Zemlo::ArithmeticRun

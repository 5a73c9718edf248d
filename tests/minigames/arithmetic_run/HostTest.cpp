#include "engine/ui/Canvas.h"
#include "minigames/arithmetic_run/host/ArithmeticRunPanels.h"
#include "tests/minigames/arithmetic_run/RunTest.h"

namespace Zemlo::ArithmeticRun {

namespace {

class RunHostTest : public RunTest {
 protected:
  // Plays the level with the main panel, which calls the test instead of its start and result panels.
  SceneObject& Show(const std::string& levelJson) {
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
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.AddComponent<Canvas>();
    auto& panel = Templates::Create<ArithmeticRunMainPanel>("ArithmeticRunMain", &canvas);
    panel.Setup(config, 0);
    Frames(10);
    return panel.Host();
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

TEST_F(RunHostTest, ABrokenLevelShowsANotice) {
  const SceneObject& panel = Show(R"({"ObjectGUID": "level"})");
  EXPECT_TRUE(panel.Find("failed")->IsActive());
  EXPECT_EQ(Starts, 0);
}

}  // namespace

}  // namespace Zemlo::ArithmeticRun

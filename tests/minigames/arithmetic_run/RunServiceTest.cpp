/*
 * Checks how the run's service turns a request for a level into the config of the main panel. A
 * blank panel takes the place of the real one and keeps the last config, so the test can read it
 * and call its callbacks as the panel would.
 */
#include "engine/app/Resources.h"
#include "engine/template/Templates.h"
#include "minigames/arithmetic_run/host/ArithmeticRunService.h"
#include "minigames/arithmetic_run/model/StaticRecords.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo::ArithmeticRun {

namespace {

class RunServiceTest : public ShellTest {
 protected:
  RunServiceTest() { UseBlankPanel(ArithmeticRunPanelType::ArithmeticRunMain); }

  void OnSceneCreated(SceneObject& canvas) override {
    // The service comes from its template and needs the canvas as parent, so it can't be created
    // before the scene.
    Service = &Templates::Create<ArithmeticRunService>("RunServices", &canvas);
  }

  const ArithmeticRunMainPanelConfig& Shown() {
    // The cast to a reference throws if the panel was set up with another kind of config.
    return dynamic_cast<const ArithmeticRunMainPanelConfig&>(
        *Blank(ArithmeticRunPanelType::ArithmeticRunMain).LastConfig);
  }

  Ref<ArithmeticRunService> Service;
};

TEST_F(RunServiceTest, PlaysASingleLevel) {
  LogIn();
  const std::string id = Resources::Load<StaticLevel>("run/levels/Crossing")->Id();
  bool hasEnded = false;
  Service->RunLevel(id, /*closeGameOnFinished=*/true, /*showInstructions=*/false, [&] { hasEnded = true; });
  WaitForPanel(ArithmeticRunPanelType::ArithmeticRunMain);
  ASSERT_EQ(Shown().Levels.size(), 1u);
  EXPECT_EQ(Shown().Levels.front()->Id(), id);
  EXPECT_TRUE(Shown().ClosePanelOnAllLevelsFinished);
  bool hasStarted = false;
  Shown().CustomOnBeforeLevelStartAction([&] { hasStarted = true; });
  EXPECT_TRUE(hasStarted);
  Shown().CustomOnAllLevelsFinishedAction();
  EXPECT_TRUE(hasEnded);

  // This overload takes the position of the level instead of its id.
  Service->RunLevel(0, /*closeGameOnFinished=*/false, /*showInstructions=*/true);
  EXPECT_EQ(Stack(), "Main ArithmeticRunMain") << "the panel plays the next level itself";
  EXPECT_NE(Shown().Levels.front()->Id(), id);
  EXPECT_FALSE(Shown().CustomOnBeforeLevelStartAction) << "the panel shows the instructions";

  const int setups = Blank(ArithmeticRunPanelType::ArithmeticRunMain).Setups;
  ExpectError("the run has no such level");
  Service->RunLevel("unknown", true, true);
  Service->RunLevel(-1, true, true);
  // Neither the unknown id nor the negative position may reach the panel, so its number of setups
  // stays the same.
  EXPECT_EQ(Blank(ArithmeticRunPanelType::ArithmeticRunMain).Setups, setups);
}

}  // namespace

}  // namespace Zemlo::ArithmeticRun

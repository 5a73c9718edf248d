/*
 * Runs the scripted first tutorials from outside: one group of tests inspects the step lists,
 * another pushes saved progress as server data and plays on from it. Set chooses which script
 * variant gets built, Save fakes the progress a player would come back with, and FollowHand and
 * PlayOn act as the player. The longest test chains these, feeding the step and damage reached in
 * one run into the next Save. The training battles sit behind static functions and outlive a test,
 * so the fixture clears them when it is destroyed.
 */
#include "engine/controls/Button.h"
#include "engine/controls/Pointer.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/graphic/Graphic.h"
#include "framework/core/FindService.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "game/battle/crit/panels/CritAttackPanelBase.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "game/tutorial/product/DadedoDedavadErizuded_UdivuzeVidiv.h"
#include "game/tutorial/product/ZeroraZuduvezEzavediz.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/runner/TutorialUtils.h"
#include "game/tutorial/training/Trainings.h"
#include "game/tutorial/training/panel/TrainingPlayButton.h"
#include "server/game/World.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class InitialTutorialTest : public ShellTest {
 protected:
  // Trainings is reached through static functions, so battles left here would still be there for
  // the next test, which may expect none.
  ~InitialTutorialTest() override { Trainings::Initialize(nullptr); }
  void OnSceneCreated(SceneObject& canvas) override { Templates::Create("Tutorial", &canvas); }

  static TutorialManager& Runner() { return *Ref(FindService<TutorialManager>()); }

  // The server's settings for the tutorial: "new_vuderi_tutorial" and "animated_home_in_tutorial_v2".
  void Set(bool hasMiniGames, bool isHomeAnimated) {
    auto& settings = *Phone->Game.DataProvider->StaticData->GameSettings;
    // The extension is added once and then reused. It has to be there before the lines are
    // processed, as it holds the two keys.
    if (settings.GetExtension<StaticGameSettingsExtensions>() == nullptr) {
      settings.AddExtension(std::make_shared<StaticGameSettingsExtensions>());
    }
    settings.ProcessLine(hasMiniGames ? "new_vuderi_tutorial,true" : "new_vuderi_tutorial,false");
    settings.ProcessLine(isHomeAnimated ? "animated_home_in_tutorial_v2,true" : "animated_home_in_tutorial_v2,false");
  }
  void Save(int step, int version, std::int64_t damage = 0) {
    // Doubled braces become single ones in the result: Save(19, 2) pushes {"tutorial":
    // {"ret_to_step": 19, "tut_ver": 2, "tut_dmg": 0}}.
    Push(Format(R"({{"tutorial": {{"ret_to_step": {0}, "tut_ver": {1}, "tut_dmg": {2}}}}})", step, version, damage));
  }

  // Taps whatever the tutorial's hand points at.
  void FollowHand() {
    const auto hands = OnScreen::Find("markers/hand");
    // The hand object can exist while neither of its markers is shown. There is nothing to tap
    // then, and PlayOn simply tries again on its next pass.
    if (hands.empty() || (!IsShown("markers/below") && !IsShown("markers/above"))) return;
    // The hit test goes through the canvas, not straight to the expected button, so a panel lying
    // over the target makes the run get stuck as it would for a player.
    const auto hits = Canvas::GraphicsAt(hands.front()->Rect().WorldPosition());
    ASSERT_FALSE(hits.empty());
    // The roll button reacts to the pointer going down and up, not to a press, so it is looked for
    // before an ordinary button.
    if (auto* roll = hits.front()->Host().GetComponentInParent<TrainingPlayButton>()) {
      roll->OnPointerDown(_finger);
      roll->OnPointerUp(_finger);
    } else if (auto* button = hits.front()->Host().GetComponentInParent<Button>(); button->IsInteractable()) {
      button->Press();
    }
  }

  // Plays until a later step would be saved, and returns its index.
  int PlayOn(int saved) {
    constexpr double FrameSeconds = 0.15;
    for (double seconds = 0; seconds < 60; seconds += FrameSeconds) {
      // The step is remembered before the tap, because the tap may already move the runner on. The
      // check below needs the step that was left, not the new one.
      const auto step = Runner().CurrentStep();
      FollowHand();
      if (auto* crit = dynamic_cast<CritAttackPanelBase*>(Panels().GetCurrentPanel())) crit->Close();
      Settle();
      Skip(FrameSeconds);
      // A step counts as saved if it returns to a later place than before and either asks for the
      // save itself or has just been left. With saved at 28, a step returning to 28 does not end
      // the loop.
      const bool isSaved = step && step->ReturnToStep.value_or(0) > saved &&
                           (step->SaveOnEndpoint == TutorialStep::SaveRequest || Runner().CurrentStep() != step);
      if (isSaved) return *step->ReturnToStep;
    }
    return saved;
  }

 private:
  Pointer _finger;
};

// The counted number of a late roll depends on all steps before it.
std::string Describe(const InitialTutorial_WV& tutorial) {
  std::string text = Format("version {0}, {1} steps, {2} counted, rewards to", tutorial.Version(),
                            tutorial.Steps().size(), tutorial.TotalSteps());
  int counted = 0;
  std::string late;
  for (const auto& step : tutorial.Steps()) {
    if (step->Name == "claim rewards") text += Format(" {0}", *step->ReturnToStep);
    // Just the 95th counted step is named. Adding or removing a counted step anywhere before it
    // shifts the name, so a single string guards the order of the whole script.
    if (step->SendToBI && ++counted == 95) late = step->Name;
  }
  return text + ", " + late;
}

TEST_F(InitialTutorialTest, TheScriptsAreThoseThatTheServerCounts) {
  LogIn();
  EXPECT_EQ(Describe(InitialTutorial_WV()),
            "version 2, 117 steps, 105 counted, rewards to 35 69 117, tap play button - 29");
  // The tutorial is built after the settings are changed. With mini-games off the script reports
  // version 3, with them on version 4, and the home animation changes the number of steps but not
  // the version.
  Set(false, true);
  EXPECT_EQ(Describe(ZeroraZuduvezEzavediz()),
            "version 3, 114 steps, 102 counted, rewards to 32 66 114, tap play button - 32");
  Set(true, true);
  EXPECT_EQ(Describe(ZeroraZuduvezEzavediz()),
            "version 4, 116 steps, 103 counted, rewards to 34 68 116, tap play button - 31");
  Set(true, false);
  EXPECT_EQ(Describe(ZeroraZuduvezEzavediz()),
            "version 4, 119 steps, 106 counted, rewards to 37 71 119, tap play button - 28");
  EXPECT_EQ(Describe(DadedoDedavadErizuded_UdivuzeVidiv()),
            "version 5, 115 steps, 103 counted, rewards to 28 62 110, tap play button - 36");
}

TEST_F(InitialTutorialTest, ScriptsTheMinigames) {
  LogIn();
  Set(true, true);
  const ZeroraZuduvezEzavediz tutorial;
  EXPECT_FALSE(tutorial.HasPlayerBall(1, 3));
  EXPECT_TRUE(tutorial.HasPlayerBall(1, 4));
  EXPECT_EQ(tutorial.GetAttackPanel(2, 14), VuderiPanelType::LongPassCrit);
  EXPECT_FALSE(tutorial.GetAttackPanel(2, 15));
  // The view number goes up when the same kind of crit returns within a battle: the dribble of
  // battle 1 has view 1 at roll 5 and view 2 at roll 10.
  EXPECT_EQ(tutorial.GetCritViewNo(1, 5, VuderiPanelType::DribbleCritAttack), 1);
  EXPECT_EQ(tutorial.GetCritViewNo(1, 10, VuderiPanelType::DribbleCritAttack), 2);
  EXPECT_EQ(tutorial.GetCritViewNo(3, 32, VuderiPanelType::TakeOverCrit), 2);
  EXPECT_EQ(tutorial.GetCritViewNo(3, 33, VuderiPanelType::TakeOverCrit), 2) << "counts the whole battle";
}

TEST_F(InitialTutorialTest, ASavedStepDecidesWhetherItIsCompleted) {
  LogIn();
  const InitialTutorial_WV tutorial;
  // Both the saved step and the player flag are pushed anew each time, so the cases do not depend
  // on their order.
  const auto isCompleted = [&](int step, int version, bool isNewPlayer) {
    Save(step, version);
    Push(isNewPlayer ? R"({"player": {"is_tut": true}})" : R"({"player": {"is_tut": false}})");
    return tutorial.IsCompleted();
  };
  EXPECT_FALSE(isCompleted(19, 2, true));
  EXPECT_TRUE(isCompleted(19, 2, false));
  // The script has 117 steps, so a saved 117 lies past the last index and means the end, as -1
  // does.
  EXPECT_TRUE(isCompleted(117, 2, true));
  EXPECT_TRUE(isCompleted(-1, 2, true));
  EXPECT_TRUE(isCompleted(19, 1, true)) << "another script";
  EXPECT_FALSE(isCompleted(19, 0, true)) << "nothing was saved";
  Save(5, 2);
  EXPECT_EQ(tutorial.InitStep(), 4) << "the welcome, not its button";
}

TEST_F(InitialTutorialTest, ItsEndUnlocksTheHomeScreensList) {
  LogIn();
  Push(R"({"player": {"is_tut": true}})");
  SceneObject& list = SceneObject::Create("list");
  auto& scroll = list.AddComponent<ScrollRectEx>();
  // The tutorial finds the list through this cache, so the list has to be registered under its
  // name before LockBattleList looks for it.
  TutorialUtils::CacheTutorialObject("battles_scroll", &list);
  const auto tutorial = std::make_shared<InitialTutorial_WV>();
  ASSERT_TRUE(Runner().StartTutorial(tutorial));
  InitialTutorial_Steps::LockBattleList(true);
  Runner().StopTutorial();
  EXPECT_TRUE(scroll.IsEnabled());
}

// The game is lost at every saved step. Each time, the hand leads on to the next one.
TEST_F(InitialTutorialTest, TheHandLeadsOnFromEverySavedStep) {
  LogIn();
  Push(R"({"player": {"is_tut": true}})");
  constexpr int GuildStep = 110;
  std::int64_t damage = 0;
  int starts = 0;
  // The loop ends because next is asserted to be greater than saved on each pass. A step that
  // leads nowhere fails there instead of repeating for ever.
  for (int saved = 0; saved < GuildStep; ++starts) {
    Save(saved, 5, damage);
    const auto tutorial = std::make_shared<DadedoDedavadErizuded_UdivuzeVidiv>();
    // Without the delay the hand appears at once, which keeps the waiting out of the 60 seconds
    // PlayOn allows.
    for (const auto& step : tutorial->Steps()) step->ShowMarkerDelay = 0;
    ASSERT_TRUE(Runner().StartTutorial(tutorial));
    const int next = PlayOn(saved);
    ASSERT_GT(next, saved) << "stuck at " << (Runner().CurrentStep() ? Runner().CurrentStep()->Name : "the end")
                           << " on " << Stack();
    // Battles have negative ids, so a step that belongs to training 2 is looked up as -2. Steps
    // outside a training give no battle.
    const auto battle = Trainings::Get(-tutorial->GetTrainingBattlesStepBounds()[static_cast<std::size_t>(saved)]);
    const bool isOver = !battle || Trainings::AchievedGoal(battle->Id);
    // Points whose dice are still rolling are added, or the next start would lose them: 120
    // counted and 30 delayed are saved as 150. A finished battle saves 0, so that the following
    // one does not start with its points.
    damage = isOver ? 0 : battle->CurrentScore() + battle->DelayedScore;
    // The score is read above, before the tutorial and its panels go. Panels left open would cover
    // the hand in the next run.
    Runner().StopTutorial();
    Panels().ForceCloseAllPanels();
    saved = next;
  }
  EXPECT_GT(starts, 65) << "at least once for each roll";
}

}  // namespace
}  // namespace Zemlo

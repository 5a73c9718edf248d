/*
 * Tests when the level-up panel opens, what it shows and when it gives up the gems that it holds
 * back. Receive pushes the level with its rewards and Count raises the counter events; the panel
 * needs both, and ReachLevel does them in that order. HeldRewards can delay the panel further. The
 * tests follow the held gems through GetDelayedValue and the end of the panel through
 * LevelUpFinished.
 */
#include "engine/template/Templates.h"
#include "game/home/levelup/PlayerLevelUpManager.h"
#include "game/shell/contracts/HeldRewards.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Levels 2 to 5 begin at 100, 250, 450 and 700 points of experience.
class LevelUpTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("ItemViews", &canvas);
    LevelUps = &canvas.AddComponent<PlayerLevelUpManager>();
  }
  void LogIn() {
    ShellTest::LogIn();
    Gems = std::make_shared<PlayerGemsUpdatesProcessor>(Services::Log());
  }
  // Receives a level-up with five gems.
  void Receive(int level, int xp) {
    // The attack pair runs from the level before to the new one: level 2 sends [1,2], which the
    // panel shows as "+1".
    Push(Format(R"({{"player":{{"xp":{0},"lvl":{1}}},"levelup_rewards":{{"gems":5,"attack":[{2},{1}]}}}})", xp, level,
                level - 1));
  }
  // Changes the counters, as PlayerDataHandler does after each message.
  void Count() {
    // Both events carry the player's current update number, so Count has to follow the push that
    // it belongs to.
    const std::int32_t number = Live().Player->UpdateNumber();
    Services::Core()->EventsHub->Rise(std::make_shared<PlayerXpUpdatedEventData>(100, number));
    Services::Core()->EventsHub->Rise(std::make_shared<PlayerGemsUpdatedEventData>(5, number));
    for (int frame = 0; frame < 6; ++frame) Frame();
    FinishAnimations();
  }
  void ReachLevel(int level, int xp) {
    Receive(level, xp);
    Count();
  }

  Ref<PlayerLevelUpManager> LevelUps;
  std::shared_ptr<PlayerGemsUpdatesProcessor> Gems;
};

TEST_F(LevelUpTest, ThePanelHoldsTheRewardsUntilTheyAreCollected) {
  LogIn();
  // Without a level-up there is nothing to wait for, so this is resolved from the start.
  EXPECT_TRUE(LevelUps->LevelUpFinished().IsResolved());
  ReachLevel(2, 130);
  EXPECT_EQ(Stack(), "Main LevelUp");
  EXPECT_EQ(TextAt("newStar"), "2");
  EXPECT_EQ(TextAt("GemItem"), "5");
  EXPECT_EQ(TextAt("attack/added"), "+1");
  EXPECT_TRUE(LevelUps->LevelUpFinished().IsPending());
  EXPECT_EQ(Gems->GetDelayedValue(), 5);
  Pass(5);
  Press("LevelUp/collect");
  EXPECT_EQ(Stack(), "Main");
  EXPECT_TRUE(LevelUps->LevelUpFinished().IsResolved());
  EXPECT_EQ(Gems->GetDelayedValue(), 0);
}

TEST_F(LevelUpTest, ThePanelWaitsForTheExperienceCounter) {
  LogIn();
  Receive(2, 130);
  // The hold is taken before Count, so the counter events alone must not open the panel.
  HeldRewards held(*Live().Player);
  Count();
  EXPECT_EQ(Stack(), "Main");
  held.Release();
  for (int frame = 0; frame < 6; ++frame) Frame();
  EXPECT_EQ(Stack(), "Main LevelUp");
  EXPECT_EQ(Gems->GetDelayedValue(), 5) << "the level-up releases the gems";
}

TEST_F(LevelUpTest, ThePanelComesAlthoughTheExperienceWasCountedBeforeTheRewardsArrived) {
  LogIn();
  // The level comes without rewards, so counting it opens nothing. The same level with rewards
  // must still open the panel afterwards.
  Push(R"({"player":{"xp":130,"lvl":2}})");
  Count();
  EXPECT_EQ(Stack(), "Main");
  ReachLevel(2, 130);
  EXPECT_EQ(Stack(), "Main LevelUp");
}

TEST_F(LevelUpTest, ExperienceThatArrivesWhileThePanelIsOpenLeavesNothingPending) {
  LogIn();
  Receive(2, 130);
  HeldRewards first(*Live().Player);
  Count();
  Receive(3, 260);
  // The two holds overlap. Releasing the first opens the panel, the second is released while it is
  // open, and one press on collect must then settle everything.
  HeldRewards second(*Live().Player);
  Count();
  first.Release();
  for (int frame = 0; frame < 6; ++frame) Frame();
  EXPECT_EQ(Stack(), "Main LevelUp");
  second.Release();
  for (int frame = 0; frame < 6; ++frame) Frame();
  FinishAnimations();
  Pass(5);
  Press("LevelUp/collect");
  EXPECT_EQ(Stack(), "Main");
  EXPECT_TRUE(LevelUps->LevelUpFinished().IsResolved());
}

TEST_F(LevelUpTest, AnotherLevelUpIsShownNextHoweverThePanelEnds) {
  LogIn();
  ReachLevel(2, 130);
  ReachLevel(3, 260);
  ReachLevel(4, 460);
  EXPECT_EQ(TextAt("attack/added"), "+1");
  PressBack();
  for (int frame = 0; frame < 3; ++frame) Frame();
  FinishAnimations();
  EXPECT_EQ(Stack(), "Main LevelUp");
  // Levels 3 and 4 came while the panel for level 2 was open and are shown together: from 2 to 4
  // makes "+2", and twice five gems make 10.
  EXPECT_EQ(TextAt("attack/added"), "+2");
  EXPECT_EQ(TextAt("GemItem"), "10");
  // Closing by force skips the collect button, but the gems must be released all the same.
  Panels().ForceCloseAllPanels();
  Frame();
  Frame();
  EXPECT_TRUE(LevelUps->LevelUpFinished().IsResolved());
  EXPECT_EQ(Gems->GetDelayedValue(), 0);
}

TEST_F(LevelUpTest, TheNextLevelUpIsShownAfterARestartHasDroppedOne) {
  LogIn();
  // The maintenance screen keeps the level-up panel from opening, so the level-up is still waiting
  // when the restart drops it.
  Push(R"({"maintenance_on":600})");
  ReachLevel(5, 710);
  EXPECT_EQ(Stack(), "ServerMaintenance");
  Phone->Game.Restart();
  WaitForPanel(PanelType::Main);
  // The dropped level-up must leave neither a pending result nor held gems behind.
  EXPECT_TRUE(LevelUps->LevelUpFinished().IsResolved());
  EXPECT_EQ(Gems->GetDelayedValue(), 0);
  // A new level-up must open as usual, although its level is below the 5 of the dropped one.
  ReachLevel(2, 130);
  EXPECT_EQ(Stack(), "Main LevelUp");
}

}  // namespace
}  // namespace Zemlo

/*
 * Plays through the battle preview and the battle summary as a player would, and checks what is
 * shown and which requests the server receives. A test logs in, brings the battle or gift into the
 * state it needs, either from the server's own world or by pushed JSON, and opens the panel with a
 * config that holds the id. The preview loads its battle first, so its texts are read only once
 * IsLoading has turned false. Request counts run on through a whole test, which is why later
 * expectations include the earlier requests.
 */
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "game/home/preview/BattlePreviewPanel.h"
#include "game/model/battle/BattleActions.h"
#include "game/shell/contracts/configs/BattleSummaryPanelConfig.h"
#include "server/game/World.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/home/HomeFixture.h"

namespace Zemlo {
namespace {

class BattlePreviewTest : public HomeTest {
 protected:
  // A battle of two other guilds, which the client does not know.
  std::int64_t ForeignBattle() {
    // Zero stands for "none found", which the caller has to rule out before it opens a panel. The
    // loop does not stop at a match, so the last one in the map's order is returned.
    std::int64_t found = 0;
    const std::int64_t mine = Live().Player->GuildId.Value();
    Server->WithWorld([&](Server::World& world) {
      for (const auto& [id, battle] : world.Battles) {
        if (battle.Guild1 != mine && battle.Guild2 != mine) found = id;
      }
    });
    return found;
  }

  // The placeholders are filled in order: the gift's id as its key, then the expiry as Now() plus
  // endsIn. The second reward has the fixed amount 0, which the claiming test needs for its hidden
  // energy.
  void PushGift(std::int64_t id, std::int64_t endsIn) {
    Push(Filled(R"({"gifts":{"$":{"layout":"Battle","type":"Xp","cnt":20,"type2":"Energy","cnt2":0,"expts":$}}})",
                {id, Now() + endsIn}));
  }
};

TEST_F(BattlePreviewTest, AnObserverIsRemovedWhicheverWayThePanelCloses) {
  LogIn();
  const std::int64_t battle = ForeignBattle();
  ASSERT_NE(battle, 0);
  // Carries the total from one pass to the next: the first pass expects 0 requests before the
  // close and 1 after it, the second 1 and then 2. A close that sends none or two fails in either
  // pass.
  int removed = 0;
  for (const bool isForced : {false, true}) {
    Open(PanelType::BattlePreview, std::make_shared<BattlePreviewPanelConfig>(battle));
    auto* panel = PanelsManager::GetShowedPanel<BattlePreviewPanel>(PanelType::BattlePreview);
    ASSERT_NE(panel, nullptr);
    ASSERT_TRUE(FramesUntil([&] { return !panel->IsLoading(); }));
    EXPECT_EQ(TextAt("BattleLineSlot[0]/number"), "X");
    EXPECT_NE(TextAt("BattlePreview/header/leftName"), "");
    EXPECT_EQ(CountRequests("battle/delobserver"), removed);
    if (isForced) {
      panel->ForceClose();
    } else {
      panel->Close();
    }
    FinishAnimations();
    Settle();
    EXPECT_EQ(CountRequests("battle/delobserver"), ++removed);
  }
}

TEST_F(BattlePreviewTest, TheFightersAreListedBelowTheirGuild) {
  LogIn();
  // With this setting off the own guild is shown first, whichever place it has in the battle. The
  // loop depends on that, as it expects the same texts both times.
  Phone->Game.DataProvider->StaticData->GameSettings->ProcessLine("change_sides_in_battle,false");
  const std::int64_t mine = Live().Player->GuildId.Value(), battle = MyBattle()->Id;
  for (const bool isFirst : {true, false}) {
    SCOPED_TRACE(isFirst);
    // Swaps the guilds and moves the fighter along: "tm" is 1 when the own guild is guild1 and 2
    // when it is guild2, so "Best" fights for the own guild in both passes. The huge score has to
    // put him into slot 0, ahead of anyone already on the line.
    Push(Filled(
        R"({"battle_log":{"$":{"guild1":$,"guild2":$,"fighters":{"0":[{"id":$,"nm":"Best","tm":$,"sc":99999999}]}}}})",
        {battle, isFirst ? mine : 7, isFirst ? 7 : mine, 5000, isFirst ? 1 : 2}));
    Open(PanelType::BattlePreview, std::make_shared<BattlePreviewPanelConfig>(battle));
    const auto* panel = PanelsManager::GetShowedPanel<BattlePreviewPanel>(PanelType::BattlePreview);
    ASSERT_TRUE(FramesUntil([&] { return !panel->IsLoading(); }));
    Press("BattlePreview/fighters");
    Frame();
    EXPECT_EQ(TextAt("BattlePreview/tabs/first"), MyGuild()->Name.Value());
    EXPECT_EQ(TextAt("BattlePreview/team1/BattleDetailsRankingSlot[0]/texts"), "Best");
    // Back is pressed twice because the fighters were opened from within the preview. The next
    // pass then opens the panel afresh with the guilds swapped.
    PressBack();
    PressBack();
    FinishAnimations();
  }
}

TEST_F(BattlePreviewTest, ALiveBattleLeavesTheListWhereThePlayerHasScrolled) {
  LogIn();
  const auto battle = MyBattle();
  Logic->LineToPlay = battle->GetActions<BattleActions>()->GetLinesCount() - 1;  // the first in the list
  const std::string update = R"({"battle_log":{"$":{"fighters":{"0":[{"id":$,"ow":0}]}}}})";
  Open(PanelType::BattlePreview, std::make_shared<BattlePreviewPanelConfig>(battle->Id));
  const auto* panel = PanelsManager::GetShowedPanel<BattlePreviewPanel>(PanelType::BattlePreview);
  ASSERT_TRUE(FramesUntil([&] { return !panel->IsLoading(); }));
  Frame();
  auto& list = *panel->Host().GetComponentInChildren<ScrollRectEx>();
  // The position is near 1 at the start of the list and 0 at its end. The list opens at the line
  // to play, so the test first makes sure of the start and then scrolls to the far end; a jump
  // back would give a value near 1 again.
  ASSERT_GT(list.NormalizedPosition().Y, 0.9f);
  list.SetVerticalPosition(0);
  Push(Filled(update, {battle->Id, MyId()}));
  Frame();
  EXPECT_LT(list.NormalizedPosition().Y, 0.1f);
  Open(PanelType::Confirm);
  PressBack();
  FinishAnimations();
  Pass(3);
  EXPECT_LT(list.NormalizedPosition().Y, 0.1f) << "after a popup";
}

TEST_F(BattlePreviewTest, ADefeatIsNoMomentToAskForARating) {
  LogIn();
  const std::int64_t mine = Live().Player->GuildId.Value();
  // Shows the summary of a battle that ended own:others, closes it and tells whether the next
  // rating popup now lies in the future.
  const auto isPostponedAfter = [&](std::int64_t gift, int own, int others) {
    Push(Filled(R"({"gifts":{"$":{"layout":"Battle","type":"Xp","cnt":20,"expts":$,"g1":$,"g2":1,"r1":$,"r2":$}}})",
                {gift, Now() + 3600, mine, own, others}));
    Open(PanelType::BattleSummary, std::make_shared<BattleSummaryPanelConfig>(gift));
    Panels().FindCurrentPanel(PanelType::BattleSummary)->ForceClose();
    Settle();
    return Phone->Game.LocalData->NextRateUsPopupTs->Get() > Now();
  };
  // The victory has to come first: the timestamp stays in LocalData, so after a defeat it would
  // still lie in the future and this check would fail.
  EXPECT_FALSE(isPostponedAfter(900, 30, 20));
  EXPECT_TRUE(isPostponedAfter(901, 20, 30));
}

TEST_F(BattlePreviewTest, ARewardIsClaimedOnceAtATimeAndBeforeItExpires) {
  LogIn();
  PushGift(900, 3600);
  Open(PanelType::BattleSummary, std::make_shared<BattleSummaryPanelConfig>(900));
  EXPECT_TRUE(IsShown("BattleSummary/xp"));
  EXPECT_FALSE(IsShown("BattleSummary/energy")) << "an amount of 0";
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the request is still under way at the second tap
  Press("BattleSummary/collect");
  Press("BattleSummary/collect");
  EXPECT_EQ(CountRequests("player/collectgift"), 1);
  // Lets the delayed answer arrive. Until then the second tap is swallowed and the count stays at
  // 1; afterwards a tap sends a request again.
  Settle();
  Press("BattleSummary/collect");
  EXPECT_EQ(CountRequests("player/collectgift"), 2) << "the server does not know the gift, so it came back";
  Settle();
  Panels().FindCurrentPanel(PanelType::BattleSummary)->ForceClose();
  Pass(10);

  // Only one second is left for this gift. The tap ends in an alert and the count stays at 2, so
  // the client turns it down without asking the server.
  PushGift(901, 1);
  Open(PanelType::BattleSummary, std::make_shared<BattleSummaryPanelConfig>(901));
  Press("BattleSummary/collect");
  EXPECT_EQ(Alert(), Translated("T_GIFT_EXPIRED"));
  EXPECT_EQ(CountRequests("player/collectgift"), 2);
}

}  // namespace
}  // namespace Zemlo

/*
 * Tests what the tournament screens derive from the calendar and the clock: a battle's state,
 * result and title, the moments to refresh, the banner, the tabs and the table of the groups. The
 * fixture sets the time to 900 and sends two battles of tournament 1. Tests then move the time or
 * send more data, and ask static helpers or a view made from a template for the outcome. Those
 * that use templates add the content folder and forget the loaded templates before they create a
 * view.
 */
#include "engine/app/Application.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/seasons/rankings/events/UniversalRankingsController.h"
#include "game/seasons/tournaments/calendar/CalendarClock.h"
#include "game/seasons/tournaments/calendar/TournamentBattles.h"
#include "game/seasons/tournaments/calendar/TournamentBattlesCalendarTab.h"
#include "game/seasons/tournaments/calendar/TournamentProperties.h"
#include "game/seasons/tournaments/home/TournamentBanner.h"
#include "game/seasons/tournaments/logic/TournamentGroupPhaseRankingId.h"
#include "game/seasons/tournaments/model/TournamentTags.h"
#include "tests/game/battle/BattleLogicFixture.h"

namespace Zemlo {
namespace {

using Slot = ScheduledTournamentBattleSlot;

class TournamentScreensTest : public BattleLogicTest {
 protected:
  TournamentScreensTest() {
    // Battle 11 has times and a score of 3 to 1 against the player's guild, which is the second
    // team. Battle 12 has neither times nor a score, for the cases where a battle is drawn but not
    // yet planned.
    Receive(R"({"ts":900,"player":{"id":2,"guild":9},"tournament_map":{"1":[
                {"s":1,"t":"Normal","b":11,"g1":5,"g2":9,"r1":3,"r2":1,"ts":1000,"endTs":2000},
                {"s":4,"t":"ThirdPlace","b":12,"g1":7,"g2":8}]}})");
  }
  // Looks the battle up anew on each call, so a test gets what the calendar holds at that moment.
  static std::shared_ptr<ScheduledTournamentBattle> Scheduled(std::int64_t id) {
    return TournamentsDataProvider::Calendar(1)->GetByBattleId(id);
  }
};

TEST_F(TournamentScreensTest, ABattlesStateAndResultFollowTheClock) {
  using enum Slot::BattleState;
  using enum Slot::BattleResult;
  struct Moment {
    std::int64_t Now;
    Slot::BattleState State;
    Slot::BattleResult Result;
  };
  // The start belongs to the battle and the end does not: 1000 is Started, 2000 is already
  // Finished. The result comes one second later, at 2001.
  for (const Moment& moment : {Moment{999, Scheduled, Undecided},
                               {1000, Started, Undecided},
                               {2000, Finished, Undecided},
                               {2001, Finished, Team2Won}}) {
    SetTime(moment.Now);
    // The enumerator Scheduled, brought in above, hides the fixture's method of the same name, so
    // the method needs "this->".
    EXPECT_EQ(Slot::GetState(this->Scheduled(11).get()), moment.State) << moment.Now;
    // For guild 9 the own guild counts as the first team. It has 1 against 3, so the winner is
    // Team2, although guild 5 is the first in the message.
    EXPECT_EQ(Slot::GetBattleResult(this->Scheduled(11).get(), 9), moment.Result) << moment.Now;
  }
  EXPECT_EQ(Slot::GetBattleResult(this->Scheduled(11).get(), 4), Team1Won) << "other viewers see the server's order";
  EXPECT_EQ(Slot::GetState(this->Scheduled(12).get()), Scheduled) << "it has no time yet";
  EXPECT_EQ(Slot::GetState(nullptr), Scheduled);

  // The first two calls differ just in the state, and a finished battle loses the highlight. The
  // last two differ just in the final argument, where false brings it back.
  EXPECT_TRUE(Slot::ShouldHighlightEnterButton(true, Scheduled, true));
  EXPECT_FALSE(Slot::ShouldHighlightEnterButton(true, Finished, true));
  EXPECT_FALSE(Slot::ShouldHighlightEnterButton(false, Started, true));
  EXPECT_TRUE(Slot::ShouldHighlightEnterButton(false, Started, false));
}

TEST_F(TournamentScreensTest, TheClockWakesAgainWhenABattleHasItsResult) {
  CalendarClock clock;
  std::vector<std::int64_t> moments;
  // A call to Wait is answered once, so the callback asks again to hear of the next moment. The
  // function has to be a named std::function because it calls itself.
  std::function<void()> wait = [&] {
    clock.Wait(1, [&] {
      moments.push_back(GameServices::GetCurrentTimestamp());
      wait();
    });
  };
  wait();
  // Goes from 900 to 2100, past the last expected moment. The start and the end of battle 11 each
  // wake the clock twice, at the moment itself and one second after, and 2001 is when the result
  // can be shown. Battle 12 has no times and adds nothing.
  Pass(1200);
  EXPECT_EQ(moments, (std::vector<std::int64_t>{1000, 1001, 2000, 2001}));
}

TEST_F(TournamentScreensTest, ABattleIsNamedAfterItsStage) {
  EXPECT_EQ(TournamentTags::BattleBanner(Scheduled(11).get()), "T_TOURNAMENT_STAGE_1_BANNER");
  // The type ThirdPlace goes before the stage, which is 4 here. Without a battle the title is that
  // of stage 1.
  EXPECT_EQ(TournamentTags::BattleBanner(Scheduled(12).get()), "T_TOURNAMENT_BATTLE_FOR_3RD_BANNER");
  EXPECT_EQ(TournamentTags::BattleBanner(nullptr), "T_TOURNAMENT_STAGE_1_BANNER");
}

TEST_F(TournamentScreensTest, TheBannerTurnsGreyWhenABattleIsOver) {
  Application::AddContentFolder("tests/game/seasons/content");
  Templates::Forget();
  auto& banner = Templates::Create<TournamentBanner>("CupBanner");
  const auto& ground = *banner.Host().Find("look/ground")->GetComponent<Image>();
  // Finished comes first, so the two states after it also check that the same banner loses its
  // grey again.
  for (const BattleState state : {BattleState::Finished, BattleState::Skirmish, BattleState::NotStarted}) {
    banner.Setup(TournamentBanner::StateOf(state));
    EXPECT_EQ(ground.IsGrey(), state == BattleState::Finished);
  }
}

TEST_F(TournamentScreensTest, AStageHasATab) {
  Application::AddContentFolder("tests/game/seasons/content");
  Templates::Forget();
  SetTime(1500);
  SceneObject& view = Templates::Create("StageTab");
  auto& tab = *view.GetComponent<TournamentBattlesCalendarTab>();
  const auto isOn = [&](std::string_view name) { return view.Find(name)->IsActive(); };
  std::int32_t chosen = 0;
  // The tab is for stage 1 while stage 2 is selected. A click must report the tab's own stage, so
  // chosen becomes 1 and not 2.
  tab.Setup(1, /*stage=*/1, /*selectedStage=*/2, [&](std::int32_t stage) { chosen = stage; });
  EXPECT_TRUE(isOn("incoming"));
  EXPECT_FALSE(isOn("selected"));
  EXPECT_NE(view.Find("date")->GetComponent<Label>()->Text(), "");
  tab.OnClick();
  EXPECT_EQ(chosen, 1);
  // Stage 2 has no battles in the calendar. The tab is still marked as selected, since both
  // numbers are 2.
  tab.Setup(1, 2, 2, {});
  EXPECT_FALSE(isOn("incoming")) << "it has not been drawn";
  EXPECT_TRUE(isOn("selected"));

  auto& stage = *view.GetComponent<TournamentStageProperty>();
  stage.SetValue(4);
  EXPECT_EQ(view.Find("stageName")->GetComponent<Label>()->Text(),
            ClientStringsExt::Translate("T_TOURNAMENT_STAGE_4_SHORT"));
  // A property without a value must clear the name that stage 4 has left.
  stage.SetValue(std::nullopt);
  EXPECT_EQ(view.Find("stageName")->GetComponent<Label>()->Text(), "");
}

TEST_F(TournamentScreensTest, EachRoundWithBattlesHasATab) {
  Application::AddContentFolder("tests/game/seasons/content");
  Templates::Forget();
  // Four battles lie in three different rounds, 0, 1 and the largest 32-bit number, so three tabs
  // are due. Counting up to the highest round would overflow; the tabs have to come from the
  // rounds that occur.
  Receive(R"({"tournament_map":{"1":[{"s":0,"r":0,"b":1},{"s":0,"r":1,"b":2},{"s":0,"r":1,"b":3},
              {"s":0,"r":2147483647,"b":4}]}})");
  SceneObject& view = Templates::Create("RoundTabs");
  view.GetComponent<TournamentIdProperty>()->SetValue(1);
  EXPECT_EQ(view.Find("buttons")->GetComponent<Slots>()->SpawnedSlots().size(), 3u);
}

TEST_F(TournamentScreensTest, TheTableOfTheGroupsIsARanking) {
  const Type& type = *Type::Find("TournamentGroupPhaseRankingControllersProvider", Type::Of<Component>());
  auto& provider = dynamic_cast<RankingControllersProviderBase&>(SceneObject::Create("Table").AddComponent(type));
  EXPECT_FALSE(provider.IsValid(EnumRankingId(GlobalRanking::BossEventGlobal)));
  const auto id = std::make_shared<TournamentGroupPhaseRankingId>(1);
  ASSERT_TRUE(provider.IsValid(*id));

  struct NoModel : IUniversalRankingsGameplayModel {
    // The return type needs its namespace, as the method's own name hides it within the struct.
    // The model gives no rankings, so what the controller returns below can't come from it.
    std::shared_ptr<Zemlo::Rankings> Rankings() const override { return nullptr; }
  } model;
  // The controller is made before the table arrives. It returns null until then and finds the
  // table afterwards without being made again.
  const auto controller = provider.CreateController(id, model);
  EXPECT_EQ(controller->GetRanking(), nullptr);
  Receive(R"({"tournament_league_table":{"1":[{"id":5,"points":6},{"id":9,"points":3}]}})");
  ASSERT_NE(controller->GetRanking(), nullptr);
  EXPECT_EQ(controller->GetRanking()->GetMyRank(9), 2);
  EXPECT_TRUE(controller->GetReward(1).empty());
  const auto data = controller->GetAdditionalSlotConfigData(1);
  EXPECT_EQ(dynamic_cast<const PrimitiveRankingSlotConfigExtension<std::int64_t>&>(*data).Value, 1);
}

}  // namespace
}  // namespace Zemlo

/*
 * Checks the rules of battles against a clock that the tests set themselves: which battle and line
 * count now, who may roll, and when a penalty window opens. The fixture loads one snapshot at
 * 1300, and the tests then move the time with SetTime or Pass and send small updates through
 * Receive. Such an update changes only the fields it names, so the rest of the snapshot stays in
 * force. Most expectations sit on both sides of a boundary, because a line or window includes its
 * first second and excludes its end.
 */
#include "game/battle/logic/BattlePenaltyTracker.h"
#include "game/battle/logic/PenaltyWindow.h"
#include "tests/game/battle/BattleLogicFixture.h"

namespace Zemlo {
namespace {

// The player's guild, 9, fights 5 from 1000 to 2800 and 6 from 10000, and has beaten 7.
struct Battles : BattleLogicTest {
  Battles() {
    Receive(R"({"ts":1300,"player":{"id":2,"guild":9,"is_tut":false,"en_skir":10},"setup":{"lines_count":3},
                "battle_log":{
                  "12":{"typ":"battle","guild1":9,"guild2":6,"livets":10000,"linesec":600,"linescnt":3},
                  "11":{"typ":"battle","guild1":5,"guild2":9,"livets":1000,"linesec":600,"linescnt":3,"fighters":{
                    "0":[{"id":1,"tm":1,"sc":70,"ow":1},{"id":3,"tm":2,"sc":90,"ow":1}],
                    "1":[{"id":2,"tm":2,"ow":1}],
                    "2":[]}},
                  "13":{"typ":"battle","guild1":7,"guild2":9,"livets":100,"linesec":100,"linescnt":3},
                  "14":{"typ":"battle","guild1":7,"guild2":9,"livets":500,"linesec":100,"linescnt":3},
                  "15":{"typ":"battle","guild1":5,"guild2":6,"livets":1000,"linesec":600,"linescnt":3}}})");
  }
  // Joins the ids of both lists into one string, running before finished, so that a single
  // comparison covers membership and order.
  std::string Home() {
    IBattleLogic::Battles running, finished;
    Logic->GetHomeBattles(GameServices::GetCurrentTimestamp(), running, finished);
    return IdsOf(running) + " / " + IdsOf(finished);
  }
};

TEST_F(Battles, AreListedUntilTheNextOneHasEnded) {
  // A battle ends at livets + linesec * linescnt, so 14 ended at 500 + 3 * 100 = 800 and 13 at
  // 400. Only the latest finished battle is listed: 11 takes the place of 14 at 2800. Battle 15 is
  // left out because guild 9 is not in it.
  EXPECT_EQ(Home(), "11 12 / 14");
  SetTime(2799);
  EXPECT_EQ(Home(), "11 12 / 14");
  SetTime(2800);
  EXPECT_EQ(Home(), "12 / 11");
  EXPECT_EQ(IdsOf(Logic->GetActiveSeasonBattles(1300)), "11 12");
  EXPECT_EQ(Logic->GetLinesOrder(11), (std::vector{2, 1, 0}));
  EXPECT_EQ(Logic->GetTotalMatchesCount(), 30);

  Receive(R"({"player":{"guild":0}})");
  EXPECT_EQ(Home(), " / ");
}

TEST_F(Battles, TheNearestIsTheOneThatIsFought) {
  // From 1000 to 2800, and from 10000 to 11800. Those of 7 are over.
  struct Case {
    std::int64_t Now, Battle;
  };
  // The distance to a finished battle counts from its end. At 6000, battle 11 is 3200 seconds past
  // and 12 is 4000 ahead, so 11 is nearer; at 6500 it is 3700 against 3500, and 12 takes over.
  for (const Case& one : {Case{1000, 11}, Case{2799, 11}, Case{6000, 11}, Case{6500, 12}, Case{11799, 12}}) {
    SetTime(one.Now);
    EXPECT_EQ(Logic->GetTheNearestBattleByTs(Logic->GetAllBattles(BattleType::Battle)), one.Battle) << one.Now;
  }
  // The next battle begins nearer to now than the one that is fought.
  Receive(R"({"ts":2700,"battle_log":{"12":{"livets":2800}}})");
  EXPECT_EQ(Logic->GetTheNearestBattleByTs(Logic->GetAllBattles(BattleType::Battle)), 11);
  SetTime(2800);
  EXPECT_EQ(Logic->GetTheNearestBattleByTs(Logic->GetAllBattles(BattleType::Battle)), 12);
}

TEST_F(Battles, KeepTheirChatForAnHour) {
  EXPECT_EQ(Logic->GetGuildIdForChatTab(0, 1300), 0);
  // Battle 14 ended at 800, so guild 7 keeps its tab up to 4399 and loses it at 4400. The
  // opponents behind it then move up: 5, whose battle ended at 2800, becomes tab 1 and 6 becomes
  // tab 2.
  EXPECT_EQ(Logic->GetGuildIdForChatTab(1, 800 + 3599), 7);
  EXPECT_EQ(Logic->GetGuildIdForChatTab(1, 800 + 3600), 5);
  EXPECT_EQ(Logic->GetGuildIdForChatTab(2, 800 + 3600), 6);
  EXPECT_EQ(Logic->GetGuildIdForChatTab(3, 800 + 3600), std::nullopt);
}

TEST_F(Battles, OneLineIsToBePlayed) {
  Set("penalty_seconds_before_end,30");
  constexpr std::string_view owner = R"({"battle_log":{"11":{"fighters":{"1":[{"id":2,"tm":2,"ow":$}]}}}})";
  struct Case {
    std::string Name;
    std::int64_t Now;
    bool IsOwner;  // of the second line, which runs from 1600 to 2200
    std::optional<std::int32_t> Line;
  };
  // The lines run from 1000, 1600 and 2200, and with a penalty of 30 seconds their windows open at
  // 1570, 2170 and 2770. An own line that is not over wins, even before its start or inside its
  // window. Otherwise the running line is offered, but only until its window opens.
  for (const Case& one :
       {Case{"the own line is still to come", 1300, true, 1}, Case{"the own line runs", 1700, true, 1},
        Case{"the own line is in its penalty window", 2199, true, 1}, Case{"the own line is over", 2200, true, 2},
        Case{"there is no own line", 1300, false, 0}, Case{"the running line takes its last roll", 1569, false, 0},
        Case{"the running line is in its penalty window", 1570, false, {}},
        Case{"the next line has begun", 1600, false, 1}, Case{"the last line is in its penalty window", 2770, true, {}},
        Case{"the battle is over", 2800, true, {}}}) {
    SetTime(one.Now);
    std::string update(owner);
    // The $ stands for the ow flag, so each case sets the ownership afresh and does not depend on
    // the one before.
    Receive(update.replace(update.find('$'), 1, one.IsOwner ? "1" : "0"));
    EXPECT_EQ(Logic->GetLineToPlay(Fight()), one.Line) << one.Name;
  }
  SetTime(1300);
  Receive(R"({"battle_log":{"15":{"fighters":{"0":[{"id":1,"tm":1,"ow":1}]}}}})");
  EXPECT_EQ(Logic->GetLineToPlay(Fight(15)), std::nullopt) << "two other guilds fight";
  EXPECT_EQ(Logic->GetLineToPlay(Fight(12)), std::nullopt) << "the lines have not been downloaded";
  EXPECT_EQ(Logic->GetLineToPlay(nullptr), std::nullopt);
}

TEST_F(Battles, OnlyThoseOfTheOwnGuildAreFought) {
  // Battles 31 and 32 come only through the league preview, so taking part must be looked up there
  // as well as in the battle log. An unknown id is answered with false.
  Receive(R"({"league_preview":[{"b":31,"g1":9,"g2":4,"ts":50},{"b":32,"g1":3,"g2":4,"ts":50}]})");
  for (const auto& [battle, takesPart] : std::map<std::int64_t, bool>{
           {11, true}, {12, true}, {13, true}, {15, false}, {31, true}, {32, false}, {99, false}, {0, false}}) {
    EXPECT_EQ(Logic->TakesPart(battle), takesPart) << battle;
  }
  Receive(R"({"player":{"guild":0}})");
  EXPECT_FALSE(Logic->TakesPart(11));
  EXPECT_FALSE(Logic->TakesPart(31));
}

TEST_F(Battles, AttackPointsGoToTheOwnOpenLine) {
  EXPECT_EQ(Logic->GetBattleToUseAttackPoints(), 11);
  EXPECT_TRUE(Logic->ShowAttackPoints(11, 1));
  EXPECT_FALSE(Logic->ShowAttackPoints(11, 0));
  EXPECT_FALSE(Logic->ShowAttackPoints(12, 1));
  EXPECT_FALSE(Logic->ShowAttackPoints(99, 1));
  // No battle has the id -5, yet the answer is true, unlike that for the unknown 99.
  EXPECT_TRUE(Logic->ShowAttackPoints(-5, 0));
  SetTime(2200);
  EXPECT_EQ(Logic->GetBattleToUseAttackPoints(), std::nullopt);
  Receive(R"({"setup":{"lines_count":2}})");  // now the third line is overtime
  EXPECT_EQ(Logic->GetBattleToUseAttackPoints(), 11);
}

TEST_F(Battles, SkirmishEnergyWaitsForTheBattle) {
  IBattleLogic::BattlePtr battle;
  EXPECT_TRUE(Logic->IsSeasonBattleSkirmishActive(1300, battle));
  EXPECT_EQ(Logic->CanSkirmishEnergyBeCollected(), 11);
  SetTime(9000);
  EXPECT_FALSE(Logic->IsSeasonBattleSkirmishActive(9000, battle));
  // Even when the answer is false, the out parameter is filled, here with the next battle.
  EXPECT_EQ(battle, Fight(12));
  EXPECT_EQ(Logic->CanSkirmishEnergyBeCollected(), std::nullopt);
  SetTime(10001);
  EXPECT_EQ(Logic->CanSkirmishEnergyBeCollected(), 12);
  Tutorial->IsActive = true;
  EXPECT_EQ(Logic->CanSkirmishEnergyBeCollected(), std::nullopt);
  Tutorial->IsActive = false;
  Receive(R"({"player":{"en_skir":0}})");
  EXPECT_EQ(Logic->CanSkirmishEnergyBeCollected(), std::nullopt);
}

TEST_F(Battles, TheSkirmishBonusIsAPercentage) {
  // The factor becomes the percentage above 1, and a factor below 1 gives 0 instead of a negative
  // bonus. The result has to be rounded: in double arithmetic (1.2 - 1) * 100 lies just below 20
  // and would be cut to 19.
  const auto bonus = [this](const std::string& factor) {
    Receive(R"({"setup":{"skirmishbon":)" + factor + "}}");
    return Logic->CalculateSkirmishBonus(Fight());
  };
  EXPECT_EQ(bonus("1.25"), 25);
  EXPECT_EQ(bonus("1.1"), 10);
  EXPECT_EQ(bonus("0.9"), 0);
  Receive(R"({"battle_log":{"11":{"bon1":1.5,"bon2":1.2}}})");
  // The battle's own factor for the player's side, bon2 as guild 9 is guild2, goes before the 1.1
  // of the setup.
  EXPECT_EQ(bonus("1.1"), 20);
  EXPECT_EQ(Logic->CalculateSkirmishBonus(Fight(15)), 0);
}

TEST_F(Battles, StatesFollowTheClockAndThePlayer) {
  EXPECT_EQ(Logic->GetBattleState(Fight(12)), static_cast<int>(BattleState::NotStarted));
  EXPECT_EQ(Logic->GetBattleState(Fight(11)), static_cast<int>(BattleState::Skirmish));
  EXPECT_EQ(Logic->GetBattleState(Fight(13)), static_cast<int>(BattleState::Finished));
  EXPECT_EQ(Logic->GetBattleStateForBattlePanel(Fight(15), 0, false), 0);
  EXPECT_EQ(Logic->GetBattleStateForBattlePanel(Fight(11), 0, true), 1);
  EXPECT_EQ(Logic->GetBattleStateForBattlePanel(Fight(13), 0, true), 2);
  EXPECT_EQ(Logic->GetBattleStateForBattlePanel(nullptr, 0, true), std::nullopt);
  // The same running battle gave 1 above; the tutorial flag alone turns the answer into 3.
  Receive(R"({"player":{"is_tut":true}})");
  EXPECT_EQ(Logic->GetBattleStateForBattlePanel(Fight(11), 0, true), 3);
}

TEST_F(Battles, TypesWithoutAModuleUseTheSeasonModule) {
  Receive(R"({"battle_log":{"20":{"typ":"tournament","guild1":9,"guild2":4,"livets":1000,"linesec":600}}})");
  Logged();
  EXPECT_TRUE(Logic->CanRoll(Fight(20), 0));
  EXPECT_NE(Logged().find("Missing battle module for type: Tournament"), std::string::npos);
  EXPECT_FALSE(Logic->CanRoll(nullptr, 0));
}

// --- Roll multipliers

TEST_F(Battles, MultipliersCycleWhileThePlayerCanAffordThem) {
  // Each pair holds a multiplier and the energy it needs. With 4 energy, index 1 is affordable (3)
  // and index 2 is not (10), so the step after 1 wraps to 0. Index 0 stays available even with no
  // energy.
  Set("roll_multiplier_req_energy_v2,[[1,1],[2,3],[5,10]]");
  const auto battle = Fight();
  EXPECT_EQ(Logic->GetMaxMultiplierIndexByEnergy(battle, 4), 1);
  EXPECT_EQ(Logic->GetMaxMultiplierIndexByEnergy(battle, 0), 0);
  EXPECT_EQ(Logic->GetNextMultiplierIndex(battle, 0, 4), 1);
  EXPECT_EQ(Logic->GetNextMultiplierIndex(battle, 1, 4), 0);
  EXPECT_EQ(Logic->GetNextMultiplierIndex(battle, 1, 10), 2);
  EXPECT_EQ(Logic->GetNextMultiplierIndex(battle, 2, 99), 0);
  EXPECT_EQ(Logic->GetMultiplierByIndex(battle, 2), 5);

  EXPECT_EQ(Logic->GetDefaultMultiplierIndex(battle), 0);
  Logic->SaveDefaultMultiplierIndex(battle, 2);
  EXPECT_EQ(Logic->GetDefaultMultiplierIndex(battle), 2);
  // The choice is stored under the battle type, not the battle id, so it carries over to other
  // season battles.
  EXPECT_EQ(LocalData->RollMultipliers->Get().at("season"), 2);
}

TEST_F(Battles, ARollNeverHasAMultiplierBelowOne) {
  // Covers an empty table, indexes outside it and a multiplier of 0. Index 7 in the second table
  // gives 1 and not the last entry's 2, so an index is not clamped to the table.
  for (const std::string table : {"[]", "[[1,0],[2,20]]", "[[0,-5]]"}) {
    Set("roll_multiplier_req_energy_v2," + table);
    for (const int index : {-1, 0, 7}) EXPECT_EQ(Logic->GetMultiplierByIndex(Fight(), index), 1) << table << index;
  }
}

// --- The penalty window

TEST_F(Battles, NobodyRollsInThePenaltyWindow) {
  Set("penalty_seconds_before_end,30");
  struct Moment {
    std::int64_t Now;
    VuderiBattleStateForBattlePanel State;
    bool CanRoll;
  };
  using enum VuderiBattleStateForBattlePanel;
  for (const Moment& moment : {Moment{1569, MyGuildBattle, true}, Moment{1570, PenaltyShot, false},
                               Moment{1599, PenaltyShot, false}, Moment{1600, Finished, false}}) {
    SetTime(moment.Now);
    EXPECT_EQ(Logic->GetBattleStateForBattlePanel(Fight(), 0, true), static_cast<int>(moment.State)) << moment.Now;
    EXPECT_EQ(Logic->CanRoll(Fight(), 0), moment.CanRoll) << moment.Now;
    EXPECT_EQ(Logic->IsSkirmishActive(Fight(), 0), moment.CanRoll) << moment.Now;
  }
  // With 30 seconds added to the clock, 980 would become 1010 and seem to lie after the start at
  // 1000.
  SetTime(980);  // the window must not start the skirmish early
  EXPECT_FALSE(Logic->IsSkirmishActive(Fight(), 0));
}

TEST_F(Battles, AShortLineKeepsTimeToRoll) {
  // A window of 300 seconds would swallow the whole line of 100. It is cut to 25 seconds here, so
  // rolling ends at 1100 - 25 = 1075.
  Set("penalty_seconds_before_end,300");
  Receive(R"({"battle_log":{"11":{"linesec":100}}})");
  SetTime(1074);
  EXPECT_TRUE(Logic->CanRoll(Fight(), 0));
  SetTime(1075);
  EXPECT_FALSE(Logic->CanRoll(Fight(), 0));
}

TEST_F(Battles, TheLeadingTeamShoots) {
  // The reference is taken once and read again after each update, so the actions must be changed
  // in place and not replaced.
  auto& actions = *Fight()->GetActions<BattleActions>();
  EXPECT_EQ(SeasonBattleActionsExtensions::GetGoalScorer(actions, 0)->GetId(), 3);
  EXPECT_EQ(SeasonBattleActionsExtensions::GetGoalScorerOpponent(actions, 0)->GetId(), 1);
  Receive(R"({"battle_log":{"11":{"fighters":{"0":[{"id":1,"sc":95}]}}}})");
  EXPECT_EQ(SeasonBattleActionsExtensions::GetGoalScorer(actions, 0)->GetId(), 1);
  // Now both have 90. The tie goes to fighter 1 of team 1, although 3 led with the same score
  // before.
  Receive(R"({"battle_log":{"11":{"fighters":{"0":[{"id":1,"sc":90}]}}}})");
  EXPECT_EQ(SeasonBattleActionsExtensions::GetGoalScorer(actions, 0)->GetId(), 1) << "the team on the right";
  EXPECT_EQ(SeasonBattleActionsExtensions::GetGoalScorer(actions, 2), nullptr);
}

TEST_F(Battles, EachPenaltyWindowIsAnnouncedOnce) {
  Set("penalty_seconds_before_end,30");
  std::string announced;
  std::int64_t watched = 11;
  BattlePenaltyTracker tracker(
      Live, Core->EventsHub.get(), [&] { return watched; },
      [&](const BattlePenaltyStartedConfig& started) {
        announced += Format("{0}@{1}-{2} ", started.LineIndex, started.PenaltyTs, started.LineEndTs);
      });
  SetTime(1567);
  tracker.UpdateBattle();
  // The clock goes from 1567 to 1573 and passes 1570, so the tracker has to notice the opening
  // from time alone.
  Pass(6);  // without any update from the server
  EXPECT_EQ(announced, "0@1570-1600 ");
  tracker.UpdateBattle();
  EXPECT_EQ(announced, "0@1570-1600 ");

  // The second line ends between two updates, and the third is already in its window.
  SetTime(2780);
  Receive(R"({"battle_log":{"11":{"finline":2}}})");
  tracker.UpdateBattle();
  EXPECT_EQ(announced, "0@1570-1600 ");
  tracker.UpdateBattle();
  EXPECT_EQ(announced, "0@1570-1600 2@2770-2800 ");

  SetTime(3000);
  tracker.UpdateBattle();
  // The tracker asks for the watched battle through the callback, so changing the variable is
  // enough to leave it without one.
  watched = 0;
  tracker.UpdateBattle();
  Pass(3);
  EXPECT_EQ(announced, "0@1570-1600 2@2770-2800 ");
}

}  // namespace
}  // namespace Zemlo

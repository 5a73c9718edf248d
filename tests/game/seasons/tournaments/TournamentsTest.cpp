/*
 * Tests the rules of tournaments without screens: server messages and the clock go in, and the
 * answers of the module, the calendar, the group table, the battle actions and the chat are
 * checked. The fixture loads two tournaments, joins the module to the battle logic and stops the
 * clock at 900, before either begins. A test adds its own battles and moves the time across their
 * limits. Later messages often carry just the changed fields and rely on the earlier ones for the
 * rest.
 */
#include "game/battle/logic/BattleLogic.h"
#include "game/chat/logic/ChatModule.h"
#include "game/flow/EventData.h"
#include "game/seasons/tournaments/chat/TournamentChatModules.h"
#include "game/seasons/tournaments/logic/TournamentActions.h"
#include "game/seasons/tournaments/logic/TournamentsBattleLogicModule.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "tests/game/battle/BattleLogicFixture.h"

namespace Zemlo {
namespace {

using State = TournamentCompetitionState;

// Tournament 1 is for guilds and has a group phase until 4000. Tournament 2 is for countries. The player, 2, is in
// guild 9.
class TournamentsTest : public BattleLogicTest {
 protected:
  TournamentsTest() {
    AddStatic<StaticTournaments>(R"(1,{"m":"global","id":1,"s":3,"ss":0,"lqs":2})");
    AddStatic<StaticTournaments>(R"(2,{"m":"Continental","id":2,"s":2,"ss":1})");
    // The module has to be in the logic's field before the tests start, because some of them ask
    // Logic rather than Module, as for TakesPart.
    const Type& type = *Type::Find("VuderiTournamentBattleLogicModule", Type::Of<Component>());
    SceneObject& object = SceneObject::Create("Tournaments");
    Module = dynamic_cast<TournamentsBattleLogicModule*>(&object.AddComponent(type));
    const FieldInfo* field = Type::Of<BattleLogic>().FindField("_tournamentModule");
    field->Value->Refer(field->In(dynamic_cast<void*>(Logic)), Module.Get());
    // Both tournaments start at 1000, so at 900 they are known but have not begun. The state
    // Starts and the empty chat list depend on this.
    Receive(R"({"ts":900,"player":{"id":2,"guild":9,"cc":"PL"},"setup":{"lines_count":2},
                "battle_log":{},"tournaments":[
                  {"id":1,"startts":1000,"endts":7000,"endtsprev":8000,"endtslp":4000},
                  {"id":2,"startts":1000,"endts":7000,"endtsprev":8000,"host":"DE"}]})");
  }

  // Adds one line to the static table of the given type, in the form of a key, a comma and the
  // data.
  template <class TGroup>
  void AddStatic(const std::string& line) {
    Data->Get<TGroup>().ProcessLine(line);
  }

  Ref<TournamentsBattleLogicModule> Module;
};

// Round 1 has battles in groups 3 and 1 from 1000 to 2000, and round 2 has one in group 3 from
// 2000 to 4000. The player's guild is first in battle 11 and second in 13, and does not play in
// 12. There is no group 2.
constexpr std::string_view Calendar = R"({"tournament_map":{"1":[
    {"s":0,"r":1,"b":11,"g1":9,"g2":5,"r1":3,"r2":1,"ts":1000,"endTs":2000,"gno":3},
    {"s":0,"r":1,"b":12,"g1":7,"g2":8,"ts":1000,"endTs":2000,"gno":1},
    {"s":0,"r":2,"b":13,"g1":7,"g2":9,"r1":4,"r2":6,"ts":2000,"endTs":4000,"gno":3}]}})";

TEST_F(TournamentsTest, ThePlayerTakesPartInTheBattlesOfTheOwnTeam) {
  Receive(Calendar);
  Receive(R"({"ts":1700,"battle_log":{"13":{"typ":"tournament","eid":1,"guild1":7,"guild2":9,"livets":1000,
                "linesec":600,"linescnt":2,"fighters":{"0":[{"id":2,"tm":2,"ow":1}],"1":[]}}}})");
  EXPECT_TRUE(Logic->TakesPart(11)) << "known from the calendar";
  EXPECT_FALSE(Logic->TakesPart(12));
  EXPECT_TRUE(Logic->TakesPart(13));
  EXPECT_EQ(Logic->GetLineToPlay(Fight(13)), 1) << "the own line is over";
  // Both lines have ended at 2200, so there is none to play.
  SetTime(2200);
  EXPECT_EQ(Logic->GetLineToPlay(Fight(13)), std::nullopt);
  Receive(R"({"battle_log":{"13":{"linescnt":3,"fighters":{"2":[]}}}})");
  EXPECT_EQ(Logic->GetLineToPlay(Fight(13)), 2) << "overtime";
}

TEST_F(TournamentsTest, TheClockAloneMovesATournament) {
  Receive(Calendar);
  struct Moment {
    std::int64_t Now;
    State Expected;
    std::int32_t Round;
    std::size_t LiveGroups;
  };
  // In round 1 the groups 3 and 1 play at the same time, which makes two live groups. After 2000
  // battle 13 is alone, so round 2 has one. No message arrives between these moments.
  for (const Moment& moment : {Moment{999, State::Starts, 1, 0},
                               {1000, State::Stage, 1, 2},
                               {1999, State::Stage, 1, 2},
                               {2001, State::Stage, 2, 1},
                               {3999, State::Stage, 2, 1}}) {
    SetTime(moment.Now);
    EXPECT_EQ(Module->GetCompetitionState(1), moment.Expected) << moment.Now;
    EXPECT_EQ(Module->GetCurrentStageRound(1, 0), moment.Round) << moment.Now;
    EXPECT_EQ(TournamentsDataProvider::Calendar(1)->GetGroupsWithLiveBattles(moment.Now).size(), moment.LiveGroups)
        << moment.Now;
  }
  EXPECT_EQ(Module->GetCurrentStage(1), 0);
  EXPECT_TRUE(Module->IsStageActive(1, 3));
  // Sorted, although group 3 comes first in the calendar.
  EXPECT_EQ(TournamentsDataProvider::Calendar(1)->GetGroups(), (std::vector{1, 3}));

  // The play-offs are drawn, and the player's guild is out.
  Receive(R"({"tournament_map":{"1":[{"s":0,"r":1,"b":11,"g1":9,"g2":5,"ts":1000,"endTs":2000},
              {"s":1,"r":1,"b":21,"g1":7,"g2":8,"ts":4000,"endTs":5000}]}})");
  // Battle 21 runs from 4000 to 5000, so stage 1 is under way.
  SetTime(4500);
  EXPECT_EQ(Module->GetCompetitionState(1), State::Stage);
  EXPECT_EQ(Module->GetCurrentStage(1), 1);
  SetTime(5000);
  // The last battle has ended, and the state is Finished although the tournament itself lasts
  // until 7000.
  EXPECT_EQ(Module->GetCompetitionState(1), State::Finished);
  // A guild of 0 means that the player has none and so has no team in a tournament for guilds. An
  // unknown tournament, 77, has the state None.
  Receive(R"({"player":{"guild":0}})");
  EXPECT_FALSE(Module->IsPlayerParticipate(1));
  EXPECT_EQ(Module->GetCompetitionState(77), State::None);
}

TEST_F(TournamentsTest, TheOwnGuildIsTheFirstTeam) {
  Receive(Calendar);
  const auto battle = TournamentsDataProvider::Calendar(1)->GetByBattleId(13);
  // The message has guild 7 first with 4 and guild 9 second with 6. For a viewer from guild 9 the
  // teams change places together with their scores, so the first score is 6. Guild 4 does not
  // play, and an empty viewer has no guild: both get the server's order.
  EXPECT_EQ(battle->GetGuild1(9), 9);
  EXPECT_EQ(battle->GetGuild1Score(9), 6);
  EXPECT_EQ(battle->GetGuild1(4), 7);
  EXPECT_EQ(battle->GetGuild2Score({}), 6);
  EXPECT_EQ(TournamentsDataProvider::Calendar(1)->GetGroupForGuild(5), 3);
  EXPECT_EQ(TournamentsDataProvider::Calendar(1)->GetStartDateByStageRound(2), 2000);
  // The end is not part of the battle: 13 is active at 3999 and no longer at 4000.
  EXPECT_TRUE(TournamentsDataProvider::Calendar(1)->IsAnyBattleActive(3999));
  EXPECT_FALSE(TournamentsDataProvider::Calendar(1)->IsAnyBattleActive(4000));
}

TEST_F(TournamentsTest, AGroupPhaseTableKeepsTheServersOrder) {
  Receive(R"({"tournament_league_table":{"1":[{"id":5,"points":6},{"id":9,"points":3}]}})");
  // The rank is the place in the latest list, counted from 1. Guild 9 is second at first and leads
  // after the next message.
  EXPECT_EQ(TournamentsDataProvider::GroupPhaseTable(1)->GetMyRank(9), 2);
  Receive(R"({"tournament_league_table":{"1":[{"id":9,"points":9},{"id":5,"points":6}]}})");
  EXPECT_EQ(TournamentsDataProvider::GroupPhaseTable(1)->GetMyRank(9), 1);
  EXPECT_EQ(TournamentsDataProvider::GroupPhaseTable(1)->GetMyScore(9), 9);
  // A guild that is not in the table has rank 0, but no score at all, as a score of 0 would be a
  // real one.
  EXPECT_EQ(TournamentsDataProvider::GroupPhaseTable(1)->GetMyRank(4), 0);
  EXPECT_EQ(TournamentsDataProvider::GroupPhaseTable(1)->GetMyScore(4), std::nullopt);
}

TEST_F(TournamentsTest, ARowOfTheGroupPhaseTableBelongsToItsGuild) {
  Receive(R"({"tournament_league_table":{"1":[{"id":5,"points":6,"goals_scored":4},{"id":9,"points":3}]}})");
  // Guild 9 now comes at the place that guild 5 had in the first message. Rows must be matched by
  // guild: 5 keeps its 6 points, and 9 must not take over the 4 goals.
  Receive(R"({"tournament_league_table":{"1":[{"id":9,"points":9}]}})");
  const auto table = TournamentsDataProvider::GroupPhaseTable(1);
  EXPECT_EQ(table->GetRankingData().size(), 2u);
  EXPECT_EQ(table->GetMyScore(5), 6);
  EXPECT_EQ(table->GetMyScore(9), 9);
  EXPECT_EQ(table->Get(9)->BattlePointsScored.Value(), 0);
}

TEST_F(TournamentsTest, CountriesPlayInContinentalTournaments) {
  Receive(
      R"({"tournament_map":{"2":[{"s":1,"b":31,"g1":5,"g2":9,"cc1":"DE","cc2":"PL","r1":1,"r2":4,"f1":[1],"f2":[2,3],
              "tk1":6869,"tk2":8076,"ts":1000,"endTs":2000}]},
              "battle_log":{"31":{"typ":"tournament","eid":2,"guild1":5,"guild2":9,"livets":1000,"linesec":500,
                                  "line_res":[-3]}}})");
  auto& actions = *Fight(31)->GetActions<TournamentActions>();
  EXPECT_TRUE(actions.IsMyBattle());
  // Player 2 is among the fighters f2, so the team is the second one, with the id from tk2. In a
  // tournament for countries the fighters' lists decide.
  EXPECT_EQ(actions.GetPlayerTeamId(), 8076);
  EXPECT_EQ(actions.GetTeam2Id(true), 8076);
  // Results of lines are stored from the first team's view: -3 is a lead of 3 for the second.
  EXPECT_EQ(actions.GetResultForLine(8076, 0), 3);
  EXPECT_EQ(actions.GetTeam2Side(), BattleGuildSide::Right);
  EXPECT_EQ(actions.GetTeam2Name(), "PL");
  EXPECT_EQ(actions.IsTeam1HomeSide(), true) << "the host's team";
  // Once the sides are given, the left team is at home. It is the same team as the host's, so the
  // answer must not change.
  Receive(R"({"battle_log":{"31":{"side1":"Left","side2":"Right"}}})");
  EXPECT_EQ(actions.IsTeam1HomeSide(), true);
  EXPECT_EQ(actions.IsTeam2HomeSide(), false);
  EXPECT_EQ(dynamic_cast<const GuildBannerNational&>(*actions.GetTeam1Banner()).CountryCode, "DE");
  // The player's guild is the second here and would be moved to the front in a tournament for
  // guilds. Between countries the order stays, so the first score is 1 and not 4.
  EXPECT_EQ(TournamentsDataProvider::Calendar(2)->GetByBattleId(31)->GetGuild1Score(9), 1) << "the score of DE";

  NationalTournamentChatModule& chat = Module->Host().AddComponent<NationalTournamentChatModule>();
  EXPECT_TRUE(chat.GetAll().empty()) << "the tournament has not begun";
  SetTime(1000);
  ASSERT_EQ(chat.GetAll().size(), 1u);
  EXPECT_EQ(actions.GetChatConfigToShareInfo()->Key(), "national_tournament");
  EXPECT_NE(chat.CreateControllerForTab(NationalTournamentChatConfig(8076)), nullptr);
  // Moves player 2 to the first country. The controller for the old team is refused from now on,
  // and the one for 6869 is given out.
  Receive(R"({"tournament_map":{"2":[{"s":1,"b":31,"f1":[2],"tk1":6869,"ts":1000,"endTs":2000}]}})");
  EXPECT_EQ(chat.CreateControllerForTab(NationalTournamentChatConfig(8076)), nullptr);
  EXPECT_NE(chat.CreateControllerForTab(NationalTournamentChatConfig(6869)), nullptr) << "the team has changed";
  IChatTabController& team = *chat.CreateControllerForTab(NationalTournamentChatConfig(6869));
  const auto preview = [&] { return team.GetLastMessageForPreview()->Message.Value(); };
  // The first message carries the id of the team. The second has none and must not appear in this
  // channel, although it came in the same packet.
  Receive(R"({"chat":{"_1":{"t":"Normal","msg":"team","p":7,"tk":6869},"_2":{"t":"Normal","msg":"guild","p":7}}})");
  EXPECT_EQ(preview(), "team");
  Receive(R"({"chat":{"_3":{"t":"GmAll","msg":"To all!","p":7}}})");
  EXPECT_EQ(preview(), "To all!") << "broadcasts reach every channel";
  // The broadcast is shown in the preview but is not counted, so the number stays at 1.
  EXPECT_EQ(team.GetMessagesCount(), 1);
  // The chat ends with endtsprev, 8000, and is already gone at that second.
  SetTime(8000);
  EXPECT_TRUE(chat.GetAll().empty());
}

TEST_F(TournamentsTest, EachOvertimeIsAnnouncedOnce) {
  struct Listener : Tracked, IEventListener<TournamentOvertimeStartedEventData> {
    void OnEvent(TournamentOvertimeStartedEventData& started) override {
      Announced += std::to_string(started.BattleId) + " ";
    }
    std::string Announced;
  } listener;
  Core->EventsHub->Subscribe<TournamentOvertimeStartedEventData>(&listener);
  // Three marks stand for the id, the start and a further line. They occur nowhere else in the
  // text, so the lambda can replace the first one it finds.
  const std::string battle = R"({"battle_log":{"$":{"typ":"tournament","eid":1,"guild1":5,"guild2":9,"livets":@,
      "linesec":100,"fighters":{"0":[{"id":1}],"1":[{"id":2}]#}}}})";
  const auto receive = [&](const std::string& id, const std::string& start, const std::string& extraLine) {
    std::string message = battle;
    message.replace(message.find('#'), 1, extraLine);
    message.replace(message.find('@'), 1, start);
    message.replace(message.find('$'), 1, id);
    Receive(message);
    // Time passes after the message, so that an announcement can be made before the test looks for
    // it.
    Pass(1);
  };
  // Two lines of 100 seconds from 1000 end at 1200. At 1210 a third line would be running, but
  // there is nothing to announce until the message contains it.
  SetTime(1210);
  receive("41", "1000", "");
  EXPECT_EQ(listener.Announced, "");
  receive("41", "1000", R"(,"2":[{"id":2}])");
  // The same overtime arrives again with another fighter, and the list of announcements must stay
  // as it is.
  receive("41", "1000", R"(,"2":[{"id":3}])");
  EXPECT_EQ(listener.Announced, "41 ");
  SetTime(3210);
  receive("42", "3000", R"(,"2":[{"id":2}])");
  EXPECT_EQ(listener.Announced, "41 42 ") << "another battle's overtime";
}

TEST_F(TournamentsTest, MultipliersDependOnTheTournament) {
  // The second pair is the one at index 1, and its first number is the multiplier: 3 for global
  // and 7 for Continental. Tournament 99 is not known, so its battle gets 1.
  Set(R"(roll_mul_req_energy_tournament,[{"Type":"global","Values":[[1,1],[3,5]]},
         {"Type":"Continental","Values":[[1,1],[7,9]]}])");
  Receive(R"({"battle_log":{"11":{"typ":"tournament","eid":1},"12":{"typ":"tournament","eid":2},
              "13":{"typ":"tournament","eid":99}}})");
  EXPECT_EQ(Logic->GetMultiplierByIndex(Fight(11), 1), 3);
  EXPECT_EQ(Logic->GetMultiplierByIndex(Fight(12), 1), 7);
  EXPECT_EQ(Logic->GetMultiplierByIndex(Fight(13), 1), 1);
  // The choice is stored under the type of the tournament, not under the battle, and as the index
  // 1 rather than the multiplier 7.
  Logic->SaveDefaultMultiplierIndex(Fight(12), 1);
  EXPECT_EQ(LocalData->RollMultipliers->Get().at("Continental"), 1);
}

TEST_F(TournamentsTest, TheShelfShowsTheBestTrophyOfEachType) {
  Data->StaticTrophies->ProcessLine(R"(51,1,1,{"id":51,"t":"Tournament"})");
  Data->StaticTrophies->ProcessLine(R"(52,1,2,{"id":52,"t":"Tournament"})");
  // In global tournaments place 1 earns trophy 51 and place 2 earns 52. Continental has a reward
  // for place 1 alone. The mode "local" has no reward and so puts nothing on the shelf.
  AddStatic<StaticTournamentRewards>(R"(1,global,1,5,{"m":"global","no":1,"sno":5,"reward":{"trophy":51}})");
  AddStatic<StaticTournamentRewards>(R"(2,global,2,5,{"m":"global","no":2,"sno":5,"reward":{"trophy":52}})");
  AddStatic<StaticTournamentRewards>(R"(3,Continental,1,4,{"m":"Continental","no":1,"sno":4,"reward":{"trophy":51}})");
  Receive(R"({"season":{"no":5},"setup":{"tournament_modes":["global","Continental","local"]},
              "player_tournaments_history":{"2":[{"t_id":1,"pl":2,"s":3},{"t_id":1,"pl":2,"s":5},{"t_id":1,"pl":7,"s":4}]}})");
  // Writes each trophy as its number, @ and the season, with "no" in front if the player does not
  // own it: "no 51@4".
  const auto shelf = [](const TournamentsBattleLogicModule::HeroTrophies& trophies) {
    std::string text;
    for (const auto& trophy : trophies) {
      text += Format("{0}{1}@{2} ", trophy->Owned() ? "" : "no ", trophy->StaticTrophy()->Id, trophy->SeasonNo());
    }
    return text;
  };
  // One entry for each type with rewards: the player was second in global in seasons 3 and 5, and
  // the later one is shown. In Continental nothing was won, so its trophy stands there as not
  // owned.
  EXPECT_EQ(shelf(Module->GetHeroTrophiesByType(2)), "52@5 no 51@4 ");
  // For a single type each season in the history has an entry, in ascending order. Place 7 in
  // season 4 earned nothing and shows 51 as not owned.
  EXPECT_EQ(shelf(Module->GetHeroTrophiesByType(2, "global")), "52@3 no 51@4 52@5 ");
  EXPECT_EQ(shelf(Module->GetHeroTrophiesBySeason(2, 4)), "no 51@4 no 51@4 ");
  EXPECT_EQ(shelf(Module->GetHeroTrophiesByType(3)), "no 51@5 no 51@4 ");

  // The number of the current season must not change the result or be counted up to, as a loop to
  // the largest 32-bit number could overflow.
  Receive(R"({"season":{"no":2147483647}})");
  EXPECT_EQ(shelf(Module->GetHeroTrophiesByType(2, "global")), "52@3 no 51@4 52@5 ");
}

TEST_F(TournamentsTest, TheCurrentStageIsFoundHoweverManyThereAre) {
  // The tournament claims the largest 32-bit number of stages, but has battles in 1 and 2. The
  // answer must come from the battles, since a count through all stages would hardly end.
  AddStatic<StaticTournaments>(R"(3,{"m":"global","id":3,"s":2147483647,"ss":1})");
  Receive(R"({"tournament_map":{"3":[{"s":1,"b":31},{"s":2,"b":32}]}})");
  EXPECT_EQ(Module->GetCurrentStage(3), 2);
}

}  // namespace
}  // namespace Zemlo

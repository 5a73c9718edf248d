/*
 * Checks what a battle answers about its lines, sides, scores and types, using JSON given straight
 * to the model and no server. The fixture loads battle 11, and the tests send partial updates that
 * are merged into it, so an expected number often combines the first data with later changes.
 * Queries go through Actions(), which fetches the object anew each time, because a battle that
 * changes its type drops the old one.
 */
#include "engine/math/Saturated.h"
#include "game/model/battle/BattleMove.h"
#include "game/model/battle/IPlayersProfiles.h"
#include "game/model/guilds/Guilds.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {
namespace {

struct BattleTest : ModelTest {
  // The player's guild is the second one.
  BattleTest() {
    // The keys of "fighters" are line indexes, and "tm" tells whether a fighter belongs to guild1
    // or guild2. The id -1 is a dummy. There are three lines but fighters for only two, so the
    // battle does not count as loaded yet.
    Receive(R"({"player":{"id":2,"guild":9},"guilds":{"5":{"n":"Reds","p":50},"9":{"n":"Blues","p":90}},
                "battle_log":{"11":{"typ":"battle","guild1":5,"guild2":9,"livets":1000,"linesec":600,"linescnt":3,
                  "r1":1,"r2":4,"line_res":[5,-3],"fighters":{
                  "0":[{"id":1,"tm":1,"sc":70,"shc":4,"shc_ts":100},{"id":3,"tm":1,"sc":90},{"id":4,"tm":1},
                       {"id":5,"tm":1,"ow":1,"sc":50}],
                  "1":[{"id":1,"tm":1,"sc":30},{"id":2,"tm":2,"sc":80,"shc":4,"shc_ts":90},{"id":6,"tm":2,"sc":90},
                       {"id":7,"tm":2,"sc":75},{"id":-1,"tm":2,"sc":30}]}}}})");
  }
  void Change(const std::string& battle) { Receive(R"({"battle_log":{"11":)" + battle + "}}"); }

  std::shared_ptr<Battle> Fight() { return Live->BattleLog->GetBattle(11); }
  BattleActions& Actions() { return *Fight()->GetActions<BattleActions>(); }
};

TEST_F(BattleTest, LinesRunBackToBack) {
  EXPECT_EQ(Actions().GetLineTimestamps(2).Start, 2200);
  EXPECT_FALSE(Actions().IsLineFinished(2, 2799));
  EXPECT_TRUE(Actions().IsLineFinished(2, 2800));
  EXPECT_EQ(Actions().GetEndTimestamp(), 2800);
  EXPECT_EQ(Actions().TryGetNextLineEndTimestamp(1600), 2200);
  // From 2200 on the last line is running. Its end is the end of the battle and is not reported as
  // that of a next line.
  EXPECT_EQ(Actions().TryGetNextLineEndTimestamp(2200), std::nullopt);
  EXPECT_EQ(Actions().GetLinesOrder(), (std::vector{1, 0}));
  EXPECT_TRUE(Actions().IsOvertime(1, 1600));
  EXPECT_FALSE(Actions().IsOvertime(1, 2200));
  EXPECT_EQ(Actions().LineOwnerIndex(5), 0);
  EXPECT_EQ(Actions().LineOwnerIndex(2), -1);
  Change(R"({"finline":3})");
  EXPECT_TRUE(Actions().IsLineFinished(2, 0));

  // Timestamps beyond 32 bits.
  Change(R"({"livets":4000000000,"linesec":2000000000,"endts":5000000000})");
  // 4,000,000,000 + 3 * 2,000,000,000. The battle's own end is a separate value from the server
  // and is not derived from the lines.
  EXPECT_EQ(Actions().GetLineTimestamps(2).End, 10'000'000'000);
  EXPECT_EQ(Fight()->EndTimestamp.Value(), 5'000'000'000);
}

TEST_F(BattleTest, OwnGuildIsOnTheLeftUnlessTheServerSetsSides) {
  // True asks for the sides as the player sees them, false for the server's order. The own guild 9
  // is guild2, so its result r2 = 4 becomes that of Team1.
  EXPECT_EQ(Actions().GetTeam1Id(true), 9);
  EXPECT_EQ(Actions().GetTeam1Id(false), 5);
  EXPECT_EQ(Actions().GetTeam1Name(), "Blues");
  EXPECT_EQ(Actions().GetResult().Team1, 4);
  // The line's owner, 5, comes first despite a score of 50; the others follow by score: 90, 70 and
  // none.
  EXPECT_EQ(IdsOf(Actions().GetTeams(0).Team2), "5 3 1 4");
  EXPECT_EQ(Actions().IsTeam1HomeSide(), std::nullopt);
  std::int64_t left = 0;
  Actions().GetTeamPowers([&](std::int64_t power, std::int64_t) { left = power; });
  EXPECT_EQ(left, 90);

  // The sides alone change nothing. They count only once the setting is on, and then guild1 is on
  // the left although it is not the player's.
  Change(R"({"side1":"Left","side2":"Right"})");
  EXPECT_EQ(Actions().GetTeam1Id(true), 9);
  Set("change_sides_in_battle,true");
  EXPECT_EQ(Actions().GetTeam1Id(true), 5);
  EXPECT_EQ(Actions().IsTeam1HomeSide(), true);

  Set("change_sides_in_battle,false");
  // A player of neither guild sees the server's order.
  Receive(R"({"player":{"guild":77}})");
  EXPECT_FALSE(Actions().IsMyBattle());
  EXPECT_EQ(Actions().GetTeam1Id(true), 5);
}

TEST_F(BattleTest, ScoresReflectUpdates) {
  // Guild 5 is Team2 for this player: 70 + 90 + 0 + 50 = 210.
  EXPECT_EQ(Actions().GetLineScore(0).Team2, 210);
  EXPECT_EQ(Actions().GetPlace(1, 2, 0), 2);
  EXPECT_EQ(Actions().GetPlace(1, 2, 10), 3);
  EXPECT_EQ(Actions().GetPlace(0, 2, 0), 0);
  EXPECT_EQ(Actions().GetTheBestPlayerOnLine(0).PlayerId, 3);
  EXPECT_EQ(Actions().GetBestChampionScore().PlayerId, 1);  // 100 on two lines
  EXPECT_EQ(Actions().GetBestTankScore().PlayerId, 2);      // same shield count, but earlier
  EXPECT_EQ(Actions().GetTeam2DummiesScore(9, false), 30);
  EXPECT_EQ(Actions().GetTeam1DummiesScore(9, true), 30);
  EXPECT_EQ(Actions().GetMyScore(-1).Champion, 0);
  // Player 1 fights on both lines but is counted once. Below, the owner is left out of the number
  // of additional fighters: 4 - 1 = 3.
  EXPECT_EQ(Actions().GetTeams().Team2.size(), 4u);
  EXPECT_EQ(Actions().GetLineOwners(0).AddTeam2, 3);

  Change(R"({"fighters":{"0":[{"id":4,"tm":1,"sc":500}]}})");
  EXPECT_EQ(Actions().GetBestChampionScore().PlayerId, 4);
  EXPECT_EQ(Actions().GetLineScore(0).Team2, 710);
  // For a finished line the server's sums replace the added scores. They are in the server's
  // order, so Team1 gets sum2.
  Change(R"({"finline":1,"sum1":7,"sum2":8})");
  EXPECT_EQ(Actions().GetLineScore(0).Team1, 8);

  // The sign in "line_res" names the winner: 5 is a win for guild1, -3 one for guild2. The loser
  // gets 0, as does a line without a result.
  EXPECT_EQ(Actions().GetResultForLine(5, 0), 5);
  EXPECT_EQ(Actions().GetResultForLine(5, 1), 0);
  EXPECT_EQ(Actions().GetResultForLine(9, 1), 3);
  EXPECT_EQ(Actions().GetResultForLine(9, 2), 0);
  EXPECT_EQ(Actions().GetResultForLatestEnded(5), 5);

  Change(R"({"livets":9223372036854775807,"fighters":{"1":[{"id":1,"tm":1,"sc":9223372036854775807,"shc":9},
             {"id":6,"tm":2,"sc":9223372036854775807},{"id":-1,"tm":2,"sc":9223372036854775807}]}})");
  EXPECT_EQ(Actions().GetLineScore(1).Team1, LargestNumber) << "a sum never turns negative";
  // Players 1 and 6 both reach the limit, so the smaller id decides; the dummy with the same score
  // is left out.
  EXPECT_EQ(Actions().GetBestChampionScore().PlayerId, 1);
  EXPECT_EQ(Actions().GetLineTimestamps(1).End, LargestNumber);
}

// The server names the best players in the rewards.
TEST_F(BattleTest, AmongEqualFightersTheSmallestIdIsTheBest) {
  // Player 3 stands on the earlier line, so taking the first one found would name him. Scores,
  // shields and shield times are all equal, and the id alone decides.
  Change(R"({"fighters":{"0":[{"id":3,"sc":200,"shc":9,"shc_ts":50}],"1":[{"id":2,"sc":200,"shc":9,"shc_ts":50}]}})");
  EXPECT_EQ(Actions().GetBestChampionScore().PlayerId, 2);
  EXPECT_EQ(Actions().GetBestTankScore().PlayerId, 2);
}

TEST_F(BattleTest, ANewTypeBringsNewQueries) {
  // Watches the object without keeping it alive. A new result leaves it in place, a new type
  // destroys it, so no reference to the actions may be held across such an update.
  const Ref<BattleActionsBase> before(Fight()->Actions());
  Change(R"({"r1":2})");
  EXPECT_TRUE(before);
  Change(R"({"typ":"tournament"})");
  EXPECT_FALSE(before);
}

TEST_F(BattleTest, LogsTheSourceOfALineScore) {
  // Reading the log also empties it, so this call discards what was written before the query. The
  // 275 is 90 + 80 + 75 + 30.
  Logged();
  Actions().GetLineScore(1);
  EXPECT_EQ(Logged(), "line 1 - scoreTeam1: 275, scoreTeam2: 30\n");
  Change(R"({"finline":2,"sum1":7,"sum2":8})");
  Logged();
  Actions().GetLineScore(1);
  EXPECT_EQ(Logged(), "line 1 from ScoreSum - scoreTeam1: 8, scoreTeam2:7\n");
}

TEST_F(BattleTest, PlaceUsesOverriddenTeams) {
  struct AllTogether : BattleActions {
    using BattleActions::BattleActions;
    // GetPlace has to go through this virtual method for the override to matter. Alone on his side
    // player 1 is first; in the joined team he is fifth, behind 90, 80, 75 and the dummy, which
    // also has 30.
    Teams GetTeams(std::int32_t lineIndex, bool clearCache) override {
      Teams teams = BattleActions::GetTeams(lineIndex, clearCache);
      teams.Team1.insert(teams.Team1.end(), teams.Team2.begin(), teams.Team2.end());
      return {teams.Team1, {}};
    }
  };
  EXPECT_EQ(Actions().GetPlace(1, 1, 0), 1);
  EXPECT_EQ(AllTogether(*Fight()).GetPlace(1, 1, 0), 5);
}

TEST_F(BattleTest, BattleWithoutFightersReturnsEmptyResults) {
  // Only the type is known here, so each query has to manage without any line and return its empty
  // value.
  Receive(R"({"battle_log":{"12":{"typ":"battle"}}})");
  BattleActions& actions = *Live->BattleLog->GetBattle(12)->GetActions<BattleActions>();
  EXPECT_TRUE(actions.GetTeams().Team1.empty());
  EXPECT_EQ(actions.LineOwnerIndex(2), -1);
  EXPECT_EQ(actions.GetFighterAtRandomLine(2), nullptr);
  EXPECT_EQ(actions.GetBestChampionScore().PlayerId, 0);
  EXPECT_FALSE(Live->BattleLog->IsBattleLoaded(12));
}

TEST_F(BattleTest, TracksWhetherAllLinesAreLoaded) {
  EXPECT_FALSE(Live->BattleLog->IsBattleLoaded(11));
  // An empty list is enough to make a line known, and it removes nobody. Once the three lines are
  // there the battle is loaded; an update without fighters clears WasFullUpdate again.
  Change(R"({"fighters":{"0":[],"1":[],"2":[]}})");
  EXPECT_TRUE(Fight()->WasFullUpdate);
  EXPECT_TRUE(Live->BattleLog->IsBattleLoaded(11));
  Change(R"({"fighters":{"0":[]}})");
  EXPECT_TRUE(Fight()->WasFullUpdate);
  Change(R"({"r1":2})");
  EXPECT_FALSE(Fight()->WasFullUpdate);

  Live->BattleLog->MarkAllBattleFightersDirty();
  Change(R"({"fighters":{"1":[{"id":2,"tm":2}]}})");
  EXPECT_EQ(Fight()->Lines->Get(1)->Value().size(), 1u);
  EXPECT_EQ(Fight()->Lines->Get(0)->Value().size(), 4u);
}

TEST_F(BattleTest, ParsesBattleTypeAndTags) {
  // Type names are case-sensitive, so "Battle" is unknown and gives None.
  const std::pair<std::string, BattleType> cases[] = {{"battle", BattleType::Battle},
                                                      {"Battle", BattleType::None},
                                                      {"rushevent", BattleType::BossEvent},
                                                      {"tournament", BattleType::Tournament}};
  for (const auto& [name, type] : cases) {
    EXPECT_EQ(Json::Deserialize<Battle>(R"({"typ":")" + name + "\"}")->Type(), type) << name;
  }
  Battle part;
  part.SetType(Fight().get());
  EXPECT_EQ(part.Type(), BattleType::Battle);
  const auto battle = Json::Deserialize<Battle>(R"({"btags":[["a","b"],[]],"critrel":[12]})");
  EXPECT_EQ(battle->GetBattleTags(0).size(), 2u);
  EXPECT_EQ(battle->GetBattleTags(2).size(), 0u);
  EXPECT_EQ(battle->CritAttack->AttackerId, 12);
  EXPECT_EQ(battle->CritAttack->OpponentId, 0);
  BitField bits;
  // 5 is binary 101, which sets bits 0 and 2. Index 64 reads as set too, like bit 0.
  bits.Update(5);
  EXPECT_TRUE(bits.GetValueAt(0) && !bits.GetValueAt(1) && bits.GetValueAt(2) && bits.GetValueAt(64));
}

// Knows the level of player 3 only, and keeps the callback so that the test decides when the
// answer arrives.
struct Profiles : IPlayersProfiles {
  bool IsLevelKnown(std::int64_t playerId) const override { return playerId == 3; }
  void GetPlayersProfile(std::vector<std::int64_t> ids, std::function<void(bool)> callback) override {
    Asked.push_back(std::move(ids));
    Callback = std::move(callback);
  }
  std::vector<std::vector<std::int64_t>> Asked;
  std::function<void(bool)> Callback;
};

TEST_F(BattleTest, RequestsUnknownFightersOnce) {
  auto profiles = std::make_shared<Profiles>();
  Core->AddService<IPlayersProfiles>(profiles);
  int finished = 0;
  const auto download = [&] { Actions().DownloadMissingFightersInfo([&] { ++finished; }); };
  download();
  // The first request is still open, so the second call asks for nobody and finishes at once. That
  // is the 1 below; the first call finishes only with the callback.
  download();
  ASSERT_EQ(profiles->Asked.size(), 1u);
  // The own team comes first, then the other. Player 3 is known and the dummy has no profile, so
  // neither is asked for.
  EXPECT_EQ(profiles->Asked[0], (std::vector<std::int64_t>{6, 2, 7, 5, 1, 4}));
  EXPECT_EQ(finished, 1);
  Change(R"({"del":1})");
  profiles->Callback(false);  // the battle has been deleted
  EXPECT_EQ(finished, 2);
}

}  // namespace
}  // namespace Zemlo

/*
 * Plays whole tournaments on a server with a few static tables in a temporary folder. Ann's
 * requests mostly go straight to the server, console commands decide matches and rounds, and Pass
 * moves the frozen clock and lets the server catch up. Results are then read from her gifts, from
 * answers or from the world itself. The calendar test builds its own server, because its
 * tournaments last days.
 */
#include <set>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/features/battle/Battles.h"
#include "server/features/gifts/Gifts.h"
#include "tests/server/ClientFixture.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {
namespace {

// A tournament for countries takes 80 minutes. Time stands still unless a test passes some.
class TournamentTest : public testing::Test {
 protected:
  // The tables are written before StartServer, which opens the server on this folder. The key 5 of
  // the tournament is the one under which its matches are found in "tournament_map".
  TournamentTest() {
    const std::filesystem::path folder = Folder / "halvik/static_data";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "static_tournaments.txt") << "|0|1\n5,{\"m\":\"Continental\",\"d\":8}";
    // Two rewards for the same first place that differ in "sno". The tests expect 600 gems, so the
    // row with 1 gem shows up if the wrong season is chosen.
    std::ofstream(folder / "static_tournamentrewards.txt")
        << "1,{\"m\":\"Continental\",\"no\":1,\"sno\":2,\"reward\":{\"gems\":1}}\n"
        << "2,{\"m\":\"Continental\",\"no\":1,\"sno\":3,\"reward\":{\"gems\":600,\"trophy\":211}}";
    std::ofstream(folder / "static_questgroups.txt") << R"(1,{"d":24,"a":[11,12]})";
    // Both quests need 9 and count the same "config". Item 7 is in both rewards and the second one
    // gives no amounts, so their sum tests merging as well as the default of one.
    std::ofstream(folder / "static_quests.txt")
        << R"(11,{"config":5,"req":9,"reward":{"gems":3,"items":[7],"items_amount":[1]}}
12,{"config":5,"req":9,"reward":{"items":[7,8]}})";
    StartServer();
  }

  // May be called again within a test: it replaces the server and Ann, so the next tournament
  // starts with fresh guilds.
  void StartServer() {
    Options options{.Content = Folder, .LineSeconds = 60, .Developer = true};
    options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
    Server = std::make_unique<GameServer>(options);
    Ann = Server->CreatePlayer();
    Server->Ask(Ann, "logged/tournament/getlist", Json::object());
  }

  // Moving Now alone does not make the server process what has happened since; CatchUp does that
  // before the test looks at results.
  void Pass(Int seconds) {
    Now += seconds;
    Server->CatchUp();
  }
  Json Command(const std::string& command) { return Server->Ask(Ann, "logged/player/console", {{"param", command}}); }
  // The round is set to end in ten seconds and exactly these are passed. A cup has seven rounds:
  // three in the groups and four play-offs.
  void WinRounds(int count) {
    for (int round = 0; round < count; ++round) {
      Command("endmatch won");
      Command("endround 10");
      Pass(10);
    }
  }
  // Removes the player's gifts and returns those of one group.
  std::vector<Json> TakeGifts(const std::string& group) {
    std::vector<Json> taken;
    Server->WithWorld([&](World& world) {
      for (const auto& [id, gift] : GiftsOf(world.Players.at(Ann)))
        if (gift.value("layout", "") == group) taken.push_back(gift);
      // Clears gifts of other groups too, so read those first. A later call then returns only what
      // has arrived in between.
      GiftsOf(world.Players.at(Ann)).clear();
    });
    return taken;
  }
  // Lets the player's team win its tournament match or its season battle and lose the other one.
  void Decide(bool isTournament, bool hasRolled) {
    const Int guild = OwnGuild();
    Server->WithWorld([&](World& world) {
      for (auto& [id, battle] : world.Battles) {
        if (battle.Guild1 != guild && battle.Guild2 != guild) continue;
        // True if side 1 shall win. As Guild1 in the kind of battle to be won both comparisons are
        // true, so side 1 wins; in the other kind they differ and side 2, the opponent, wins. As
        // Guild2 it is the reverse.
        const bool isFirst = (battle.Guild1 == guild) == (battle.IsTournament == isTournament);
        for (auto& line : battle.Lines) {
          // Set before the new fighter joins the line, so it changes only those who were already
          // there.
          for (Fighter& fighter : line) fighter.HasRolled = hasRolled;
          // Each line gets a score that outweighs whatever was rolled, so the chosen side wins
          // them all.
          line.push_back({.Side = isFirst ? 1 : 2, .Score = 1'000'000'000});
        }
      }
    });
  }
  // Returns how many victories count for the quest.
  Int WinOnly(bool isTournament, bool hasRolled = true) {
    Decide(isTournament, hasRolled);
    // Ten lines of 60 seconds, the length of a match.
    Pass(600);
    return Server->Ask(Ann, "logged/quests/getquests", Json::object())["player_quests"]["1"]["v2"]["5"];
  }
  // Leaves the cup as an earlier version has saved it, which noted only who took part.
  void ReturnToEarlierVersion() {
    Server->WithWorld([&](World& world) {
      Json cup = Json(world.States).at("TournamentState");
      // The start of the run identifies the cup in which she has played.
      const Json player = {{"PlayedIn", cup.at("Run").at("Start")}};
      for (const char* key : {"Fighters", "Settled"}) cup.erase(key);
      world.States.Load({{"TournamentState", cup}});
      world.Players.at(Ann).States.Load({{"TournamentPlayerState", player}});
    });
  }
  Int OwnGuild() {
    Int guild = 0;
    Server->WithWorld([&](World& world) { guild = world.Players.at(Ann).Guild; });
    return guild;
  }
  // Returns the match of Ann's guild that is running now, or null if there is none. A match that
  // ends at this very second no longer counts.
  Json OwnMatch(const Json& answer) {
    const Int guild = OwnGuild();
    for (const Json& match : answer.at("tournament_map").at("5"))
      if (match["ts"] <= Now.load() && match["endTs"] > Now.load() && (match["g1"] == guild || match["g2"] == guild))
        return match;
    return nullptr;
  }

  // Declared before Server, so the folder is deleted only after the server has gone.
  const TemporaryFolder Folder;
  // Rounds down to a multiple of 4800 seconds, the 80 minutes of a tournament. The number already
  // is one (375'000 * 4800); the rounding keeps this true if it is changed.
  std::atomic<Int> Now = 1'800'000'000 / 4800 * 4800;
  std::unique_ptr<GameServer> Server;
  Int Ann = 0;
};

// Clients announce the play-offs before they are drawn.
TEST(TournamentCalendarTest, PlayOffsAreTwoDaysApart) {
  for (const int days : {11, 12, 14}) {
    SCOPED_TRACE(days);
    const TemporaryFolder folder;
    const std::filesystem::path data = folder / "halvik/static_data";
    std::filesystem::create_directories(data);
    std::ofstream(data / "static_tournaments.txt") << "|0|1\n5,{\"m\":\"National\",\"d\":" << days << "}";
    std::atomic<Int> now = 1'800'000'000;
    Options options{.Content = folder, .IsStepped = true};
    options.Clock = [&] { return now.load() * NanosecondsPerSecond; };
    GameServer server(options);
    const Int player = server.CreatePlayer();

    std::set<Int> starts;
    Int end = 0;
    // Stops as soon as four starts are known; the limit of two tournament lengths ends the search
    // if they never appear.
    for (int day = 0; day < 2 * days && starts.size() < 4; ++day, now += SecondsPerDay) {
      server.CatchUp();
      const Json answer = server.Ask(player, "logged/tournament/getlist");
      if (std::exchange(end, answer["tournaments"][0]["endts"].get<Int>()) != end) starts.clear();
      // Matches of the groups have stage 0 and are skipped. The set keeps one start for all
      // matches that begin together.
      for (const Json& match : answer["tournament_map"]["5"])
        if (match["s"] > 0) starts.insert(match["ts"].get<Int>());
    }
    // Four play-off rounds give three gaps to compare below.
    ASSERT_EQ(starts.size(), 4u);
    for (auto start = std::next(starts.begin()); start != starts.end(); ++start)
      EXPECT_EQ(*start - *std::prev(start), 2 * SecondsPerDay);
  }
}

TEST_F(TournamentTest, AGuildThatWinsEveryMatchIsRewardedOnceForEachStageAndForItsPlace) {
  WinRounds(3);
  auto results = TakeGifts("TournamentPromotion");
  // Three rounds are won but only one gift arrives, because the groups count as a single stage.
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(results[0]["tournament_stage"], 0);
  EXPECT_EQ(results[0]["win"], 1);
  EXPECT_FALSE(results[0].value("cc", "").empty()) << "the team is a country";

  WinRounds(4);
  std::vector<Int> stages;
  std::vector<Json> places;
  Server->WithWorld([&](World& world) {
    for (const auto& [id, gift] : GiftsOf(world.Players.at(Ann))) {
      if (gift["layout"] == "TournamentPromotion") stages.push_back(gift["tournament_stage"]);
      if (gift["layout"] == "TournamentFinished") places.push_back(gift);
    }
  });
  // The first three play-offs each promote the team. The fourth is the final, which brings the
  // gift for the place instead.
  EXPECT_EQ(stages, (std::vector<Int>{1, 2, 3}));
  ASSERT_EQ(places.size(), 1u);
  EXPECT_EQ(places[0]["place_no"], 1);
  EXPECT_EQ(places[0]["trophy_id"], 211);
  EXPECT_EQ(RewardOf(places[0])["gems"], 600) << "the reward of this season";

  Pass(4800);  // the next tournament has begun
  // The gift was only read above, not taken, so exactly one here means that the new tournament has
  // not added a second.
  EXPECT_TRUE(TakeGifts("TournamentFinished").size() == 1u);
  Pass(60);
  EXPECT_TRUE(TakeGifts("TournamentFinished").empty());
}

TEST_F(TournamentTest, ACupBelongsToItsSeasonEvenIfBothHaveEndedDuringAPause) {
  WinRounds(6);
  // The seventh match is won but its round is left open, so the cup has not been settled when time
  // jumps.
  Command("endmatch won");
  Int seasonEnd = 0;
  Server->WithWorld([&](World& world) { seasonEnd = world.Season.End; });
  // One step passes the end of both the cup and the season, so the server has to settle the cup by
  // the season it was played in: 600 gems, not 1.
  Pass(seasonEnd - Now + 10);
  const auto results = TakeGifts("TournamentFinished");
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(RewardOf(results[0])["gems"], 600);
}

TEST_F(TournamentTest, TheCountriesOfACupAreOfThePlayersContinent) {
  // The path is relative, so the test must run in the directory that holds "content".
  const Json regions = Json::parse(std::ifstream("content/settings/game/CountryCodes.json"));
  const auto isIn = [&](const char* region, const Json& country) {
    return std::ranges::count(regions.at(region), country) > 0;
  };
  for (const char* host : {"BR", "NG", "JP", "AU", "PL", "US"}) {
    // A guild keeps the country it got first, so each host needs a new server.
    StartServer();
    const Json answer = Server->Ask(Ann, "logged/player/init", {{"country_code", host}});
    // Her guild may be on either side of the match, and its country is in the field of the same
    // side.
    EXPECT_EQ(OwnMatch(answer).at(OwnMatch(answer)["g1"] == OwnGuild() ? "cc1" : "cc2"), host);
    std::set<Json> countries;
    for (const Json& match : answer.at("tournament_map").at("5")) countries.insert({match["cc1"], match["cc2"]});
    EXPECT_EQ(countries.size(), 48u) << "one for each guild";
    const bool isAsian = isIn("Asia", host) || isIn("International", host);
    for (const Json& country : countries) {
      // For Europe the test rules out other continents instead of asking for membership, with
      // three exceptions that are also listed under Asia.
      if (isIn("Europe", host)) {
        const std::set<Json> neighbours = {"GE", "IL", "KZ"};  // play in Europe
        const bool isFar = isIn("Asia", country) && !neighbours.contains(country);
        EXPECT_FALSE(isFar || isIn("America", country) || isIn("Africa", country) || isIn("International", country))
            << country;
      } else if (isAsian) {
        EXPECT_TRUE(isIn("Asia", country) || isIn("International", country)) << country << " with " << host;
      } else {
        EXPECT_TRUE(isIn(isIn("America", host) ? "America" : "Africa", country)) << country << " with " << host;
      }
    }
  }
}

TEST_F(TournamentTest, MembersOfAGuildSeeTheSameCountry) {
  Client ben(Server->Port());
  const Json before = ben.Login();
  const Json answer = Server->Ask(Ann, "logged/player/init", {{"country_code", "DE"}});
  // The login from Germany must really have changed the cup; otherwise the push below would prove
  // nothing.
  ASSERT_NE(answer.at("tournament_map"), before.at("tournament_map"));
  // Ben asks for nothing here: the new map has to be sent to him.
  const Json push = ben.Until([](const Json& message) { return message.contains("tournament_map"); });
  EXPECT_EQ(push.at("tournament_map"), answer.at("tournament_map"));
}

TEST_F(TournamentTest, AGuildKeepsItsCountryIfAPlayerHasDevicesInTwo) {
  const auto cupSeenFrom = [&](const char* country) {
    return Server->Ask(Ann, "logged/player/init", {{"country_code", country}}).at("tournament_map");
  };
  const Json cup = cupSeenFrom("PL");
  EXPECT_EQ(cupSeenFrom("DE"), cup);
  ReturnToEarlierVersion();
  EXPECT_EQ(cupSeenFrom("DE"), cup) << "the cup was running at an update";
}

TEST_F(TournamentTest, ACupThatWasRunningAtAnUpdateIsStillRewarded) {
  WinRounds(6);
  Command("endmatch won");
  // The last match is won but not yet settled, so the reward must be found from what the earlier
  // format holds.
  ReturnToEarlierVersion();
  Command("endround 10");
  Pass(10);
  EXPECT_EQ(TakeGifts("TournamentFinished").size(), 1u);
}

TEST_F(TournamentTest, OnlyVictoriesOfTheGuildCountForItsQuest) {
  // Wins the match of the country and loses the season battle. Then the battle is won twice, first
  // without a roll of the members and then with one, and only the last victory counts.
  EXPECT_EQ(WinOnly(true), 0) << "the country has won";
  const Json history = Server->Ask(Ann, "logged/player/gethistory", {{"id", Ann}})["player_history"];
  EXPECT_EQ(history[std::to_string(Ann)][0]["v"][1], 1) << "the profile counts every victory";
  EXPECT_EQ(WinOnly(false, /*hasRolled=*/false), 0) << "others have won the battle";
  EXPECT_EQ(WinOnly(false), 1);
}

TEST_F(TournamentTest, AVictoryCountsForTheQuestsOfItsTime) {
  // Progress of 8 out of 9 leaves one victory to go.
  Command("activity 8 win guild battle");
  Command("endquests 700");
  Decide(/*isTournament=*/false, /*hasRolled=*/true);
  // The battle is over after 600 seconds and the quests after 700, so the victory still belongs to
  // them although the server sees both ends only at 800.
  Pass(800);  // the server learns of both ends at once
  Server->Ask(Ann, "logged/quests/getquests", Json::object());
  const std::vector<Json> rewards = TakeGifts("Achievement");
  ASSERT_EQ(rewards.size(), 1u);
  const Json reward = RewardOf(rewards[0]);
  EXPECT_EQ(reward["gems"], 3);
  // Both quests are paid in one gift: item 7 comes from each of them, hence amounts of 2 and 1.
  EXPECT_EQ(reward["items"], Json({7, 8}));
  EXPECT_EQ(reward["items_amount"], Json({2, 1}));
}

TEST_F(TournamentTest, ADrawInThePlayOffsLeadsToOvertimeAndADefeatOut) {
  Json match = OwnMatch(Command("endmatch draw"));
  EXPECT_EQ(match["r1"], match["r2"]);
  // Holds match by reference, so after the assignment further down it counts the lines of the
  // play-off.
  const auto linesOf = [&] {
    std::size_t lines = 0;
    Server->WithWorld([&](World& world) { lines = world.Battles.at(match["b"]).Lines.size(); });
    return lines;
  };
  EXPECT_EQ(linesOf(), 10u) << "a draw is a result in the groups";
  EXPECT_THROW(Command("endmatch won"), std::exception) << "the match is over";
  Command("endround");
  Pass(1);
  // With the drawn first round this completes the three rounds of the groups.
  WinRounds(2);
  // Called only to clear the gifts of the groups.
  TakeGifts("");

  match = OwnMatch(Command("endmatch draw"));
  EXPECT_EQ(match["s"], 1);
  // A draw in a play-off adds an eleventh line instead of ending the match, so there is no reward
  // for the battle yet.
  EXPECT_EQ(linesOf(), 11u);
  EXPECT_TRUE(TakeGifts("BattleTournament").empty());
  Command("endmatch lost");
  const auto battle = TakeGifts("BattleTournament");
  ASSERT_EQ(battle.size(), 1u);
  EXPECT_EQ(battle[0]["tournament_stage"], 1);
  EXPECT_EQ(RewardOf(battle[0])["en"], 1) << "she has not attacked";
  Command("endround");
  Pass(1);
  const auto results = TakeGifts("TournamentPromotion");
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(results[0]["win"], 0);
  EXPECT_THROW(Command("endmatch won"), std::exception) << "the guild is out";
}

}  // namespace
}  // namespace Server::Tests

/*
 * Runs a server on small configurations written for each test and checks the rules that follow
 * from them. Start writes the given groups as files and makes a server and the player Ann. Ask
 * then calls tasks in the process, without a socket, and throws when one is refused. Time stands
 * still until Pass moves it, so a test first changes the state and then passes the time that
 * brings the result. The files stay in the folder between two calls of Start.
 */
#include <fstream>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/Rules.h"
#include "tests/server/ClientFixture.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {
namespace {

// What the game's configuration may say, although the one that is shipped does not.
class ConfigurationTest : public testing::Test {
 protected:
  // A group that is not named keeps the file of an earlier Start in the same test. Each call makes
  // a new server and a new Ann, so ids and state from before must not be used afterwards.
  void Start(const std::map<std::string, std::string>& configuration) {
    const std::filesystem::path folder = Folder / "halvik/static_data";
    std::filesystem::create_directories(folder);
    for (const auto& [group, lines] : configuration) std::ofstream(folder / (group + ".txt")) << lines;
    Options options{.Content = Folder, .LineSeconds = 60, .Developer = true, .IsStepped = true};
    options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
    Server = std::make_unique<GameServer>(options);
    Ann = Server->CreatePlayer();
  }
  Json Ask(const std::string& task, Json parameters = Json::object()) {
    return Server->Ask(Ann, "logged/" + task, std::move(parameters));
  }
  // The clock moves before CatchUp, so that the server works with the new time.
  void Pass(Int seconds) {
    Now += seconds;
    Server->CatchUp();
  }

  // The id of a running battle.
  Int Battle(const Json& login, const std::string& type) const {
    // An entry whose livets is still ahead is skipped, since a login may also list battles that
    // have not begun.
    for (const auto& [id, battle] : login["battle_log"].items())
      if (battle["typ"] == type && battle["livets"] <= Now.load()) return std::stoll(id);
    // Without a running battle of this type the result is 0, and the roll that uses it fails.
    return 0;
  }

  // Server is declared last and therefore destroyed first, while the folder and the clock that it
  // uses still exist.
  const TemporaryFolder Folder;
  // The division rounds down to a multiple of 4200, here 1'799'998'200.
  std::atomic<Int> Now = 1'800'000'000 / 4200 * 4200;  // a tournament begins
  std::unique_ptr<GameServer> Server;
  Int Ann = 0;
};

TEST_F(ConfigurationTest, EachKindOfBattleHasItsOwnMultipliers) {
  Start({{"static_rushevents", R"(1,{"d":24})"},
         {"static_tournaments", R"(1,{"m":"national","d":7})"},
         {"static_gamesettings",
          "roll_multiplier_req_energy_v2,[[1,0],[2,0]]\n"
          "roll_mul_req_energy_rush,[[1,0],[3,0]]\n"
          R"(roll_mul_req_energy_tournament,[{"Type":"global","Values":[[1,0],[2,0]]},)"
          R"({"Type":"national","Values":[[1,0],[4,0]]}])"}});
  const Json login = Ask("player/init");
  // Each kind is tried with the multipliers of all three. A rush event, for example, must take 3
  // and refuse 2 and 4. The tournament is national, so 4 is right and the 2 of the global entry is
  // refused.
  for (const auto& [type, task, own] :
       {std::tuple("battle", "battle/move", 2), {"rushevent", "rushevent/move", 3}, {"tournament", "battle/move", 4}})
    for (const int multiplier : {2, 3, 4}) {
      const Json roll = {{"battle_id", Battle(login, type)}, {"line", 9}, {"multiplier", multiplier}, {"is_auto", 0}};
      const auto play = [&] { return Ask(task, roll); };
      if (multiplier == own)
        EXPECT_TRUE(play().contains("move")) << type;
      else
        EXPECT_THROW(play(), std::exception) << type << " with " << multiplier;
    }
}

TEST_F(ConfigurationTest, ASeasonMayHaveItsOwnBossRewards) {
  // This start fixes the boss event, whose file remains for the later starts, and yields the
  // season number that the reward keys need.
  Start({{"static_rushevents", R"(1,{"d":24})"}});
  Int season = 0;
  Server->WithWorld([&](World& world) { season = world.Season.Number; });
  const auto rewardWith = [&](const std::string& rewards) {
    Start({{"static_rusheventrewards", rewards}});
    const Json login = Ask("player/init");
    Ask("rushevent/move",
        {{"battle_id", Battle(login, "rushevent")}, {"multiplier", 5}, {"is_auto", 0}, {"dev_force_move", "Attack"}});
    // The boss stays for 24 hours, so one day ends it and brings the gift.
    Pass(SecondsPerDay);
    Int gems = 0;
    Server->WithWorld([&](World& world) {
      for (const auto& [id, gift] : GiftsOf(world.Players.at(Ann)))
        if (gift["layout"] == "EBattle") gems = RewardOf(gift)["gems"];
    });
    return gems;
  };
  std::string usual, own;
  // Forty places with the same reward make the result independent of Ann's exact place. Keys that
  // begin with 0 hold for any season.
  for (int place = 1; place <= 40; ++place) {
    usual += "0_" + std::to_string(place) + R"(,{"reward":{"gems":5}})" + "\n";
    own += std::to_string(season) + "_" + std::to_string(place) + R"(,{"reward":{"gems":8}})" + "\n";
  }
  EXPECT_EQ(rewardWith(usual), 5);
  EXPECT_EQ(rewardWith(usual + own), 8);
}

// The 48 guilds make twelve groups. The last stage has a match for the third place.
TEST_F(ConfigurationTest, ATournamentHasTheStagesOfItsPlan) {
  using Matches = std::map<Int, int>;  // by stage
  // Twelve groups of four play 6 matches each, which makes 72 in stage 0. The plan gives the
  // number of stages in "s" and the first one in "ss". Nine stages from stage 1 stop after the
  // fifth, because the final has been reached.
  for (const auto& [plan, expected] : {std::pair(R"("s":4,"ss":0)", Matches{{0, 72}, {1, 4}, {2, 2}, {3, 2}}),
                                       {R"("s":1,"ss":0)", Matches{{0, 72}}},
                                       {R"("s":2,"ss":3)", Matches{{3, 2}, {4, 2}}},
                                       {R"("s":9,"ss":1)", Matches{{1, 16}, {2, 8}, {3, 4}, {4, 2}, {5, 2}}}}) {
    SCOPED_TRACE(plan);
    Start({{"static_tournaments", R"(1,{"m":"national","d":7,)" + std::string(plan) + "}"}});
    const Int begin = Now;
    // One second before the end all stages are known and this tournament is still the one listed.
    Pass(Ask("tournament/getlist")["tournaments"][0]["endts"].get<Int>() - Now - 1);
    const Json answer = Ask("tournament/getlist");
    Matches matches;
    for (const Json& match : answer["tournament_map"]["1"]) ++matches[match["s"]];
    EXPECT_EQ(matches, expected);
    Pass(4200);  // the places are rewarded, and the next one begins
    // The next plan needs a clock that stands at the beginning of a tournament again.
    Now = begin;
  }
}

TEST_F(ConfigurationTest, OnlySparesOfTradableSetsPayForPacks) {
  Start({{"static_items", "201,{\"t\":\"Card\"}\n202,{\"t\":\"Card\"}"},
         {"static_chests", R"(1,{"t":"CardPack","key":107,"pr_ex":1})"},
         {"static_carddecks", "1,{\"t\":\"Campaign\",\"for_ex\":true,\"c1\":201}\n2,{\"t\":\"Campaign\",\"c1\":202}"}});
  // One of the two cards 201 is spare. The four spares of 202 do not count, because their set
  // lacks "for_ex", so the login reports 1 and not 5.
  Server->WithWorld([&](World& world) { world.Players.at(Ann).Items = {{201, 2}, {202, 5}}; });
  EXPECT_EQ(Ask("player/init")["player"]["cp_dups"], 1);
  const auto trade = [&](const char* card) { Ask("cards/exchangeduplicates", {{"chest_id", 1}, {"item_ids", card}}); };
  EXPECT_THROW(trade("202"), std::exception);
  EXPECT_NO_THROW(trade("201"));
}

TEST_F(ConfigurationTest, PacksHoldOnlyCardsOfThePlayersLevel) {
  // The "l2" of 5 belongs to "c3", card 202, while 201 and 203 have no limit beyond the level of
  // the set.
  Start({{"static_items", "|1|3\n201,Card,{\"t\":\"Card\"}\n202,Card,{\"t\":\"Card\"}\n203,Card,{\"t\":\"Card\"}"},
         {"static_chests", R"(1,{"t":"CardPack","pr1":1,"q":30})"},
         {"static_carddecks", R"(1,{"t":"Campaign","lvl":1,"c1":201,"c3":202,"c4":203,"l2":5})"}});
  // The gems are set anew each time, so that the price cannot decide the outcome. The set drops
  // repeated cards, and the pack must be large enough to show each permitted card at least once.
  const auto cardsAt = [&](Int level) {
    Server->WithWorld([&](World& world) {
      world.Players.at(Ann).Level = level;
      world.Players.at(Ann).Gems = 100;
    });
    const Json answer = Ask("player/openchest", {{"chest_id", 1}, {"ntimes", 1}});
    std::set<Int> cards;
    for (const Json& one : answer["chest_result"]) cards.insert(one["items"][0].get<Int>());
    return cards;
  };
  EXPECT_EQ(cardsAt(4), (std::set<Int>{201, 203}));
  EXPECT_EQ(cardsAt(5), (std::set<Int>{201, 202, 203}));
}

}  // namespace
}  // namespace Server::Tests

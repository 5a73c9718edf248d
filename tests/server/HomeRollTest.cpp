/*
 * Plays the raid and the sabotage of the home roll against a running GameServer through a
 * logged-in client. The fixture writes a small content folder with one setting, starts the server
 * in developer mode and logs a player in. Forced rolls and console commands take the place of
 * chance, and a refusal is told by the "ymsg" in the answer. The order of the requests matters: a
 * roll opens the mini game that the requests after it play.
 */
#include <fstream>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "tests/server/ClientFixture.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {
namespace {

class HomeRollTest : public testing::Test {
 protected:
  HomeRollTest() {
    std::filesystem::create_directories(_folder / "halvik/static_data");
    std::ofstream(_folder / "halvik/static_data/static_gamesettings.txt")
        << "home_roll_multiplier_req_energy,[[1,0],[2,20],[5,50]]\n";
    // The temporary stream above closes its file at the end of its statement, so the setting is
    // complete on disk before the server starts.
    _server = std::make_unique<GameServer>(Options{.Content = _folder, .Developer = true});
    _player = std::make_unique<Client>(_server->Port());
    EXPECT_FALSE(_player->Login().contains("mini_games")) << "the game itself knows nothing of it";
  }
  Json Ask(const char* task, Json parameters) {
    return _player->Ask(std::string("logged/cooking/") + task, std::move(parameters));
  }
  void Command(const char* command) { _player->Ask("logged/player/console", {{"param", command}}); }
  static bool IsRefused(const Json& answer) { return answer.contains("ymsg"); }

 private:
  // Members are destroyed in reverse order: the client goes first, then the server, and the folder
  // last.
  const TemporaryFolder _folder;
  std::unique_ptr<GameServer> _server;
  std::unique_ptr<Client> _player;
};

TEST_F(HomeRollTest, ARaidEndsWithTheKey) {
  // The setting of the fixture offers the multipliers 1, 2 and 5, so 3 is refused.
  EXPECT_TRUE(IsRefused(Ask("homeroll", {{"multiplier", 3}, {"isAuto", 0}})));
  EXPECT_TRUE(IsRefused(Ask("homeroll", {{"multiplier", 1}, {"isAuto", 0}, {"dev_force_move", "Nothing"}})));
  const Json roll = Ask("homeroll", {{"multiplier", 1}, {"isAuto", 0}, {"dev_force_move", "Raid"}});
  EXPECT_EQ(roll["home_move"]["slots"], Json({"Raid", "Raid", "Raid"}));
  EXPECT_TRUE(roll["pinfo"].contains(roll["mini_games"]["raid"]["pl"].dump()));

  const Json coins = Ask("executeraid", {{"field_no", 4}});
  EXPECT_GT(coins["raid_result"]["sc_bon"], 0) << "nobody loses with the first cell";
  // Requests count cells from 1 and the grid counts from 0, so field 4 is grid[3].
  EXPECT_TRUE(coins["mini_games"]["raid"]["grid"][3]);
  EXPECT_TRUE(IsRefused(Ask("executeraid", {{"field_no", 4}})));
  EXPECT_TRUE(IsRefused(Ask("executeraid", {{"field_no", 10}})));
  Command("raidcell key");
  EXPECT_TRUE(Ask("executeraid", {{"field_no", 5}})["raid_result"]["is_key"]);
  EXPECT_TRUE(IsRefused(Ask("executeraid", {{"field_no", 6}}))) << "the raid is over";
}

TEST_F(HomeRollTest, ASabotageHitsOnceAndDamageIsRepairedForCoins) {
  EXPECT_TRUE(IsRefused(Ask("executesabotage", {{"target_no", 1}})));
  Ask("homeroll", {{"multiplier", 1}, {"isAuto", 0}, {"dev_force_move", "Sabotage"}});
  EXPECT_TRUE(IsRefused(Ask("executesabotage", {{"target_no", 4}})));
  Command("sabotage hit");
  // Target 2 marks the second entry of "sab". With "pl" back at 0 no sabotage is open, so the next
  // hit is refused.
  const Json hit = Ask("executesabotage", {{"target_no", 2}});
  EXPECT_EQ(hit["pinfo"].begin()->value("sab", Json()), Json({0, 1, 0}));
  EXPECT_EQ(hit["mini_games"]["sabotage"]["pl"], 0);
  EXPECT_EQ(hit["mini_games"]["sabotage"]["repair"].size(), 3) << "the costs are still needed";
  EXPECT_TRUE(IsRefused(Ask("executesabotage", {{"target_no", 1}})));

  EXPECT_TRUE(IsRefused(Ask("repairsabotage", {{"no", 3}})));
  Command("destroyelement 3");
  EXPECT_EQ(Ask("repairsabotage", {{"no", 3}})["player"]["sab"], Json({0, 0, 0}));
}

}  // namespace
}  // namespace Server::Tests

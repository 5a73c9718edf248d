#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/game/World.h"
#include "tests/server/Client.h"

namespace Server::Tests {

namespace {

// Lines of a minute and a clock that stands until a test moves it.
class GameServerTest : public testing::Test {
 protected:
  static constexpr Int kNoon = 1'800'000'000;

  Options Usual() {
    return {.LineSeconds = 60, .Developer = true, .Clock = [this] { return Now.load() * 1'000'000'000; }};
  }

  static Json Roll(const Json& state, const char* result, Int multiplier = 1) {
    Int battle = std::stoll(state["battle_log"].items().begin().key());
    for (const auto& [id, log] : state["battle_log"].items())
      if (log["finline"] < log["linescnt"]) battle = std::stoll(id);
    return {{"multiplier", multiplier}, {"line", 9}, {"battle_id", battle}, {"is_auto", 0}, {"dev_force_move", result}};
  }

  std::atomic<Int> Now = kNoon;
  GameServer Server{Usual()};
};

TEST_F(GameServerTest, LoginTellsTheWholeState) {
  Client client(Server.Port());
  Json state = client.Login();
  EXPECT_EQ(state["ts"], kNoon);
  EXPECT_EQ(state["player"]["lvl"], 1);
  EXPECT_FALSE(state["player"]["is_tut"]);
  std::string guild = state["player"]["guild"].dump();
  EXPECT_GT(state["guilds"][guild]["members"].size(), 10u);
  EXPECT_TRUE(state["guilds"][guild]["members"].contains(std::to_string(client.Id)));
  for (const auto& [id, battle] : state["battle_log"].items()) EXPECT_EQ(battle["fighters"].size(), battle["linescnt"]);
}

TEST_F(GameServerTest, BothPlayersOfAGuildSeeARoll) {
  Client ann(Server.Port()), ben(Server.Port());
  Json state = ann.Login();
  ben.Login();
  Server.Look([&](World& world) {  // into the same guild
    auto& mover = world.Players[ben.Id];
    std::erase(world.Guilds[mover.Guild].Members, ben.Id);
    mover.Guild = state["player"]["guild"];
    world.Guilds[mover.Guild].Members.push_back(ben.Id);
  });

  Json roll = Roll(state, "Attack", 2);
  Json answer = ann.Ask("logged/battle/move", roll);
  EXPECT_EQ(answer["player"]["en"], state["player"]["en"].get<Int>() - 2);
  EXPECT_EQ(answer["move"]["slots"], Json({"Attack", "Attack", "Attack"}));
  std::string battle = roll["battle_id"].dump();
  Json mine = answer["battle_log"][battle]["fighters"]["9"][0];
  EXPECT_EQ(mine["id"], ann.Id);
  EXPECT_EQ(mine["sc"], answer["move"]["val"]);

  Json seen = ben.Until([&](const Json& push) {
    return push.contains("battle_log") && push["battle_log"].contains(battle) &&
           push["battle_log"][battle].contains("fighters") && push["battle_log"][battle]["fighters"].contains("9") &&
           push["battle_log"][battle]["fighters"]["9"][0]["id"] == ann.Id;
  });
  EXPECT_EQ(seen["battle_log"][battle]["fighters"]["9"][0], mine);
}

TEST_F(GameServerTest, ChatReachesTheOtherPlayerOnly) {
  Client ann(Server.Port()), ben(Server.Port());
  ann.Login();
  ben.Login();
  Json answer = ann.Ask("logged/chat/addchat", {{"msg", "Cześć, Ben 👋"}, {"player2_id", ben.Id}});
  Json seen = ben.Until([](const Json& push) { return push.contains("chat"); });
  EXPECT_EQ(seen["chat"], answer["chat"]);
  EXPECT_EQ(seen["chat"].begin()->at("msg"), "Cześć, Ben 👋");
  Client eve(Server.Port());
  eve.Login();
  EXPECT_TRUE(eve.Ask("logged/chat/getchat", {{"player2_id", ben.Id}})["chat"].empty());
}

}  // namespace

}  // namespace Server::Tests

/*
 * Plants one name in a running server through six requests, has the account deleted, and counts
 * the name in the saved world before and at the announced time, on a clock that the test moves.
 */
#include <atomic>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "tests/server/ClientFixture.h"

namespace Server::Tests {

namespace {

TEST(ProfileTest, ADeletedAccountLeavesNoTraceAfterFourteenDays) {
  std::atomic<Int> now = 1'800'000'000;
  GameServer server{Options{.LineSeconds = 600, .Clock = [&] { return now.load() * 1'000'000'000; }}};
  Client ann(server.Port()), ben(server.Port());
  ann.Login();
  ben.Login();
  const auto pass = [&](Int seconds) {
    server.WithWorld([&](World&) { now += seconds; });
    server.CatchUp();
  };
  // Searches the whole world as text, so a name inside a message counts as well as one in a field
  // of its own.
  const auto traces = [&] {
    std::string world;
    server.WithWorld([&](World& current) { world = Save(current).dump(); });
    int count = 0;
    for (std::size_t at = 0; (at = world.find("Annabel", at)) != std::string::npos; ++at) ++count;
    return count;
  };

  ann.Ask("logged/player/changename", {{"name", "Annabel"}});
  ann.Ask("logged/player/setinfo", {{"info", "I am Annabel"}});
  ann.Ask("logged/chat/addchat", {{"msg", "Call me Annabel"}});
  ann.Ask("logged/chat/addchat", {{"msg", "Annabel here"}, {"player2_id", ben.Id}});
  ann.Ask("logged/friends/invitefriend", {{"player_id", ben.Id}, {"msg", "Annabel's friend?"}});
  ben.Ask("logged/guild/removemember", {{"member_id", ben.Id}, {"reason", 0}});
  ann.Ask("logged/player/invitetoguild", {{"player_id", ben.Id}, {"message", "Come to Annabel"}});
  // One trace for each of the six requests above that carry the name; without them the final zero
  // would prove nothing.
  ASSERT_GE(traces(), 6);
  const Int deletion = ann.Ask("logged/player/deleteaccount").at("account_marked_to_delete");

  // Stops one second before the announced time, when she must still be found; the next step lands
  // exactly on it.
  pass(deletion - now - 1);
  EXPECT_EQ(ben.Ask("logged/player/searchplayer", {{"name", "Annabel"}}).at("player_search_rows").size(), 1u);
  pass(1);
  EXPECT_EQ(traces(), 0);
  const std::string name = "Player" + std::to_string(ann.Id);
  EXPECT_EQ(ben.Ask("logged/player/searchplayer", {{"name", name}}).at("player_search_rows").size(), 0u);
  EXPECT_EQ(ann.Login(ann.Token).at("account_marked_to_delete"), deletion) << "her device learns of it";
}

}  // namespace

}  // namespace Server::Tests

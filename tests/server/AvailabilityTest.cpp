/*
 * Checks the two ways in which the server turns clients away: a required version, and maintenance
 * that is announced, runs and ends. A logged-in developer client gives the console commands, while
 * fresh clients show what other players get. Time comes from Now, which moves only through
 * Advance, so the times expected here are exact.
 */
#include <atomic>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "tests/server/ClientFixture.h"

namespace Server::Tests {
namespace {

class AvailabilityTest : public testing::Test {
 protected:
  AvailabilityTest() { Developer.Login(); }

  Json Run(const std::string& command, const char* version = "1.0") {
    return Developer.Ask("logged/player/console", {{"param", command}, {"version", version}});
  }
  void Advance(Int seconds) {
    Server.WithWorld([&](World&) { Now += seconds; });
    Server.CatchUp();
  }

  // Declared before Server, whose clock reads it.
  std::atomic<Int> Now = 1'800'000'000;
  GameServer Server{{.Developer = true, .Clock = [this] { return Now.load() * 1'000'000'000; }}};
  Client Developer{Server.Port()};
};

TEST_F(AvailabilityTest, ARequiredVersionLocksOutOnlyOlderClients) {
  EXPECT_TRUE(Run("requireversion soon").contains("ymsg"));
  Run("requireversion 1.10.0");
  const std::pair<const char*, bool> cases[] = {{"1.9.9.9", false}, {"1.10", false},    {"nonsense", false},
                                                {"1.10.0", true},   {"1.10.0.1", true}, {"2.0", true}};
  for (const auto& [version, isAdmitted] : cases) {
    const Json answer = Client(Server.Port()).Ask("unlogged/createplayer", {{"version", version}});
    EXPECT_EQ(answer.contains("login"), isAdmitted) << version;
    EXPECT_EQ(answer.value("version_required", ""), isAdmitted ? "" : "1.10.0") << version;
  }
  // Sent as 2.0, because the default 1.0 of Run is now below the required 1.10.0.
  Run("requireversion", "2.0");
  EXPECT_TRUE(Client(Server.Port()).Ask("unlogged/createplayer").contains("login"));
}

TEST_F(AvailabilityTest, MaintenanceIsAnnouncedThenClosesTheGameUntilItEnds) {
  const Int start = Now + 60;
  Run("maintenance 60 300");
  const auto pushOf = [&](const char* key) {
    return Developer.Until([&](const Json& push) { return push.contains(key); })[key];
  };
  EXPECT_EQ(pushOf("maintenance_upcomming"), start);
  EXPECT_EQ(Client(Server.Port()).Login()["maintenance_upcomming"], start);

  Advance(70);
  // It began at second 60 and lasts 300, so at second 70 there are 290 left.
  EXPECT_EQ(pushOf("maintenance_on"), 290);
  EXPECT_TRUE(Developer.Ask("logged/player/void").contains("ymsg"));
  const Json check = Developer.Ask("unlogged/checkmaintenance");
  EXPECT_EQ(check.value("maintenance_on", 0), 290);
  EXPECT_FALSE(check.contains("ymsg"));

  // 70 + 290 = 360, exactly the end.
  Advance(290);
  const Json login = Client(Server.Port()).Login();
  EXPECT_TRUE(login.contains("player"));
  EXPECT_FALSE(login.contains("maintenance_on") || login.contains("maintenance_upcomming"));
}

}  // namespace
}  // namespace Server::Tests

/*
 * Plays one series of stages through a client: a start is refused before the series exists, then a
 * stage is started, won and rewarded, and further requests are refused once it is won or the next
 * stage costs too much.
 */
#include <fstream>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "tests/server/ClientFixture.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {
namespace {

TEST(RunStagesTest, AStageIsUnlockedWonAndRewardedOnce) {
  const TemporaryFolder folder;
  std::filesystem::create_directories(folder / "halvik/static_data");
  std::ofstream(folder / "halvik/static_data/static_gamesettings.txt") << "run_stages_energy,\"[5,20]\"\n";
  // The leading 7 and 8 are the ids that the series lists as its rewards, and s is the stage that
  // each belongs to.
  std::ofstream(folder / "halvik/static_data/static_arithmeticrunsrewards.txt")
      << "7,{\"s\":1,\"reward\":{\"en\":30}}\n8,{\"s\":2,\"reward\":{\"gems\":10}}\n";
  GameServer server({.Content = folder, .Developer = true});
  Client player(server.Port());
  EXPECT_FALSE(player.Login().contains("player_arithmetic_run")) << "there is no series yet";
  const auto ask = [&](const char* task) { return player.Ask(std::string("logged/player/arithmeticrun") + task); };
  const auto isRefused = [](const Json& answer) { return answer.contains("ymsg"); };
  EXPECT_TRUE(isRefused(ask("start")));

  const Json series = player.Ask("logged/player/console", {{"param", "runstages 5"}});
  EXPECT_EQ(series["player_arithmetic_run"]["rewards"], Json({7, 8}));
  EXPECT_TRUE(isRefused(ask("end"))) << "no stage was started";
  EXPECT_FALSE(isRefused(ask("start")));
  const Json won = ask("end");
  EXPECT_EQ(won["player_arithmetic_run"]["s"], 1);
  // Stops here if there is no gift, as the next line reads the first one without a check.
  ASSERT_EQ(won["gifts"].size(), 1);
  EXPECT_EQ(won["gifts"].begin()->value("layout", ""), "ArithmeticRun");
  EXPECT_TRUE(isRefused(ask("end"))) << "it was already won";
  EXPECT_TRUE(isRefused(ask("start"))) << "the next one needs more energy";
}

}  // namespace
}  // namespace Server::Tests

/*
 * Follows a new player through the tutorial as its client reports it: rolls in three trainings,
 * the gifts they bring and the choice of a guild. Requests go over a real connection, and repeated
 * logins with the same token show what the server has remembered. Some tests change the world
 * directly to supply energy or to act as a second device.
 */
#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "tests/server/ClientFixture.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {
namespace {

class TutorialTest : public testing::Test {
 protected:
  // The positions in the client's script exceed the number of steps that it reports.
  Json Report(const std::string& task, Int returnTo, Json parameters = Json::object()) {
    // update overwrites equal keys, so callers cannot choose another version here; tests of older
    // versions call Ask themselves. The step to return to comes back at the next login as
    // "ret_to_step".
    parameters.update({{"tutorial_version", 5}, {"tut_step_no", 101}, {"step_all", 103}, {"return_to_step", returnTo}});
    return Player.Ask("logged/" + task, parameters);
  }
  // Sends just the last roll of a training. The server accepts this jump, which spares the tests
  // the rolls before it.
  void FinishTraining(Int number, Int rolls) {
    Report("battle/tutorial", 109, {{"multiplier", 1}, {"tut_battle_no", number}, {"dice_move_no", rolls}});
  }
  void CollectGifts() {
    const Json gifts = Player.Login(Player.Token)["gifts"];
    for (const auto& [id, gift] : gifts.items()) Player.Ask("logged/player/collectgift", {{"gift_id", id}});
  }
  bool IsInTutorial() { return Player.Login(Player.Token)["player"]["is_tut"]; }

  // Must stay before Player, whose initializer needs the port.
  GameServer Server{{.Newcomers = Newcomers::Tutorial}};
  Client Player{Server.Port()};
};

TEST_F(TutorialTest, EndsWithTheLastRewardAndAGuild) {
  Json start = Player.Login();
  EXPECT_EQ(start["player"]["is_tut"], true);
  // Nothing has been reported yet, so there is no step to return to.
  EXPECT_FALSE(start.contains("tutorial"));
  FinishTraining(3, 36);
  EXPECT_TRUE(IsInTutorial()) << "the reward waits";
  CollectGifts();
  EXPECT_TRUE(IsInTutorial()) << "the player has no guild yet";
  EXPECT_EQ(Player.Login(Player.Token)["tutorial"]["ret_to_step"], 109);

  Int guild = 0;
  Server.WithWorld([&](World& world) {
    // Keeps the last open guild that accepts her level, since joining any other could be refused.
    for (const auto& [id, each] : world.Guilds)
      if (each.Open && each.RequiredLevel <= world.Players[Player.Id].Level) guild = id;
  });
  const Json answer = Report("guild/join", 120, {{"guild_id", guild}});
  const Json& member = answer["guilds"][std::to_string(guild)]["members"][std::to_string(Player.Id)];
  EXPECT_GT(member["lvl"], 1);
  // She started at level 1, so the gain shown for her is one less than her level.
  EXPECT_EQ(member["d30"]["lvl"], member["lvl"].get<Int>() - 1) << "the trainings count";
  EXPECT_FALSE(IsInTutorial());
  EXPECT_EQ(Player.Login(Player.Token)["tutorial"]["ret_to_step"], 120);
}

TEST_F(TutorialTest, ARepeatedRollCostsAndCountsOnce) {
  // Only the number of the roll varies, which is how the server recognizes a repetition.
  const auto roll = [&](Int number) {
    return Report("battle/tutorial", 40, {{"multiplier", 1}, {"tut_battle_no", 1}, {"dice_move_no", number}});
  };
  const Int energy = Player.Login()["player"]["en"];
  roll(3);
  const Json again = roll(3);
  EXPECT_EQ(again["move"]["val"], 30);
  const Json start = Player.Login(Player.Token);
  // Two requests with number 3 cost one energy and add 30 points once, though the second is
  // answered with the same value.
  EXPECT_EQ(start["player"]["en"], energy - 1);
  EXPECT_EQ(start["tutorial"]["tut_dmg"], 30);
  roll(5);
  // Roll 4 was never sent, and the server does not fill the gap: 30 + 30.
  EXPECT_EQ(Player.Login(Player.Token)["tutorial"]["tut_dmg"], 60);
  EXPECT_EQ(
      Report("battle/tutorial", 80, {{"multiplier", 1}, {"tut_battle_no", 2}, {"dice_move_no", 9}})["move"]["val"], 1)
      << "one shield";
  // The first training has ten rolls, so this one ends it.
  roll(10);
  EXPECT_EQ(Player.Login(Player.Token)["tutorial"]["tut_dmg"], 0) << "the next training starts without points";

  FinishTraining(3, 36);
  EXPECT_FALSE(roll(1).contains("forceinit"));
  // Until here even a roll after the last training is answered normally, because the tutorial
  // itself is not over.
  Server.WithWorld([&](World& world) { world.Players[Player.Id].InTutorial = false; });
  EXPECT_TRUE(roll(1).contains("forceinit")) << "another device has finished the tutorial";
}

TEST_F(TutorialTest, EachTrainingEndsAtItsGoal) {
  // Each row is one training in one version of the script, with the points that all its rolls must
  // add up to.
  constexpr struct {
    Int Version, Number, Rolls, Goal;
  } Trainings[] = {{3, 1, 10, 200}, {3, 2, 19, 350}, {3, 3, 36, 500},
                   {4, 1, 10, 250}, {4, 2, 19, 550}, {4, 3, 36, 650}};
  Player.Login();
  // Every roll costs energy and the table has 130 of them.
  Server.WithWorld([&](World& world) { world.Players[Player.Id].Energy = 1000; });
  for (const auto& training : Trainings) {
    Int points = 0;
    for (Int roll = 1; roll <= training.Rolls; ++roll) {
      const Json move = Player.Ask("logged/battle/tutorial", {{"tutorial_version", training.Version},
                                                              {"multiplier", 1},
                                                              {"tut_battle_no", training.Number},
                                                              {"dice_move_no", roll}})["move"];
      // Other moves carry a value as well, such as the number of shields, which is not a score.
      if (move["type"] == "Attack" || move["type"] == "Crit") points += move["val"].get<Int>();
    }
    EXPECT_EQ(points, training.Goal) << training.Version << ", " << training.Number;
  }
}

TEST_F(TutorialTest, EveryRollBringsExperienceAndEachTrainingALargerReward) {
  for (const Int version : {4, 5}) {
    // A new player for each version starts again at level 1 and without old gifts.
    Client player(Server.Port());
    player.Login();
    // Runs a function on her player inside the world and returns its result. It gets a reference,
    // so it can also write, as the next call does with the energy.
    const auto me = [&](auto read) {
      Int value = 0;
      Server.WithWorld([&](World& world) { value = read(world.Players[player.Id]); });
      return value;
    };
    me([](auto& hero) { return hero.Energy = 1000; });
    Int lastReward = 0;
    for (const auto& [number, rolls] : {std::pair<Int, Int>{1, 10}, {2, 19}, {3, 36}}) {
      for (Int roll = 1; roll <= rolls; ++roll) {
        const Int before = me([](auto& hero) { return hero.Xp; });
        player.Ask(
            "logged/battle/tutorial",
            {{"tutorial_version", version}, {"multiplier", 1}, {"tut_battle_no", number}, {"dice_move_no", roll}});
        EXPECT_GT(me([](auto& hero) { return hero.Xp; }), before) << version << ", " << number << ", " << roll;
      }
      const Json gifts = player.Login(player.Token)["gifts"];
      const auto reward =
          std::ranges::find_if(gifts, [](const Json& gift) { return gift.value("layout", "") == "TrainingFinished"; });
      ASSERT_NE(reward, gifts.end());
      // Starting from 0, this also requires the first reward to be positive.
      EXPECT_GT((*reward)["cnt"].get<Int>(), lastReward) << version << ", " << number;
      lastReward = (*reward)["cnt"];
      player.Ask("logged/player/collectgift", {{"gift_id", reward.key()}});
      // Each collected reward is worth exactly one level: 2, 3 and 4 after the three trainings.
      EXPECT_EQ(me([](auto& hero) { return hero.Level; }), number + 1);
    }
  }
}

TEST_F(TutorialTest, EndsWhenTheSettingsChooseAnotherScript) {
  const TemporaryFolder temporary;
  const std::filesystem::path folder = temporary;
  std::filesystem::create_directories(folder / "halvik/static_data");
  std::string token;
  // Each call runs a server of its own on the same world file and logs in the same player once a
  // token exists. The state is read before the step is saved, so a call shows how the new settings
  // treat what the previous call has left.
  const auto isInTutorial = [&](bool withoutGuild, bool withMiniGames) {
    GameServer server{
        {.WorldFile = folder / "world.json",
         .Content = folder,
         .Newcomers = Newcomers::Tutorial,
         .Settings = {{"tutorial_without_guild_enabled", withoutGuild}, {"new_vuderi_tutorial", withMiniGames}}}};
    Client player(server.Port());
    const Json start = token.empty() ? player.Login() : player.Login(token);
    token = player.Token;
    player.Ask("logged/player/savetutorial", {{"tutorial_version", 4}, {"return_to_step", 7}});
    return start["player"]["is_tut"] == true;
  };
  EXPECT_TRUE(isInTutorial(false, true)) << "nothing is saved yet";
  EXPECT_TRUE(isInTutorial(false, true));
  // Only the setting for the guild differs from the call before, and that is enough to end the
  // tutorial.
  EXPECT_FALSE(isInTutorial(true, true));
}

}  // namespace
}  // namespace Server::Tests

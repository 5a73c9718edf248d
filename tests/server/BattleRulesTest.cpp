/*
 * Plays the rules of battles against a whole server: dice, penalty windows, owners of lines,
 * shields, gifts, crit games and the play of bots. Tests create players, force results by console
 * commands, roll, and then compare the answer with the world's state. The clock is a counter of
 * nanoseconds that Pass moves in steps, letting the server catch up after each one. Most requests
 * go straight to the server object; a socket client is used where the messages themselves or a
 * logged-in player matter.
 */
#include <cmath>
#include <map>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/features/battle/Battles.h"
#include "server/features/battle/Dice.h"
#include "server/features/guilds/Guilds.h"
#include "tests/server/ClientFixture.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {
namespace {

// Battle lines last an hour and end with a penalty window of two minutes. Time stands still unless a test passes some.
class BattleRulesTest : public testing::Test {
 protected:
  // The settings are written before Start, because the server gets this folder as its content. The
  // stream is a temporary, so the file is closed and complete by the end of the statement.
  BattleRulesTest() {
    std::filesystem::create_directories(Folder / "halvik/static_data");
    std::ofstream(Folder / "halvik/static_data/static_gamesettings.txt")
        << "penalty_seconds_before_end,120\nseason_crit_game,[true,1.5,0.2]\n";
    Start(3600);
  }
  // Begins a new world at the start of a line: the division rounds the time down to a multiple of
  // the line's length. With 7 seconds, 1,800,000,000 would become 1,799,999,999. Now is set before
  // the server is made, whose clock reads it. Players of the previous server are gone afterwards.
  void Start(Int lineSeconds) {
    Options options{.Content = Folder, .LineSeconds = lineSeconds, .Developer = true};
    options.Clock = [this] { return Now.load(); };
    Now = 1'800'000'000 / lineSeconds * lineSeconds * NanosecondsPerSecond;
    Server = std::make_unique<GameServer>(options);
  }

  // Moves the clock by steps and lets the server catch up after each, the last step being cut to
  // end exactly on time. Pass(3481, 300) makes eleven steps of 300 seconds and one of 181. Larger
  // steps are quicker, but the server sees fewer moments in between.
  void Pass(Int seconds, Int step = 1) {
    for (Int end = Now + seconds * NanosecondsPerSecond; Now < end; Server->CatchUp())
      Now = std::min(end, Now + step * NanosecondsPerSecond);
  }
  Int Seconds() const { return Now / NanosecondsPerSecond; }

  // The running league battle of a player's guild.
  Int BattleOfPlayer(Int player) {
    // Stays 0 when the guild has no running battle. The start belongs to the battle, its end does
    // not.
    Int found = 0;
    Server->WithWorld([&](World& world) {
      for (const auto& [id, battle] : world.Battles)
        if (!battle.IsTournament && SideOf(battle, world.Players[player].Guild) != 0 && battle.Start <= Seconds() &&
            Seconds() < BattleEnd(battle))
          found = id;
    });
    return found;
  }
  Json Command(Int player, const std::string& command) {
    return Server->Ask(player, "logged/player/console", {{"param", command}});
  }
  // Looks the battle up anew for each roll, so a test can pass time or start another server and
  // still roll in the battle that runs now.
  Json Roll(Int player, Int line = 0) {
    return Server->Ask(player, "logged/battle/move",
                       {{"multiplier", 1}, {"line", line}, {"battle_id", BattleOfPlayer(player)}, {"is_auto", 0}});
  }

  // Members are destroyed in reverse order, so the server goes before the clock that it reads and
  // the folder that it was given.
  const TemporaryFolder Folder;
  std::atomic<Int> Now = 0;
  std::unique_ptr<GameServer> Server;
};

TEST(DiceTest, ThrowsAreExciting) {
  // A fixed seed gives the same throws in every run, so the shares below cannot fail by chance.
  Random random(1);
  std::map<std::string, int> shares;
  constexpr int count = 20'000;
  for (int at = 0; at < count; ++at) {
    const DiceResult dice = ThrowDice(random);
    ASSERT_EQ(dice.Slots.size(), 3u);
    // The first two slots agree and raise hope, but the throw wins nothing as a triple.
    const bool isNearMiss = dice.Slots[0] == dice.Slots[1] && !dice.IsWin();
    ++shares[dice.IsWin() ? "win" : isNearMiss ? "near miss" : "mixed"];
    // A throw that wins nothing else pays for a coin that it shows.
    if (!dice.IsWin()) EXPECT_GT(std::ranges::count(dice.Slots, dice.Type), 0) << Json(dice.Slots);
  }
  // With 20,000 throws, 62 percent give or take 3 means between 11,800 and 13,000 wins.
  EXPECT_NEAR(shares["win"] * 100.0 / count, 62, 3);
  EXPECT_NEAR(shares["near miss"] * 100.0 / count, 18, 3);
}

TEST_F(BattleRulesTest, NobodyRollsInThePenaltyWindow) {
  Int ann = Server->CreatePlayer();
  EXPECT_TRUE(Roll(ann).contains("move"));
  // Second 3481 of 3600 leaves 119 seconds, one less than the window of 120, so the roll is
  // refused.
  Pass(3600 - 119, 300);
  EXPECT_THROW(Roll(ann), std::exception);
  auto scores = [&] {
    Json lines;
    Server->WithWorld([&](World& world) {
      for (const auto& [id, battle] : world.Battles)
        for (const auto& fighter : battle.Lines[0]) lines.push_back(fighter.Score);
    });
    return lines;
  };
  // Bots must obey the window too: the first line's scores in all battles stay the same over a
  // minute of it.
  const Json before = scores();
  Pass(60, 20);
  EXPECT_EQ(scores(), before);
  // The window closes only its own line. 59 seconds before the first line ends, the second one
  // takes a roll.
  EXPECT_TRUE(Roll(ann, 1).contains("move")) << "the next line";

  // The new world needs a new ann. Rolls are accepted after 74 of the 100 seconds and refused
  // after 75, so the window has shrunk from 120 seconds to a quarter of the line.
  Start(100);  // a short line must not be all penalty
  ann = Server->CreatePlayer();
  Pass(74, 74);
  EXPECT_TRUE(Roll(ann).contains("move"));
  Pass(1);
  EXPECT_THROW(Roll(ann), std::exception);
}

TEST_F(BattleRulesTest, EveryLineHasAtMostTwoOwnersASide) {
  // Half an hour of play comes first, so that newcomers join battles that are under way.
  Pass(1800, 600);
  for (int newcomers = 0; newcomers < 30; ++newcomers) {
    Int player = Server->CreatePlayer(), id = BattleOfPlayer(player);
    Server->WithWorld([&](World& world) {
      const Battle& battle = world.Battles.at(id);
      int owned = 0;
      for (const auto& line : battle.Lines) {
        std::map<Int, int> owners;
        for (const auto& fighter : line) {
          // Owner counts as 0 or 1. The limit holds for each side of each line, while a newcomer
          // must own exactly one line in the whole battle.
          owners[fighter.Side] += fighter.Owner;
          owned += fighter.Owner && fighter.Player == player;
        }
        EXPECT_LE(std::max(owners[1], owners[2]), 2);
      }
      EXPECT_EQ(owned, 1) << "of newcomer " << newcomers;
    });
  }
}

TEST_F(BattleRulesTest, ALineKeepsAnOwnerWhenPlayersLeave) {
  const Int ann = Server->CreatePlayer(), id = BattleOfPlayer(ann);
  std::vector<Int> others;
  // Copies the member list, because the guild's own list changes while the members leave below.
  Server->WithWorld([&](World& world) { others = world.Guilds.at(world.Players.at(ann).Guild).Members; });
  std::erase(others, ann);
  // Each member takes himself out, which leaves ann alone to own every line of her side.
  for (Int member : others) Server->Ask(member, "logged/guild/removemember", {{"member_id", member}, {"reason", 0}});
  Server->WithWorld([&](World& world) {
    const Battle& battle = world.Battles.at(id);
    const Int side = SideOf(battle, world.Players.at(ann).Guild);
    for (const auto& line : battle.Lines) {
      const auto owner = std::ranges::find_if(line, [&](const Fighter& one) { return one.Side == side && one.Owner; });
      // Ends the lambda when there is no owner, so that the next line does not dereference the
      // end.
      ASSERT_NE(owner, line.end());
      EXPECT_EQ(owner->Player, ann);
    }
  });
}

TEST_F(BattleRulesTest, RivalsAreNotRecommendedUntilTheBattleIsOver) {
  const Int ann = Server->CreatePlayer(), id = BattleOfPlayer(ann);
  Server->WithWorld([&](World& world) {
    const Battle& battle = world.Battles.at(id);
    const Int rival = SideOf(battle, world.Players.at(ann).Guild) == 1 ? battle.Guild2 : battle.Guild1;
    // With the rival as the only open guild, the search can find one guild or none, and the count
    // alone tells whether it was the rival.
    for (auto& [other, guild] : world.Guilds) guild.Open = other == rival;
    world.Guilds.at(rival).RequiredLevel = 0;
  });
  const auto found = [&] { return Server->Ask(ann, "logged/guild/search", Json::object())["guild_search_ids"].size(); };
  EXPECT_EQ(found(), 1u);
  // The rival is still found before this roll. It is hidden once ann has fought against it, and
  // comes back when the battle has ended.
  Command(ann, "forceroll Attack");
  Roll(ann);
  EXPECT_EQ(found(), 0u);
  Pass(10 * 3600, 3600);
  EXPECT_EQ(found(), 1u);
}

TEST_F(BattleRulesTest, BotsKeepWinningShields) {
  // 144 steps of twenty minutes are enough for bots to use up shields and win new ones.
  Pass(2 * SecondsPerDay, 1200);
  Server->WithWorld([&](World& world) {
    const auto shields = std::ranges::count_if(
        world.Players, [](const auto& entry) { return entry.second.IsBot() && entry.second.Shields > 0; });
    EXPECT_GT(shields, std::ssize(world.Players) / 10);
  });
}

TEST_F(BattleRulesTest, AStakeWinsAsManyShields) {
  const Int ann = Server->CreatePlayer();
  Server->WithWorld([&](World& world) { world.Players.at(ann).Shields = 7; });
  constexpr int XpInstead = 22;
  // Each roll stakes 2, but ten shields are the most a player holds. From 7 the first roll pays 2
  // and gives 9, the second has room for 1 and gives 10, and the third pays 22 Xp and leaves 10.
  for (const auto& [won, shields] : {std::pair(2, 9), std::pair(1, 10), std::pair(XpInstead, 10)}) {
    Command(ann, "forceroll Shield");
    const Json answer =
        Server->Ask(ann, "logged/battle/move",
                    {{"multiplier", 2}, {"line", 0}, {"battle_id", BattleOfPlayer(ann)}, {"is_auto", 0}});
    EXPECT_EQ(answer["move"]["val"], won);
    EXPECT_EQ(answer["move"]["type"], won == XpInstead ? "Xp" : "Shield");
    Server->WithWorld([&](World& world) { EXPECT_EQ(world.Players.at(ann).Shields, shields); });
  }
}

TEST_F(BattleRulesTest, AGiftThatWasNotSentIsAddedToTheNext) {
  const Int ann = Server->CreatePlayer();
  // Returns the amount of the first gift on offer, which grows by what was left unsent.
  const auto rollGift = [&] {
    Command(ann, "forceroll Gift");
    return Roll(ann)["giftselect"][0]["v"].get<Int>();
  };
  const Int one = rollGift();
  EXPECT_EQ(rollGift(), 2 * one);
  Server->Ask(ann, "logged/battle/sendgift", {{"gift_no", 1}});
  // Sending used up the doubled amount, so the next offer is back at a single one.
  EXPECT_EQ(rollGift(), one);
}

TEST_F(BattleRulesTest, ALevelUpNamesWhatRollsThenScore) {
  const Int ann = Server->CreatePlayer();
  for (int left = 3; left > 0; --left) {
    // Taken before the rolls: the second number of each pair must be exactly what the next forced
    // attack and crit then score.
    const Json promised = Server->Ask(ann, "logged/player/console", {{"param", "levelup 2"}})["levelup_rewards"];
    Command(ann, "forceroll Attack");
    EXPECT_EQ(Roll(ann)["move"]["val"], promised["attack"][1]);
    Command(ann, "forcecrit hit");
    EXPECT_EQ(Roll(ann)["move"]["val"], promised["crit"][1]);
  }
}

TEST_F(BattleRulesTest, DevelopersChooseTheResults) {
  Int ann = Server->CreatePlayer();
  // The count holds for two rolls, so the second Shield needs no command of its own.
  Command(ann, "forceroll Shield 2");
  EXPECT_EQ(Roll(ann)["move"]["type"], "Shield");
  EXPECT_EQ(Roll(ann)["move"]["slots"], Json({"Shield", "Shield", "Shield"}));
  Command(ann, "forceroll NearMiss");
  Json slots = Roll(ann)["move"]["slots"];
  EXPECT_EQ(slots[0], slots[1]);
  EXPECT_NE(slots[1], slots[2]);
  EXPECT_THROW(Command(ann, "forceroll Everything"), std::exception);

  Pass(600, 600);  // until there are opponents on the line
  for (const std::string kind : {"hit", "blocked"}) {
    Command(ann, "forcecrit " + kind);
    EXPECT_EQ(Roll(ann)["move"]["crit_result"]["block"], kind == "blocked" ? 1 : 0) << kind;
  }

  Command(ann, "penalty 5");
  // The window opens 5 seconds after the command: second 4 still takes a roll, second 5 does not.
  Pass(4);
  EXPECT_TRUE(Roll(ann).contains("move"));
  Pass(1);
  EXPECT_THROW(Roll(ann), std::exception);
}

// The client ties the dice, the counters and the heroes together by the message that changes them.
TEST_F(BattleRulesTest, OneMessageAnswersARoll) {
  Client client(Server->Port());
  Json state = client.Login();
  Int battle = BattleOfPlayer(client.Id);
  // Enough energy for all nine rolls, so that none is refused for lack of it.
  Server->WithWorld([&](World& world) { world.Players[client.Id].Energy = 500; });
  // The result is forced by a parameter of the roll itself, so there is no console answer among
  // the messages.
  for (const char* result : {"Attack", "Crit", "Energy", "Xp", "BigXp", "Shield", "Gift", "NearMiss", "Mixed"}) {
    Json answer =
        client.Ask("logged/battle/move",
                   {{"multiplier", 1}, {"line", 0}, {"battle_id", battle}, {"is_auto", 0}, {"dev_force_move", result}});
    for (const char* part : {"/move/slots", "/move/val", "/player/en", "/player/id"})
      EXPECT_TRUE(answer.contains(Json::json_pointer(part))) << result << " lacks " << part;
    EXPECT_EQ(answer["battle_log"][std::to_string(battle)]["fighters"]["0"][0]["id"], client.Id) << result;
    // Until has taken the answer out of Pushes. What is left came separately and must not carry
    // any part of the roll.
    for (const auto& push : client.Pushes) EXPECT_FALSE(push.contains("player") || push.contains("move")) << push;
  }
}

TEST_F(BattleRulesTest, TheCritBarIsJudgedByTheTimeOfTheTap) {
  Int ann = Server->CreatePlayer();
  Server->WithWorld([&](World& world) { world.Players[ann].Energy = 500; });
  // A crit game needs opponents on the line, as in the test above.
  Pass(600, 600);
  Random random(7);
  int wins = 0;
  for (int round = 0; round < 40; ++round) {
    Command(ann, "forcecrit hit");
    const Json bar = Roll(ann)["move"]["critgame_init"];
    const double start = bar["start"], from = bar["range_a"], to = bar["range_b"];
    EXPECT_LE(to, 0.5) << "the range must not span the turn of a bouncing bar";
    // Also before the start, because the client's clock can be behind.
    const Int tap = bar["nts"].get<Int>() + random.Between(-1'000'000'000, 9'000'000'000);
    // Places the tap on a cycle of 1.5 seconds, counted from the bar's start. With start 0.2, a
    // tap one second early gives -0.667 + 0.2 = -0.467, and floor turns that into 0.533. Cutting
    // off the decimals would leave it negative.
    double at = static_cast<double>(tap - bar["nts"].get<Int>()) / 1.5e9 + start;
    at -= std::floor(at);
    // The second half of a cycle is the way back, so 0.533 is the same place as 0.467. That is why
    // the range is tried with both.
    const bool isInside = (from <= at && at <= to) || (from <= 1 - at && 1 - at <= to);
    const Json answer = Server->Ask(ann, "logged/battle/critgame", {{"ts", tap}});
    EXPECT_EQ(answer["crit_game"]["is_win"], isInside);
    EXPECT_EQ(answer["crit_game"]["score"] > 0, isInside);
    wins += isInside;
  }
  // Without a single win the comparisons above would prove little about the range.
  EXPECT_GT(wins, 0);
}

TEST_F(BattleRulesTest, BotsMakeALivelyAndFairBattle) {
  Client client(Server->Port());
  client.Login();
  Int id = BattleOfPlayer(client.Id);
  Server->WithWorld([&](World& world) {  // two full guilds
    for (Int guild : {world.Battles[id].Guild1, world.Battles[id].Guild2})
      for (auto& [other, player] : world.Players) {
        if (world.Guilds[guild].Members.size() >= MaxGuildMembers) break;
        // Takes bots from other guilds only: neither side of this battle loses members, and human
        // players stay where they are.
        if (player.Guild == 0 || SideOf(world.Battles[id], player.Guild) != 0 || !player.IsBot()) continue;
        // Membership is kept in two places, the guild's list and the player's Guild, and both must
        // change together.
        std::erase(world.Guilds[player.Guild].Members, other);
        player.Guild = guild;
        world.Guilds[guild].Members.push_back(other);
      }
  });
  int attacks = 0, busiest = 0, leadChanges = 0;
  bool wasFirstAhead = false;
  Int changes = 0;
  for (int second = 0; second < 1500; ++second) {
    Pass(1);
    Server->WithWorld([&](World& world) {
      const Battle& battle = world.Battles[id];
      // Changes only counts up, so the difference to the last reading is this second's activity:
      // 40 and then 47 means 7.
      const int now = static_cast<int>(battle.Changes - std::exchange(changes, battle.Changes));
      attacks += now;
      busiest = std::max(busiest, now);
      Int lead = 0;
      for (const auto& fighter : battle.Lines[0]) lead += fighter.Side == 1 ? fighter.Score : -fighter.Score;
      // Compares the previous leader with the present one and stores the present one. A tie counts
      // as the first side not being ahead.
      leadChanges += std::exchange(wasFirstAhead, lead > 0) != (lead > 0);
    });
  }
  EXPECT_GT(attacks, 1000);
  EXPECT_GE(busiest, 5);
  EXPECT_GE(leadChanges, 3);
  Server->WithWorld([&](World& world) {
    std::map<Int, Int> sums;
    for (const auto& fighter : world.Battles[id].Lines[0]) sums[fighter.Side] += fighter.Score;
    // The sides' sums may differ by up to 30 percent, a ratio from 0.7 to 1.3.
    EXPECT_NEAR(static_cast<double>(sums[1]) / static_cast<double>(sums[2]), 1, 0.3);
  });
}

}  // namespace
}  // namespace Server::Tests

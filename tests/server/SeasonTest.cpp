/*
 * Checks what the end of a season, a long pause or a changed clock does to passes, gifts, the
 * league and the histories. The fixture writes small reward tables to a temporary folder, starts a
 * server on them and lends it a clock that the tests move. A test creates players, arranges their
 * state by console commands or directly in the world, passes time, and then reads gifts, answers
 * or the world again. The command endseason sets the end a number of seconds ahead, so nothing
 * ends until a test passes that time.
 */
#include <algorithm>
#include <array>
#include <set>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/features/gifts/Gifts.h"
#include "server/features/seasons/Seasons.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {
namespace {

// A day of the league lasts ten minutes. Time stands still unless a test passes some.
class SeasonTest : public testing::Test {
 protected:
  // The tables must be on disk before the server is created. Each stream is a temporary that
  // closes at the end of its statement, so the text is complete by then.
  SeasonTest() {
    const std::filesystem::path folder = Folder / "halvik/static_data";
    std::filesystem::create_directories(folder);
    // Tier 1 needs no points, tier 3 needs 50 and tier 2 needs 100, so the numbers do not follow
    // the points. Tier 2 repeats every 500 points, and the premium reward of 1000 energy is within
    // reach of every player who gets the premium pass.
    std::ofstream(folder / "static_seasonpasses.txt")
        << "|1|1\n1,3,{\"no\":1,\"season_no\":3,\"pts\":0,\"normal\":{\"en\":10},\"premium\":{\"en\":1000}}\n"
        << "3,3,{\"no\":3,\"season_no\":3,\"pts\":50,\"normal\":{\"items\":[101],\"items_amount\":[1]}}\n"
        << "2,3,{\"no\":2,\"season_no\":3,\"pts\":100,\"final\":true,\"repeat_pts\":500,\"normal\":{\"gems\":7}}";
    // Each row gives the same 300 gems, so the sums in the tests do not depend on which of them
    // applies.
    std::ofstream(folder / "static_leaguerewards.txt")
        << "1_1_0,{\"reward\":{\"gems\":300}}\n2_1_0,{\"reward\":{\"gems\":300}}\n3_1_0,{\"reward\":{\"gems\":300}}";
    std::ofstream(folder / "static_playerrankingrewards.txt") << "1_0,{\"reward\":{\"gems\":500}}";
    Options options{.Content = Folder, .LineSeconds = 60, .Developer = true};
    options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
    Server = std::make_unique<GameServer>(options);
  }

  // The clock jumps in one step, so for the server a long time looks like a pause. CatchUp then
  // works it off before the test goes on. Negative seconds set the clock back.
  void Pass(Int seconds) {
    Now += seconds;
    Server->CatchUp();
  }
  void Command(Int player, const std::string& command) {
    Server->Ask(player, "logged/player/console", {{"param", command}});
  }
  // Keeps the first gift of each group with its id. A second one of the same group fails the test,
  // except in groups that end in "Battle", of which a player may have several.
  std::map<std::string, std::pair<Int, Json>> Gifts(Int player) {  // by group
    std::map<std::string, std::pair<Int, Json>> gifts;
    Server->WithWorld([&](World& world) {
      for (const auto& [id, gift] : GiftsOf(world.Players.at(player))) {
        const std::string group = gift.value("layout", "");
        const bool isFirst = gifts.emplace(group, std::pair(id, gift)).second;
        EXPECT_TRUE(isFirst || group.ends_with("Battle")) << "sent twice: " << gift;
      }
    });
    return gifts;
  }

  // A guild's best players have the seasons that it counts, and a title of the guild is one of its own seasons.
  void CheckHistoryOfGuild(Int reader) {
    Int guild = 0;
    Server->WithWorld([&](World& world) { guild = world.Players.at(reader).Guild; });
    const Json history = Server->Ask(reader, "logged/guild/gethistory", {{"id", guild}})["guild_history"];
    const Json& own = history[std::to_string(guild)];
    // A failed ASSERT leaves this helper but not the test that called it, which goes on with its
    // next step.
    ASSERT_EQ(own["top3"].size(), 3);
    for (const Json& hero : own["top3"]) {
      const Json careers = Server->Ask(reader, "logged/player/gethistory", {{"id", hero["pl"]}})["player_history"];
      const Json& seasons = careers[std::to_string(hero["pl"].get<Int>())];
      EXPECT_EQ(hero["seasons"], seasons.size());
      Int medals = 0;
      for (const Json& season : seasons) {
        medals += season["v"][ChampionColumn].get<Int>();
        const Json inGuild = {{"s", season["s"]}, {"d", season["d"]}};
        // Season 3 is the running one and is left out. For an earlier season the guild must list
        // the pair of season and division exactly once if the player was in this guild, and not at
        // all otherwise: the comparison yields 1 or 0, which is the expected count.
        if (season["s"] < 3) EXPECT_EQ(std::ranges::count(own["divs"], inGuild), season["g"] == guild) << season;
      }
      EXPECT_EQ(hero["mvps"], medals);
    }
  }

  // The order matters: members are destroyed from the last to the first, so the server is gone
  // before the clock that it reads and the folder that it was given.
  const TemporaryFolder Folder;
  // Starts on a multiple of 600 seconds, the length of a day, so that passing whole days always
  // lands on the start of one.
  std::atomic<Int> Now = 1'800'000'000 / 600 * 600;
  std::unique_ptr<GameServer> Server;
};

TEST_F(SeasonTest, TheEndSendsEachResultOnceAndResetsThePass) {
  const Int ann = Server->CreatePlayer();
  Command(ann, "addseasonpoints 5200");
  for (Int tier : {2, 3}) Server->Ask(ann, "logged/player/collectseasonpass", {{"no_normal", tier}, {"no_premium", 0}});
  // One of the 100 seconds passes now; the 100 passed further down carry the clock one second
  // beyond the end.
  Command(ann, "endseason 100");
  Pass(1);
  Command(ann, "winleague");
  Server->WithWorld([&](World& world) {
    GiftsOf(world.Players.at(ann)).clear();  // of earlier battles
    for (auto& [id, player] : world.Players)
      if (player.IsBot()) player.Pass.Points = -100'000;  // so that she wins the ranking
  });
  Pass(100);

  auto gifts = Gifts(ann);
  std::string groups;
  // The map is sorted by group, so the text has a fixed order, and comparing all of it also
  // catches a gift that nobody expected.
  for (const auto& [group, gift] : gifts) groups += group + " ";
  EXPECT_EQ(groups, "AClaimedBattle AClaimedSPass GTrophy League PTrophy SeasonRank SeasonWrapped ");
  const Json& kept = gifts["AClaimedSPass"].second;
  // With 5200 points tier 2 counts at 100, 600 and so on up to 5100. One of these was collected
  // above, and the other ten give 7 gems each. The 10 energy is tier 1, which she left
  // uncollected.
  EXPECT_EQ(RewardOf(kept), Json({{"en", 10}, {"gems", 70}})) << "the repeating tier is reached eleven times";
  EXPECT_EQ(gifts["League"].second["rank"], 1);
  EXPECT_EQ(gifts["League"].second["season_no"], 3);

  Int before = 0, after = 0;
  Server->WithWorld([&](World& world) { before = world.Players.at(ann).Gems; });
  for (const char* group : {"League", "SeasonRank", "GTrophy"}) {
    // Asks for the same id twice: the first request uses the gift up, and the second must throw
    // instead of paying again.
    const Json id = {{"gift_id", gifts[group].first}};
    Server->Ask(ann, "logged/player/collectgift", id);
    EXPECT_THROW(Server->Ask(ann, "logged/player/collectgift", id), std::exception) << group;
  }
  Server->WithWorld([&](World& world) {
    after = world.Players.at(ann).Gems;
    EXPECT_EQ(world.Season.Number, 4);
    EXPECT_EQ(world.Players.at(ann).Pass, SeasonPass());
  });
  // 300 gems from the league and 500 from the ranking; the trophy adds none, and the refused
  // requests must not either.
  EXPECT_EQ(after - before, 800);
  const Json history = Server->Ask(ann, "logged/player/gethistory", {{"id", ann}});
  EXPECT_EQ(history["player_history"][std::to_string(ann)][0]["v"][2], 1) << "the profile shows the place";

  Int guild = 0;
  Server->WithWorld([&](World& world) { guild = world.Players.at(ann).Guild; });
  const Json past = Server->Ask(ann, "logged/guild/gethistory", {{"id", guild}});
  const Json& trophies = past["guild_history"][std::to_string(guild)]["trophies"];
  ASSERT_FALSE(trophies.empty());
  for (const Json& trophy : trophies) EXPECT_TRUE(trophy.contains("sid")) << "would keep that of another trophy";
}

// Four players differ in whom they have fought for. Ann has left the winner, ben and cid belong to
// it without a battle counted for it, and dan has one battle for every guild. The result must
// follow the battles and not the membership.
TEST_F(SeasonTest, APlayerSharesTheResultOfTheGuildThatHeHasFoughtFor) {
  const Int ann = Server->CreatePlayer(), ben = Server->CreatePlayer(), cid = Server->CreatePlayer(),
            dan = Server->CreatePlayer();
  Command(ann, "winleague");
  Int guild = 0, other = 0;
  Server->WithWorld([&](World& world) {
    guild = world.Players.at(ann).Guild;
    other = std::ranges::find_if(world.Guilds, [&](const auto& one) { return one.first != guild; })->first;
    for (const auto& [player, to] : {std::pair(ann, other), {ben, guild}, {cid, guild}, {dan, guild}}) {
      // The old guild is looked up through the player, so this must come before Guild is
      // overwritten. A player who is already in the right guild is taken out and added again,
      // which avoids a double entry.
      std::erase(world.Guilds.at(world.Players.at(player).Guild).Members, player);
      world.Players.at(player).Guild = to;
      world.Guilds.at(to).Members.push_back(player);
    }
    // Nine battles for a guild that no longer exists must not decide which result she gets.
    for (int battle = 0; battle < 9; ++battle) CountBattleFor(world.Players.at(ann), /*guild=*/1);  // is gone
    // A goal is counted for him, but no battle for any guild.
    world.Players.at(cid).States.Load({{"SeasonHistoryState", {{"Counts", {{"Goals", 1}}}}}});
    for (const auto& [any, members] : world.Guilds) CountBattleFor(world.Players.at(dan), any);
    // The winner gets a point on whichever side it played, and every other guild stays at zero.
    for (Fixture& fixture : world.Season.Fixtures) {  // nobody else has won anything
      fixture.Done = true;
      fixture.Points1 = fixture.Guild1 == guild ? 1 : 0;
      fixture.Points2 = fixture.Guild2 == guild ? 1 : 0;
    }
  });
  Command(ann, "endseason 1");
  Pass(1);
  ASSERT_TRUE(Gifts(ann).contains("League"));
  EXPECT_EQ(Gifts(ann)["League"].second["guild_id"], guild);
  EXPECT_FALSE(Gifts(ben).contains("League")) << "has only joined it";
  EXPECT_FALSE(Gifts(cid).contains("League")) << "has fought in a cup";
  EXPECT_TRUE(Gifts(dan).contains("League")) << "has fought as much for the others";
}

// The single goal loaded here is the same state that earns cid nothing in the test above. It is
// enough in a season that does not count battles by guild.
TEST_F(SeasonTest, ASeasonOfAnEarlierVersionRewardsWhoeverHasFought) {
  const Int ann = Server->CreatePlayer();
  Command(ann, "winleague");
  Server->WithWorld([&](World& world) {
    world.Season.CountsBattlesByGuild = false;
    world.Players.at(ann).States.Load({{"SeasonHistoryState", {{"Counts", {{"Goals", 1}}}}}});
  });
  Command(ann, "endseason 1");
  Pass(1);
  EXPECT_TRUE(Gifts(ann).contains("League"));
}

// The passes are ordered or bought in one season, two seasons end, and the proof of payment comes
// afterwards. Each buyer is owed the 1000 energy of tier 1, the premium reward that needs no
// points.
TEST_F(SeasonTest, APassThatArrivesAfterItsSeasonBringsWhatWasLeft) {
  constexpr const char *Order = "logged/offer/addpending", *Verify = "logged/offer/androidverify";
  const Json pass = {{"product_id", "season_pass"}, {"sub_id", 140}};
  const Json receipt = {{"transaction_data", R"({"orderId":"1","productId":"game.season_pass"})"}};
  const Json other = {{"transaction_data", R"({"orderId":"2","productId":"game.season_pass"})"}};
  const Int inApp = Server->CreatePlayer(), onWeb = Server->CreatePlayer(), ofEarlierVersion = Server->CreatePlayer();
  for (Int player : {inApp, ofEarlierVersion}) Server->Ask(player, Order, pass);
  Command(onWeb, "buyonweb 140");
  for (int season = 0; season < 2; ++season) {
    Command(onWeb, "endseason 100");
    Pass(101);
  }
  Server->WithWorld([&](World& world) {
    // Puts the missed rewards straight into the state, as a player of an earlier version would
    // have them stored.
    world.Players.at(ofEarlierVersion).States.Load({{"MissedPassState", {{"Rewards", {{"en", 1000}}}}}});
  });

  const auto energyOf = [&](Int player) {
    Int energy = 0;
    Server->WithWorld([&](World& world) { energy = world.Players.at(player).Energy; });
    return energy;
  };
  struct Case {
    Int Player;
    const char* Task;
    Json Parameters;
    Int Energy;
  };
  // The order of the cases matters: the second repeats the receipt of the first, so its answer
  // names the 1000 energy again while the balance must not move.
  for (const Case& with : {Case{inApp, Verify, receipt, 1000}, Case{inApp, Verify, receipt, 0},
                           Case{ofEarlierVersion, Verify, other, 1000},
                           Case{onWeb, "logged/player/collectstorepurchase", Json::object(), 1000}}) {
    const Int before = energyOf(with.Player);
    const Json answer = Server->Ask(with.Player, with.Task, with.Parameters);
    EXPECT_EQ(answer["offer_rewards"]["140"].value("en", 0), 1000) << "a lost answer is repeated in full";
    EXPECT_EQ(energyOf(with.Player) - before, with.Energy);
  }
  for (Int player : {inApp, onWeb}) {
    EXPECT_EQ(Server->Ask(player, Order, pass)["add_pending_payment"], 1) << "the new season has a pass of its own";
  }
}

// Each player has an order open from the old season and buys the new pass on the web. One of the
// two passes must pay the missed 1000 energy and the other must open the running season, whichever
// request comes first.
TEST_F(SeasonTest, ALatePassIsNotLostIfThePlayerHasBoughtTheNextOne) {
  const Int first = Server->CreatePlayer(), second = Server->CreatePlayer();
  for (Int player : {first, second}) {
    Server->Ask(player, "logged/offer/addpending", {{"product_id", "season_pass"}, {"sub_id", 140}});
  }
  Command(first, "endseason 100");
  Pass(101);
  const std::string verify = "logged/offer/androidverify", collect = "logged/player/collectstorepurchase";
  for (const auto& [player, tasks] : {std::pair(first, std::array{verify, collect}), {second, {collect, verify}}}) {
    SCOPED_TRACE(tasks[0]);
    Command(player, "buyonweb 140");
    Int energy = 0;
    Server->WithWorld([&, id = player](World& world) { energy = world.Players.at(id).Energy; });
    // The player's id serves as the order id, which keeps the two receipts apart.
    const Json receipt = {{"orderId", std::to_string(player)}, {"productId", "game.season_pass"}};
    for (const std::string& task : tasks) Server->Ask(player, task, {{"transaction_data", receipt.dump()}});
    Server->WithWorld([&, id = player](World& world) {
      EXPECT_EQ(world.Players.at(id).Energy - energy, 1000);
      EXPECT_EQ(world.Players.at(id).Pass.PremiumUntil, world.Season.End);
    });
  }
}

TEST_F(SeasonTest, GuildsAndTheirBestPlayersTellTheSameHistory) {
  const Int ann = Server->CreatePlayer();
  // The first round checks the guild that she starts in, the second the one that she has just
  // taken over. The helper looks up her guild anew each time.
  for (const bool isNew : {false, true}) {
    SCOPED_TRACE(isNew);
    if (isNew) {
      Server->Ask(ann, "logged/guild/takeover",
                  {{"name", "Night Owls"}, {"desc", ""}, {"banner_csv", "4,1,7,3"}, {"is_open", 1}, {"req_level", 1}});
    }
    CheckHistoryOfGuild(ann);
  }
}

// Reads the same two numbers while the season runs and after its end: v[0] holds the lines won and
// v[1] the guild battles.
TEST_F(SeasonTest, TheProfileCountsVictoriesFromTheFirstDay) {
  const Int ann = Server->CreatePlayer();
  const auto history = [&] {
    return Server->Ask(ann, "logged/player/gethistory", {{"id", ann}})["player_history"][std::to_string(ann)];
  };
  EXPECT_EQ(history(), Json::array()) << "a new player";
  Command(ann, "activity 5000 win line");
  Command(ann, "activity 700 win guild battle");
  const Json running = history();
  ASSERT_EQ(running.size(), 1);
  EXPECT_EQ(running[0]["s"], 3);
  EXPECT_EQ(running[0]["v"][0], 5000);
  EXPECT_EQ(running[0]["v"][1], 700);

  Command(ann, "endseason 1");
  Pass(1);
  const Json past = history();
  ASSERT_EQ(past.size(), 1) << "nothing has been won in the new season";
  // A last battle can add at most one victory for each line, and one for the battle itself, hence
  // the two tolerances.
  EXPECT_NEAR(past[0]["v"][0].get<Int>(), 5000, LineCount) << "the last battle may add some";
  EXPECT_NEAR(past[0]["v"][1].get<Int>(), 700, 1);
}

// Both players hold one uncollected gift of a battle, but only ann's brings 50 points, just enough
// for tier 3. Its reward must arrive as one more gift of the battle and not as one of the pass.
TEST_F(SeasonTest, PassRewardsThatTheLastBattleReachesComeWithItsSpoils) {
  const Int ann = Server->CreatePlayer(), ben = Server->CreatePlayer();
  for (Int player : {ann, ben}) {
    // Takes tier 1 out of the way, which would otherwise be left over at the end and be sent as a
    // gift of the pass.
    Server->Ask(player, "logged/player/collectseasonpass", {{"no_normal", 1}, {"no_premium", 0}});
    Json spoils = GiftFrom({{"en", 5}, {"spass_pts", player == ann ? 50 : 0}});
    spoils["layout"] = "Battle";
    Server->WithWorld([&](World& world) { GiftsOf(world.Players.at(player)) = {{1, spoils}}; });
  }
  Command(ann, "endseason 1");
  Pass(1);
  // Counts for itself, since Gifts keeps just one of each group. Ben is the measure, because the
  // last battle may bring spoils to both.
  const auto spoilsOf = [&](Int player) {
    std::ptrdiff_t count = 0;
    Server->WithWorld([&](World& world) {
      count = std::ranges::count_if(GiftsOf(world.Players.at(player)),
                                    [](const auto& gift) { return gift.second["layout"] == "AClaimedBattle"; });
    });
    return count;
  };
  EXPECT_FALSE(Gifts(ann).contains("AClaimedSPass"));
  EXPECT_EQ(spoilsOf(ann), spoilsOf(ben) + 1) << "with the reward of the pass";
}

// Jumps over 3000 days at once. Her 50 points must still be paid out, the season must end in the
// future again, and her history must not fill up with seasons that she never saw.
TEST_F(SeasonTest, AnEndDuringALongPauseIsNotLost) {
  const Int ann = Server->CreatePlayer();
  Command(ann, "addseasonpoints 50");
  Pass(100 * 30 * 600);
  EXPECT_TRUE(Gifts(ann).contains("AClaimedSPass"));
  Server->WithWorld([&](World& world) {
    EXPECT_GT(world.Season.End, Now);
    EXPECT_EQ(world.Players.at(ann).Pass.Points, 0);
  });
  const Json history = Server->Ask(ann, "logged/player/gethistory", {{"id", ann}})["player_history"];
  EXPECT_EQ(history[std::to_string(ann)].size(), 1u) << "the player has seen one season";
}

TEST_F(SeasonTest, BattlesDuringAPauseAreRewardedForAWeek) {
  const Int ann = Server->CreatePlayer();
  Pass(12 * 600);
  std::set<Int> days;
  Server->WithWorld([&](World& world) {
    for (const auto& [id, gift] : GiftsOf(world.Players.at(ann))) days.insert(gift.value("season_day", Int{0}));
    const Int today = world.Season.Day;
    // The six days before today must be rewarded and the ninth must not; the test leaves the days
    // between them open.
    for (Int day = today - 6; day < today; ++day) EXPECT_TRUE(days.contains(day)) << day;
    EXPECT_FALSE(days.contains(today - 9));
  });
}

TEST_F(SeasonTest, BotsCollectPointsWhileTheServerDoesNotRun) {
  const Int ann = Server->CreatePlayer();
  Pass(30 * 600);
  // Removes what the first season brought, so that a trophy found at the end can only come from
  // the second.
  Server->WithWorld([&](World& world) { GiftsOf(world.Players.at(ann)).clear(); });
  // If the bots stood still during the jump, these 200 points could be enough for a trophy.
  Command(ann, "addseasonpoints 200");
  Pass(30 * 600);
  EXPECT_FALSE(Gifts(ann).contains("PTrophy"));
}

// Each round goes forward and then back to two days after its start: 10 days less 8, then 40 less
// 38. A battle must be running at the earlier time, and energy must grow from there instead of
// waiting for the later time to return.
TEST_F(SeasonTest, TheGameGoesOnAfterTheClockWasSetBack) {
  const Int ann = Server->CreatePlayer();
  for (const Int days : {10, 40}) {  // within the season, and across its end
    Pass(days * 600);
    // Asked at the later time, so that whatever is noted for her now lies in the future once the
    // clock goes back.
    Server->Ask(ann, "logged/player/void");
    Pass(-(days - 2) * 600);
    Server->WithWorld([&](World& world) {
      EXPECT_TRUE(std::ranges::any_of(world.Battles, [&](const auto& entry) {
        const Battle& battle = entry.second;
        return !battle.IsTournament && battle.Start <= Now && Now < battle.Start + 600;
      }));
      world.Players.at(ann).Energy = 0;
    });
    Server->Ask(ann, "logged/player/void");
    Pass(600);
    Server->Ask(ann, "logged/player/void");
    Server->WithWorld([&](World& world) { EXPECT_EQ(world.Players.at(ann).Energy, 2); });
  }
}

TEST_F(SeasonTest, TheLeagueRecordsTheBattleThatItsPlayersSee) {
  Pass(2 * 600);  // the server did not run on the day between
  Server->WithWorld([](World& world) {
    int compared = 0;
    for (const auto& fixture : world.Season.Fixtures) {
      const auto battle = world.Battles.find(fixture.Battle);
      // Fixtures that are not done, or whose battle is no longer kept, have nothing to compare;
      // the count below makes sure that some were left.
      if (!fixture.Done || battle == world.Battles.end()) continue;
      ++compared;
      EXPECT_EQ(std::pair(fixture.Points1, fixture.Points2), std::pair(battle->second.Points1, battle->second.Points2));
    }
    EXPECT_GT(compared, 0);
  });
}

// Runs a server of its own for each value of the setting. Both share the clock of the fixture, so
// the second starts six days after the first.
TEST_F(SeasonTest, TheTableIsSortedByWhatDecides) {
  for (const bool areLinesDecisive : {false, true}) {
    Options options{.Content = Folder, .LineSeconds = 60, .Settings = {{"season_rank_by_towers", areLinesDecisive}}};
    options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
    GameServer server(options);
    const Int player = server.CreatePlayer();
    // Puts the player into a guild that certainly has a fixture, so that the table is that of a
    // league in play.
    server.WithWorld([&](World& world) { world.Players.at(player).Guild = world.Season.Fixtures.front().Guild1; });
    Now += 6 * 600;
    server.CatchUp();
    const Json table = server.Ask(player, "logged/battle/getleague")["league_ranking"];
    const int decisive = areLinesDecisive ? 1 : 2;  // each row is [guild, lines, battles, days]
    // A table of equal values would also pass as sorted, so the first row must be truly ahead of
    // the last.
    EXPECT_GT(table.front()[decisive], table.back()[decisive]);
    EXPECT_TRUE(std::ranges::is_sorted(table, std::greater(), [&](const Json& row) { return row[decisive]; })) << table;
  }
}

// The test does not know the right place; it checks that both answers name the same one.
TEST_F(SeasonTest, TheLeagueAndTheRankingsAgreeOnTheGuildsPlace) {
  const Int player = Server->CreatePlayer();
  const Json stats = Server->Ask(player, "logged/battle/getleaguestats")["ls_guild_ranks"];
  const Json places = Server->Ask(player, "logged/guild/getguildrankings")["grankings"]["cur_g"]["r"];
  for (const char* area : {"global", "zone"}) EXPECT_EQ(stats[area]["cur_g_pos"], places[area]) << area;
}

// The points lift her guild to the top of the global list, which must not make it the first by
// power too.
TEST_F(SeasonTest, TheScoreOfAGuildIsNotItsPower) {
  const Int player = Server->CreatePlayer();
  Command(player, "addseasonpoints 1000000");
  const Json top = Server->Ask(player, "logged/guild/getguildrankings")["grankings"]["top"];
  Server->WithWorld([&](World& world) { EXPECT_EQ(top["global"][0][0], world.Players.at(player).Guild); });
  // Compares whole rows, so a different value is enough even if the guild is the same.
  EXPECT_NE(top["power"][0], top["global"][0]);
}

// Starts a second server on the same world file with shorter lines. The day and the end must stay
// as they were stored, and the new length must not be applied to the season in progress.
TEST_F(SeasonTest, ARunningSeasonKeepsItsLengthOfADay) {
  Options options{.WorldFile = Folder / "world.json", .LineSeconds = 60};
  options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
  Int day = 0, end = 0;
  // The server is a temporary and is gone at the end of the statement, before the next one opens
  // the file.
  GameServer(options).WithWorld([&](World& world) { day = world.Season.Day, end = world.Season.End; });
  options.LineSeconds = 1;
  GameServer(options).WithWorld(
      [&](World& world) { EXPECT_EQ(std::pair(world.Season.Day, world.Season.End), std::pair(day, end)); });
}

}  // namespace
}  // namespace Server::Tests

/*
 * Checks that rewards for battles, bosses, cups, quests and card events reach the players who
 * earned them, and as often as they should. The fixture writes small content tables, starts a
 * stepped server on its own clock and creates Ann and Ben. Tests ask the server directly in a
 * player's name, and change the world through WithWorld where ordinary play would take too long or
 * depend on chance. Pass then moves the clock and lets the server pay out, and Gifts shows what is
 * waiting.
 */
#include <algorithm>
#include <fstream>
#include <set>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/features/battle/Battles.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/Rules.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {
namespace {

// What players have earned reaches them, and nobody else. A day of the league lasts ten minutes, and a cup 70.
class PrizesTest : public testing::Test {
 protected:
  PrizesTest() {
    const std::filesystem::path folder = Folder / "halvik/static_data";
    std::filesystem::create_directories(folder);
    // Each entry becomes a file named after its key, with an id, a comma and JSON on each line.
    // The ids and counts that the tests expect come from these tables, so a change here moves
    // their results.
    std::map<std::string, std::string> content = {
        {"static_items",
         "201,{\"t\":\"Card\"}\n202,{\"t\":\"Card\"}\n301,{\"t\":\"Gems\"}\n421,{\"t\":\"PredefinedItem\",\"q\":3}\n"
         "1011,{\"t\":\"Skin\",\"q\":2}\n1012,{\"t\":\"Skin\",\"q\":4}"},
        {"static_externalskins", "1011,{}\n1012,{}"},
        {"static_carddecks", R"(1,{"t":"Event","c1":201,"c2":202})"},
        {"static_cardevents", "1,{\"d\":[1],\"rew\":1}\n2,{\"d\":[1],\"rew\":1}"},
        {"static_cardeventrewards", R"(1,{"ths":[1,2],"reward":{"gems":[1,1]}})"},
        {"static_rushevents", R"(1,{"d":24,"gm":2,"gcm":5})"},
        {"static_hitthreeevents", R"(1,{"d":24,"t":"Attack","hit_pts":[1,1,1],"r":1})"},
        {"static_hitthreeeventrewards", R"(1,{"ths":[1],"reward":{"gems":[1]}})"},
        {"static_lotteryevents", R"(1,{"k":301})"},
        {"static_tournaments", R"(1,{"m":"national","d":7})"},
        {"static_tournamentrewards",
         "1,{\"m\":\"national\",\"no\":2,\"sno\":3,\"reward\":{\"gems\":300}}\n"
         "2,{\"m\":\"national\",\"no\":1,\"sno\":3,\"reward\":{\"gems\":600}}"},
        {"static_questgroups", "1,{\"d\":24,\"a\":[11,12]}\n3,{\"d\":168,\"a\":[13],\"is_newb\":true}"},
        {"static_quests",
         "11,{\"config\":6,\"req\":1,\"reward\":{\"gems\":3}}\n12,{\"config\":12,\"req\":2,\"reward\":{\"gems\":4}}\n"
         "13,{\"config\":13,\"req\":1,\"reward\":{\"gems\":5}}"},
    };
    // Places 1 to 40 earn the same, so a test of the boss need not know where its player ends up.
    for (int place = 1; place <= 40; ++place)
      content["static_rusheventrewards"] += "0_" + std::to_string(place) + ",{\"reward\":{\"gems\":5}}\n";
    for (const auto& [group, lines] : content) std::ofstream(folder / (group + ".txt")) << lines;
    Options options{.Content = Folder, .LineSeconds = 60, .Developer = true, .IsStepped = true};
    options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
    Server = std::make_unique<GameServer>(options);
    Ann = Server->CreatePlayer();
    Ben = Server->CreatePlayer();
  }

  Json Ask(Int player, const std::string& task, Json parameters = Json::object()) {
    return Server->Ask(player, "logged/" + task, std::move(parameters));
  }
  void Command(Int player, const std::string& command) { Ask(player, "player/console", {{"param", command}}); }
  // Time goes forward in one jump, and CatchUp handles what has fallen due by then. Tests that
  // need the moment in between change Now themselves.
  void Pass(Int seconds) {
    Now += seconds;
    Server->CatchUp();
  }
  Int GuildOf(Int player) {
    Int guild = 0;
    Server->WithWorld([&](World& world) { guild = world.Players.at(player).Guild; });
    return guild;
  }
  // Membership is stored twice, in the player and in the guild's list, and both have to change
  // together. The conditions of a "guild/join" request do not apply here.
  void Move(Int player, Int guild) {
    Server->WithWorld([&](World& world) {
      std::erase(world.Guilds.at(world.Players.at(player).Guild).Members, player);
      world.Players.at(player).Guild = guild;
      world.Guilds.at(guild).Members.push_back(player);
    });
  }
  // The running battle of the player's guild, or the boss.
  Json Roll(Int player, const std::string& type) {
    const Json login = Ask(player, "player/init");
    for (const auto& [id, battle] : login["battle_log"].items()) {
      if (battle["typ"] != type || battle["livets"] > Now.load() || battle["endts"] <= Now.load()) continue;
      return Ask(player, type == "rushevent" ? "rushevent/move" : "battle/move",
                 {{"battle_id", std::stoll(id)}, {"line", 9}, {"multiplier", 1}, {"dev_force_move", "Attack"}});
    }
    return nullptr;
  }
  void Receive(Int player, Int item) {
    Server->WithWorld([&](World& world) {
      // Takes the place of any gift with the id 1, and then collects it by the ordinary request,
      // so the item arrives as a real gift would.
      GiftsOf(world.Players.at(player))[1] = {{"layout", "Normal"}, {"items", {item}}, {"items_amount", {1}}};
    });
    Ask(player, "player/collectgift", {{"gift_id", 1}});
  }
  // The groups of the gifts that a client shows.
  std::multiset<std::string> Gifts(Int player) {
    std::multiset<std::string> groups;
    const Json answer = Ask(player, "player/getgifts");
    for (const Json& gift : answer["gifts"]) groups.insert(gift.value("layout", ""));
    return groups;
  }

  const TemporaryFolder Folder;
  // Rounded down to a whole number of weeks: 1'800'000'000 / 604'800 is 2976, which gives
  // 1'799'884'800. Days and weeks counted from zero therefore both start at this moment.
  std::atomic<Int> Now = 1'800'000'000 / (7 * SecondsPerDay) * 7 * SecondsPerDay;  // everything begins
  std::unique_ptr<GameServer> Server;
  Int Ann = 0, Ben = 0;
};

TEST_F(PrizesTest, WaitForAPlayerWhoIsAwayForMonths) {
  Server->WithWorld([&](World& world) { world.Players.at(Ann).Level = 14; });
  Roll(Ann, "battle");
  Roll(Ann, "rushevent");
  Pass(1);
  for (const char* hunt : {"endhunt", "endtreasure"}) Command(Ann, hunt);
  // Seven rounds make up a cup; "endround" saves the test from waiting ten minutes for each.
  for (int round = 0; round < 7; ++round) {
    Command(Ann, "endmatch won");
    Command(Ann, "endround");
    Pass(1);
  }
  Server->WithWorld([](World& world) {
    for (auto& [id, player] : world.Players) player.Items[201] = 2;
  });
  Ask(Ben, "cards/sendrequesteditem", {{"item_ids", "201"}, {"receiver_player_id", Ann}});
  // Sixty steps of a day, with the server catching up after each, while Ann collects nothing. Her
  // gifts must all still be there.
  for (int day = 0; day < 60; ++day) Pass(SecondsPerDay);
  const auto gifts = Gifts(Ann);
  for (const char* group :
       {"EBattle", "TournamentFinished", "ItemSent", "Achievement", "HitThreeEventMilestone", "Lottery"})
    EXPECT_EQ(gifts.count(group), 1u) << group;
}

TEST_F(PrizesTest, OfABattleGoOnceToAPlayerWhoHasRolledAndChangedGuild) {
  for (const bool isRival : {false, true}) {
    SCOPED_TRACE(isRival ? "to the other guild of the battle" : "to a guild with another battle");
    const Int cid = Server->CreatePlayer(), guild = GuildOf(cid);
    ASSERT_FALSE(Roll(cid, "battle").is_null());
    Int next = 0;
    Server->WithWorld([&](World& world) {
      // For a rival this finds the opponent in today's fixture. Otherwise it finds a guild from a
      // fixture in which the player's own guild has no part.
      for (const Fixture& fixture : world.Season.Fixtures)
        if (fixture.Day == world.Season.Day && (isRival == (fixture.Guild1 == guild || fixture.Guild2 == guild)))
          next = fixture.Guild1 == guild ? fixture.Guild2 : fixture.Guild1;
      world.Guilds.at(next).Open = true;
      world.Guilds.at(next).RequiredLevel = 1;
      for (auto& [id, battle] : world.Battles)
        for (Fighter& fighter : battle.Lines[9])
          if (fighter.Player == cid) fighter.Score = 1'000'000;  // earns more than any other battle
    });
    Ask(cid, "guild/join", {{"guild_id", next}});
    Pass(600);
    Server->WithWorld([&](World& world) {
      Player& player = world.Players.at(cid);
      std::vector<Json> guilds;
      for (const auto& [id, gift] : GiftsOf(player))
        if (gift["layout"] == "Battle") guilds.push_back(gift["pg"]);
      // Exactly one gift, and it names the guild for which the player rolled, not the one joined
      // before the end.
      EXPECT_EQ(guilds, std::vector<Json>{guild});
      // A map with numbers as keys becomes a list of pairs in JSON, hence the nested braces.
      EXPECT_EQ(Json(player.States)["SeasonHistoryState"]["Counts"]["BattlesFor"], Json({{guild, 1}}));
    });
  }
}

TEST_F(PrizesTest, OfABossArriveAfterItsRemovalFromTheTable) {
  Roll(Ann, "rushevent");
  Server->WithWorld([](World& world) {
    Json boss = Json(world.States).at("BossState");
    // The table of bosses has only the id 1. The state is written out, changed to 99 and loaded
    // again, so at the end of the day the running boss has no entry to look up.
    boss["Run"]["Id"] = 99;
    world.States.Load({{"BossState", boss}});
  });
  Pass(SecondsPerDay);
  EXPECT_EQ(Gifts(Ann).count("EBattle"), 1u);
}

TEST_F(PrizesTest, OfACupGoToThoseWhoHaveRolledForTheGuild) {
  // Ben has to start in a guild other than Ann's; if chance has put them together, the next number
  // is taken.
  const Int guild = GuildOf(Ann), other = GuildOf(Ben) == guild ? guild + 1 : GuildOf(Ben);
  Move(Ben, other);
  ASSERT_FALSE(Roll(Ann, "tournament").is_null());
  for (int round = 0; round < 7; ++round) {
    Server->WithWorld([&](World& world) {
      // A huge score in each line lets Ann's guild win this round, and so the cup. The added
      // fighter names no player, so Ann's own roll is what earns her the prize.
      for (auto& [id, battle] : world.Battles)
        if (const Int side = SideOf(battle, guild); side != 0 && battle.IsTournament)
          for (auto& line : battle.Lines) line.push_back({.Side = side, .Score = 1'000'000'000});
    });
    // The two change places before the last round: Ann leaves the winner after rolling for it, and
    // Ben joins it without having rolled.
    if (round == 6) {
      Move(Ann, other);
      Move(Ben, guild);
      Ask(Ben, "player/init");
    }
    Pass(600);
  }
  EXPECT_EQ(Gifts(Ann).count("TournamentFinished"), 1u) << "has fought for the winner";
  EXPECT_EQ(Gifts(Ben).count("TournamentFinished"), 0u) << "has only joined it";
}

TEST_F(PrizesTest, OfACupGoOnceToAPlayerWhoHasFoughtForSeveralGuilds) {
  Ask(Ann, "player/init");
  Server->WithWorld([&](World& world) {
    Json cup = Json(world.States).at("TournamentState");
    // Enters Ann as a fighter of all guilds, the winner included, so every result of the cup
    // concerns her.
    for (const auto& [id, guild] : world.Guilds) cup["Fighters"].push_back({id, {Ann}});
    world.States.Load({{"TournamentState", cup}});
  });
  Pass(7 * 600);
  EXPECT_EQ(Gifts(Ann).count("TournamentPromotion"), 4u) << "one for each stage";
  ASSERT_EQ(Gifts(Ann).count("TournamentFinished"), 1u);
  Server->WithWorld([&](World& world) {
    // Of all the places that her guilds reach, the single gift has to show the best one.
    for (const auto& [id, gift] : GiftsOf(world.Players.at(Ann)))
      if (gift["layout"] == "TournamentFinished") EXPECT_EQ(gift["place_no"], 1);
  });
}

TEST_F(PrizesTest, ALineThatEndsWithTheQuestsOfTheDayCounts) {
  Pass(SecondsPerDay - 30);
  ASSERT_FALSE(Roll(Ann, "battle").is_null());
  const Int guild = GuildOf(Ann);
  Server->WithWorld([&](World& world) {
    for (auto& [id, battle] : world.Battles)
      if (!battle.IsTournament && SideOf(battle, guild) != 0)
        battle.Lines.back().push_back({.Side = SideOf(battle, guild), .Score = 1'000'000'000});
  });
  Now += 30;
  Ask(Ann, "quests/getquests");  // before the server has closed the line
  Server->CatchUp();
  EXPECT_EQ(Gifts(Ann).count("Achievement"), 1u);
}

TEST_F(PrizesTest, TheQuestOfTheBossCountsItsAttacks) {
  Pass(SecondsPerHour);
  Roll(Ann, "rushevent");
  const Json answer = Roll(Ann, "rushevent");
  // Bit 1 stands for the second quest of group 1, number 12, which requires 2. Both rolls on the
  // boss were needed, and quest 11 at bit 0 is still open.
  EXPECT_EQ(answer["player_quests"]["1"]["complete_tkn"], 2);
}

TEST_F(PrizesTest, ASurpriseIsTheNextOutfitThatThePlayerLacksOrElseGems) {
  const auto state = [&] {
    std::tuple<bool, bool, Int> held;
    Server->WithWorld([&](World& world) {
      const Player& ann = world.Players.at(Ann);
      held = {ann.Items.contains(1011), ann.Items.contains(1012), ann.Gems};
    });
    return held;
  };
  const Int gems = std::get<Int>(state());
  // Item 421 is received three times: it turns into outfit 1011, then into 1012, and with both
  // held into 75 gems. Comparing the gems at each step shows that an outfit brings none besides.
  Receive(Ann, 421);
  EXPECT_EQ(state(), std::tuple(true, false, gems));
  Receive(Ann, 421);
  EXPECT_EQ(state(), std::tuple(true, true, gems));
  EXPECT_EQ(Ask(Ann, "player/init")["predefined_items"]["421"], 301) << "shown instead of an outfit";
  Receive(Ann, 421);
  EXPECT_EQ(state(), std::tuple(true, true, gems + 75));
}

TEST_F(PrizesTest, EachCardEventRewardsItsMilestonesOnce) {
  // Both events use deck 1 and reward the first and the second card. Card 201 pays in event 1 at
  // once and in event 2 a week later, which makes 2; the return of event 1 adds nothing. Card 202
  // then pays in event 1 and, after another week, in event 2, which makes 4. Gifts are left
  // uncollected, so the counts add up.
  Receive(Ann, 201);
  EXPECT_EQ(Gifts(Ann).count("CardEvent"), 1u);
  Pass(7 * SecondsPerDay);
  EXPECT_EQ(Gifts(Ann).count("CardEvent"), 2u) << "the next event has the same cards";
  Pass(7 * SecondsPerDay);
  EXPECT_EQ(Gifts(Ann).count("CardEvent"), 2u) << "the first one returns";
  Receive(Ann, 202);
  EXPECT_EQ(Gifts(Ann).count("CardEvent"), 3u);
  Pass(7 * SecondsPerDay);
  EXPECT_EQ(Gifts(Ann).count("CardEvent"), 4u) << "the second one has not rewarded the new card";
}

TEST_F(PrizesTest, ANewcomersWeekAndLetterWaitForTheEndOfTheTutorial) {
  Options options{.Content = Folder, .Newcomers = Newcomers::Tutorial, .IsStepped = true};
  options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
  // Replaces the fixture's server and its world, so the old ids no longer apply and Ann has to be
  // created again.
  Server = std::make_unique<GameServer>(options);
  Ann = Server->CreatePlayer();
  Int guild = 0;
  Server->WithWorld([&](World& world) {
    const auto open = std::ranges::find_if(world.Guilds, [](const auto& guild) { return guild.second.Open; });
    // Lowered so that a beginner can join; the search above looks for an open guild and not for a
    // level.
    open->second.RequiredLevel = 1;
    guild = open->first;
  });
  Ask(Ann, "guild/join", {{"guild_id", guild}});
  // Far longer than the 168 hours of quest group 3. Had the week begun with the player's creation,
  // it would be over by now.
  Pass(40 * SecondsPerDay);
  Ask(Ann, "player/init");
  Server->WithWorld([&](World& world) { world.Players.at(Ann).InTutorial = false; });
  const Json login = Ask(Ann, "player/init");
  const Json quests = Ask(Ann, "quests/getquests")["player_quests"]["3"];
  // The week counts from the first login after the tutorial and lasts the 168 hours of the table.
  EXPECT_EQ(quests["e"], Now + 7 * SecondsPerDay);
  EXPECT_EQ(quests["complete_tkn"], 1) << "what was done during the tutorial counts";
  ASSERT_EQ(login["player_messages"].size(), 1u);
  EXPECT_GT(login["player_messages"].front()["exp"], Now.load());
  EXPECT_EQ(Gifts(Ann).count("Normal"), 1u);
}

}  // namespace
}  // namespace Server::Tests

/*
 * Tests the whole server through WebSocket and HTTP clients, with a small content folder and a
 * world file that belong to one test. Clients send requests and check answers and pushes, and a
 * refused request is recognised by its "ymsg". WithWorld reaches into the state, either to prepare
 * what would take long to play or to check what no answer shows. Advance moves the clock and lets
 * the server catch up, so battles, days and tournaments pass at once. Start and KillAndRestart
 * replace the server, after which clients must connect to the new Port().
 */
#include <fstream>
#include <random>
#include <set>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/base/Secrets.h"
#include "server/base/Time.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/Feature.h"
#include "server/game/WorldStore.h"
#include "tests/server/ClientFixture.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {

namespace {

using namespace std::chrono_literals;

// A small sample of each static data group.
const std::map<std::string, std::string> TestContent = {
    {"staticdata_sent_ts", "1700000000"},
    {"static_gamesettings", "season_crit_game,[true,1.5,0.2]\nhit_three_required_level,1"},
    {"static_items",
     "|1|5\n101,ChestKey,{\"t\":\"ChestKey\",\"q\":1}\n201,Card,{\"t\":\"Card\",\"q\":1}\n202,Card,{\"t\":\"Card\","
     "\"q\":2}\n203,Card,{\"t\":\"Card\",\"q\":1}\n"
     "301,Gems,{\"t\":\"Gems\",\"q\":1}\n105,ChestKey,{\"t\":\"ChestKey\",\"q\":1}"},
    {"static_dailyloginrewards",
     "1,{\"No\":1,\"day\":1,\"reward\":{\"en\":10}}\n2,{\"No\":2,\"day\":2,\"reward\":{\"gems\":7}}"},
    {"static_shops", "1,{\"id\":1,\"pr\":20,\"rewards\":{\"en\":30}}"},
    {"static_chests",
     "1,{\"t\":\"Chest\",\"key\":101,\"pr1\":20,\"pr10\":180,\"pr_ex\":1,\"pr_exr\":5,\"ex_cd\":1,\"prv_en\":[5],\"prv_"
     "skins\":[201,202],\"prv_qual\":[50,"
     "50]}\n"
     "31,{\"t\":\"Chest\",\"key\":101,\"prv_skins\":[101,301],\"prv_quan\":[1,9],\"w_qual\":[1,2],\"w_pct\":[50,50],"
     "\"pr_w1\":[10,20]}"},
    {"static_carddecks",
     "1,{\"t\":\"Campaign\",\"for_ex\":true,\"lvl\":1,\"reward\":1,\"c1\":201,\"c2\":202}\n2,{\"t\":\"Campaign\","
     "\"lvl\":5,\"c1\":"
     "203}"},
    {"static_questgroups", "1,{\"d\":24,\"a\":[11,12],\"reward\":{\"gems\":5}}"},
    {"static_quests", "11,{\"config\":1,\"req\":2,\"reward\":{\"gems\":3},\"pts\":10}\n12,{\"config\":1,\"req\":3}"},
    {"static_hitthreeevents", "1,{\"d\":24,\"t\":\"Attack\",\"hit_pts\":[1,3,10],\"r\":1}"},
    {"static_hitthreeeventrewards", "1,{\"ths\":[10],\"reward\":{\"gems\":[5]}}"},
    {"static_lotteryevents", "1,{\"c\":1,\"k\":105,\"s\":[{\"c\":2,\"reward\":{\"gems\":10}}]}"},
    {"static_tournaments", "1,{\"m\":\"national\",\"d\":7}"},
    {"static_tournamentrewards", "1,{\"m\":\"national\",\"no\":1,\"reward\":{\"gems\":50}}"},
    {"static_rushevents", "1,{\"d\":24,\"gm\":2,\"gcm\":5}"},
    {"static_cardevents", "1,{\"d\":[1]}"},
    {"static_seasonpasses",
     "|1|1\n1,3,{\"no\":1,\"season_no\":3,\"pts\":0,\"normal\":{\"en\":10},\"premium\":{\"en\":20}}"},
};

// A feature with a member that is built in the wrong form on request.
std::atomic<bool> isMemberAnArray = false;
// The server calls this while it builds an answer, and the test switches the flag from its own
// thread, so the flag is atomic.
Json BuildShapes(Game&, Player&) {
  return isMemberAnArray ? Json::array({1, 2}) : Json::object();
}
// The registration runs before main and therefore holds for every server in this program. Its
// member is an empty object unless the flag is set.
const FeatureRegistration misshapen({.Name = "misshapen", .Members = {{"shapes", BuildShapes}}});

// Battle lines last one minute, and the clock moves only when a test advances it.
class GameServerTest : public testing::Test {
 protected:
  // This lies 1800 seconds after a multiple of 4200, so the next tournament begins 2400 seconds
  // later.
  static constexpr Int Noon = 1'800'000'000;

  // The content has to be on disk before Start, since each group is read from a file of its own
  // name.
  GameServerTest() {
    std::filesystem::create_directories(Folder / "halvik/static_data");
    for (const auto& [name, text] : TestContent)
      std::ofstream(Folder / ("halvik/static_data/" + name + ".txt")) << text;
    Start();
  }
  void Start(bool developer = true) {
    Options options{.WorldFile = WorldFile, .Content = Folder, .LineSeconds = 60};
    options.Developer = developer;
    options.Clock = [this] { return Now.load() * 1'000'000'000; };
    options.OnError = [this](const std::string& message) { Errors.push_back(message); };
    // The old server must have shut down and written its world before the new one loads the file.
    // The assignment alone would build the new server first.
    Server.reset();
    Server = std::make_unique<GameServer>(options);
  }

  // Restarts from the file as it is now, discarding what the server writes when it shuts down.
  void KillAndRestart() {
    // WithWorld holds the world still during the copy, so the file cannot change halfway.
    Server->WithWorld([&](World&) { std::filesystem::copy_file(WorldFile, Folder / "killed.json"); });
    Server.reset();
    // The rename replaces the file that the shutdown has just written with the earlier copy.
    std::filesystem::rename(Folder / "killed.json", WorldFile);
    Start();
  }

  // Steps the clock between two ticks, so that all features see the same time, and then ticks.
  void Advance(Int seconds) {
    // A negative number sets the clock back.
    Server->WithWorld([&](World&) { Now += seconds; });
    Server->CatchUp();
  }

  std::uint16_t Port() const { return Server->Port(); }

  // Parameters for a forced roll on the last line of the running battle.
  static Json Roll(const Json& state, const char* result, Int multiplier = 1) {
    Int running = 0;
    for (const auto& [id, battle] : state["battle_log"].items())
      if (battle["typ"] == "battle" && battle["livets"] <= state["ts"] && battle["finline"] < battle["linescnt"])
        running = std::stoll(id);
    return {
        {"multiplier", multiplier}, {"line", 9}, {"battle_id", running}, {"is_auto", 0}, {"dev_force_move", result}};
  }

  // A player's guild and the guild's member list must agree, so both change in one step. Erasing
  // first also avoids a double entry if the player is already in that guild. No request is
  // involved, so clients are not told.
  void MoveInto(Int guild, Int player) {
    Server->WithWorld([&](World& world) {
      std::erase(world.Guilds[world.Players[player].Guild].Members, player);
      world.Players[player].Guild = guild;
      world.Guilds[guild].Members.push_back(player);
    });
  }

  // Members are destroyed in reverse order. The server goes first and can still write its world,
  // read the clock and report errors while it shuts down.
  const TemporaryFolder Folder;
  const std::filesystem::path WorldFile = Folder / "world.json";
  std::atomic<Int> Now = Noon;
  std::vector<std::string> Errors;  // written by the server, so read it in WithWorld
  std::unique_ptr<GameServer> Server;
};

TEST_F(GameServerTest, LoginReturnsTheFullState) {
  Client client(Port());
  Json state = client.Login();
  EXPECT_EQ(state["ts"], Noon);
  EXPECT_EQ(state["player"]["lvl"], 1);
  EXPECT_EQ(state["player"]["is_tut"], false);
  // The objects in the state are keyed by text, so the number is turned into its JSON form.
  std::string guild = state["player"]["guild"].dump();
  EXPECT_GT(state["guilds"][guild]["members"].size(), 10u);
  EXPECT_TRUE(state["guilds"][guild]["members"].contains(std::to_string(client.Id)));
  // Each line has an entry in "fighters", even if nobody has rolled there yet.
  for (const auto& [id, battle] : state["battle_log"].items()) EXPECT_EQ(battle["fighters"].size(), battle["linescnt"]);
}

TEST_F(GameServerTest, BothPlayersOfAGuildSeeARoll) {
  Client ann(Port()), ben(Port());
  Json state = ann.Login();
  ben.Login();
  // Ben is already connected when he changes guilds, so the roll has to reach him as a push.
  MoveInto(state["player"]["guild"], ben.Id);

  Json roll = Roll(state, "Attack", 2);
  Json answer = ann.Ask("logged/battle/move", roll);
  // A multiplier of 2 costs two units of energy.
  EXPECT_EQ(answer["player"]["en"], state["player"]["en"].get<Int>() - 2);
  EXPECT_EQ(answer["move"]["slots"], Json({"Attack", "Attack", "Attack"}));
  std::string battle = roll["battle_id"].dump();
  Json mine = answer["battle_log"][battle]["fighters"]["9"][0];
  EXPECT_EQ(mine["sc"], answer["move"]["val"]);

  // Other pushes may arrive first, such as those about bots. Looking up the whole path is false
  // when a part of it is absent, and the id makes sure that the line is Ann's.
  auto seen = ben.Until([&](const Json& push) {
    auto line = Json::json_pointer("/battle_log/" + battle + "/fighters/9/0");
    return push.contains(line) && push[line]["id"] == ann.Id;
  });
  EXPECT_EQ(seen["battle_log"][battle]["fighters"]["9"][0], mine);
}

TEST_F(GameServerTest, CriticalHitStartsMinigameAndCanLevelUp) {
  Client client(Port());
  Json state = client.Login();
  // One point below level 2, so that the next roll brings the new level.
  Server->WithWorld([&](World& world) { world.Players[client.Id].Xp = 99; });
  Json hit = client.Ask("logged/battle/move", Roll(state, "Crit"));
  EXPECT_EQ(hit["player"]["lvl"], 2);
  EXPECT_TRUE(hit.contains("levelup_rewards"));
  const Json& game = hit["move"]["critgame_init"];
  // The middle of the range is the surest hit. The distance from "start" is turned into time with
  // the factor 1.5e9, so a distance of 0.4 means a tap 600'000'000 after "nts".
  double middle = (game["range_a"].get<double>() + game["range_b"].get<double>()) / 2;
  Int tap = game["nts"].get<Int>() + static_cast<Int>((middle - game["start"].get<double>()) * 1.5e9);
  // The smallest possible number would overflow in a careless subtraction. It must be refused
  // without using up the game, which the next tap still wins.
  EXPECT_TRUE(client.Ask("logged/battle/critgame", {{"ts", INT64_MIN}}).contains("ymsg"));
  Json won = client.Ask("logged/battle/critgame", {{"ts", tap}});
  EXPECT_EQ(won["crit_game"]["is_win"], true);
  EXPECT_TRUE(client.Ask("logged/battle/critgame", {{"ts", tap}}).contains("ymsg")) << "each hit is played once";
}

TEST_F(GameServerTest, InvalidRequestsAreRefusedWithoutSideEffects) {
  Client ann(Port()), ben(Port());
  Json state = ann.Login();
  ben.Login();
  Json roll = Roll(state, "Attack");
  // The parameters are taken by value, so each case changes its own copy of the valid roll.
  auto with = [](Json parameters, const char* key, Json value) {
    parameters[key] = std::move(value);
    return parameters;
  };
  // With 30 energy a multiplier of 31 is more than Ann can pay. The joker gets a known gift id for
  // the case below.
  Server->WithWorld([&](World& world) {
    world.Players[ann.Id].Energy = 30;
    GiftsOf(world.Players[ann.Id])[7] = {{"layout", "JokerCard"}};
  });
  // Each entry breaks one rule while the rest of the request stays plausible. The lines go from 0
  // to 9, so 10 is the first one outside. Shop 99 is not in the content, item 301 is gems and not
  // a card, and the messages are blank or begin like a command.
  const std::vector<std::pair<std::string, Json>> Forbidden = {
      {"battle/move", with(roll, "multiplier", 31)},
      {"battle/move", with(roll, "multiplier", -1)},
      {"battle/move", with(roll, "multiplier", 3)},
      {"battle/move", with(roll, "line", 10)},
      {"battle/move", with(roll, "line", "x")},
      {"battle/move", with(roll, "battle_id", 1)},
      {"battle/move", with(roll, "token", ben.Token)},
      {"battle/move", with(roll, "token", "made up")},
      {"battle/move", Json::object()},
      {"battle/sendgift", {{"gift_no", 1}}},
      {"player/shopbuy", {{"shop_id", 99}}},
      {"player/collectgift", {{"gift_id", 1}}},
      {"player/collectgift", {{"gift_ids", "7"}, {"card_ids", "301"}}},  // a joker can only become a card
      {"player/openchest", {{"chest_id", 1}, {"ntimes", 1}, {"for_key", 1}}},
      {"player/collectseasonpass", {{"no_normal", 0}, {"no_premium", 1}}},
      {"guild/removemember", {{"member_id", ben.Id}, {"reason", 0}}},
      {"guild/setbanner", {{"banner_csv", "1,2"}}},
      {"chat/addchat", {{"msg", "   "}}},
      {"chat/addchat", {{"msg", "/all hello"}}},
  };
  for (const auto& [task, parameters] : Forbidden) {
    Json answer = ann.Ask("logged/" + task, parameters);
    // An empty "ymsg" would count as a failure too, since the player must be told something.
    EXPECT_FALSE(answer.value("ymsg", "").empty()) << task << parameters << answer;
  }
  // Ten lines of 60 seconds fill the battle, so the roll that was valid before now comes too late.
  Advance(10 * 60);  // the battle is over
  EXPECT_TRUE(ann.Ask("logged/battle/move", roll).contains("ymsg"));
  // The energy was set to 30. The bound leaves room for 2 more after ten minutes, but not for a
  // refused request that paid something out.
  Server->WithWorld([&](World& world) { EXPECT_LE(world.Players[ann.Id].Energy, 32); });
}

TEST_F(GameServerTest, DeveloperFeaturesRequireADeveloperServer) {
  // This replaces the server of the fixture, so the client may connect only afterwards.
  Start(false);
  Client client(Port());
  Json state = client.Login();
  EXPECT_EQ(state["skip_tut"], 0);
  EXPECT_TRUE(client.Ask("logged/player/console", {{"param", "addgems 5"}}).contains("ymsg"));
  Json roll = Roll(state, "Gift");
  EXPECT_TRUE(client.Ask("logged/battle/move", roll).contains("ymsg"));
  // The same roll without the forced result is an ordinary one. This shows that the refusal was
  // due to that parameter.
  roll.erase("dev_force_move");
  EXPECT_TRUE(client.Ask("logged/battle/move", roll).contains("move"));
}

TEST_F(GameServerTest, ConsoleRunsTheCommandsOfAllFeatures) {
  Client client(Port());
  Int gems = client.Login()["player"]["gems"];
  auto run = [&](const std::string& line) { return client.Ask("logged/player/console", {{"param", line}}); };
  // The help is JSON inside a text field and has to be parsed a second time.
  Json help = Json::parse(run("help")["console"]["msg"].get<std::string>());
  EXPECT_EQ(help["ban"]["args"], Json::array({"player", "[seconds]"}));
  // A leading dot is accepted as well.
  EXPECT_EQ(run(".addgems 5")["player"]["gems"], gems + 5);
  // The sum includes the 5 gems of the command before, so the offer itself brings 80.
  EXPECT_EQ(run("buyoffer 101")["player"]["gems"], gems + 85);
  EXPECT_EQ(run("additem 201 3")["player_items"]["201"]["c"], 3);
  // An unknown command is answered with "ok" set to false, unlike a console that is refused
  // altogether.
  EXPECT_EQ(run("nonsense")["console"]["ok"], false);
}

TEST_F(GameServerTest, PrivateChatReachesOnlyTheRecipient) {
  Client ann(Port()), ben(Port()), eve(Port());
  ann.Login();
  ben.Login();
  eve.Login();
  Json answer = ann.Ask("logged/chat/addchat", {{"msg", "Cześć, Ben 👋"}, {"player2_id", ben.Id}});
  // Ben has asked for nothing, so the message must come as a push, with the same content as Ann's
  // answer.
  Json seen = ben.Until([](const Json& push) { return push.contains("chat"); });
  EXPECT_EQ(seen["chat"], answer["chat"]);
  EXPECT_EQ(seen["chat"].begin()->at("msg"), "Cześć, Ben 👋");
  // Eve asks for her own conversation with Ben, which must not show what Ann wrote to him.
  EXPECT_TRUE(eve.Ask("logged/chat/getchat", {{"player2_id", ben.Id}})["chat"].empty());

  ben.Ask("logged/chat/ban", {{"banned_id", ann.Id}});
  // The answer names the player who blocks the sender, so that Ann's client can tell which
  // conversation is closed.
  EXPECT_EQ(ann.Ask("logged/chat/addchat", {{"msg", "?"}, {"player2_id", ben.Id}})["priv_chat_blocked"], ben.Id);
}

TEST_F(GameServerTest, GuildCanBeCreatedJoinedAndLeft) {
  Client ann(Port()), ben(Port());
  ann.Login();
  ben.Login();
  // With "is_open" set to 0 the guild cannot simply be joined, and Ben has to apply.
  Json made =
      ann.Ask("logged/guild/takeover", {{"name", "Pine Cones"}, {"desc", ""}, {"is_open", 0}, {"req_level", 1}});
  Int guild = made["player"]["guild"];
  EXPECT_EQ(made["player"]["gems"], 100);
  EXPECT_TRUE(ben.Ask("logged/guild/join", {{"guild_id", guild}}).contains("ymsg")) << "it is closed";

  // The answer carries the id under which the master handles the application.
  Json asked = ben.Ask("logged/guild/applicationcreate", {{"guild_id", guild}, {"message", "please"}});
  ann.Ask("logged/guild/applicationhandle", {{"application_id", asked["application_id"]}, {"action", "accept"}});
  // Ben learns of his acceptance by a push, since Ann's request caused it.
  Json joined = ben.Until([](const Json& push) { return push.contains("player") && push["player"].contains("guild"); });
  EXPECT_EQ(joined["player"]["guild"], guild);

  ann.Ask("logged/guild/removemember", {{"member_id", ben.Id}, {"reason", 1}});
  // The condition is the same as for joining, so this relies on Until not returning that earlier
  // message again.
  Json left = ben.Until([](const Json& push) { return push.contains("player") && push["player"].contains("guild"); });
  EXPECT_EQ(left["player"]["kicked_from_guild"], guild);
}

TEST_F(GameServerTest, RewardsAreGivenOnce) {
  Client client(Port());
  Json state = client.Login();
  Int gems = state["player"]["gems"];
  EXPECT_TRUE(client.Ask("logged/player/collectdailyreward").contains("ymsg")) << "they begin on the second day";
  // A day later the first daily reward is due.
  Advance(SecondsPerDay);
  EXPECT_EQ(client.Ask("logged/player/collectdailyreward")["player"]["last_claimed_rew_day"], 1);
  EXPECT_TRUE(client.Ask("logged/player/collectdailyreward").contains("ymsg"));
  Advance(SecondsPerDay);
  // The second reward is the 7 gems that the content lists for day 2.
  EXPECT_EQ(client.Ask("logged/player/collectdailyreward")["player"]["gems"], gems + 7);

  // A new player already has a gift, and any one serves for this check.
  std::string gift = state["gifts"].items().begin().key();
  Json taken = client.Ask("logged/player/collectgift", {{"gift_id", gift}});
  // A collected gift is sent once more with "del", which tells the client to remove it.
  EXPECT_EQ(taken["gifts"][gift]["del"], 1);
  EXPECT_TRUE(client.Ask("logged/player/collectgift", {{"gift_id", gift}}).contains("ymsg"));

  // The purchase has to be announced before its receipt, because the order is matched with a
  // pending product.
  client.Ask("logged/offer/addpending", {{"product_id", "gems_pouch"}, {"sub_id", 102}});
  Json receipt = {{"transaction_data", R"({"orderId":"o1","productId":"gems_pouch"})"}};
  // The declarations are evaluated from left to right, so the second request really is the retry.
  Json paid = client.Ask("logged/offer/androidverify", receipt),
       again = client.Ask("logged/offer/androidverify", receipt);
  EXPECT_TRUE(paid["player"].contains("gems"));
  EXPECT_EQ(again["payment_status"], paid["payment_status"]) << "a retry must get the same result";
  // The retry repeats the status but brings no change of the player, so nothing is credited twice.
  EXPECT_FALSE(again.contains("player"));
}

TEST_F(GameServerTest, AnOrderBelongsToThePlayerWhoAskedForItsProduct) {
  Client ann(Port()), ben(Port()), cid(Port());
  const Int gems = ann.Login()["player"]["gems"];
  for (Client* client : {&ben, &cid}) client->Login();
  // The purchases are inserted as raw text, which also allows an empty list or a broken entry.
  const auto verify = [](Client& client, const std::string& purchases) {
    return client.Ask("logged/offer/iosverify", {{"transaction_data", R"({"purchases":[)" + purchases + "]}"}});
  };
  const std::string first = R"({"order":"o1","product":"x.y.gems_pouch"})";
  const std::string second = R"({"order":"o2","product":"x.y.gems_pouch"})";
  EXPECT_EQ(verify(ann, "")["payment_status"]["status"], "Empty");
  // Ann has not asked for this product yet, so the order is listed as an error and must remain
  // usable for later.
  EXPECT_EQ(verify(ann, first)["payment_status"]["error_transactions"], Json::array({"o1"}));

  // Cid is left out on purpose and serves as the player who never asked.
  for (Client* client : {&ann, &ben})
    client->Ask("logged/offer/addpending", {{"product_id", "gems_pouch"}, {"sub_id", 102}});
  // One entry that is not an object makes the server refuse the whole request, including the valid
  // order next to it. The next line shows that this order was not used up.
  EXPECT_TRUE(verify(ann, first + ",7").contains("ymsg"));
  EXPECT_EQ(verify(ann, first)["player"]["gems"], gems + 450);
  // The first order was already credited, so just the second adds 450 gems and the total is 900.
  EXPECT_EQ(verify(ann, first + "," + second)["player"]["gems"], gems + 900) << "paid on another device";
  // The order has been used by Ann. Ben gets it confirmed, so that his device can finish it, and
  // as an error, so that he gets no gems.
  const Json other = verify(ben, first);
  EXPECT_EQ(other["payment_status"]["confirmed_transactions"][0]["trans_id"], "o1") << "ann may never return";
  EXPECT_EQ(other["payment_status"]["error_transactions"], Json::array({"o1"})) << "it brings nothing";
  EXPECT_FALSE(other.contains("player"));
  EXPECT_EQ(verify(cid, first)["payment_status"]["status"], "Error") << "he buys something else";
}

// Two rolls complete the first quest but not the one that needs three. The faces also count for the dice hunt.
TEST_F(GameServerTest, RollsCountForQuestsAndEvents) {
  Client client(Port());
  Json state = client.Login();
  client.Ask("logged/battle/move", Roll(state, "Attack"));
  Json second = client.Ask("logged/battle/move", Roll(state, "Attack"));
  // Quest 11 needs two rolls and is complete now, while quest 12 needs three.
  EXPECT_EQ(second["player_quests"]["1"]["complete_tkn"], 1);
  EXPECT_EQ(second["player_quests"]["1"]["v2"]["1"], 2);
  // Three matching faces are worth the last value of "hit_pts", 10, and there were two such rolls.
  EXPECT_EQ(second["hit_three"]["1"]["ht_pts"], 20);
  Json reward = client.Ask("logged/quests/collect", {{"quest_id", 11}, {"quests_group_id", 1}});
  // The points of the group come from the collected quest, which is worth 10, and not from the
  // rolls.
  EXPECT_EQ(reward["player_quests"]["1"]["pts"], 10);
  EXPECT_TRUE(client.Ask("logged/quests/collect", {{"quest_id", 11}, {"quests_group_id", 1}}).contains("ymsg"));
}

TEST_F(GameServerTest, ANewNameReachesTheBattlesOfThePlayer) {
  Client ann(Port()), ben(Port());
  const Json state = ann.Login();
  ben.Login();
  MoveInto(state["player"]["guild"], ben.Id);
  const Json roll = Roll(state, "Attack");
  ann.Ask("logged/battle/move", roll);
  // The pushes about the roll itself still carry the old name and are dropped here.
  ben.Pushes.clear();
  ann.Ask("logged/player/changename", {{"name", "Zosia"}});
  ben.Until([&](const Json& push) {
    // A push without this line yields an empty array, in which no fighter matches, so the wait
    // goes on.
    const Json fighters =
        push.value(Json::json_pointer("/battle_log/" + roll["battle_id"].dump() + "/fighters/9"), Json::array());
    return std::ranges::any_of(fighters, [&](const Json& one) { return one["id"] == ann.Id && one["nm"] == "Zosia"; });
  });
}

TEST_F(GameServerTest, PlayersMeetInTheDiceHunt) {
  Client ann(Port()), ben(Port()), cat(Port());
  cat.Login();  // has no points
  // One roll brings Ann 10 points.
  ann.Ask("logged/battle/move", Roll(ann.Login(), "Attack"));
  const Json start = ben.Login();
  // Ben gets a pace of 400 rolls a day. He must still land in the same ranking as the others.
  Server->WithWorld([&](World& world) { world.Players[ben.Id].States.Load({{"HuntState", {{"RollsPerDay", 400}}}}); });
  for (int rolls = 2; rolls > 0; --rolls) ben.Ask("logged/battle/move", Roll(start, "Attack"));
  const auto ranking = [](Client& client) {
    return client.Ask("logged/player/gethitthreeranking", {{"event_id", 1}})["hit_three"]["1"]["ht_ranking"];
  };
  const Json seen = ranking(ann);
  // A row holds the points and then the player. Each of the three must appear exactly once, even
  // Cat, who has 0 points.
  for (const auto& row : {Json{0, cat.Id}, Json{10, ann.Id}, Json{20, ben.Id}})
    EXPECT_EQ(std::ranges::count(seen, row), 1) << seen;
  // The ranking is one shared list, so it may not depend on who asks.
  for (Client* other : {&ben, &cat}) EXPECT_EQ(ranking(*other), seen);
}

TEST_F(GameServerTest, TheFirstPlayerOfADiceHuntFindsRivals) {
  Client client(Port());
  client.Login();
  // Sets the player's pace and returns the points in the first row, which has the highest score.
  const auto bestAt = [&](Int rollsPerDay) {
    Server->WithWorld(
        [&](World& world) { world.Players[client.Id].States.Load({{"HuntState", {{"RollsPerDay", rollsPerDay}}}}); });
    const Json answer = client.Ask("logged/player/gethitthreeranking", {{"event_id", 1}});
    return answer["hit_three"]["1"]["ht_ranking"][0][0].get<Int>();
  };
  const Int before = bestAt(0);
  // The player and the event are the same in both calls, so the higher score must come from the
  // pace. The rivals therefore have to follow a change that is made after the first ranking.
  EXPECT_GT(bestAt(400), before);
}

TEST_F(GameServerTest, SentCardsMustMatchTheRequestAndTheDailyLimit) {
  Client ann(Port()), ben(Port());
  Int guild = ann.Login()["player"]["guild"];
  ben.Login();
  MoveInto(guild, ben.Id);
  // Ann has 20 of each card, so none of the refusals below can be due to a lack of cards.
  Server->WithWorld([&](World& world) { world.Players[ann.Id].Items = {{201, 20}, {202, 20}}; });
  Int request = ben.Ask("logged/cards/requestitem", {{"item_id", 201}}).at("chat").begin()->at("req_id");
  // Returns whether the cards were accepted. The extra parameters are merged in, so that a case
  // can add a request or an event.
  auto gives = [&](const char* cards, Int to, Json more = Json::object()) {
    more.update({{"item_ids", cards}, {"receiver_player_id", to}});
    return !ann.Ask("logged/cards/sendrequesteditem", more).contains("ymsg");
  };
  // The request belongs to Ben, so it covers neither another receiver nor, in the next case,
  // another card.
  EXPECT_FALSE(gives("201", 1005, {{"item_request_id", request}}));
  EXPECT_FALSE(gives("202", ben.Id, {{"item_request_id", request}}));
  EXPECT_TRUE(gives("201", ben.Id, {{"item_request_id", request}}));
  EXPECT_TRUE(gives("201,201,202,202", ben.Id));
  // One card answered the request and four came in a single sending, so there must be two gifts.
  // The sizes are sorted because the order of the gifts does not matter.
  Server->WithWorld([&](World& world) {
    std::vector<std::size_t> sizes;
    for (const auto& [id, gift] : GiftsOf(world.Players[ben.Id]))
      if (gift.value("layout", "") == "ItemSent") sizes.push_back(gift["items"].size());
    std::ranges::sort(sizes);
    EXPECT_EQ(sizes, (std::vector<std::size_t>{1, 4})) << "what is sent together arrives together";
  });
  // Five cards have been sent by now, and the refused attempts did not count. The sixth is over
  // the limit.
  EXPECT_FALSE(gives("201", ben.Id));
  // The content knows just event 1, so naming event 77 must not open a way around the limit.
  EXPECT_FALSE(gives("201", ben.Id, {{"exchange_event_id", 77}}));
}

TEST_F(GameServerTest, CardsAreSentOnlyToPlayersWhoseLevelOpensTheSet) {
  Client ann(Port()), ben(Port());
  Int guild = ann.Login()["player"]["guild"];
  ben.Login();
  MoveInto(guild, ben.Id);
  // Card 203 belongs to the set that opens at level 5, and Ben starts at level 1.
  Server->WithWorld([&](World& world) { world.Players[ann.Id].Items = {{203, 3}}; });
  // The list of receivers and the sending itself are checked side by side, since a player who is
  // offered must also be accepted.
  const auto isReceiver = [&] {
    const Json answer = ann.Ask("logged/cards/getcardreceivers", {{"card_id", 203}});
    return std::ranges::any_of(answer["card_receivers"], [&](const Json& id) { return id == ben.Id; });
  };
  const auto isSent = [&] {
    return !ann.Ask("logged/cards/sendrequesteditem", {{"item_ids", "203"}, {"receiver_player_id", ben.Id}})
                .contains("ymsg");
  };
  EXPECT_FALSE(isReceiver());
  EXPECT_FALSE(isSent());
  // Nothing but the level changes, so it alone decides both results.
  Server->WithWorld([&](World& world) { world.Players[ben.Id].Level = 5; });
  EXPECT_TRUE(isReceiver());
  EXPECT_TRUE(isSent());
}

TEST_F(GameServerTest, OnlyTheFirstAnswerToACardRequestTakesACard) {
  Client ann(Port()), ben(Port()), cat(Port());
  Int guild = ann.Login()["player"]["guild"];
  for (Client* client : {&ben, &cat}) {
    client->Login();
    MoveInto(guild, client->Id);
  }
  // Both helpers hold the same two cards, so the order of their answers is the only difference.
  Server->WithWorld([&](World& world) { world.Players[ann.Id].Items = world.Players[cat.Id].Items = {{201, 2}}; });
  Json request = {{"item_ids", "201"}, {"receiver_player_id", ben.Id}};
  // The request is posted in the chat, and its id is found in that message.
  request["item_request_id"] = ben.Ask("logged/cards/requestitem", {{"item_id", 201}}).at("chat").begin()->at("req_id");
  EXPECT_FALSE(ann.Ask("logged/cards/sendrequesteditem", request).contains("ymsg"));
  EXPECT_TRUE(cat.Ask("logged/cards/sendrequesteditem", request).contains("ymsg"));
  // Ann has paid one card and Cat none, although Cat's request was valid when it was composed. Ben
  // has exactly one gift.
  Server->WithWorld([&](World& world) {
    EXPECT_EQ(world.Players[ann.Id].Items[201], 1);
    EXPECT_EQ(world.Players[cat.Id].Items[201], 2);
    EXPECT_EQ(std::ranges::count_if(GiftsOf(world.Players[ben.Id]),
                                    [](const auto& gift) { return gift.second.value("layout", "") == "ItemSent"; }),
              1);
  });
}

TEST_F(GameServerTest, CooldownCanBeSkippedOnlyWhileActive) {
  Client client(Port());
  client.Login();
  Server->WithWorld([&](World& world) { world.Players[client.Id].Items = {{201, 2}}; });
  // Trading the one spare card starts the cooldown of the chest.
  client.Ask("logged/cards/exchangeduplicates", {{"chest_id", 1}, {"item_ids", "201"}});
  EXPECT_FALSE(client.Ask("logged/cards/resetexchangetimer", {{"chest_id", 1}}).contains("ymsg"));
  // The first skip has ended the cooldown, so there is nothing left to pay for.
  EXPECT_TRUE(client.Ask("logged/cards/resetexchangetimer", {{"chest_id", 1}}).contains("ymsg"));
}

TEST_F(GameServerTest, AcademyLinksCannotFormACycle) {
  Client ann(Port()), ben(Port());
  ann.Login();
  ben.Login();
  constexpr Int AnnsGuild = 1000001, BensGuild = 1000002, ThirdGuild = 1000003;
  MoveInto(AnnsGuild, ann.Id);
  MoveInto(BensGuild, ben.Id);
  // The players are made masters directly, because founding guilds is not the subject here.
  Server->WithWorld([&](World& world) {
    world.Guilds[AnnsGuild].Master = ann.Id;
    world.Guilds[BensGuild].Master = ben.Id;
  });
  auto invites = [](Client& master, Int guild) {
    return !master.Ask("logged/guild/academyrequest", {{"guild_id", guild}}).contains("ymsg");
  };
  EXPECT_TRUE(invites(ann, BensGuild));
  EXPECT_FALSE(invites(ben, ThirdGuild)) << "the invitation is still unanswered";
  // The client sends this flag as a floating-point number, so 1.0 must count as yes.
  ben.Ask("logged/guild/academyconfim", {{"accept", 1.0}});
  // Ben's guild is now the academy of Ann's. If it could invite hers in turn, the two would form a
  // circle.
  EXPECT_FALSE(invites(ben, AnnsGuild));
  EXPECT_FALSE(invites(ben, ThirdGuild)) << "it is an academy itself";
}

TEST_F(GameServerTest, PlayerWithoutGuildGivesToFriendsOrKeepsTheGift) {
  Client client(Port());
  Json state = client.Login(), roll = Roll(state, "Gift");
  // The ids are keys and therefore text, so this also checks that a battle id is accepted in that
  // form.
  for (const auto& [id, battle] : state["battle_log"].items())
    if (battle["typ"] == "rushevent") roll["battle_id"] = id;
  Server->WithWorld([&](World& world) { world.Players[client.Id].Guild = 0; });
  // With neither guild nor friends there is nobody to choose, and the gift goes to the player.
  EXPECT_EQ(client.Ask("logged/rushevent/move", roll)["giftselect"][0]["pl"], client.Id);
  // The first player is a bot and needs some time to accept, hence the minute that follows.
  client.Ask("logged/friends/invitefriend", {{"player_id", FirstPlayer}});
  Advance(60);
  EXPECT_EQ(client.Ask("logged/rushevent/move", roll)["giftselect"][0]["pl"], FirstPlayer);
}

TEST_F(GameServerTest, ANewBossIsAnnouncedAndTheResultOfTheLastOneStays) {
  Client client(Port());
  Json state = client.Login(), roll = Roll(state, "Attack");
  std::string boss;
  for (const auto& [id, battle] : state["battle_log"].items())
    if (battle["typ"] == "rushevent") boss = id;
  roll["battle_id"] = boss;
  // Two attacks in a row raise the streak, so the reported multiplier is first 1 and then 2.
  for (int streak : {1, 2}) {
    Json answer = client.Ask("logged/rushevent/move", roll);
    EXPECT_EQ(answer["rush_event_streak"][boss]["multiplier"], streak);
  }
  Json score = client.Ask("logged/ranking/get", {{"type", "BossEventGlobal"}})["ranking"]["BossEventGlobal"];
  EXPECT_GT(score["player_rank"]["score"], 0);
  // Ranks begin at 1 and the ladder at index 0, hence the subtraction. The second value of a row
  // is the player.
  EXPECT_EQ(score["ladder"][score["player_rank"]["rank"].get<std::size_t>() - 1][1], client.Id);
  // Until would otherwise accept news about the boss that is still there.
  client.Pushes.clear();
  Advance(24 * 3600);
  Json news = client.Until([](const Json& message) { return message.contains("rush_events"); });
  // The announcement should hold the new boss alone, and not the one that has just ended.
  ASSERT_EQ(news["battle_log"].size(), 1U);
  EXPECT_NE(news["battle_log"].begin().key(), boss);
  EXPECT_TRUE(client.Ask("logged/rushevent/move", roll).contains("ymsg")) << "it is over";
  Json result = client.Ask("logged/battle/getbattle", {{"battle_id", boss}});
  // The player attacked twice but has one entry, so the list is longer by exactly one than at
  // login.
  EXPECT_EQ(result["battle_log"][boss]["fighters"]["0"].size(), state["battle_log"][boss]["fighters"]["0"].size() + 1);
  EXPECT_TRUE(client.Login(client.Token)["battle_log"].contains(boss)) << "as if the app had slept";
  // The result is kept for one more boss and then dropped.
  Advance(24 * 3600);
  EXPECT_TRUE(client.Ask("logged/battle/getbattle", {{"battle_id", boss}}).contains("ymsg")) << "it is long over";
}

TEST_F(GameServerTest, AHuntWhoseDaysHaveMovedKeepsItsPoints) {
  std::string token;
  {
    // The inner scope disconnects the client before the server is replaced. The token is all that
    // is needed to return.
    Client client(Port());
    client.Ask("logged/battle/move", Roll(client.Login(), "Attack"));
    token = client.Token;
  }
  // The temporary stream is closed at the end of the statement, so the file is complete when Start
  // reads it. The event now lasts 168 hours and not 24.
  std::ofstream(Folder / "halvik/static_data/static_hitthreeevents.txt")
      << R"(1,{"d":168,"t":"Attack","hit_pts":[1,3,10],"r":1})";
  Start();
  Client client(Port());
  const Json state = client.Login(token);
  // The roll before the restart gave 10 points and this one adds 10. A hunt that had begun anew
  // would show 10.
  EXPECT_EQ(client.Ask("logged/battle/move", Roll(state, "Attack"))["hit_three"]["1"]["ht_pts"], 20);
}

TEST_F(GameServerTest, ABossWhoseDaysHaveMovedEndsNow) {
  const auto restartWith = [&](const char* bosses) {
    std::ofstream(Folder / "halvik/static_data/static_rushevents.txt") << bosses;
    Start();
  };
  // The first boss would stay for 120 hours, and the later change to 24 moves the limits of its
  // days.
  restartWith("1,{\"d\":120}");
  std::string token;
  // Attacks the boss listed in the state and returns its id, so that the bosses before and after
  // the restart can be compared.
  const auto attack = [&](Client& client, const Json& state) {
    Json roll = Roll(state, "Attack");
    for (const auto& [id, battle] : state["battle_log"].items())
      if (battle["typ"] == "rushevent") roll["battle_id"] = id;
    client.Ask("logged/rushevent/move", roll);
    return roll["battle_id"].get<std::string>();
  };
  std::string boss;
  {
    Client client(Port());
    boss = attack(client, client.Login());
    token = client.Token;
  }
  restartWith("1,{\"d\":24}");
  Client client(Port());
  const Json state = client.Login(token);
  EXPECT_EQ(state["player_quests"]["1"]["v2"]["1"], 1) << "the quests of the day go on";
  // The attack reaches a new boss, because the old one no longer fits the configured days.
  EXPECT_NE(attack(client, state), boss);
  // The old battle can still be viewed, but its end must not lie in the future any more.
  EXPECT_LE(client.Ask("logged/battle/getbattle", {{"battle_id", boss}})["battle_log"][boss]["endts"], Now.load());
}

TEST_F(GameServerTest, RivalsAgainstABossGrowWithThePlayer) {
  Client client(Port());
  client.Login();
  // Sets the level, lets three hours pass for the rivals to follow, and returns the best and the
  // worst score of the ladder.
  const auto places = [&](Int level) {
    Server->WithWorld([&](World& world) { world.Players[client.Id].Level = level; });
    Advance(3 * 3600);
    const Json ranking = client.Ask("logged/ranking/get", {{"type", "BossEventGlobal"}})["ranking"]["BossEventGlobal"];
    return std::pair(ranking["ladder"].front()[0].get<Int>(), ranking["ladder"].back()[0].get<Int>());
  };
  const auto [best, worst] = places(8);
  EXPECT_GT(best, 3 * worst) << "a player's place must depend on the player";
  // The rise from level 8 to 98 must show clearly, so the best score has to grow more than
  // eightfold.
  EXPECT_GT(places(98).first, 8 * best);
}

TEST_F(GameServerTest, AttacksOnABossAreWorthMoreInItsLastHalfHour) {
  Client client(Port());
  Json state = client.Login(), roll = Roll(state, "Attack");
  Int end = 0;
  for (const auto& [id, battle] : state["battle_log"].items())
    if (battle["typ"] == "rushevent") roll["battle_id"] = id, end = battle["endts"];
  const auto damage = [&] { return client.Ask("logged/rushevent/move", roll)["move"]["val"].get<double>(); };
  // The last half hour has 1800 seconds, so this is the last second before it.
  Advance(end - 1801 - Now);
  const double usual = damage();
  // The clock is now 801 seconds before the end and well inside the half hour. The pause is also
  // needed so that both attacks count without a streak, and the ratio shows the bonus alone.
  Advance(1000);  // the streak is over
  EXPECT_NEAR(damage() / usual, state["setup"]["skirmishbon"], 0.01);
  EXPECT_GT(state["setup"]["skirmishbon"], 1);
}

TEST_F(GameServerTest, SettingTheClockBackKeepsTournamentResults) {
  // From the start time it takes 2400 seconds to the next tournament. Adding 590 leaves ten
  // seconds until the second round, as a round lasts 600.
  Advance(4200 - Noon % 4200 + 590);  // shortly before the second round
  Advance(20);
  // Counts the finished lines of all tournament battles, so a loss in any one of them shows.
  auto results = [&] {
    std::size_t lines = 0;
    Server->WithWorld([&](World& world) {
      for (const auto& [id, battle] : world.Battles) lines += battle.IsTournament ? battle.Results.size() : 0;
    });
    return lines;
  };
  auto before = results();
  // The clock is back in the first round, whose results already exist and must not be dropped or
  // played again.
  Advance(-20);
  EXPECT_EQ(results(), before);
}

TEST_F(GameServerTest, BotsFinishTheBattleAndTheNextDayBegins) {
  Client client(Port());
  Json state = client.Login();
  // The roll is on the last line, so the lines before it are left to the bots.
  client.Ask("logged/battle/move", Roll(state, "Attack"));
  std::string battle = Roll(state, "")["battle_id"].dump();
  // One line lasts 60 seconds, so the first one has just closed.
  Advance(61);
  Json closed = client.Until([&](const Json& push) {
    return push.contains("battle_log") && push["battle_log"].contains(battle) &&
           push["battle_log"][battle].contains("finline");
  });
  EXPECT_EQ(closed["battle_log"][battle]["finline"], 1);
  // The rest of the ten lines pass, which ends the battle and brings its gift.
  Advance(10 * 60);
  client.Until([](const Json& push) {
    const Json gifts = push.value("gifts", Json::object());
    return std::ranges::any_of(gifts, [](const Json& gift) { return gift.value("layout", "") == "Battle"; });
  });
  const Json news = client.Until([](const Json& push) { return push.contains("season"); });
  EXPECT_GT(news["guilds"][state["player"]["guild"].dump()]["members"].size(), 1u) << "they have reached new levels";
  // The new battles must not start empty, so each needs at least one fighter on its first line.
  Server->WithWorld([&](World& world) {
    for (const auto& [id, running] : world.Battles) EXPECT_GT(running.Lines[0].size(), 0u);
  });
}

TEST_F(GameServerTest, TournamentIsPlayedToTheFinal) {
  // This is 2400 seconds, as the start time lies 1800 seconds after a multiple of 4200.
  Advance(4200 - Noon % 4200);  // a cup of seven rounds begins
  Client client(Port());
  Json state = client.Login();
  Int match = 0;
  for (const auto& [id, battle] : state["battle_log"].items())
    if (battle["typ"] == "tournament") match = std::stoll(id);
  Json roll = {{"multiplier", 1}, {"line", 0}, {"battle_id", match}, {"dev_force_move", "Attack"}};
  EXPECT_TRUE(client.Ask("logged/tournament/move", roll).contains("move"));
  std::map<Int, int> stages;
  // The first of the seven rounds is already running, so six steps lead to the last. Waiting for
  // the push after each step makes sure that the server has finished the round.
  for (int round = 0; round < 6; ++round) {
    Advance(600);
    client.Until([](const Json& push) { return push.contains("season"); });  // the next day of the league, too
  }
  Json cup = client.Ask("logged/tournament/getlist");
  for (const auto& one : cup["tournament_map"]["1"]) ++stages[one["s"]];
  // The group stage takes three rounds of 24 matches, because each of the 48 guilds meets three
  // others. Then come 8, 4 and 2 matches, and in the last round the final and the match for the
  // third place.
  EXPECT_EQ(stages, (std::map<Int, int>{{0, 72}, {1, 8}, {2, 4}, {3, 2}, {4, 2}}));
}

TEST_F(GameServerTest, WorldSurvivesRestartAndIsReproducibleFromSeed) {
  // The fresh world is kept for the comparison at the end, before any player changes it.
  Json first;
  Server->WithWorld([&](World& world) { first = Save(world); });
  std::string token;
  {
    Client client(Port());
    client.Login();
    client.Ask("logged/player/changename", {{"name", "Zażółć"}});
    token = client.Token;
  }
  Start();
  Client again(Port());
  EXPECT_EQ(again.Login(token)["player"]["name"], "Zażółć");
  // The login above has shown that the token is still recognised, although its plain text must not
  // be in the file.
  std::ifstream saved(WorldFile);
  std::string text((std::istreambuf_iterator<char>(saved)), {});
  EXPECT_EQ(text.find(token), text.npos) << "the file contains a login token";

  // The server writes its world when it shuts down, so the file can be removed only after that.
  Server.reset();
  std::filesystem::remove(WorldFile);
  Start();
  // The clock has not moved, so time and seed are the same as at first. Any other source of chance
  // would show as a difference.
  Server->WithWorld([&](World& world) { EXPECT_EQ(Save(world), first); });
}

TEST_F(GameServerTest, AnsweredRequestsSurviveAKill) {
  Client ann(Port()), ben(Port());
  Json roll = Roll(ann.Login(), "Attack");
  ben.Login();
  // The answers are kept, because whatever the server has confirmed must still be there after the
  // restart.
  Json rolled = ann.Ask("logged/battle/move", roll);
  Json chat = ann.Ask("logged/chat/addchat", {{"msg", "still here?"}, {"player2_id", ben.Id}});
  Post(Port(), "/account/register/", "email=ann%40example.com&password=dice+and+tea&acceptTerms=True");
  KillAndRestart();

  Client newcomer(Port()), benAgain(Port()), annAgain(Port());
  // The newcomer is created before the others return. If the ids had been lost, this player could
  // get one that is already taken.
  newcomer.Login();
  benAgain.Login(ben.Token);
  Json state = annAgain.Login(ann.Token);
  EXPECT_EQ(annAgain.Id, ann.Id);
  EXPECT_EQ(benAgain.Id, ben.Id);
  EXPECT_GT(newcomer.Id, ben.Id);
  EXPECT_EQ(state["player"]["en"], rolled["player"]["en"]);
  EXPECT_TRUE(state["gifts"].contains(rolled["gifts"].begin().key())) << "the roll reached a dice hunt milestone";
  EXPECT_EQ(state["player_messages"].size(), 1u) << "the welcome message is sent once";
  std::string battle = roll["battle_id"].dump();
  // The answer holds just the changed entry, while the login lists all fighters of the line, with
  // the latest one at the end.
  EXPECT_EQ(state["battle_log"][battle]["fighters"]["9"].back(), rolled["battle_log"][battle]["fighters"]["9"][0]);
  EXPECT_EQ(benAgain.Ask("logged/chat/getchat", {{"player2_id", ann.Id}})["chat"], chat["chat"]);
  // The letter with the code was written before the kill, and without it the registration could
  // not be completed.
  EXPECT_TRUE(Get(Port(), "/mail/ann@example.com").second.starts_with("Your code"));
}

TEST_F(GameServerTest, PlayerSurvivesAKillRightAfterCreation) {
  // The player is created but does not log in, so creation alone must have reached the file.
  Json login = Client(Port()).Ask("unlogged/createplayer")["login"];
  KillAndRestart();
  Client other(Port()), again(Port());
  // Another player comes first, who would take over the id if it had been forgotten.
  other.Login();
  again.Login(login["token"]);
  EXPECT_EQ(again.Id, login["id"]);
}

TEST_F(GameServerTest, RequestsWriteOnlyWhatTheyChange) {
  Advance(4200 - Noon % 4200);  // all battles have just begun
  Client client(Port());
  Json roll = Roll(client.Login(), "Attack");
  // The remaining 20 seconds of the line leave time for the requests below without a change by the
  // bots.
  Advance(40);  // the bots roll in every battle, and have greeted the player
  const auto before = std::filesystem::file_size(WorldFile);
  client.Ask("logged/battle/move", roll);
  const auto after = std::filesystem::file_size(WorldFile);
  EXPECT_GT(after, before);
  // The file grows by less than a twentieth, which means that a roll adds its changes and does not
  // write the world again.
  EXPECT_LT(after - before, before / 20);
  client.Ask("logged/player/getgifts");
  // Reading the gifts changes nothing, so the size must be exactly the same.
  EXPECT_EQ(std::filesystem::file_size(WorldFile), after);
}

TEST_F(GameServerTest, NamesThePortThatItFindsTaken) {
  try {
    // Without a WorldFile the second server stays away from the file of the first. The port alone
    // must stop it.
    GameServer({.Port = Port(), .Content = Folder});
    FAIL() << "two servers listen on one port";
  } catch (const std::exception& error) {
    EXPECT_NE(std::string(error.what()).find(std::to_string(Port())), std::string::npos) << error.what();
  }
}

TEST_F(GameServerTest, StartsOnAnEmptyFile) {
  Server.reset();
  // The file is emptied after the shutdown, which would otherwise fill it again. An empty file
  // counts as no world, so a new one is made.
  std::filesystem::resize_file(WorldFile, 0);
  Start();
  EXPECT_NE(Client(Port()).Login()["player"]["guild"], 0);
}

TEST_F(GameServerTest, FailedSaveIsRetriedAndBlocksOnlyNewPlayers) {
  Client client(Port()), newcomer(Port());
  client.Login();
  std::filesystem::remove(WorldFile);
  std::filesystem::create_directory(Folder / "world.json.new");  // makes every save fail
  // A player who is already known can go on, and the change waits in memory for the next save.
  EXPECT_EQ(client.Ask("logged/player/changename", {{"name", "Patient"}})["player"]["name"], "Patient");
  // A new player would be lost in a crash and the id given out twice, so none is created. The
  // unknown token in the next line would also lead to a new player.
  EXPECT_TRUE(newcomer.Ask("unlogged/createplayer").contains("ymsg"));
  EXPECT_TRUE(newcomer.Ask("logged/player/init", {{"token", "from an earlier world"}}).contains("ymsg"));

  std::filesystem::remove(Folder / "world.json.new");
  // Ten seconds give the server time to try again. KillAndRestart copies the world file and so
  // fails if it has not been written by then.
  Advance(10);
  KillAndRestart();
  EXPECT_EQ(Client(Port()).Login(client.Token)["player"]["name"], "Patient");
}

TEST_F(GameServerTest, StaticDataPrecedesTheAnswerInOneFrame) {
  Client client(Port());
  // The client claims data from time 5, older than the 1700000000 of the content, and therefore
  // gets everything.
  Json answer = client.Ask("unlogged/getstaticdata", {{"lang", "en"}, {"ts", 5}});
  ASSERT_EQ(client.StaticData.size(), 1u);
  EXPECT_TRUE(client.StaticData[0].starts_with("###STATICDATA###1700000000\n+"));
  // The text after the group name is the first line of its file, here the header of the items.
  EXPECT_NE(client.StaticData[0].find("\n+static_items|1|5\n101,ChestKey,{"), std::string::npos);
  EXPECT_EQ(answer["staticdata_ts"], 1700000000);
  // Now the client names the current time and gets an answer without data.
  client.Ask("unlogged/getstaticdata", {{"lang", "en"}, {"ts", 1700000000}});
  EXPECT_EQ(client.StaticData.size(), 1u) << "sent again to an up-to-date client";
}

TEST_F(GameServerTest, SecondDeviceTakesOverThePlayer) {
  Client phone(Port()), tablet(Port());
  phone.Login();
  tablet.Login(phone.Token);
  EXPECT_EQ(tablet.Id, phone.Id);
  // The phone is told the reason before its connection ends, so it can show more than a lost
  // connection.
  phone.Until([](const Json& push) { return push.value("status", "") == "device_changed"; });
  EXPECT_TRUE(phone.IsClosedByServer());
  // Closing the phone must not affect the tablet, which uses the same token.
  EXPECT_TRUE(tablet.Ask("logged/player/void").contains("player"));
}

TEST_F(GameServerTest, OnlyTheLastDeviceReturnsWithoutALogin) {
  Client phone(Port()), tablet(Port());
  phone.Login();
  phone.Ask("logged/player/setplatformid", {{"apple_id", "ann"}});
  // The lookup by platform id gives the tablet a token of its own for the same player.
  tablet.Login(tablet.Ask("unlogged/loginbyplatformid", {{"apple_id", "ann"}}).at("login").at("token"));
  // Each call uses a new connection, as an app does when it returns from the background, and names
  // the token itself. "forceinit" demands a full login.
  const auto mustLogIn = [&](const std::string& token) {
    return Client(Port()).Ask("logged/player/backgroundrestore", {{"token", token}}).contains("forceinit");
  };
  EXPECT_TRUE(mustLogIn(phone.Token));
  // Which device was last must be remembered in the file and not just in memory.
  KillAndRestart();
  EXPECT_TRUE(mustLogIn(phone.Token));
  EXPECT_FALSE(mustLogIn(tablet.Token));
  // The phone's token is still good for a login, and this login makes the phone the last device
  // again.
  Client(Port()).Login(phone.Token);
  EXPECT_FALSE(mustLogIn(phone.Token));
}

TEST_F(GameServerTest, InjectsFaults) {
  auto& faults = Server->Faults;
  // The constructor of Client reports a refused upgrade as an exception with the status as its
  // text.
  faults.RefuseUpgrades(502);
  try {
    Client refused(Port());
    ADD_FAILURE() << "connected";
  } catch (const std::runtime_error& error) {
    EXPECT_STREQ(error.what(), "502");
  }
  faults.RefuseUpgrades(0);

  // Do not log in: a player receives pushes, and a fault meant for the next frame could hit one of those.
  Client client(Port());
  client.Ask("unlogged/nop");  // ensures that the server has registered the connection
  faults.Push(R"({"banned":false})");
  client.Until([](const Json& push) { return push.contains("banned"); });
  faults.RepeatFrames(1);
  // Ask takes the first copy of the answer. The second arrives without a waiting request and is
  // found by its "req_id".
  client.Ask("unlogged/nop");
  client.Until([](const Json& push) { return push.contains("req_id"); });
  const std::string news = R"({"news":"the same words, twice"})";
  // Just the next frame is lost, so the first text vanishes and the news arrives.
  faults.DropFrames(1);
  faults.Push("dropped");
  faults.Push(news);
  // ReadRaw is needed here and below, since neither a plain text nor a damaged frame can be
  // treated as a usual message.
  EXPECT_EQ(client.ReadRaw(), news);
  faults.DamageFrames(1);
  faults.Push(news);
  EXPECT_NE(client.ReadRaw(), news);
  faults.DelayFrames(100ms);
  auto before = std::chrono::steady_clock::now();
  client.Ask("unlogged/nop");
  EXPECT_GE(std::chrono::steady_clock::now() - before, 100ms);
  faults.DelayFrames(0ms);
  faults.NeverAnswer("unlogged/nop");
  // Sent raw, because Ask would wait for an answer that never comes. The fault is used up by this
  // request, and the next one of the same task is answered.
  client.SendRaw(R"({"req_id":900,"task":"unlogged/nop"})");
  EXPECT_EQ(client.Ask("unlogged/nop")["ts"], Noon);
  // Request 900 must not have been answered late either. The repeated answer from above is no
  // longer in Pushes, as Until has taken it.
  for (const auto& push : client.Pushes) EXPECT_FALSE(push.contains("req_id")) << push;
  faults.StartMaintenance(600s);
  // The clock stands still, so exactly the full 600 seconds remain.
  EXPECT_EQ(client.Ask("unlogged/checkmaintenance")["maintenance_on"], 600);
  faults.EndMaintenance();
  EXPECT_FALSE(client.Ask("unlogged/checkmaintenance").contains("maintenance_on"));
  faults.CutConnections();
  EXPECT_TRUE(client.IsClosedByServer());
}

TEST_F(GameServerTest, NamesAMemberThatIsNotAnObjectAndGoesOn) {
  Client client(Port());
  client.Login();
  // The flag is set for a single request, so the login and later tests see a proper object.
  isMemberAnArray = true;
  const Json answer = client.Ask("logged/player/void");
  isMemberAnArray = false;
  // The faulty member is reported to the operator, while the player gets a normal answer.
  EXPECT_FALSE(answer.contains("ymsg")) << answer;
  Server->WithWorld([&](World&) {
    // The assertion leaves the lambda, so front() is not called on an empty list.
    ASSERT_FALSE(Errors.empty());
    EXPECT_EQ(Errors.front(), "The member \"shapes\" of the feature \"misshapen\" must be an object, not array");
  });
}

TEST_F(GameServerTest, SurvivesMalformedRequests) {
  Client client(Port());
  client.Login();
  std::string good =
      Json{{"req_id", 1}, {"task", "logged/chat/addchat"}, {"token", client.Token}, {"msg", "hello"}}.dump();
  // The fixed seed sends the same requests in each run, so a failure can be repeated.
  std::mt19937 random(7);
  for (int count = 0; count < 10'000; ++count) {
    if (count % 500 == 0) client.Ask("unlogged/nop");  // drains the pending answers
    std::string bad = good;
    // Three random bytes are replaced. Some results are still valid requests, which does no harm,
    // as only the survival of the server is checked.
    for (int changes = 0; changes < 3; ++changes) bad[random() % bad.size()] = static_cast<char>(random());
    // Every other request is also cut off at a random length, which may be 0.
    client.SendRaw(count % 2 ? bad : bad.substr(0, random() % bad.size()));
  }
  // Deep nesting could exhaust the stack of a recursive parser. The next request has a number too
  // large for an integer and a task that is not text.
  client.SendRaw(std::string(100'000, '['));
  client.SendRaw(R"({"req_id":1e99,"task":7})");
  // The same connection still works, so none of the frames above has ended it.
  EXPECT_EQ(client.Ask("logged/player/void")["player"]["id"], client.Id);
}

TEST_F(GameServerTest, ServesAvatarsOverHttp) {
  Client client(Port());
  client.Login();
  // The picture contains line breaks and a "--" of its own, so the form must be split at its exact
  // boundary and keep every byte.
  std::string path = "/avatar/" + std::to_string(client.Id), picture = "\x89PNG\r\n\x1a\n--picture--";
  EXPECT_EQ(Get(Port(), path).first, 404);
  std::string form = "--x\r\nContent-Disposition: form-data; name=\"file\"\r\n\r\n" + picture +
                     "\r\n--x\r\nContent-Disposition: form-data; name=\"token\"\r\n\r\n" + client.Token +
                     "\r\n--x--\r\n";
  EXPECT_EQ(Post(Port(), "/api/uploadavatar/", form, "multipart/form-data; boundary=x").first, 200);
  // The query is ignored when the file is looked up. Clients may add one to get around a cache.
  EXPECT_EQ(Get(Port(), path + "?rand=5"), std::pair(200, picture));
  const auto hasAvatar = [](const Json& message) {
    return message.contains("player") && message["player"].contains("av");
  };
  // The value is the time of the change, which tells clients to load the picture again.
  EXPECT_EQ(client.Until(hasAvatar)["player"]["av"], Noon) << "the change must be pushed";
  // Paths that lead out of the folder, plain or encoded, are answered just like unknown ones, and
  // so is the folder itself.
  for (const char* outside : {"/assets/../world.json", "/assets/%2e%2e/world.json", "/assets/", "/nowhere"})
    EXPECT_EQ(Get(Port(), outside).first, 404) << outside;
}

TEST_F(GameServerTest, AccountLogsInToItsLinkedPlayer) {
  Client client(Port());
  client.Login();
  // The joining token stands for the player towards the account pages, so the login token need not
  // be handed over.
  std::string game = client.Ask("logged/yurt/getjoiningtoken")["yurt"]["joining_token"];
  auto send = [&](const char* page, const std::string& form) {
    return Json::parse(Post(Port(), std::string("/account/") + page + "/", form).second);
  };
  std::string ann = "email=ann%40example.com&password=dice+and+tea";
  // The byte ff cannot occur in UTF-8, so the form is refused before any account is made.
  EXPECT_EQ(Post(Port(), "/account/register/", "email=%ff%40example.com&password=no+text&acceptTerms=True").first, 400);
  EXPECT_EQ(send("register", ann + "&acceptTerms=True")["status"], "confirm_email");
  const std::string outdated = Get(Port(), "/mail/ann@example.com").second;
  // The fifth wrong code makes the current one invalid, and a new letter replaces it.
  for (int attempt = 0; attempt < 5; ++attempt)
    EXPECT_EQ(send("confirm-email", "email=ann%40example.com&token=nonsense")["status"], "wrong_code");
  std::string letter = Get(Port(), "/mail/ann@example.com").second;
  EXPECT_NE(letter, outdated) << "too many attempts";
  // The code is the last six characters of the letter.
  EXPECT_EQ(send("confirm-email", "email=ann%40example.com&token=" + letter.substr(letter.size() - 6))["status"], "ok");
  EXPECT_EQ(send("login", "email=ann%40example.com&password=wrong")["status"], "wrong_login");
  // The login and the link with the player happen in one request, which "confirm_assign" permits.
  Json in = send("login", ann + "&confirm_assign=1&game_token=" + game);
  EXPECT_EQ(in["game_connected"], 1);
  EXPECT_EQ(client.Ask("unlogged/loginbyyurtid", {{"yurt_token", in["token"]}})["login"]["id"], client.Id);

  // The plus sign stands for a space, so the address arrives with a leading space and a capital
  // letter. It must still find the same account.
  send("reset-password", "email=+Ann%40example.com");
  letter = Get(Port(), "/mail/ann@example.com").second;
  // Appending to the form extends its last field, so the new password is "dice and tea again".
  EXPECT_EQ(send("reset-password-confirm", ann + "+again&token=" + letter.substr(letter.size() - 6))["status"], "ok");
  // The new password ends the sessions opened with the old one.
  EXPECT_TRUE(client.Ask("unlogged/loginbyyurtid", {{"yurt_token", in["token"]}}).contains("ymsg"));

  in = send("gmail-login", "token=ben&acceptTerms=True");
  const auto hero = [&] { return client.Ask("unlogged/loginbyyurtid", {{"yurt_token", in["token"]}})["login"]["id"]; };
  // The first call creates the player, and the second must find the same one and not make another.
  const Json created = hero();
  EXPECT_GT(created, client.Id) << "an account without a hero gets a new one";
  EXPECT_EQ(hero(), created);
  // This account was made by the other sign-in and has no address to write to, so no letter may
  // appear under its digest.
  send("reset-password", "email=" + Digest("ben"));
  EXPECT_EQ(Get(Port(), "/mail/" + Digest("ben")).second, "No mail");
}

TEST_F(GameServerTest, AnAccountAndAPlayerAreLinkedOnlyOnce) {
  Client ann(Port()), ben(Port());
  ann.Login();
  ben.Login();
  // Signs in under an identity and, if a player is given, offers that player's joining token. A
  // null player leaves the token out.
  auto signIn = [&](const std::string& identity, Client* player, int confirm) {
    std::string form = "acceptTerms=True&token=" + identity + "&confirm_assign=" + std::to_string(confirm);
    if (player) form += "&game_token=" + player->Ask("logged/yurt/getjoiningtoken")["yurt"].value("joining_token", "");
    return Json::parse(Post(Port(), "/account/gmail-login/", form).second);
  };
  Json first = signIn("one", nullptr, 0);
  // The account is still free, so a link is possible, but without confirmation nothing is linked.
  EXPECT_EQ(first["assign_possible"], 1);
  EXPECT_EQ(signIn("one", nullptr, 1)["status"], "wrong_game_token");
  EXPECT_EQ(signIn("one", &ann, 1)["status"], "ok");
  EXPECT_EQ(signIn("one", &ann, 1)["status"], "ok");  // a retry after a lost reply
  EXPECT_EQ(signIn("one", &ben, 1)["status"], "already_connected");
  // Account two is new, but Ann already belongs to account one, so the client should not even
  // offer the link.
  EXPECT_EQ(signIn("two", &ann, 0)["assign_possible"], 0);
  EXPECT_EQ(signIn("two", &ann, 1)["status"], "already_connected");
  // Later sign-ins do not end the first session.
  EXPECT_EQ(ben.Ask("unlogged/loginbyyurtid", {{"yurt_token", first["token"]}})["login"]["id"], ann.Id);
}

TEST_F(GameServerTest, OnlyAPlatformAccountsOwnerGetsAJoiningToken) {
  Client ann(Port()), stranger(Port());
  ann.Login();
  ann.Ask("logged/player/setplatformid", {{"facebook_id", "fb1"}, {"google_id", "g1"}});
  // The stranger asks with a session of its own, so knowing an id must not be enough to take over
  // the Facebook player.
  auto lookUp = [&](Json ids) { return stranger.Ask("unlogged/getbyplatformid", std::move(ids))["platform_accounts"]; };
  EXPECT_EQ(lookUp({{"facebook_id", "fb1"}}), (Json{{"facebook", ann.Id}}));
  // The token belongs to fb2 and not to the requested fb1, so the answer names the player but
  // holds no joining token.
  EXPECT_EQ(lookUp({{"facebook_id", "fb1"}, {"fb_tkn", "fb2:b@example.com"}}), (Json{{"facebook", ann.Id}}));
  // An unknown id is answered with player 0 and not with an error.
  EXPECT_EQ(lookUp({{"google_id", "g2"}}), (Json{{"google", 0}}));
  EXPECT_TRUE(lookUp({{"google_id", "g1"}}).contains("google_game_token"));
  // The text "NULL" removes the link, after which the id counts as unknown.
  ann.Ask("logged/player/setplatformid", {{"google_id", "NULL"}});
  EXPECT_EQ(lookUp({{"google_id", "g1"}}), (Json{{"google", 0}})) << "it is unlinked";

  // Here the part before the colon matches the requested id, which proves ownership and brings the
  // token.
  std::string token = lookUp({{"facebook_id", "fb1"}, {"fb_tkn", "fb1:a@example.com"}})["facebook_game_token"];
  std::string form = "acceptTerms=True&token=one&confirm_assign=1&game_token=" + token;
  Json account = Json::parse(Post(Port(), "/account/gmail-login/", form).second);
  // The joining token has linked the new account to Ann, so its owner now reaches her player from
  // another device.
  EXPECT_EQ(stranger.Ask("unlogged/loginbyyurtid", {{"yurt_token", account["token"]}})["login"]["id"], ann.Id);
}

// A task may refuse the parameters, but it must never be unknown or fail with an internal error.
TEST_F(GameServerTest, EveryTaskIsAnsweredAndSaved) {
  Client client(Port());
  Json state = client.Login();
  // One object serves for all tasks, each of which picks the parameters it knows. The ids refer to
  // content and bots that exist, so that many tasks get past their first checks.
  Json everything = Json::parse(R"({"line":1,"line_no":1,"multiplier":1,"id":1000003,"player_id":1005,"member_id":1005,
    "guild_id":1000003,"gids":"1000003","pids":"1005,1006","gift_id":1,"gift_no":1,"msg":"hi","msg_id":"1","vote":1,
    "pin":1,"name":"Somebody","desc":"","is_open":1,"req_level":1,"banner_csv":"1,2","query":"","country":"",
    "application_id":1,"action":"reject","invitation_id":1,"type":"x","reason":0,"code":"x","no_normal":1,"no":1,
    "no_premium":0,"offer_id":110,"shop_id":1,"sub_id":101,"product_id":"gems_handful","transaction_data":"{}",
    "param":"additem 202 9","chest_id":1,"ntimes":1,"for_key":0,"stars":5,"opt":1,"ts":0,"ranking_kind":"level",
    "lang":"en","skin_id":0,"item_id":201,"info":"x","banned_id":1005,"unbanned_id":1005,"facebook_id":"f",
    "event_id":1,"quest_id":11,"quests_group_id":1,"quest_group_id":1,"lottery_event_id":1,"lottery_stage":1,
    "lottery_chest_index":1,"deck_id":1,"card_id":201,"item_ids":"202","receiver_player_id":1005,"confirm":1,
    "tut_battle_no":1,"dice_move_no":2,"yurt_token":"x","rush_event_id":1,"accept":1.0})");
  everything["battle_id"] = Roll(state, "")["battle_id"];
  for (int round = 0; round < 2; ++round)  // the second round sees the state left by the first
    for (const auto& feature : Features()) {
      for (const auto& task : feature.Tasks) {
        Json answer = client.Ask("logged/" + std::string(task.Name), everything);
        // An unknown task is reported with "error", as the last request of this test shows, and a
        // refusal with "ymsg".
        EXPECT_FALSE(answer.contains("error")) << task.Name << answer;
        EXPECT_NE(answer.value("ymsg", ""), "Internal server error") << task.Name;
      }
      for (const auto& task : feature.AnonymousTasks)
        EXPECT_NE(client.Ask("unlogged/" + std::string(task.Name), everything).value("ymsg", ""),
                  "Internal server error")
            << task.Name;
    }
  EXPECT_TRUE(client.Ask("logged/no/such").contains("error"));

  // The tasks have filled in most kinds of feature state. Comparing the structs catches a field that is not saved.
  Server->WithWorld([&](World& world) {
    // The file is read while the world is held, so both sides of the comparison show the same
    // moment.
    World loaded = WorldStore(WorldFile).Load().value();
    EXPECT_TRUE(loaded.Players.at(client.Id) == world.Players.at(client.Id));
    EXPECT_TRUE(loaded.Guilds == world.Guilds);
    EXPECT_TRUE(loaded.States == world.States);
  });
}

}  // namespace

}  // namespace Server::Tests

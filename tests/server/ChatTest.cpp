/*
 * Exercises chat over real connections: who receives a message and under which keys, who is listed
 * as online, and how likes, pins, translations, previews and bots behave. The fixture puts three
 * clients into known guilds, then each test posts as one of them and waits for the push at
 * another. Say gives the sender's view of a message and Find the receiver's. State is Ann's login
 * answer from after the setup, so tests that need the newest state log in again.
 */
#include <atomic>
#include <fstream>
#include <list>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/features/chat/Chats.h"
#include "tests/server/ClientFixture.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {

namespace {

// Ann and Ben are in one guild, Eve in the one that they are playing against. The clock moves only when a test advances
// it.
class ChatServerTest : public testing::Test {
 protected:
  // The order matters: the tables must be on disk before the server starts, the players must exist
  // before they can be moved between guilds, and Ann's last login must come after the moves for
  // State to show them.
  ChatServerTest() {
    std::filesystem::create_directories(Folder / "halvik/static_data");
    std::ofstream(Folder / "halvik/static_data/static_rushevents.txt") << R"(1,{"d":24,"gm":2,"gcm":5})";
    std::ofstream(Folder / "halvik/static_data/static_questgroups.txt") << R"(1,{"d":24,"a":[11]})";
    std::ofstream(Folder / "halvik/static_data/static_quests.txt") << R"(11,{"config":11,"req":9})";
    Server = std::make_unique<GameServer>(
        Options{.Content = Folder, .LineSeconds = 600, .Clock = [this] { return Now.load() * 1'000'000'000; }});
    // The pointers stay valid as clients are added, because a list never moves its elements.
    for (Client** client : {&Ann, &Ben, &Eve}) {
      *client = &Clients.emplace_back(Server->Port());
      (*client)->Login();
    }
    Server->WithWorld([&](World& world) {
      Guild = world.Players[Ann->Id].Guild;
      // Ann's guild decides the other two: Ben joins it, and Eve joins whichever side of the
      // battle is not Ann's.
      for (const auto& [id, battle] : world.Battles)
        if (battle.Guild1 == Guild || battle.Guild2 == Guild)
          Rival = battle.Guild1 == Guild ? battle.Guild2 : battle.Guild1;
      Move(world, Ben->Id, Guild);
      Move(world, Eve->Id, Rival);
      for (Client* client : {Ann, Ben, Eve}) world.Players[client->Id].Country = "PL";
      // Ann and Ben keep one country and Eve has another, so the national channel has a reader
      // other than the rival.
      world.Players[Eve->Id].Country = "SE";
    });
    State = Ann->Login(Ann->Token);
  }

  static void Move(World& world, Int player, Int guild) {
    // Leaves the old guild before Guild is overwritten. The other way round, the old member list
    // could no longer be found and would keep the player.
    std::erase(world.Guilds[world.Players[player].Guild].Members, player);
    world.Players[player].Guild = guild;
    world.Guilds[guild].Members.push_back(player);
  }

  // Goes second by second, so that things planned for different seconds happen in order, each at
  // its own time.
  void Advance(Int seconds) {
    for (; seconds > 0; --seconds) {
      Server->WithWorld([&](World&) { ++Now; });
      Server->CatchUp();
    }
  }

  // Posts a message and returns it as the sender sees it.
  static Json Say(Client& client, const std::string& text, Json channel = Json::object()) {
    channel["msg"] = text;
    Json answer = client.Ask("logged/chat/addchat", channel);
    // A refused message has no chat part. The whole answer is returned then, which lets tests look
    // for ymsg in it.
    return answer.contains("chat") ? *answer["chat"].begin() : answer;
  }
  // The message with this text, as the client has received it.
  static Json Find(Client& client, const std::string& text) {
    // Gives null when a push lacks the text, so the same function serves as the condition for
    // Until and then picks the message out of the push. Until removes that push with everything
    // else in it.
    const auto find = [&](const Json& push) {
      const Json chat = push.value("chat", Json::object());
      for (const Json& entry : chat)
        if (entry.value("msg", "") == text) return entry;
      return Json();
    };
    return find(client.Until([&](const Json& push) { return !find(push).is_null(); }));
  }

  // The order is also that of destruction, reversed: the clients disconnect first, then the server
  // goes, and the clock and folder it uses go last.
  const TemporaryFolder Folder;
  std::atomic<Int> Now = 1'800'000'000;
  std::unique_ptr<GameServer> Server;
  std::list<Client> Clients;
  Client *Ann = nullptr, *Ben = nullptr, *Eve = nullptr;
  Int Guild = 0, Rival = 0;
  Json State;  // Ann's
};

TEST_F(ChatServerTest, KeepsChannelsApart) {
  Int boss = 0;
  for (const auto& [id, battle] : State["battle_log"].items())
    if (battle["typ"] == "rushevent") boss = std::stoll(id);
  ASSERT_NE(boss, 0);
  // For each channel: how Ann addresses it, the keys in her own copy, who else reads it, and the
  // keys in that reader's copy. The two copies differ only for the rival, where each side is told
  // the other's guild. A private message names its receiver to both.
  const struct {
    const char* Name;
    Json Parameters, OwnKeys;
    Client* Reader;
    Json ReaderKeys;
  } channels[] = {
      {"guild", Json::object(), Json::object(), Ben, Json::object()},
      {"rival", {{"guild2_id", Rival}}, {{"g2", Rival}}, Eve, {{"g2", Guild}}},
      {"private", {{"player2_id", Eve->Id}}, {{"p2", Eve->Id}}, Eve, {{"p2", Eve->Id}}},
      {"cards", {{"is_cards", 1}}, {{"ic", true}}, Ben, {{"ic", true}}},
      {"boss", {{"rush_battle_id", boss}}, {{"rsh", boss}}, Eve, {{"rsh", boss}}},
      {"national", {{"tournament_key", 8076}}, {{"tk", 8076}}, Ben, {{"tk", 8076}}},
  };
  const auto expect = [](Json entry, const Json& keys) {
    // A missing key reads as null on both sides, so a key too many fails just like one that is
    // absent.
    for (const char* other : {"g2", "p2", "ic", "rsh", "tk"})
      EXPECT_EQ(entry.value(other, Json()), keys.value(other, Json())) << other << " in " << entry;
  };
  for (const auto& channel : channels) {
    SCOPED_TRACE(channel.Name);
    expect(Say(*Ann, channel.Name, channel.Parameters), channel.OwnKeys);
    expect(Find(*channel.Reader, channel.Name), channel.ReaderKeys);

    // Drops what has come in so far, so that the notice found next belongs to this channel.
    channel.Reader->Pushes.clear();
    Ann->Ask("logged/chat/reportwritingchat", channel.Parameters);
    Json notice = channel.Reader->Until([](const Json& push) { return push.contains("chat_writing"); })["chat_writing"];
    EXPECT_EQ(notice["p"], Ann->Id);
    // Unlike a message, a notice is expected to have 0 in the keys that do not apply.
    for (const char* key : {"g2", "p2", "rsh", "tk"}) EXPECT_EQ(notice[key], channel.ReaderKeys.value(key, 0)) << key;

    Json held = Ann->Ask("logged/chat/getchat", channel.Parameters)["chat"];
    for (const auto& other : channels) {
      const bool isHeld = std::ranges::any_of(held, [&](const Json& entry) { return entry["msg"] == other.Name; });
      // Comparing addresses means: the very same row. Each channel must hold its own message and
      // none of the other five.
      EXPECT_EQ(isHeld, &other == &channel) << other.Name;
    }
  }
  const Json login = Ann->Login(Ann->Token), all = login["chat"];
  // Six messages were posted, but the quest has moved by 1.
  EXPECT_EQ(login["player_quests"]["1"]["v2"]["11"], 1) << "only the guild's chat counts for the quest";
  for (const auto& channel : channels) {
    const bool isHeld = std::ranges::any_of(all, [&](const Json& entry) { return entry["msg"] == channel.Name; });
    // Private messages are kept out of the common chat of a login; the tests of private_chats
    // below cover them.
    EXPECT_EQ(isHeld, std::string_view(channel.Name) != "private") << channel.Name;
  }

  // None of these channels is open to Ann, and each attempt must be answered with ymsg.
  for (const Json& parameters : {Json{{"guild2_id", Guild + 1000}}, Json{{"tournament_key", 8369}},
                                 Json{{"rush_battle_id", 5}}, Json{{"guild2_id", Rival}, {"is_tournament", 1}}})
    EXPECT_TRUE(Say(*Ann, "?", parameters).contains("ymsg")) << parameters;
}

TEST_F(ChatServerTest, NamesWritersWhoHaveLeftTheGuild) {
  Say(*Ben, "Bye");
  // Only pushes from after this point count, so Ben's description must come with the news of his
  // leaving and not from before.
  Ann->Pushes.clear();
  Ben->Ask("logged/guild/removemember", {{"member_id", Ben->Id}, {"reason", 0}});
  const std::string ben = std::to_string(Ben->Id);
  // Both parts must be in one push, as Ben is no longer among the members from whom his name could
  // be taken.
  Ann->Until(
      [&](const Json& push) { return push.contains("chat") && push.contains("pinfo") && push["pinfo"].contains(ben); });
  EXPECT_TRUE(Ann->Login(Ann->Token)["pinfo"].contains(ben));
}

TEST_F(ChatServerTest, KnowsWhichOpponentsAreOnline) {
  Advance(1);
  const Json online = Ann->Login(Ann->Token)["onids"];
  // Exactly one, so a player who is listed twice fails as well.
  EXPECT_EQ(std::ranges::count(online, Json(Eve->Id)), 1) << online;
}

TEST_F(ChatServerTest, KnowsWhoIsOnlineInAWatchedBattle) {
  Json watched;
  Server->WithWorld([&](World& world) {
    for (const auto& [id, battle] : world.Battles) {
      const std::set<Int> guilds{battle.Guild1, battle.Guild2};
      // Looks for a league battle that has nothing to do with Ann's guild or its rival, so that
      // only watching can connect her with Eve.
      if (battle.IsTournament || guilds.contains(Guild) || guilds.contains(Rival)) continue;
      watched = {{"battle_id", id}, {"lite", 0}, {"add_observer", 1}};
      Move(world, Eve->Id, battle.Guild2);
      break;
    }
  });
  const auto isEveIn = [&](const Json& online) { return std::ranges::count(online, Json(Eve->Id)) > 0; };
  // First makes sure that Ann is not told about Eve anyway, or the answer below would prove
  // nothing.
  ASSERT_FALSE(isEveIn(Ann->Login(Ann->Token)["onids"]));
  EXPECT_TRUE(isEveIn(Ann->Ask("logged/battle/getbattle", watched)["onids"]));
}

TEST_F(ChatServerTest, KnowsWhoIsOnlineAgainstTheBoss) {
  std::string boss;
  for (const auto& [id, battle] : State["battle_log"].items())
    if (battle["typ"] == "rushevent") boss = id;
  // Without a guild, Eve has only the boss battle in common with Ann.
  Server->WithWorld([&](World& world) { Move(world, Eve->Id, 0); });
  const Json roll{{"multiplier", 1}, {"line", 0}, {"battle_id", boss}, {"is_auto", 0}};
  // The roll makes Eve one of the boss's fighters. Ann then asks for the players, and the next
  // second must bring her a push that lists Eve.
  ASSERT_TRUE(Eve->Ask("logged/rushevent/move", roll).contains("battle_log"));
  Ann->Ask("logged/rushevent/getplayers", {{"rush_event_id", boss}});
  Advance(1);
  Ann->Until([&](const Json& push) {
    return push.contains("onids") && std::ranges::count(push["onids"], Json(Eve->Id)) == 1;
  });
}

TEST_F(ChatServerTest, WhoWritesHasBeenSeen) {
  const Json members = State["guilds"][std::to_string(Guild)]["members"];
  int count = 0;
  for (const auto& [key, entry] : State["chat"].items()) {
    const std::string writer = entry["p"].dump();
    // Writers who are not among the members have no entry to compare with, and messages of other
    // types are left out.
    if (entry["t"] != "Normal" || !members.contains(writer)) continue;
    // A key is one sign followed by nanoseconds, so _1800000000123456789 gives second 1800000000.
    // The writer must have been seen then or later.
    EXPECT_GE(members[writer]["lts"].get<Int>(), std::stoll(key.substr(1)) / 1'000'000'000) << entry;
    ++count;
  }
  // Makes sure that enough messages passed the filter for the loop to mean something.
  EXPECT_GT(count, 10);
}

TEST_F(ChatServerTest, TheListOfChatsNamesWhatWasShared) {
  std::string name;
  Server->WithWorld([&](World& world) {
    name = world.Players[Ben->Id].Name;
    // The stored language decides the preview. Login sends en for Eve too, and she still reads the
    // Polish word.
    world.Players[Eve->Id].Language = "pl";
  });
  // The text is empty, so the preview can only come from what is shared.
  Ann->Ask("logged/chat/addchat",
           {{"msg", ""}, {"share_info", "player"}, {"share_player_id", Ben->Id}, {"player2_id", Eve->Id}});
  const auto previewFor = [](Client& reader, Int other) {
    return reader.Login(reader.Token)["private_chats"][std::to_string(other)]["m"];
  };
  EXPECT_EQ(previewFor(*Ann, Eve->Id), "Player: " + name);
  EXPECT_EQ(previewFor(*Eve, Ann->Id), "Gracz: " + name);
}

TEST_F(ChatServerTest, TheListOfChatsHasTheTimesOfTheMessages) {
  const auto write = [&] { return Ann->Ask("logged/chat/addchat", {{"msg", "Hi"}, {"player2_id", Eve->Id}}); };
  write();
  Server->WithWorld([&](World&) { Now -= 100; });  // a message is still later than the one before
  const std::string key = write()["chat"].begin().key();
  const Json summary = Eve->Login(Eve->Token)["private_chats"][std::to_string(Ann->Id)];
  // The clock went back by 100 seconds, yet the list must show the time in the key of the newest
  // message, not the clock's.
  EXPECT_EQ(summary["d"], std::stoll(key.substr(1)) / 1'000'000'000);
}

TEST_F(ChatServerTest, KeepsTheWholeText) {
  // Spaces around each line and the empty line are dropped, while tags and braces stay as typed.
  EXPECT_EQ(Say(*Ann, "  first \n\n second <b>{0}</b>  ")["msg"], "first\nsecond <b>{0}</b>");
  Server->WithWorld([&](World& world) { world.Guilds[Guild].Master = Ann->Id; });
  std::string longest;
  // Each of these letters takes two bytes in UTF-8. All 200 must survive, so a limit in bytes
  // would have to allow for 400.
  for (int count = 0; count < 200; ++count) longest += "ł";
  Json toAll = Say(*Ann, "/all " + longest);
  EXPECT_EQ(toAll["msg"], longest) << "the prefix does not count";
  EXPECT_EQ(toAll["t"], "GmAll");
  // Another one straight after the first is refused.
  EXPECT_TRUE(Say(*Ann, "/all again").contains("ymsg"));
  EXPECT_TRUE(Say(*Ann, "/all ").contains("ymsg"));
}

TEST_F(ChatServerTest, LikesPinsAndTranslatesMessages) {
  // Messages are keyed by an underscore and the id, while requests take the id alone.
  const auto keyOf = [](const Json& answer) { return answer["chat"].begin().key().substr(1); };
  const std::string key = keyOf(Ann->Ask("logged/chat/addchat", {{"msg", "Hello rivals"}, {"guild2_id", Rival}}));
  Find(*Eve, "Hello rivals");
  // Both clients forget the original message, so that the next one with this text is the liked
  // copy.
  Eve->Pushes.clear();
  Ann->Pushes.clear();
  Eve->Ask("logged/chat/likechat", {{"msg_id", key}, {"vote", 1}, {"guild2_id", Guild}});
  Json liked = Find(*Ann, "Hello rivals");
  EXPECT_EQ(liked["like"], std::to_string(Eve->Id));
  EXPECT_EQ(liked["g2"], Rival) << "each side is told the other guild";
  Json answer = Eve->Ask("logged/chat/likechat", {{"msg_id", key}, {"vote", -1}, {"guild2_id", Guild}});
  // Taking the vote back leaves an empty list of likers, not a missing key.
  EXPECT_EQ(answer["chat"]["_" + key]["like"], "");
  Json translated = Ann->Ask("logged/chat/translatechat", {{"msg_id", key}, {"guild2_id", Rival}})["translated_chat"];
  EXPECT_EQ(translated["_" + key]["msg"], "[test translation: en] Hello rivals");

  // Older messages come in pages, and a like of one does not reach players who may not have its neighbours.
  Json newest = Ann->Ask("logged/chat/getchat")["chat"];
  // The first key is the oldest of the page, and asking from there gives the page before it. The
  // two pages must not overlap.
  Json older = Ann->Ask("logged/chat/getchat", {{"from_line_id", newest.begin().key().substr(1)}})["chat"];
  ASSERT_EQ(newest.size(), ChatPageSize);
  ASSERT_EQ(older.size(), ChatPageSize);
  EXPECT_LT(older.rbegin().key(), newest.begin().key());
  Ben->Pushes.clear();
  const std::string old = older.begin().key().substr(1);
  EXPECT_TRUE(Ann->Ask("logged/chat/likechat", {{"msg_id", old}, {"vote", 1}})["chat"].contains("_" + old));
  Say(*Ann, "next");
  // Waiting for a later message shows that the like had its chance to arrive, so its absence from
  // Ben's pushes means something.
  Find(*Ben, "next");
  for (const Json& push : Ben->Pushes) EXPECT_FALSE(push.value("chat", Json::object()).contains("_" + old));

  // Refused while Ann is an ordinary member, and accepted once she is the Master.
  EXPECT_TRUE(Ann->Ask("logged/guild/pinchat", {{"msg_id", old}, {"pin", 1}}).contains("ymsg"));
  Server->WithWorld([&](World& world) { world.Guilds[Guild].Master = Ann->Id; });
  Ann->Ask("logged/guild/pinchat", {{"msg_id", old}, {"pin", 1}});
  EXPECT_TRUE(Ben->Login(Ben->Token)["chat_pinned"].contains("_" + old));
  Ann->Ask("logged/guild/pinchat", {{"msg_id", old}, {"pin", 0}});
  // An empty object, because a client that still shows the old pin would not learn anything from a
  // missing key.
  EXPECT_EQ(Ben->Login(Ben->Token)["chat_pinned"], Json::object()) << "clears a pin that was lifted meanwhile";
}

TEST_F(ChatServerTest, BotsReactToPlayers) {
  Int bot = 0;
  Server->WithWorld([&](World& world) {
    for (Int member : world.Guilds[Guild].Members)
      if (world.Players[member].IsBot()) bot = member;
  });
  const auto isFrom = [](Int writer) {
    // Keeps the id by value, because the returned function outlives this call.
    return [writer](const Json& push) {
      const Json chat = push.value("chat", Json::object());
      return std::ranges::any_of(chat, [&](const Json& entry) { return entry["p"] == writer; });
    };
  };
  Ann->Ask("logged/chat/addchat", {{"msg", "Hello, is the last line yours?"}, {"mention_tags", std::to_string(bot)}});
  // Bots take a while to answer, so the clock must move before a reply can be expected.
  Advance(20);
  Ann->Until(isFrom(bot));
  Ann->Ask("logged/chat/addchat", {{"msg", "How are you?"}, {"player2_id", bot}});
  // The bot's earlier reply would satisfy the wait below, so it is thrown away first.
  Ann->Pushes.clear();
  Advance(20);
  Ann->Until(isFrom(bot));

  Advance(90);
  Json unanswered = Ann->Login(Ann->Token)["private_chats"];
  // p2 is the receiver, so a chat with Ann there was begun by someone else.
  EXPECT_TRUE(std::ranges::any_of(unanswered, [&](const Json& chat) { return chat["p2"] == Ann->Id; }))
      << "a member has written first";
}

}  // namespace

}  // namespace Server::Tests

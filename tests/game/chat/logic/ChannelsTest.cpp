/*
 * Exercises the chat controller with one logged-in player and the channels around him: the own
 * guild's, those of rival guilds and private ones. Deliver brings in messages and Push changes the
 * model; the tests then read keys, counts and requests back through Chats() and Tab().
 * Rivals->Guilds is the shared input from which the cross_guild channels follow. The fixture logs
 * in before each test body, and a second LogIn() inside a body plays a restart of the game.
 */
#include "engine/base/Format.h"
#include "game/chat/logic/ChatController.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/chat/Chat.h"
#include "tests/game/chat/ChatFixture.h"

namespace Zemlo {
namespace {

struct ChannelsTest : ChatTest {
  ChannelsTest() { LogIn(); }
};

TEST_F(ChannelsTest, RivalsOfCurrentBattlesHaveChannels) {
  Rivals->Guilds = {11, 12};
  EXPECT_EQ(KeysOf(Chats().GetChats()), "my_guild cross_guild_11 cross_guild_12");
  // Replacing the rivals removes nothing from GetAllChats: 11 and 12 are no longer rivals, yet
  // they stay listed beside the new 13.
  Rivals->Guilds = {13};
  EXPECT_EQ(KeysOf(Chats().GetAllChats()), "my_guild cross_guild_11 cross_guild_12 cross_guild_13");
  // The addresses are compared, so both configs have to lead to the very same controller, not just
  // to an equal one. An event config finds none and gives null.
  IChatTabController* tab = &Tab(ChatWithOtherGuildConfig(12));
  EXPECT_EQ(&Tab(TournamentChatConfig(12)), tab) << "no module is closer to a tournament";
  EXPECT_EQ(Chats().GetControllerForTab(EventChatConfig(1)), nullptr);

  const auto& settings = Phone->Game.DataProvider->StaticData->GameSettings;
  settings->ProcessLine("pre_battle_chat_disabled,true");
  EXPECT_EQ(KeysOf(Chats().GetChats()), "my_guild");
  settings->ProcessLine("pre_battle_chat_disabled,false");
  Push(R"({"player":{"guild":5}})");
  EXPECT_EQ(KeysOf(Chats().GetChats()), "my_guild cross_guild_13") << "the new guild has other rivals";
}

TEST_F(ChannelsTest, EachChannelHasItsMessagesAndRequests) {
  const struct {
    std::shared_ptr<ChatConfig> Channel;
    std::string Fields, Parameter;
  } channels[] = {{std::make_shared<MyChatConfig>(), "", ""},
                  {std::make_shared<ChatWithOtherGuildConfig>(11), R"("g2":11)", R"("guild2_id":11)"}};
  // The counts below are exact, so the store has to be empty before the first delivery.
  Live().Chat->Clear();
  for (const auto& one : channels) Deliver(7, one.Fields);
  // Neither rival 12 nor a message with "rsh":3 belongs to the two channels under test, so each of
  // their counts has to stay at 1.
  Deliver(7, R"("g2":12)");
  Deliver(7, R"("rsh":3)");
  for (const auto& one : channels) {
    IChatTabController& tab = Tab(*one.Channel);
    EXPECT_EQ(tab.GetMessagesCount(), 1) << one.Channel->Key();
    Play().ChatActions->SendGuildChat("Hello", &tab);
    Settle();
    const std::string request = Phone->Game.LastJsonOf("chat/addchat");
    EXPECT_NE(request.find(one.Parameter), request.npos) << request;
    // Compares two booleans to check both directions: a channel with an expected parameter must
    // send guild2_id, and one without it must not.
    EXPECT_EQ(request.find("guild2_id") == request.npos, one.Parameter.empty()) << request;
  }
}

TEST_F(ChannelsTest, ReadMarksAreKeptPerChannelAcrossRestarts) {
  const MyChatConfig myGuild;
  const ChatWithOtherGuildConfig rival(11);
  const auto unread = [&] {
    return Format("{0} {1}", Tab(myGuild).GetUnreadMessagesCount(), Tab(rival).GetUnreadMessagesCount());
  };
  Deliver(7);
  Deliver(7, R"("g2":11)");
  EXPECT_EQ(unread(), "0 0") << "a channel that was never shown";
  Tab(myGuild).MarkLastMessageRead();
  Tab(rival).MarkLastMessageRead();
  // After the read marks the own guild gets one message and the rival's channel three. The
  // player's own message there is not counted, hence "1 2".
  Deliver(7);
  Deliver(7, R"("g2":11)");
  Deliver(8, R"("g2":11)");
  Deliver(MyId(), R"("g2":11)");
  EXPECT_EQ(unread(), "1 2");
  EXPECT_EQ(Chats().GetAnyUnreadMessagesCount(true), 1) << "the rival's channel has no tab";
  Tab(myGuild).MarkLastMessageRead();

  LogIn();
  EXPECT_EQ(unread(), "0 0") << "these messages were never on the server";
  // The marks have survived the second login: one message in each channel counts as unread at
  // once, without another MarkLastMessageRead(). In a channel without a mark it would have counted
  // as 0, as at the start of the test.
  Deliver(7);
  Deliver(7, R"("g2":11)");
  EXPECT_EQ(unread(), "1 1");
}

TEST_F(ChannelsTest, RemembersGreetingsAndSeenChannels) {
  Rivals->Guilds = {11, 12};
  const ChatWithOtherGuildConfig first(11), second(12);
  EXPECT_FALSE(Tab(MyChatConfig()).DidSayHello()) << "a new player";
  EXPECT_FALSE(Chats().IsSomethingNew(false)) << "nobody has written yet";
  Deliver(7, R"("g2":11)");
  Deliver(7, R"("g2":12)");
  EXPECT_TRUE(Chats().IsSomethingNew(false));
  Tab(first).MarkChatTabAsSeen();
  // One unseen channel out of two is enough to report something new.
  EXPECT_TRUE(Chats().IsSomethingNew(false));
  Tab(second).MarkChatTabAsSeen();
  EXPECT_FALSE(Chats().IsSomethingNew(false));

  // A LineInfo message from the player is no greeting, the plain one after it is. Init() runs
  // again after each delivery, before DidSayHello() is read.
  Deliver(MyId(), R"("g2":11,"t":"LineInfo")");
  Tab(first).Init();
  EXPECT_FALSE(Tab(first).DidSayHello());
  Deliver(MyId(), R"("g2":11)");
  Tab(first).Init();
  EXPECT_TRUE(Tab(first).DidSayHello());
  // Nothing was said by the player in channel 12, but initialising it is enough to drop 11 from
  // the stored greetings.
  Tab(second).Init();
  EXPECT_FALSE(Phone->Game.LocalData->SaidGuildChatHello->Get().contains(11)) << "kept for the latest channel only";
}

TEST_F(ChannelsTest, TypingNoticesNameTheirChannel) {
  // A zero means that this target is not set. With "p2":9 the key is private_chat_7, named after
  // the writer "p" and not after "p2"; with both at zero the notice belongs to the own guild.
  const struct {
    const char *Notice, *Channel;
  } notices[] = {
      {R"("g2":5,"p2":0)", "cross_guild_5"}, {R"("g2":0,"p2":9)", "private_chat_7"}, {R"("g2":0,"p2":0)", "my_guild"}};
  for (const auto& one : notices) {
    Push(std::string(R"({"chat_writing":{"p":7,)") + one.Notice + "}}");
    const auto typing = Chats().SomeoneIsTyping(*Live().ChatWriting);
    EXPECT_EQ(typing->KeyTab, one.Channel);
    EXPECT_EQ(typing->Id, 7);
  }
}

TEST_F(ChannelsTest, PreviewSkipsNews) {
  const MyChatConfig myGuild;
  Deliver(7, R"("msg":"last words")");
  Deliver(8, R"("t":"Special","t2":"PlayerLeft")");
  EXPECT_EQ(Tab(myGuild).GetLastMessageForPreview()->Message.Value(), "last words");
  EXPECT_EQ(Tab(myGuild).GetLastMessage()->SenderId.Value(), 8);
}

TEST_F(ChannelsTest, RequestsWhatSharesReferToOnce) {
  const std::int64_t known = Live().Player->GuildId.Value();
  // A null pointer and a blank entry lead the list, so each download call below also has to get
  // past them.
  std::vector<std::shared_ptr<ChatEntry>> shares = {nullptr, std::make_shared<ChatEntry>()};
  const auto add = [&](ChatMessageType type, const std::string& text) {
    shares.push_back(std::make_shared<ChatEntry>());
    shares.back()->Type.Update(type);
    shares.back()->Message.Update(text);
  };
  add(ChatMessageType::GuildInfo, std::to_string(known));
  add(ChatMessageType::PlayerInfo, std::to_string(MyId()));
  Chats().DownloadInfoForMessages(shares, true);
  Settle();
  EXPECT_EQ(CountRequests("guild/guildsinfo") + CountRequests("player/playersinfo"), 0);
  add(ChatMessageType::GuildInfo, "999");
  add(ChatMessageType::PlayerInfo, "888");
  add(ChatMessageType::BattleInfo, "777");
  for (int refreshes = 0; refreshes < 3; ++refreshes) Chats().DownloadInfoForMessages(shares, false);
  Settle();
  for (const char* request : {"guild/guildsinfo", "player/playersinfo", "battle/getbattlesinfo"})
    EXPECT_EQ(CountRequests(request), 1) << request << ": the server does not know it either";
  // The flag true asks again for what is still unknown, which takes guildsinfo from 1 to 2. With
  // false, the three calls above made one request between them.
  Chats().DownloadInfoForMessages(shares, true);
  Settle();
  EXPECT_EQ(CountRequests("guild/guildsinfo"), 2);
}

}  // namespace
}  // namespace Zemlo

/*
 * Checks which private chats get a tab, in what order, and what counts as unread in them. The
 * client may know a chat by its messages, which Deliver brings in, or by a summary of the newest
 * one, which Summarize pushes; both feed the same tab, and several tests rest on the difference.
 * Tabs() reads the result back without the own guild's tab. Where a real counterpart is needed, a
 * second client logs in to the same server and writes, blocks or is blocked.
 */
#include "engine/base/Format.h"
#include "game/chat/logic/private_chat/PrivateChatConfig.h"
#include "game/chat/logic/private_chat/PrivateChatLogic.h"
#include "game/chat/logic/private_chat/PrivateChats.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/chat/Chat.h"
#include "tests/game/chat/ChatFixture.h"
#include "tests/server/ClientFixture.h"

namespace Zemlo {
namespace {

struct PrivateChatTest : ChatTest {
  PrivateChatTest() {
    UseBlankPanel(PanelType::GuildChat);
    LogIn();
  }

  static PrivateChatLogic& Logic() { return *GameServices::GetService<PrivateChatLogic>(); }

  // A chat of which only the newest message is known.
  void Summarize(std::int64_t other, std::int64_t sender, std::int64_t age) {
    // "p1" is the sender and "p2" the receiver: Summarize(11, 11, 50) is a message from 11 to the
    // player, 50 seconds old. Doubled braces come out of Format as single ones.
    Push(Format(R"({{"private_chats":{{"{0}":{{"p1":{1},"p2":{2},"m":"Hi","d":{3}}}}}}})", other, sender,
                sender == other ? MyId() : other, GameServices::GetCurrentTimestamp() - age));
  }
  static std::string Tabs() {
    std::string keys = KeysOf(Chats().GetChats());
    // With no private tabs the list is just "my_guild", 8 characters, while the prefix with its
    // space has 9. The minimum keeps substr from throwing and gives an empty result.
    return keys.substr(std::min(keys.size(), std::string("my_guild ").size()));
  }
};

TEST_F(PrivateChatTest, TabsAreRecentAnsweredChats) {
  Deliver(MyId(), R"("p2":7)", 300);
  Deliver(7, Format(R"("p2":{0})", MyId()), 200);
  Deliver(8, R"("p2":9)", 10);  // between others
  Summarize(10, MyId(), 100);
  Summarize(11, 11, 50);
  Summarize(12, MyId(), 8 * 24 * 3600);
  // The newest comes first: 11 is 50 seconds old, 10 is 100, 7 is 200 by its later message, and 12
  // is eight days old.
  EXPECT_EQ(KeysOf(Chats().GetAllChats()), "my_guild private_chat_11 private_chat_10 private_chat_7 private_chat_12");
  for (int player : {7, 10, 12}) Tab(PrivateChatConfig(player)).MarkHelloAsSaid();
  EXPECT_EQ(Tabs(), "private_chat_10 private_chat_7") << "11 is unanswered, 12 is old";

  Logic().TogglePinChat(10);
  // This makes 7 the newest chat, so only the pin can keep 10 in front of it. Once the pin is
  // gone, 7 leads.
  Summarize(7, 7, 0);
  Skip(5);
  EXPECT_EQ(Tabs(), "private_chat_10 private_chat_7") << "pinned on top";
  Logic().TogglePinChat(10);
  EXPECT_EQ(Tabs(), "private_chat_7 private_chat_10");
  Phone->Game.DataProvider->StaticData->GameSettings->ProcessLine("chat_players_preview_count,1");
  EXPECT_EQ(Tabs(), "private_chat_7");
}

TEST_F(PrivateChatTest, AnOpenedChatHasATabUntilTheChatCloses) {
  Deliver(MyId(), R"("p2":7)", 30 * 24 * 3600);  // known, but not in the summary
  Chats().GetAllChats();
  // Twelve chats are pinned but not answered. A pin alone gives no tab, so none of them appears in
  // the lists below.
  for (int player = 20; player < 32; ++player) {
    Summarize(player, player, 60);
    Logic().TogglePinChat(player);
  }
  Chats().GetAllChats();
  Open(PanelType::GuildChat);
  for (int player : {7, 8}) Chats().AddTemporaryChat(std::make_shared<PrivateChatConfig>(player));
  EXPECT_EQ(Tabs(), "private_chat_7 private_chat_8");
  PressBack();
  Frame();
  EXPECT_EQ(Tabs(), "");
  // Both lose the tab when the panel closes. 7 has a message and stays among all chats, while 8
  // was known only as a temporary chat and disappears.
  const std::string all = KeysOf(Chats().GetAllChats());
  EXPECT_NE(all.find("private_chat_7"), all.npos);
  EXPECT_EQ(all.find("private_chat_8"), all.npos);
}

TEST_F(PrivateChatTest, DownloadsTheMessagesWhenOpened) {
  Server::Tests::Client other(Server->Port());
  other.Login();
  other.Ask("logged/chat/addchat", {{"msg", "Are you there?"}, {"player2_id", MyId()}});
  IChatTabController& tab = Tab(PrivateChatConfig(other.Id));
  // The message and the summary come one after the other.
  ASSERT_TRUE(FramesUntil([&] {
    return tab.GetMessagesCount() > 0 && PrivateChatDataProvider::Chats()->GetLastMessage(other.Id) != nullptr;
  }));
  Live().Chat->Clear();
  EXPECT_EQ(tab.GetLastMessage()->Message.Value(), "Are you there?") << "from the summary";
  EXPECT_EQ(tab.GetMessagesCount(), 0);

  // A refused download has to end the loading without counting as done: the next Init() tries
  // again and gets the message. After that success a further Init() loads nothing.
  Phone->Game.RefusedRequest = "chat/getchat";
  tab.Init();
  EXPECT_TRUE(tab.IsLoading());
  Settle();
  EXPECT_FALSE(tab.IsLoading());
  Phone->Game.RefusedRequest = "";
  tab.Init();
  Settle();
  EXPECT_EQ(tab.GetMessagesCount(), 1);
  tab.Init();
  EXPECT_FALSE(tab.IsLoading());
}

TEST_F(PrivateChatTest, CountsTheSummaryAsUnread) {
  IChatTabController& tab = Tab(PrivateChatConfig(7));
  Summarize(7, 7, 10);
  EXPECT_EQ(tab.GetUnreadMessagesCount(), 1) << "somebody's first message";
  const auto markReadAt = [&](std::uint64_t time) {
    Phone->Game.LocalData->ChatLastReadMessages->Modify([&](auto& read) { read[7] = time; });
  };
  // Time 1 lies before the message, so it stays unread. A mark at exactly the message's own time
  // counts as read.
  markReadAt(1);
  EXPECT_EQ(tab.GetUnreadMessagesCount(), 1);
  markReadAt(tab.GetLastMessage()->TimestampNano);
  EXPECT_EQ(tab.GetUnreadMessagesCount(), 0);
  Summarize(7, 7, 0);
  EXPECT_EQ(tab.GetUnreadMessagesCount(), 1) << "a newer message";
  // The player has written last, so nothing is unread although the read mark is older than this
  // message.
  Summarize(7, MyId(), 0);
  EXPECT_EQ(tab.GetUnreadMessagesCount(), 0);
}

TEST_F(PrivateChatTest, ShowsTheSummaryOfAMessageThatItHasMissed) {
  IChatTabController& tab = Tab(PrivateChatConfig(7));
  Deliver(7, Format(R"("p2":{0},"msg":"Hello")", MyId()), 10);
  // The message and the summary are both 10 seconds old, and the message wins. The summary takes
  // over only when it is newer.
  Summarize(7, 7, 10);
  EXPECT_EQ(tab.GetLastMessageForPreview()->Message.Value(), "Hello");
  tab.MarkLastMessageRead();
  EXPECT_EQ(tab.GetUnreadMessagesCount(), 0);
  Summarize(7, 7, 9);  // a second later, while the game was in the background
  EXPECT_EQ(tab.GetLastMessageForPreview()->Message.Value(), "Hi");
  EXPECT_EQ(tab.GetUnreadMessagesCount(), 1);
}

TEST_F(PrivateChatTest, BansAreShownAtOnceAndTakenBackIfRefused) {
  Server::Tests::Client other(Server->Port());
  other.Login();
  Summarize(other.Id, MyId(), 10);
  // An unanswered chat has no tab, and the empty lists below would then say nothing about the ban.
  Tab(PrivateChatConfig(other.Id)).MarkHelloAsSaid();
  const std::string tab = PrivateChatConfig(other.Id).Key();
  Logic().ToggleBlockUser(other.Id);
  EXPECT_EQ(Tabs(), "");
  Logic().ToggleBlockUser(other.Id);
  EXPECT_TRUE(Logic().IsPlayerBanned(other.Id)) << "a double tap counts once";
  Settle();
  EXPECT_EQ(Alert(), Translated("I_PLAYER_BANNED"));
  // Asks as the banned player, which shows that the ban has reached the server and not only the
  // client's own view.
  EXPECT_EQ(other.Ask("logged/chat/addchat", {{"msg", "?"}, {"player2_id", MyId()}})["priv_chat_blocked"], MyId());

  struct Views : Tracked, IEventListener<PlayerBannedEvent> {
    void OnEvent(PlayerBannedEvent&) override { ++Changes; }
    int Changes = 0;
  } views;
  Phone->Core->EventsHub->Subscribe<PlayerBannedEvent>(&views);
  Phone->Game.RefusedRequest = "chat/unban";
  Logic().ToggleBlockUser(other.Id);
  EXPECT_EQ(Tabs(), tab);
  Settle();
  EXPECT_EQ(Tabs(), "");
  // One event comes when the unban is shown at once, the other when the refusal takes it back.
  EXPECT_EQ(views.Changes, 2);
  Phone->Game.RefusedRequest = "";
  Logic().ToggleBlockUser(other.Id);
  Settle();
  EXPECT_EQ(Alert(), Translated("I_PLAYER_UNBANNED"));
  Phone->Game.RefusedRequest = "chat/ban";
  Logic().ToggleBlockUser(other.Id);
  Settle();
  EXPECT_EQ(Tabs(), tab);
}

TEST_F(PrivateChatTest, AChatThatRefusedAMessageLosesItsTabUntilANewerOne) {
  Server::Tests::Client other(Server->Port());
  other.Login();
  const PrivateChatConfig channel(other.Id);
  // Sends a message, waits for its status and lets the consequences settle, so the tabs can be
  // checked right after it returns.
  const auto write = [&] {
    const auto sent = Play().ChatActions->SendGuildChat("Hello", &Tab(channel));
    EXPECT_TRUE(FramesUntil([&] { return !sent.IsPending(); }));
    Settle();
    return sent.Get();
  };
  EXPECT_EQ(write(), ChatMessageStatus::Ok);
  Tab(channel).UpdateSayHello();
  EXPECT_EQ(Tabs(), channel.Key());
  other.Ask("logged/chat/ban", {{"banned_id", MyId()}});
  EXPECT_EQ(write(), ChatMessageStatus::Blocked);
  EXPECT_EQ(Tabs(), "");
  Skip(5);
  // The other player has not lifted the ban. A newer message from that side is enough to bring the
  // tab back.
  Deliver(other.Id, Format(R"("p2":{0})", MyId()));
  EXPECT_EQ(Tabs(), channel.Key());
}

}  // namespace
}  // namespace Zemlo

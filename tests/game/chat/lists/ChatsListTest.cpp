/*
 * Tests the list of chats, the panel for sharing into a chat, and private chats closed by a ban.
 * The fixture sets up one rival guild and starts with an empty chat, so slots can be counted
 * exactly. Messages are pushed straight to the client, except in the ban test, where a second
 * client talks to the same server. Since its actions arrive over the connection, their effects are
 * awaited over several frames.
 */
#include "engine/base/Format.h"
#include "engine/driver/OnScreen.h"
#include "framework/ui/base/TextSetter.h"
#include "game/chat/input/ChatInputField.h"
#include "game/chat/logic/private_chat/PrivateChatConfig.h"
#include "game/chat/panels/screen/GuildChatPanel.h"
#include "game/model/chat/Chat.h"
#include "game/shell/contracts/configs/ChatShareInfoPanelConfig.h"
#include "tests/game/chat/ChatFixture.h"
#include "tests/server/ClientFixture.h"

namespace Zemlo {
namespace {

struct ChatsListTest : ChatTest {
  ChatsListTest() {
    // Has to be set before the login, so that the rival guild's channel is there from the
    // beginning.
    Rivals->Guilds = {11};
    LogIn();
    Live().Chat->Clear();
  }
  static std::size_t Count(std::string_view path) { return OnScreen::Find(path).size(); }
};

TEST_F(ChatsListTest, AnUnansweredChatMovesAfterTheAnswer) {
  // "p2" names the receiver and makes this a private message from player 7. The next one lacks it
  // and goes to the guild's channel.
  Deliver(7, Format(R"("p2":{0})", MyId()));
  Deliver(MyId());
  Open(PanelType::GuildChat);
  Open(PanelType::ChatsList);
  // The two slots are the player's guild and the rival guild. The private chat is kept under the
  // unanswered ones.
  EXPECT_EQ(Count("ChatsListSlot"), 2u);
  EXPECT_EQ(Count("PrivateChatListSlot"), 0u);
  EXPECT_EQ(TextAt("ChatsListSlot[0]/message"), Translated("CHAT_YOU") + "Hi");
  Press("ChatsList/unanswered");
  EXPECT_EQ(Count("ChatsListSlot"), 0u);
  EXPECT_EQ(Count("PrivateChatListSlot"), 1u);

  Press("PrivateChatListSlot/row");
  EXPECT_EQ(Stack(), "Main GuildChat") << "the chat switches its tab";
  EXPECT_TRUE(IsShown("GuildChat/private/bar"));
  // Once the greeting is said, the chat counts as answered and moves to the main list.
  Tab(PrivateChatConfig(7)).MarkHelloAsSaid();
  Open(PanelType::ChatsList);
  EXPECT_EQ(Count("PrivateChatListSlot"), 1u) << "among the player's chats";
}

TEST_F(ChatsListTest, FollowsTheChatsWhileItIsOpen) {
  Open(PanelType::ChatsList);
  Press("ChatsList/unanswered");
  // After a reconnection the server sends only what is newest in a private chat.
  Push(Format(R"({{"private_chats":{{"7":{{"p1":7,"p2":{0},"m":"Hi","d":{1}}}}}}})", MyId(),
              GameServices::GetCurrentTimestamp()));
  // The slot has to appear in the list that is already open, without reopening it.
  EXPECT_TRUE(FramesUntil([] { return IsShown("PrivateChatListSlot/unseen"); }));
  // Seen is not the same as read: the mark changes from unseen to unread and does not vanish.
  Tab(PrivateChatConfig(7)).MarkChatTabAsSeen();
  EXPECT_TRUE(FramesUntil([] { return IsShown("PrivateChatListSlot/unread"); }));
}

TEST_F(ChatsListTest, SharesInTheChosenChatOnly) {
  std::vector<std::string> shared;
  const auto config = std::make_shared<ChatShareInfoPanelConfig>();
  // Leaves out the player's own guild, so the rival guild's channel is the one slot on offer.
  config->ShouldChatTabEnabled = [](IChatTabController&, const ChatConfig& channel) {
    return channel.Key() != "my_guild";
  };
  config->ShareAction = [&](const auto& channel) { shared.push_back(channel->Key()); };
  Open(PanelType::ChatShareInfo, config);
  EXPECT_EQ(Count("ChatsListSlot"), 1u);
  EXPECT_FALSE(IsShown("ChatShareInfo/share"));
  Press("ChatsListSlot/row");
  Press("ChatShareInfo/share");
  EXPECT_EQ(shared, (std::vector<std::string>{"cross_guild_11"}));
  // The choice outlives the sharing, so this tap undoes it and the share button goes away.
  Press("ChatsListSlot/row");
  EXPECT_FALSE(IsShown("ChatShareInfo/share")) << "a second tap takes the choice back";

  Press("ChatsListSlot/row");
  PressBack();
  // Offers exactly the channel that was left out before. The choice made before closing must not
  // carry over to a panel that does not list it.
  const auto others = std::make_shared<ChatShareInfoPanelConfig>(*config);
  others->ShouldChatTabEnabled = [](IChatTabController&, const ChatConfig& channel) {
    return channel.Key() == "my_guild";
  };
  Open(PanelType::ChatShareInfo, others);
  EXPECT_FALSE(IsShown("ChatShareInfo/share")) << "the chosen chat is not offered here";
}

TEST_F(ChatsListTest, NobodyWritesWhereOneHasBannedTheOther) {
  // A second client on the same server, so that the bans and messages go through the real
  // requests.
  Server::Tests::Client other(Server->Port());
  other.Login();
  other.Ask("logged/chat/ban", {{"banned_id", MyId()}});
  Open(PanelType::GuildChat);
  GuildChatPanel::ShowChannel(std::make_shared<PrivateChatConfig>(other.Id));
  ASSERT_TRUE(IsShown("GuildChat/send"));
  // Raised for a different player id, so the open chat has to ignore it.
  Services::Core()->EventsHub->Rise(std::make_shared<ChatBlockedEvent>(other.Id + 1));
  Frame();
  EXPECT_TRUE(IsShown("GuildChat/send")) << "another player";
  // The client learns of the ban from its attempt to write: the send button is still there until
  // the message is refused.
  const auto writeInVain = [this] {
    OnScreen::Get("GuildChat/input").GetComponent<ChatInputField>()->SetText("Are you there?");
    Press("GuildChat/send");
    EXPECT_TRUE(FramesUntil([] { return IsShown("GuildChat/closed"); }));
    EXPECT_FALSE(IsShown("GuildChat/send"));
  };
  writeInVain();

  Deliver(7);
  Settle();
  EXPECT_TRUE(IsShown("GuildChat/closed")) << "a message in another channel";
  other.Ask("logged/chat/unban", {{"unbanned_id", MyId()}});
  EXPECT_TRUE(FramesUntil([] { return IsShown("GuildChat/send"); })) << "the ban is over";

  other.Ask("logged/chat/ban", {{"banned_id", MyId()}});
  writeInVain();
  // No unban is sent this time. The other player's message alone opens the chat again.
  other.Ask("logged/chat/addchat", {{"msg", "Sorry"}, {"player2_id", MyId()}});
  EXPECT_TRUE(FramesUntil([] { return IsShown("GuildChat/send"); })) << "the other player writes again";
}

}  // namespace
}  // namespace Zemlo

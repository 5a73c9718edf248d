/*
 * Follows a message from the moment it is written until it is confirmed, refused or discarded.
 * Shown() joins the delivered messages of the tab and those that the outbox still holds, so a gap
 * or a duplicate during the hand-over is visible in one string. Refusals are set up before Write,
 * and Settle() or FramesUntil then lets the answers arrive.
 */
#include "game/chat/logic/ChatOutbox.h"
#include "game/model/chat/Chat.h"
#include "server/features/chat/Chats.h"
#include "tests/game/chat/ChatFixture.h"

namespace Zemlo {
namespace {

struct ChatOutboxTest : ChatTest {
  ChatOutboxTest() { LogIn(); }

  static ChatOutbox& Outbox() { return *GameServices::GetService<ChatOutbox>(); }
  static void Write(const std::string& text) { Outbox().Send(std::make_shared<MyChatConfig>(), text); }

  // The player's messages as a list shows them, with "?" after unconfirmed and "!" after failed ones.
  std::string Shown() const {
    std::string texts;
    for (const auto& entry : Tab(MyChatConfig()).GetAll()) {
      if (entry->SenderId.Value() == MyId() && entry->Type.Value() == ChatMessageType::Normal)
        texts += entry->Message.Value() + " ";
    }
    for (const auto& message : Outbox().GetMessages(MyChatConfig()))
      texts += message->Entry->Message.Value() + (message->HasFailed ? "! " : "? ");
    return texts;
  }
};

TEST_F(ChatOutboxTest, AMessageIsListedAtOnceAndOnce) {
  // Blank text is dropped and " one " is trimmed, but two equal texts remain two messages.
  Write("  \n ");
  Write(" one ");
  Write("one");
  EXPECT_EQ(Shown(), "one? one? ");
  // Collects each state once, when it differs from the one before. A frame with "one one? one? "
  // would mean a message listed twice during the hand-over.
  std::string seen;
  EXPECT_TRUE(FramesUntil([&] {
    if (std::string now = Shown(); !seen.ends_with(now + "|")) seen += now + "|";
    return Outbox().GetMessages(MyChatConfig()).empty();
  }));
  EXPECT_EQ(seen, "one? one? |one one? |one one |");
}

TEST_F(ChatOutboxTest, ARefusedMessageStaysUntilItIsSentOrDiscarded) {
  Phone->Game.RefusedRequest = "chat/addchat";
  Write("one");
  Write("two");
  Settle();
  EXPECT_EQ(Shown(), "one! two! ");
  Phone->Game.RefusedRequest = "";
  Outbox().SendAgain(Outbox().GetMessages(MyChatConfig())[0]);
  EXPECT_EQ(Shown(), "one? two! ");
  Settle();
  EXPECT_EQ(Shown(), "one two! ");
  // The first message has left the outbox, so index 0 is now "two".
  Outbox().Discard(Outbox().GetMessages(MyChatConfig())[0]);
  EXPECT_EQ(Shown(), "one ");
}

TEST_F(ChatOutboxTest, AMessageToAFormerGuildIsNotSentToTheNewOne) {
  Phone->Game.RefusedRequest = "chat/addchat";
  Write("one");
  Settle();
  Push(R"({"player":{"guild":0}})");
  EXPECT_EQ(Shown(), "one! ");
  Push(R"({"player":{"guild":4711}})");
  EXPECT_EQ(Shown(), "");
}

// The server has handled the first message and never received the second.
TEST_F(ChatOutboxTest, AMessageWhoseAnswerIsLostIsNotListedTwice) {
  Server->Faults.NeverAnswer("logged/chat/addchat");
  Write("one");
  ASSERT_TRUE(FramesUntil([&] {
    std::string stored;
    // The connection may be cut only once the server has stored "one"; cut earlier, nothing could
    // be duplicated.
    Server->WithWorld([&](Server::World& world) {
      const Server::Guild& guild = world.Guilds[Live().Player->GuildId.Value()];
      for (const auto& [key, messages] : guild.State<Server::ChatHistoryState>().Channels) stored += messages.dump();
    });
    return stored.find("\"one\"") != stored.npos;
  }));
  Write("two");
  Server->Faults.CutConnections();
  EXPECT_TRUE(FramesUntil([&] { return Shown() == "one two! "; })) << Shown();
  // A late duplicate would need more frames to appear.
  Settle();
  EXPECT_EQ(Shown(), "one two! ");
}

}  // namespace
}  // namespace Zemlo

/*
 * Drives the chat screen as a player would: types, presses named objects, switches channels and
 * leaves, then looks for the result through OnScreen paths. The fixture logs in with guild 11 as
 * rival, empties the message store and only then opens the panel, so the counts start from
 * nothing. What arrives needs some frames to reach the screen, which is why the tests settle or
 * wait before they look. The last test needs no login and checks the rules of the pinned bar on
 * bare scene objects.
 */
#include "engine/controls/Input.h"
#include "engine/controls/PointerSystem.h"
#include "engine/controls/Toggle.h"
#include "engine/driver/OnScreen.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "game/chat/input/ChatInputField.h"
#include "game/chat/panels/screen/ChatTabCollectable.h"
#include "game/chat/panels/screen/GuildChatPanel.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/chat/Chat.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/GuildChatPanelConfig.h"
#include "server/game/World.h"
#include "tests/game/chat/ChatFixture.h"

namespace Zemlo {
namespace {

struct GuildChatPanelTest : ChatTest {
  GuildChatPanelTest() {
    Rivals->Guilds = {11};
    LogIn();
    Live().Chat->Clear();
    Open(PanelType::GuildChat);
  }

  static ChatInputField& Input() { return *OnScreen::Get("GuildChat/input").GetComponent<ChatInputField>(); }
  static void OpenChannel(std::int64_t otherGuildId) {
    // Works only while the panel is open, since it asks the manager for the instance on display.
    PanelsManager::GetShowedPanel<GuildChatPanel>(PanelType::GuildChat)
        ->OpenTab(GuildChatPanelConfig(std::make_shared<ChatWithOtherGuildConfig>(otherGuildId)));
  }
  void Write(const std::string& text) {
    Input().SetText(text);
    Press("GuildChat/send");
  }
  static std::size_t Count(std::string_view path) { return OnScreen::Find(path).size(); }
};

TEST_F(GuildChatPanelTest, ShowsASentMessageAtOnceAndOnlyOnce) {
  Write("Hello <b>{0}</b>");
  EXPECT_EQ(Input().Text(), "");
  // Counted before the answer and again after it: the number would rise to 2 if the confirmed
  // message were added beside the unconfirmed one.
  EXPECT_EQ(Count("GuildChat/own"), 1u);
  Settle();
  EXPECT_EQ(Count("GuildChat/own"), 1u);
  Write("  ");
  EXPECT_EQ(Count("GuildChat/own"), 1u) << "blank";
}

TEST_F(GuildChatPanelTest, ThePreviewOfTheCaretStaysAboveTheFinger) {
  const Rect field = RectTransformExtensions::WorldRect(Input().Host());
  const auto moveTo = [&](float share) {
    const Vector2 at{field.X + field.Width * share, field.Center().Y};
    // The move goes in as raw input. A share of 0.4 is the point 40 percent along the field, at
    // half its height.
    Engine::Input::Take(PointerEvent{.What = PointerEvent::Kind::Move, .Position = at});
    Frame();
    return at.X;
  };
  const auto preview = [] { return RectTransformExtensions::WorldRect(OnScreen::Get("GuildChat/caret")); };
  Pointer finger;
  PointerSystem::Send(Input().Host(), &IPointerDownHandler::OnPointerDown, finger);
  // The finger stays down while time passes; the preview is expected only after that.
  Pass(1);
  ASSERT_TRUE(IsShown("GuildChat/caret"));
  for (const float share : {0.4f, 0.6f}) EXPECT_NEAR(moveTo(share), preview().Center().X, 1);
  // Centred on the finger, half of the preview would stick out at the right edge, so there it has
  // to stop flush with the field.
  moveTo(1);
  EXPECT_NEAR(preview().Right(), field.Right(), 1);
  PointerSystem::Send(Input().Host(), &IPointerUpHandler::OnPointerUp, finger);
  EXPECT_FALSE(IsShown("GuildChat/caret"));
  EXPECT_TRUE(IsShown("GuildChat/paste"));
}

TEST_F(GuildChatPanelTest, EachChannelHasItsOwnTab) {
  // One message against two lets the number of slots tell which channel is open.
  Deliver(7);
  Deliver(7, R"("g2":11)");
  Deliver(7, R"("g2":11)");
  Settle();
  EXPECT_EQ(Count("GuildChat/ChatSlot"), 1u);
  OpenChannel(11);
  EXPECT_EQ(Count("GuildChat/ChatSlot"), 2u);
  OpenChannel(99);
  EXPECT_EQ(Count("GuildChat/ChatSlot"), 1u) << "a channel without a tab opens the own guild's";
}

TEST_F(GuildChatPanelTest, WhatThePlayerSeesIsReadAtOnce) {
  const auto unread = [] { return Chats().GetAnyUnreadMessagesCount(/*all=*/true); };
  const auto deliver = [this] {
    Deliver(7);
    Settle();
  };
  // This message is read while the panel is open and leaves a read mark behind, against which the
  // one after PressBack() can count as unread.
  deliver();
  PressBack();
  Settle();
  deliver();
  EXPECT_EQ(unread(), 1);
  Open(PanelType::GuildChat);
  Settle();
  EXPECT_EQ(unread(), 0);
  EXPECT_TRUE(IsShown("GuildChat/marker/words")) << "above the message that is new to the player";
  deliver();
  EXPECT_EQ(unread(), 0);
  auto& panel = *PanelsManager::GetShowedPanel<GuildChatPanel>(PanelType::GuildChat);
  // Hiding and showing the panel begins a new visit. Nothing is unread by then, so the marker must
  // not return.
  panel.ChangeVisibility(false);  // a popup covers the screen
  panel.ChangeVisibility(true);
  Settle();
  EXPECT_FALSE(IsShown("GuildChat/marker/words")) << "the player has read all, and comes back from a popup";
  deliver();
  EXPECT_FALSE(IsShown("GuildChat/marker/words")) << "the message has arrived while the player reads";
  // The panel is still on display but shows another channel, so a message to the own guild has to
  // stay unread.
  OpenChannel(11);
  deliver();
  EXPECT_EQ(unread(), 1) << "in the channel that the player has left";
}

TEST_F(GuildChatPanelTest, TheMenuLeadsToUnreadMessages) {
  const auto unread = [](const ChatConfig& channel) { return Tab(channel).GetUnreadMessagesCount(); };
  const ChatWithOtherGuildConfig rival(11);
  const auto leave = [this] {
    Settle();
    PressBack();
    Settle();
  };
  const auto open = [this] {
    Press("BottomMenu/chat");
    WaitForPanel(PanelType::GuildChat);
    Settle();
  };
  // The menu's button is pressed below, so the menu has to exist beside the panel.
  Templates::Create("BottomMenu", &Panels().Host()).SetActive(true);
  Deliver(7);
  Deliver(7, R"("g2":11)");
  // Lets the open tab of the own guild read its message before the switch to 11. Both channels
  // then have a read mark when the panel closes, and later messages can count.
  Settle();
  OpenChannel(11);
  leave();
  Deliver(7);
  Deliver(7, R"("g2":11)");
  open();
  EXPECT_EQ(unread(rival), 0) << "the channel that was open last comes first";
  EXPECT_EQ(unread(MyChatConfig()), 1);
  // Channel 11 has nothing unread any more, so the second press has to lead to the own guild
  // although 11 was open last.
  leave();
  open();
  EXPECT_EQ(unread(MyChatConfig()), 0);
}

TEST_F(GuildChatPanelTest, AGroupOfEventsUnfoldsWhenItIsTooLongForNames) {
  const auto join = [this](std::int64_t player) {
    Deliver(player, R"("t":"Special","t2":"PlayerJoined")");
    Frame();
  };
  // Four joins make one group: one player and three others by name. The fifth raises the others to
  // four, and the names fold away behind a toggle.
  for (std::int64_t player = 1; player <= 4; ++player) join(player);
  ASSERT_TRUE(FramesUntil([] { return IsShown("GuildChat/ChatInfoSlot"); }));
  EXPECT_FALSE(IsShown("ChatInfoSlot/more")) << "three others are named";
  join(5);
  ASSERT_TRUE(FramesUntil([] { return IsShown("ChatInfoSlot/more"); }));
  EXPECT_FALSE(IsShown("ChatInfoSlot/names"));
  OnScreen::Get("ChatInfoSlot/more").GetComponent<Toggle>()->SetOn(true);
  EXPECT_TRUE(IsShown("ChatInfoSlot/names"));
}

TEST_F(GuildChatPanelTest, AnArabicNameDoesNotTurnAnEventAround) {
  const std::string guild = std::to_string(Live().Player->GuildId.Value());
  // In this raw string the JSON parser resolves the escapes, in the expected text below the C++
  // literal does; both give the same name. The marks U+2068 and U+2069 around it isolate its
  // right-to-left direction, so the English words keep their order.
  Push(R"({"guilds":{")" + guild + R"(":{"members":{"7":{"name":"\u0639\u0645\u0631"}}}}})");
  Deliver(7, R"("t":"Special","t2":"PlayerJoined","msg":"")");
  ASSERT_TRUE(FramesUntil([] { return IsShown("GuildChat/ChatInfoSlot"); }));
  EXPECT_EQ(OnScreen::Get("ChatInfoSlot/text").GetComponent<Label>()->Text(),
            "\u2068\u0639\u0645\u0631\u2069 has joined the guild");
}

TEST_F(GuildChatPanelTest, TheGuildMasterWritesToAllAndPins) {
  EXPECT_FALSE(IsShown("GuildChat/toAll"));
  // The rank has to change on both sides, since the server's world and the client's model hold
  // separate copies.
  Server->WithWorld([&](Server::World& world) {
    const auto& me = world.Players[Live().Player->GetId()];
    world.Guilds[me.Guild].Master = me.Id;
  });
  const auto guild = Live().Guilds->GetGuild(Live().Player->GuildId.Value());
  // Each member is set to true or false, so a previous master loses the rank and exactly the
  // player holds it.
  for (const auto& member : guild->Members->GetMembers(false)) member->GuildMaster.Update(member->Id == MyPlayerId());
  Push(R"({"guilds":{")" + std::to_string(guild->Id) + R"(":{"n":"Ours"}}})");
  Settle();
  ASSERT_TRUE(IsShown("GuildChat/toAll"));
  Input().SetText("Everybody to line 3!");
  Press("GuildChat/toAll");
  WaitForPanel(PanelType::Confirm);
  Press("Confirm/yes");
  // The pin button belongs to the slot of a message, so it can be pressed only after the confirmed
  // message has come back.
  ASSERT_TRUE(FramesUntil([] { return Count("GuildChat/pin") > 0; }));
  Press("GuildChat/ChatSlot/pin");
  EXPECT_TRUE(FramesUntil([] { return IsShown("GuildChat/unpin"); }));
  Input().SetText("Again");
  Press("GuildChat/toAll");
  EXPECT_TRUE(IsShown("GuildChat/wait")) << "the next one has to wait";
  // Unlike an ordinary send, which empties the field, a postponed one keeps the text for the
  // player.
  EXPECT_EQ(Input().Text(), "Again");
}

TEST(ChatPinnedBarTest, IsNeededWhenTheMessageHasScrolledPastIt) {
  SceneObject& bar = SceneObject::Create("Bar");
  SceneObject& message = SceneObject::Create("Message");
  const auto isNeeded = [&](std::string_view rule, float messageY) {
    message.Rect().SetLocalPosition({0, messageY});
    // The rule is looked up by its name, as a subclass of the common requirement. The cast to a
    // reference throws if the component has another type.
    const Component& requirement =
        SceneObject::Create("Rule").AddComponent(*Type::Find(rule, Type::Of<ChatTabPinnedSlotRequirement>()));
    return dynamic_cast<const ChatTabPinnedSlotRequirement&>(requirement).IsMet(&bar, &message);
  };
  // The two rules mirror each other: at 5 the message meets the rule for the top and not the one
  // for the bottom, at -5 the reverse.
  EXPECT_TRUE(isNeeded("ChatTabPinnedSlotRequirementTop", 5));
  EXPECT_FALSE(isNeeded("ChatTabPinnedSlotRequirementTop", -5));
  EXPECT_FALSE(isNeeded("ChatTabPinnedSlotRequirementBottom", 5));
  EXPECT_TRUE(isNeeded("ChatTabPinnedSlotRequirementBottom", -5));
}

}  // namespace
}  // namespace Zemlo

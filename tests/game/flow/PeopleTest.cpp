/*
 * Runs the game client against a test server and checks chat, typing notices, energy times, gifts,
 * guild membership, the players cache and the language setting. The fixture logs in before a test
 * body runs, so the bodies can use the live player and model at once. State is prepared on two
 * sides: WithWorld and Faults act on the server, while Push hands a message to the client. Results
 * are then read from the live model, from recorded events or from the requests that were sent.
 * Steps that depend on an answer run frames until it has arrived.
 */
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/chat/ChatSomebodyIsTypingController.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerHandler.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/World.h"
#include "tests/game/flow/GameFixture.h"
#include "tests/server/ClientFixture.h"

namespace Zemlo {
namespace {

constexpr std::int64_t Elsewhere = 6;  // this player types in an unknown channel; all others in guild chat

// Stands in for the chat controller in the typing test. SomeoneIsTyping does the real work by
// assigning a notice to a channel; the other overrides return empty values so that the interface
// is complete.
struct OneChannel : IChatController {
  explicit OneChannel(Root& live) : Live(live) {}
  Configs GetChats() override { return {}; }
  Configs GetAllChats() override { return {}; }
  IChatTabController* GetControllerForTab(const ChatConfig&) override { return nullptr; }
  Ref<SceneObject> GetChatTabTemplate(const ChatConfig&) override { return {}; }
  Ref<SceneObject> GetChatTabButtonTemplate(const ChatConfig&) override { return {}; }
  Ref<SceneObject> GetChatsListSlotTemplate(const ChatConfig&) override { return {}; }
  Ref<SceneObject> GetCustomChatSlot(const ChatEntry&) override { return {}; }
  std::optional<PlayerIsTyping> SomeoneIsTyping(const ChatWriting& notice) override {
    // An empty result means that the notice belongs to no known channel, so it must not show up in
    // guild chat.
    if (notice.PlayerId.Value() == Elsewhere) return {};
    // The notice is stamped with the server time held in the live model, not with the device
    // clock.
    return PlayerIsTyping{MyChatConfig().Key(), notice.PlayerId.Value(), Live.ServerTimestamp.GetCurrentTimestamp()};
  }
  void AddTemporaryChat(Config) override {}
  Shared SharePlayerInfo(std::int64_t, const ChatConfig&) override { return {}; }
  Shared ShareGuildInfo(std::int64_t, const ChatConfig&) override { return {}; }
  Shared ShareBattleInfo(std::int64_t, const ChatConfig&) override { return {}; }
  Shared ShareDeckInfo(std::uint64_t, const ChatConfig&) override { return {}; }
  void DownloadInfoForMessages(const std::vector<std::shared_ptr<ChatEntry>>&, bool) override {}
  bool IsSomethingNew(bool) override { return false; }
  std::int32_t GetAnyUnreadMessagesCount(bool) override { return 0; }
  // Held by reference, so the root must outlive this controller.
  Root& Live;
};

// A private chat tab. Partner 0 means the guild chat.
struct PrivateTab : IChatTabController {
  explicit PrivateTab(std::int64_t partner) : Partner(partner) {}
  bool SayHelloIsEnabled() const override { return false; }
  bool IsLoading() const override { return false; }
  void Init() override {}
  // Called while a chat request is being filled in, which makes it a convenient place to count
  // requests. The partner's id is added for private chats only; a guild chat request carries no
  // player2_id.
  void AddCustomParams(NetworkMessage& message) override {
    ++Requests;
    if (Partner != 0) message.Add("player2_id", Partner);
  }
  Entries GetAll() override { return {}; }
  Entries Get(std::int32_t) override { return {}; }
  void MarkChatTabAsSeen() override {}
  bool DidSeeChatTab() override { return true; }
  void MarkLastMessageRead() override {}
  std::optional<std::uint64_t> GetLastReadMessageTimestamp() override { return {}; }
  Entry GetLastMessage() override { return {}; }
  Entry GetLastMessageForPreview() override { return {}; }
  std::int32_t GetUnreadMessagesCount() override { return 0; }
  std::int32_t GetMessagesCount() override { return 0; }
  bool DidSayHello() override { return true; }
  void MarkHelloAsSaid() override {}
  void UpdateSayHello() override {}
  const std::int64_t Partner;
  // The typing test reads this to tell a sent notification from a suppressed one.
  int Requests = 0;
};

// Logs in from the constructor, so Play() and Live() are usable from the first line of a test.
struct PeopleTest : GameTest {
  PeopleTest() { LogIn(); }
  // Sends the text and runs frames until the promise is settled, because its status can be read
  // only then. Returns that status, so callers can treat sending as one blocking step.
  ChatMessageStatus Say(const std::string& text, IChatTabController* tab) {
    const auto sent = Play().ChatActions->SendGuildChat(text, tab);
    FramesUntil([&] { return !sent.IsPending(); });
    return sent.Get();
  }
};

TEST_F(PeopleTest, ReportsBlockedPrivateMessages) {
  Server::Tests::Client other(Server->Port());
  other.Login();
  PrivateTab tab(other.Id);
  // Empty text ends with None rather than Ok or Blocked.
  EXPECT_EQ(Say("", &tab), ChatMessageStatus::None);
  EXPECT_EQ(Say("Hello", &tab), ChatMessageStatus::Ok);
  // The other player bans this one, so it is the server that must refuse the next message.
  other.Ask("logged/chat/ban", {{"banned_id", Live().Player->GetId()}});
  // Both events append to one string. The final comparison therefore checks their order and number
  // as well as their content: first the translated error, then the id of the player who blocked.
  struct Views : Tracked, IEventListener<ErrorEventData>, IEventListener<ChatBlockedEvent> {
    void OnEvent(ErrorEventData& error) override { Received += error.Message; }
    void OnEvent(ChatBlockedEvent& blocked) override { Received += std::to_string(blocked.Id); }
    std::string Received;
  } views;
  Phone->Core->EventsHub->Subscribe<ErrorEventData>(&views);
  Phone->Core->EventsHub->Subscribe<ChatBlockedEvent>(&views);
  EXPECT_EQ(Say("Are you there?", &tab), ChatMessageStatus::Blocked);
  // One more frame after the answer, so that events still waiting are delivered before the string
  // is compared.
  Frame();
  EXPECT_EQ(views.Received, Phone->Game.DataProvider->StaticData->ClientStrings->Translate("I_CHAT_BLOCKED") +
                                std::to_string(other.Id));
  other.Ask("logged/chat/unban", {{"unbanned_id", Live().Player->GetId()}});
  EXPECT_EQ(Say("Good to have you back", &tab), ChatMessageStatus::Ok) << "the earlier block is cleared";
}

TEST_F(PeopleTest, TypingNotificationsAreThrottledAndExpire) {
  // Has to be registered before the first notice is pushed, because the channel of a notice comes
  // from this service.
  Phone->Core->AddService<IChatController>(std::make_shared<OneChannel>(Live()));
  ChatSomebodyIsTypingController& typing = *Play().ChatSomebodyIsTypingController;
  PrivateTab tab(0);
  typing.SendWritingEvent(&tab);
  // Two seconds after the first event the second is suppressed. One more second makes three, and
  // the next event is sent, so the pause between notifications is more than two and at most three
  // seconds.
  Skip(2);
  typing.SendWritingEvent(&tab);
  EXPECT_EQ(tab.Requests, 1);
  Skip(1);
  typing.SendWritingEvent(&tab);
  EXPECT_EQ(tab.Requests, 2);

  const MyChatConfig channel;
  const auto shown = [&] { return typing.GetFormattedTypingPlayers(&channel); };
  // Pushes the player's name together with the notice, so that the text can show it. For id 7 the
  // message is {"pinfo":{"7":{"name":"P7"}},"chat_writing":{"p":7}}.
  const auto types = [&](std::int64_t id) {
    Push(R"({"pinfo":{")" + std::to_string(id) + R"(":{"name":"P)" + std::to_string(id) +
         R"("}},"chat_writing":{"p":)" + std::to_string(id) + "}}");
  };
  // Neither the player's own notice nor one from an unknown channel may be shown.
  types(MyId());
  types(Elsewhere);
  EXPECT_EQ(shown(), "");
  types(7);
  EXPECT_EQ(shown(), "P7 is typing...");
  // Player 7 is now one second older than 8 and 9. The repeated notice for 7 arrives while the
  // first is still valid and must not renew it.
  Skip(1);
  types(7);
  types(8);
  EXPECT_EQ(shown(), "P7 and P8 are typing...");
  // Two names are still listed; from the third player on, a general text replaces them.
  types(9);
  EXPECT_EQ(shown(), "Several players are typing");

  // Records the text as it stands at the moment of each change event, so the test sees the
  // intermediate states and not just the last one.
  struct Line : Tracked, IEventListener<ChatSomebodyIsTypingEventData> {
    void OnEvent(ChatSomebodyIsTypingEventData&) override { Texts.push_back(Ask()); }
    std::function<std::string()> Ask;
    std::vector<std::string> Texts;
  } line;
  // Set before subscribing, because OnEvent calls Ask and calling an empty std::function throws.
  line.Ask = shown;
  Phone->Core->EventsHub->Subscribe<ChatSomebodyIsTypingEventData>(&line);
  Pass(6);
  // Player 7 expires first and leaves 8 and 9. Those two arrived together and expire together, so
  // one event with an empty text follows and there is no step with a single name.
  EXPECT_EQ(line.Texts, (std::vector<std::string>{"P8 and P9 are typing...", ""}))
      << "a repeated notification does not extend the first";

  Skip(0.5);
  types(7);
  // The two notices for player 7 are 2.6 seconds apart. That is long enough for the first to
  // expire, so the second has to count as new instead of being ignored as a repetition.
  Skip(2.6);
  Push("{}");  // sets the clock
  types(7);
  EXPECT_EQ(shown(), "P7 is typing...") << "it arrived after the first had expired";
  // Pushes a chat message from the given player. Its key is an underscore and the time in
  // nanoseconds, made by appending nine zeros to the seconds: second 1000 gives "_1000000000000".
  const auto writes = [&](std::int64_t id) {
    Push(R"({"chat":{"_)" + std::to_string(Clock->GetUnixTimeSeconds()) + R"(000000000":{"msg":"Hi","p":)" +
         std::to_string(id) + "}}}");
    Frame();
  };
  // A message ends the typing notice of its own author only, so one from player 8 leaves player 7
  // in the text.
  writes(8);
  EXPECT_EQ(shown(), "P7 is typing...");
  writes(7);
  EXPECT_EQ(shown(), "") << "the message has arrived";
}

TEST_F(PeopleTest, EnergyTimesDependOnTheSeasonPass) {
  const auto& handler = *Phone->Core->GetService<PlayerHandler>();
  // One energy takes 300 seconds and the limit is 30; with the season pass it takes 150 seconds
  // and the limit is 40.
  Push(R"({"setup":{"rate_en":300,"rate_en_pass":150,"max_en":30,"max_en_pass":40}})");
  // The cases build on each other, because a push changes just the fields it names. First: 1000 +
  // 300 = 1300 and 1000 + (30 - 20) * 300 = 4000. Second, still with en_ts 1000: 1000 + (30 - 35)
  // * 300 = -500, so a player above the limit gets a time before en_ts. Third, with 35 energy and
  // the pass: 1000 + 150 = 1150 and 1000 + (40 - 35) * 150 = 1750.
  const struct {
    const char* Player;
    std::int64_t Next, Full;
  } cases[] = {{R"({"en":20,"en_ts":1000})", 1300, 4000},
               {R"({"en":35})", 1300, -500},
               {R"({"spass":{"ex":1900000000}})", 1150, 1750}};
  for (const auto& one : cases) {
    Push(std::string(R"({"player":)") + one.Player + "}");
    EXPECT_EQ(handler.NextEnergyTimestamp(), one.Next) << one.Player;
    EXPECT_EQ(handler.MaxEnergyTimestamp(), one.Full) << one.Player;
  }
  Pass(3);
  EXPECT_EQ(Phone->Game.LastJsonOf("player/void"), "") << "overdue energy does not trigger a request";
}

TEST_F(PeopleTest, RequestsAnUpdateWhenEnergyIsDue) {
  // Set on the server, because the client has to learn the energy and its start time from an
  // answer.
  Server->WithWorld([&](Server::World& world) {
    world.Players[Live().Player->GetId()].Energy = 3;
    world.Players[Live().Player->GetId()].EnergySince = Clock->GetUnixTimeSeconds();
  });
  Phone->Game.UpdatePlayerData();
  ASSERT_TRUE(FramesUntil([&] { return Live().Player->Energy.Value() == 3; }));
  Frame();
  const auto& handler = *Phone->Core->GetService<PlayerHandler>();
  EXPECT_EQ(handler.NextEnergyTimestamp() - Live().Player->EnergyLastRenewTimestamp.Value(), 300);
  // From 3 energy, 47 more steps of 300 seconds lead to a limit of 50.
  EXPECT_EQ(handler.MaxEnergyTimestamp() - Live().Player->EnergyLastRenewTimestamp.Value(), 47 * 300);
  // Two seconds more than one step of 300, so the next energy is certainly due and the client has
  // to fetch it by itself.
  Pass(302);
  EXPECT_TRUE(FramesUntil([&] { return Live().Player->Energy.Value() == 4; }));
}

TEST_F(PeopleTest, CollectingAGiftRemovesItAndGrantsTheReward) {
  Server->WithWorld([&](Server::World& world) {
    auto& gifts = Server::GiftsOf(world.Players[Live().Player->GetId()]);
    gifts[77] = {{"ts", Clock->GetUnixTimeSeconds()}, {"expts", 0}, {"type", "Gems"}, {"cnt", 30}};
  });
  // The gift exists only on the server so far. The list must be fetched before the client can
  // collect from it.
  const auto asked = Play().GuildActions->GetGifts();
  ASSERT_TRUE(IsAnswered(asked));
  ASSERT_NE(Live().Gifts->Get(77), nullptr);
  const std::int64_t gems = Live().Player->Gems.Value();
  bool isCollected = false;
  Play().GuildActions->CollectGift(77, [&](ServerAnswer) { isCollected = true; });
  // The gift disappears before the answer arrives, while the gems are added with the answer. The
  // same check at the end makes sure that the answer does not bring the gift back.
  EXPECT_EQ(Live().Gifts->Get(77), nullptr);
  ASSERT_TRUE(FramesUntil([&] { return isCollected; }));
  EXPECT_EQ(Live().Player->Gems.Value(), gems + 30);
  EXPECT_EQ(Live().Gifts->Get(77), nullptr);
}

TEST_F(PeopleTest, LeavingAGuildClearsMembership) {
  const auto guild = Live().Guilds->GetGuild(Live().Player->GuildId.Value());
  const std::int32_t members = guild->MembersCount();
  std::string result;
  // Removing one's own id is how a player leaves the guild.
  Play().GuildActions->RemoveGuildMember(Live().Player->GetId(), 0,
                                         [&](bool isSuccess) { result = isSuccess ? "left" : "refused"; });
  // The count drops at once, before the server has answered. It is checked again afterwards,
  // because the answer must not subtract the member a second time.
  EXPECT_EQ(guild->MembersCount(), members - 1);
  ASSERT_TRUE(FramesUntil([&] { return !result.empty(); }));
  EXPECT_EQ(result, "left");
  EXPECT_EQ(Live().Player->GuildId.Value(), 0);
  EXPECT_EQ(guild->MembersCount(), members - 1);
  EXPECT_FALSE(guild->Members->Has(Live().Player->GetId()));
}

TEST_F(PeopleTest, ARefusedRemovalBringsBackOnlyAMemberWhoIsStillThere) {
  const auto guild = MyGuild();
  const std::int32_t members = guild->MembersCount();
  std::vector<std::int64_t> others;
  // The test needs at least two members besides the player: one to restore and one who really
  // leaves.
  for (const auto& [id, member] : guild->Members->Value()) {
    if (id != MyId()) others.push_back(id);
  }
  Server->Faults.Refuse("guild/removemember", "Not now");
  // Removes a member, checks that the client hides them immediately, then lets the refusal arrive.
  // What the guild looks like afterwards is checked by the caller.
  const auto remove = [&](std::int64_t id) {
    Play().GuildActions->RemoveGuildMember(id, 1, {});
    EXPECT_FALSE(guild->Members->Has(id)) << "shown at once";
    Settle();
  };
  remove(others[0]);
  // The refusal undoes the early removal, in the member list as well as in the count.
  EXPECT_TRUE(guild->Members->Has(others[0]));
  EXPECT_EQ(guild->MembersCount(), members);

  // The server reports that this member has left, with a count lower by one. The refusal that
  // follows must not restore somebody who is no longer in the guild.
  Server->Faults.Push(Format(R"({{"guilds":{{"{0}":{{"m":{1},"members":{{"{2}":{{"del":1}}}}}}}}}})", guild->Id,
                             members - 1, others[1]));  // left, before the server hears of the removal
  remove(others[1]);
  EXPECT_FALSE(guild->Members->Has(others[1]));
  EXPECT_EQ(guild->MembersCount(), members - 1);
}

TEST_F(PeopleTest, PlayersCacheUsesTheMatchingRecord) {
  const PlayersCache& cache = *Play().PlayersCache;
  const std::int64_t me = Live().Player->GetId();
  EXPECT_EQ(cache.GetPlayerName(me), Live().Player->Name.Value());
  const auto guild = Live().Guilds->GetGuild(Live().Player->GuildId.Value());
  for (const auto& [id, member] : guild->Members->Value()) {
    EXPECT_EQ(cache.GetPlayerGuildId(id), guild->Id);
    // The player's own level comes from the live player and that of the others from their member
    // record, so the two sources must not be mixed up.
    EXPECT_EQ(cache.GetPlayerLevel(id), id == me ? Live().Player->Level.Value() : member->Level.Value());
  }
  // An id without a record gives an empty name and no pass instead of an error.
  EXPECT_EQ(cache.GetPlayerName(5), "");
  EXPECT_FALSE(cache.HasPlayerActivePass(5, 0));
}

TEST_F(PeopleTest, LanguageChangeAppliesImmediatelyAndPersists) {
  ClientStrings& strings = *Phone->Game.DataProvider->StaticData->ClientStrings;
  EXPECT_EQ(strings.Translate("T_NOW"), "just now");
  Phone->Game.LocalData->PreferredLanguage->Set("pl");
  EXPECT_EQ(strings.Translate("T_NOW"), "przed chwilą");
  EndGame();
  LogIn();
  EXPECT_EQ(Phone->Game.LocalData->PreferredLanguage->Get(), "pl");
  // Looked up again through Phone, because the strings reference was taken from the game that has
  // ended.
  EXPECT_EQ(Phone->Game.DataProvider->StaticData->ClientStrings->Translate("T_NOW"), "przed chwilą");
  Server->WithWorld([&](Server::World& world) { EXPECT_EQ(world.Players[Live().Player->GetId()].Language, "pl"); });
}

}  // namespace
}  // namespace Zemlo

/*
 * Builds request messages and compares the JSON they produce with literal text. The fixture
 * registers one facts object as a service, and the start-up requests take their language, stored
 * token and currency from it, so a test changes that object between two messages to see the
 * difference. A helper first checks and cuts off the part that the requests share, which leaves
 * their own parameters and the task to compare. The last test finds requests by name in the
 * console command registry instead of constructing them.
 */
#include "engine/base/Command.h"
#include "game/net/BattleRequests.h"
#include "game/net/ChatRequests.h"
#include "game/net/GuildRequests.h"
#include "game/net/PlayerRequests.h"
#include "game/net/RequestFacts.h"
#include "game/net/ShopRequests.h"
#include "game/net/StartRequests.h"
#include "tests/framework/core/CoreFixture.h"

namespace Zemlo::Messages {
namespace {

// The answers are fixed except for Stored and IsFirst, which a test may change while the object is
// registered.
struct SampleFacts : IRequestFacts {
  std::string PreferredLanguage() const override { return "pl"; }
  std::string Token() const override { return Stored; }
  bool FirstGameStartEver() const override { return IsFirst; }
  std::string CurrencyParamName() const override { return "shop_currency"; }
  std::string CurrencyCode() const override { return "EUR"; }
  std::string Stored;
  bool IsFirst = true;
};

struct RequestCatalogue : CoreTest {
  // Facts is declared further down but already exists here, because member initializers run before
  // the constructor's body.
  RequestCatalogue() { Core->AddService<IRequestFacts>(Facts); }

  // Returns the request's own parameters and task, prefixed with "! " if it is blocking.
  static std::string Own(const NetworkMessage& message) {
    std::string bytes = message.Get().Bytes;
    // The id is taken from the message itself, so no test depends on how many messages were
    // created before it.
    std::string begin = "{\"req_id\":" + std::to_string(message.Id) + ",\"platform\":\"android\",";
    EXPECT_TRUE(bytes.starts_with(begin)) << bytes;
    // The final 1 drops the closing brace. From {"req_id":8,"platform":"android","task":"chat"}
    // the text "task":"chat" remains.
    return (message.IsBlocking ? "! " : "") + bytes.substr(begin.size(), bytes.size() - begin.size() - 1);
  }
  std::shared_ptr<SampleFacts> Facts = std::make_shared<SampleFacts>();
};

// An absent optional drops its key, while an empty string or list is still written as "". Flags
// differ from request to request: getprofile writes a false flag as 0, but getbattle leaves its
// two flags out unless they are set. Ids differ as well: invitetoguild quotes player_id, giveowner
// writes member_id as a number, and pinchat quotes its id, so the largest 64-bit value keeps all
// its digits.
TEST_F(RequestCatalogue, SerializesEachParameterType) {
  const std::pair<std::string, std::string> cases[] = {
      {Own(PlayerVoidMessage()), R"("task":"logged/player/void")"},
      {Own(ChangePlayerName("Ann")), R"(! "name":"Ann","task":"logged/player/changename")"},
      {Own(PlayerGetProfileMessage(7, false)),
       R"("id":7,"check_invitation_status":0,"task":"logged/player/getprofile")"},
      {Own(PlayerGetProfilesMessage({1, 2})), R"("pids":"1,2","task":"logged/player/playersinfo")"},
      {Own(SaveTutorialStepMessage(std::nullopt)), R"("task":"logged/player/savetutorial")"},
      {Own(PlayerFacebookFriendsMessage("", false)), R"("facebookid_csv":"","task":"logged/player/fbfriends")"},
      {Own(InviteToGuildMessage(42, "hi")), R"("player_id":"42","message":"hi","task":"logged/player/invitetoguild")"},
      {Own(GuildGiveOwnerMessage(42)), R"("member_id":42,"task":"logged/guild/giveowner")"},
      {Own(GuildJoinMessage(5, {}, "search")), R"(! "guild_id":5,"bi_join_type":"search","task":"logged/guild/join")"},
      {Own(GuildCreateMessage("N", "", "D", std::vector<int>{}, 3, true)),
       R"(! "name":"N","country":"","desc":"D","banner_csv":"","is_open":1,"req_level":3,"task":"logged/guild/takeover")"},
      {Own(GuildEditMessage("N", "PL", "D", 3, false)),
       R"("name":"N","country":"PL","desc":"D","is_open":0,"req_level":3,"task":"logged/guild/edit")"},
      {Own(PlayerCollectGiftMessage(3, 11)), R"(! "gift_id":3,"battle_id":11,"task":"logged/player/collectgift")"},
      {Own(PlayerCollectGiftMessage(std::vector<std::int64_t>{3, 4})),
       R"(! "gift_ids":"3,4","task":"logged/player/collectgift")"},
      {Own(PinChatMessage(UINT64_MAX, false)),
       R"("msg_id":"18446744073709551615","pin":0,"task":"logged/guild/pinchat")"},
      {Own(GuildAddChatMessage(ShareCritInfo{1, 2, 3, {}, {}})),
       R"("msg":"","share_info":"crit","share_battle_id":1,"share_guild2_id":2,"share_line_no":3,"task":"logged/chat/addchat")"},
      {Own(BattleMoveMessage(5, 0, 11, RollSlotType::Crit, true)),
       R"("multiplier":5,"line":0,"battle_id":11,"dev_force_move":"Crit","is_auto":1,"task":"logged/battle/move")"},
      {Own(BattleMoveMessage(1, 2, 11, RollSlotType::None, false, "boss/move")),
       R"("multiplier":1,"line":2,"battle_id":11,"is_auto":0,"task":"logged/boss/move")"},
      {Own(BattleGetBattleMessage(7, false, false)), R"("battle_id":"7","task":"logged/battle/getbattle")"},
      {Own(BattleGetBattleMessage(7, true, true)),
       R"("battle_id":"7","add_observer":1,"lite":1,"task":"logged/battle/getbattle")"},
      {Own(BiGuildJoinFailMessage(5, {}, "search", "")),
       R"("bi_guild_id":5,"bi_join_type":"search","task":"logged/player/biguildjoinfail")"},
      {Own(BiGuildJoinFailMessage(5, 6, "search", "full")),
       R"("bi_guild_id":5,"bi_join_type":"search","bi_fail_reason":"full","bi_invitation_id":6,"task":"logged/player/biguildjoinfail")"},
      {Own(BiArithmeticRunMessage({{"a", "1"}, {"b", {}}}, false)),
       R"("a":"1","bi_tut":"False","task":"logged/player/arithmeticrunbi")"},
      {Own(ChatMessage("hello")), R"("msg":": hello","task":"chat")"},
  };
  // Each pair is checked with EXPECT, so one wrong request does not hide the results of those
  // after it.
  for (const auto& [sent, wanted] : cases) EXPECT_EQ(sent, wanted);
}

TEST_F(RequestCatalogue, StartupRequestsIncludeDeviceData) {
  Core->DeviceInfo->SetLocaleProvider(nullptr);
  EXPECT_NE(Own(StartupConfigMessage()).find(R"("first_game_start_ever":1)"), std::string::npos);
  Facts->IsFirst = false;
  // On a later start the key is left out altogether, not sent as 0.
  EXPECT_EQ(Own(StartupConfigMessage()).find("first_game_start_ever"), std::string::npos);
  EXPECT_EQ(Own(GetStaticDataMessage(9)), R"("lang":"pl","ts":9,"task":"unlogged/getstaticdata")");
  // The service is this same object, so the next message already sees the new token. While Stored
  // was empty, the token key was left out.
  Facts->Stored = "t";
  EXPECT_EQ(Own(GetStaticDataMessage(9)), R"("token":"t","lang":"pl","ts":9,"task":"unlogged/getstaticdata")");
  // Here the token comes from the argument: it is written as "" although the facts hold "t" by
  // now.
  EXPECT_EQ(Own(CheckNameMessage("Ann", "")), R"("name":"Ann","lang":"pl","token":"","task":"unlogged/checkname")");
  EXPECT_EQ(Own(LoginByPlatformIdMessage({})), R"("task":"unlogged/loginbyplatformid")");
  std::string init = Own(PlayerInitMessage());
  // The key shop_currency is itself one of the facts, just like its value EUR. Only the two ends
  // of this request are compared.
  EXPECT_TRUE(init.ends_with(R"(,"shop_currency":"EUR","task":"logged/player/init")")) << init;
  // The offset depends on the time zone of the machine, so the expected text is computed rather
  // than written out.
  EXPECT_TRUE(init.starts_with("\"utc_offset\":" + std::to_string(RequestFacts::UtcOffsetMinutes()))) << init;
}

TEST_F(RequestCatalogue, RequestsAreAvailableAsConsoleCommands) {
  // The two ways to collect a gift are separate commands. The list for v2 is a single word, "7,8",
  // whereas guild_search takes two words.
  const std::pair<const char*, std::vector<std::string>> cases[] = {{"m.player_void", {}},
                                                                    {"m.player_collect_gift_v1", {"7"}},
                                                                    {"m.player_collect_gift_v2", {"7,8"}},
                                                                    {"m.guild_search", {"wolves", "PL"}}};
  for (const auto& [name, words] : cases) {
    const CommandInfo* command = CommandInfo::Find(name);
    // ASSERT ends the test here if the name is unknown, because the next line dereferences the
    // pointer.
    ASSERT_NE(command, nullptr) << name;
    // This answer shows that the words were accepted and that the command got as far as sending,
    // which needs a connection.
    EXPECT_EQ(command->Run(words), "not connected to the game server");
  }
  // The command needs its gift id, so running it without words throws before the connection
  // matters.
  EXPECT_THROW(CommandInfo::Find("m.player_collect_gift_v1")->Run({}), std::invalid_argument);
}

}  // namespace
}  // namespace Zemlo::Messages

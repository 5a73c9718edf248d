/*
 * Opens the guild panels in a running shell and checks what they show, which requests they send
 * and how they take a refusal. State comes from two sides: Push alters just the client, while
 * WithWorld and Faults act on the test server, and several tests rely on the two disagreeing.
 * Since answers need frames to arrive, a test checks the immediate reaction first and then waits
 * with FramesUntil, Settle or Pass. The table test at the top needs no shell and covers the choice
 * of the member menu by role.
 */
#include <chrono>

#include "engine/base/Format.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/guilds/panels/view/GuildApplicationPreviewPanelConfig.h"
#include "game/guilds/panels/view/GuildMemberSlot.h"
#include "game/shell/contracts/configs/GuildApplicationMessagePanelConfig.h"
#include "game/shell/contracts/configs/GuildJoinPanelConfig.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/contracts/configs/GuildRankingPositionChangedPanelConfig.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "server/game/World.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

TEST(GuildMemberSlotTest, TheMenuDependsOnBothRoles) {
  using enum GuildMemberSlot::ManagementMenuState;
  // The values double as member ids in the JSON below. The bot has the same empty data as the
  // plain member, so its negative id is what sets it apart.
  enum Member { Master = 1, Deputy = 2, OtherDeputy = 3, Plain = 4, Bot = -5 };
  const auto guild = Json::Deserialize<Guild>(
      R"({"members":{"1":{"gm":true},"2":{"deputy":true},"3":{"deputy":true},"4":{},"-5":{}}})");
  const struct {
    Member Me, Other;
    GuildMemberSlot::ManagementMenuState Expected;
  } cases[] = {
      {Master, Deputy, GuildMasterToDeputy},
      {Master, Plain, GuildMasterToMember},
      {Master, Master, Unavailable},
      {Master, Bot, BotMenu},
      {Deputy, Bot, BotMenu},
      {Deputy, Plain, DeputyToMember},
      {Deputy, Master, Unavailable},
      {Deputy, OtherDeputy, Unavailable},
      {Plain, Deputy, Unavailable},
      {Plain, Bot, Unavailable},
  };
  // The menu depends on the pair of roles: the master may manage deputies and members, a deputy
  // just plain members, and both may manage bots. A member's own slot and a superior's have no
  // menu.
  for (const auto& [me, other, expected] : cases) {
    const auto member = guild->Members->GetMember(other);
    EXPECT_EQ(GuildMemberSlot::GetManagementMenuState(guild.get(), member.get(), me), expected) << me << ' ' << other;
  }
  // A slot without guild or member data yet must cope with null and offer no menu.
  EXPECT_EQ(GuildMemberSlot::GetManagementMenuState(nullptr, nullptr, Master), Unavailable);
}

class GuildPanelsTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override { Templates::Create("IdentityServices", &canvas); }
  void SetMaster(std::int64_t id) {
    // The server has to agree, because it checks the role when a request arrives. The guild's id
    // is copied into the lambda beforehand, so its body touches nothing but the server's world.
    Server->WithWorld([id, guild = MyGuild()->Id](Server::World& world) { world.Guilds[guild].Master = id; });
    // The master known to the client so far loses the role in the same push. The new id must
    // differ from this one, or the JSON would name the same member twice.
    const std::int64_t before = MyGuild()->Members->GetGuildMaster()->Id;
    Push(Format(R"({{"guilds":{{"{0}":{{"members":{{"{1}":{{"gm":false}},"{2}":{{"gm":true}}}}}}}}}})", MyGuild()->Id,
                before, id));
  }
  // Builds a new config for each call, with the id of the guild the player is in at that moment.
  PanelConfigPtr Own() const { return std::make_shared<GuildPreviewPanelConfig>(MyGuild()->Id, false, true, false); }
};

TEST_F(GuildPanelsTest, OnlyThoseWhoLeadTheGuildSeeTheTools) {
  LogIn();
  GameServices::StaticData()->GameSettings->AddExtension(std::make_shared<StaticGameSettingsExtensions>());
  Open(PanelType::Guild, Own());
  EXPECT_TRUE(IsShown("Guild/members/view"));
  EXPECT_FALSE(IsShown("Guild/applications"));
  EXPECT_FALSE(IsShown("Guild/facebook/banner"));
  // The panel stays open: the tools must appear through the change of data, without reopening it.
  SetMaster(MyId());
  EXPECT_TRUE(IsShown("Guild/applications"));
  EXPECT_TRUE(IsShown("Guild/facebook/banner"));
  EXPECT_TRUE(IsShown("Guild/edit"));
  // Turns the player into a deputy on the client. A deputy keeps the applications but loses
  // editing.
  Push(Format(R"({{"guilds":{{"{0}":{{"members":{{"{1}":{{"gm":false,"deputy":true}}}}}}}}}})", MyGuild()->Id, MyId()));
  EXPECT_TRUE(IsShown("Guild/applications"));
  EXPECT_FALSE(IsShown("Guild/edit"));
}

TEST_F(GuildPanelsTest, KeepsItsTabWhileAnotherScreenIsShown) {
  LogIn();
  Open(PanelType::Guild, Own());
  Press("Guild/toHistory");
  // Another screen covers the guild panel; after going back, the history tab must be showing and
  // not the members tab.
  Open(PanelType::Hero);
  PressBack();
  FinishAnimations();
  EXPECT_TRUE(IsShown("Guild/history"));
  EXPECT_FALSE(IsShown("Guild/members/view"));
}

TEST_F(GuildPanelsTest, SeparatesMembersAboveTheLevelLimit) {
  LogIn();
  // The limit is inclusive: the others at exactly 20 stay in the regular list, and the player at
  // 21 moves to the section above it.
  for (const auto& [id, member] : MyGuild()->Members->Value()) member->Level.Update(id == MyId() ? 21 : 20);
  Push(Format(R"({{"guilds":{{"{0}":{{"div":6}}}}}})", MyGuild()->Id));  // up to level 20
  Open(PanelType::Guild, Own());
  EXPECT_EQ(TextAt("Guild/aboveLimit/above/GuildMemberSlot/memberName"), MyGuild()->Members->GetMember(MyId())->Name());
  EXPECT_TRUE(IsShown("Guild/regular/GuildMemberSlot[0]"));
}

TEST_F(GuildPanelsTest, ShowsAGuildThatIsNotYetKnown) {
  LogIn();
  const std::int64_t other = AnotherGuild();
  // Makes the client forget the guild while the server still has it, so the panel has to request
  // it before there is anything to show.
  Live().Guilds->RemoveKey(other);
  Open(PanelType::GuildPreview, std::make_shared<GuildPreviewPanelConfig>(other, true, true, true));
  ASSERT_TRUE(FramesUntil([] { return IsShown("GuildPreview/members/view"); }));
  EXPECT_NE(TextAt("GuildPreview/guildName"), "");
  Press("GuildPreview/toHistory");
  ASSERT_TRUE(FramesUntil([] { return IsShown("GuildPreview/history/page"); }));
}

TEST_F(GuildPanelsTest, OffersToTryAgainIfTheGuildCannotBeLoaded) {
  LogIn();
  Open(PanelType::GuildPreview, std::make_shared<GuildPreviewPanelConfig>(777777, false, true, false));
  ASSERT_TRUE(FramesUntil([] { return IsShown("GuildPreview/members/retry"); }));
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the next line
  Press("GuildPreview/members/retry");
  EXPECT_TRUE(IsShown("GuildPreview/members/loading"));
  // One request came from opening the panel and one from the retry button.
  EXPECT_EQ(CountRequests("guild/getotherguild"), 2);
}

TEST_F(GuildPanelsTest, ARefusedAnswerPutsTheApplicationBack) {
  LogIn();
  SetMaster(MyId());
  Open(PanelType::GuildApplications);
  Settle();
  EXPECT_TRUE(IsShown("GuildApplications/empty"));
  Push(R"({"guild_applications":{"7":{"p":1001,"m":"Hi"}}})");  // the server does not know it
  // Merely showing the application in the open panel marks it as seen.
  EXPECT_EQ(GameServices::LocalData()->SeenGuildApplications->Get(), LocalDataManager::Ids{7});
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the next line
  Press("GuildApplicationSlot/accept");
  // The slot goes away at once, before the delayed answer. The refusal must then bring it back,
  // together with the server's message.
  EXPECT_FALSE(IsShown("GuildApplicationSlot"));
  ASSERT_TRUE(FramesUntil([] { return IsShown("GuildApplicationSlot"); }));
  EXPECT_EQ(Alert(), Translated("SERVER-GUILD-NO-APPLICATION"));
}

TEST_F(GuildPanelsTest, RequestsTheHistoryOfEachApplicant) {
  LogIn();
  SetMaster(MyId());
  Push(R"({"guild_applications":{"7":{"p":5001,"ts":3},"8":{"p":5002,"ts":2},"9":{"p":5003,"ts":1}}})");
  // Starts at the middle one of three applications. The history is requested just for the
  // applicant on display, hence a single request although there are three.
  Open(PanelType::GuildApplicationPreview, std::make_shared<GuildApplicationPreviewPanelConfig>(8));
  Pass(1);
  EXPECT_EQ(CountRequests("player/gethistory"), 1);
  EXPECT_EQ(TextAt("GuildApplicationPreview/position"), "2/3");
  Press("GuildApplicationPage[1]/reject");  // the next application takes its page
  Pass(1);
  // Rejecting 8 moves 9 into its place: still the second position, now the last of two, and a new
  // applicant whose history has to be requested.
  EXPECT_EQ(CountRequests("player/gethistory"), 2);
  EXPECT_EQ(TextAt("GuildApplicationPreview/position"), "2/2");
  EXPECT_FALSE(IsShown("GuildApplicationPreview/next"));
  Press("GuildApplicationPreview/previous");
  Pass(1);
  EXPECT_EQ(TextAt("GuildApplicationPreview/position"), "1/2");
}

TEST_F(GuildPanelsTest, AnApplicantWhoPlaysLessThanBeforeHasAShortBar) {
  LogIn();
  SetMaster(MyId());
  // The change "dact" is negative and far larger than the activity itself, 20 against -380. The
  // bar for the recent part must end at a width of 0 and not turn negative.
  Push(R"({"guild_applications":{"7":{"p":5001}},"pinfo":{"5001":{"d30":{"act":20,"dact":-380}}}})");
  Open(PanelType::GuildApplicationPreview, std::make_shared<GuildApplicationPreviewPanelConfig>(7));
  Press("GuildApplicationPage/toFigures");
  EXPECT_TRUE(IsShown("activity/player/total"));
  EXPECT_EQ(OnScreen::Get("activity/player/recent").Rect().Width(), 0) << "nothing has been added";
}

TEST_F(GuildPanelsTest, WarnsBeforeJoiningAGuildWhoseDivisionLimitsThePlayer) {
  LogIn();
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // The player left this guild six days ago and is still barred from it. Skipping one more day
  // completes the seven days and lifts the block.
  Push(Format(R"({{"guilds":{{"777":{{"n":"Owls","m":9,"open":1,"div":6}}}},"guilds_left":[{{"id":777,"ts":{0}}}]}})",
              now - 6 * 24 * 60 * 60));
  const auto setLevel = [&](int level) { Live().Player->Level.Update(level); };
  Open(PanelType::GuildJoin, std::make_shared<GuildJoinPanelConfig>(777));
  EXPECT_TRUE(IsShown("GuildJoin/limit"));
  EXPECT_TRUE(IsShown("GuildJoin/blocked"));
  // Skip jumps ahead by a whole day; the two seconds that follow give the open panel time to
  // notice.
  Skip(24 * 60 * 60);
  Pass(2);
  EXPECT_FALSE(IsShown("GuildJoin/blocked"));

  // Division 6 goes up to level 20. The warning already appears at 20, while a player at 19 joins
  // without being asked.
  setLevel(20);
  Press("GuildJoin/confirm");
  WaitForPanel(PanelType::ConfirmLowerDivisionTransfer);
  // Nothing may be sent before the player has confirmed the warning.
  EXPECT_EQ(CountRequests("guild/join"), 0);
  PressBack();
  setLevel(19);
  Press("GuildJoin/confirm");
  EXPECT_EQ(CountRequests("guild/join"), 1);
  ASSERT_TRUE(FramesUntil([] { return !Alert().empty(); }));  // there is no such guild
  // The refusal leaves the join panel open.
  EXPECT_EQ(Stack(), "Main GuildJoin");
}

TEST_F(GuildPanelsTest, MovesThePlayerInTheRanking) {
  LogIn();
  const auto show = [&](bool isPromoted) {
    Open(PanelType::GuildRankingPositionChangedPanel,
         std::make_shared<GuildRankingPositionChangedPanelConfig>(5, 2, isPromoted));
    // Twenty steps of a tenth of a second, two seconds in total, let the rows finish moving before
    // their places are read.
    for (int frame = 0; frame < 20; ++frame) Frame(0.1);
    std::string places;
    for (int row = 0; row < 5; ++row) {
      const std::string path = "rows/GuildRankingMember[" + std::to_string(row) + "]";
      places += TextAt(path + "/place") + (IsShown(path + "/down") ? "v " : " ");
    }
    return places + "me: " + TextAt("view/player/place") + (IsShown("view/player/up") ? "^" : "");
  };
  // The player climbs from place 5 to 2. Those who held 2, 3 and 4 slip to 3, 4 and 5 and get the
  // down mark, while 1 and 6 keep their places. The player's own place is shown apart from the
  // rows.
  EXPECT_EQ(show(false), "1 3v 4v 5v 6 me: 2^");
  EXPECT_FALSE(IsShown("GuildRankingPositionChangedPanel/newcomers"));
  PressBack();
  EXPECT_EQ(show(true), "1 3v 4v 5v 6 me: 2^");
  EXPECT_FALSE(IsShown("GuildRankingPositionChangedPanel/newcomers")) << "nobody below is still in training";
  PressBack();
  // The hint about newcomers needs both a promotion and members still in the tutorial. The panel
  // is closed and shown again, so that it is set up with the changed members.
  for (const auto& member : MyGuild()->Members->GetMembers(false)) member->IsTutorialUser.Update(true);
  show(true);
  EXPECT_TRUE(IsShown("GuildRankingPositionChangedPanel/newcomers"));
}

TEST_F(GuildPanelsTest, ANewLevelLoadsTheTrophiesOnce) {
  LogIn();
  Push(R"({"player":{"lvl":2}})");
  Open(PanelType::Guild, Own());
  // Each round first pushes a change that is not a level and expects no extra request. The first
  // round sees the request from opening the panel, the second the one caused by level 3 at the end
  // of the first.
  for (const int requests : {1, 2}) {
    Push(R"({"player":{"gems":300}})");
    Pass(1);
    EXPECT_EQ(CountRequests("guild/gethistory"), requests);
    Push(R"({"player":{"lvl":3}})");
  }
}

TEST_F(GuildPanelsTest, RefusedTrophiesCanBeLoadedAgain) {
  LogIn();
  // The refusal stays in force until Clear, so it has to be lifted before the retry can succeed.
  Server->Faults.Refuse("guild/gethistory", "Not now");
  Open(PanelType::Guild, Own());
  Press("Guild/toHistory");
  ASSERT_TRUE(FramesUntil([] { return IsShown("Guild/history/retry"); }));
  Server->Faults.Clear();
  Press("Guild/history/retry");
  EXPECT_TRUE(FramesUntil([] { return IsShown("Guild/history/page"); }));
}

TEST_F(GuildPanelsTest, SendsTheMessageOnce) {
  LogIn();
  std::vector<std::string> sent;
  const auto config = std::make_shared<GuildApplicationMessagePanelConfig>(
      MyGuild()->Id, [&](std::int64_t, const std::string& message) { sent.push_back(message); });
  Open(PanelType::GuildApplicationMessagePanel, config);
  EXPECT_EQ(TextAt("GuildApplicationMessagePanel/length"), "0/120");
  Press("GuildApplicationMessagePanel/send");
  // An empty message is allowed. Comparing the whole list also proves that the callback ran
  // exactly once, and the panel closes itself afterwards.
  EXPECT_EQ(sent, std::vector<std::string>{""});
  EXPECT_EQ(Stack(), "Main");
}

}  // namespace
}  // namespace Zemlo

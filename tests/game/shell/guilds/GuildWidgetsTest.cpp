/*
 * Tests the small guild widgets: join buttons, name row, members layer and badges, plus the
 * transfer windows that joining depends on. OnSceneCreated builds the row and the buttons from
 * templates. A test shapes the situation by updating model fields, such as those of Other, or by
 * pushing server JSON, then reads the widgets back by path. Tests that use Other must call
 * FindOther first, as it logs in and loads that guild.
 */
#include "engine/app/Application.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Label.h"
#include "framework/data/Json.h"
#include "game/config/season/Divisions.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/league/Season.h"
#include "game/model/league/TransferWindows.h"
#include "game/model/session/Setup.h"
#include "game/shell/contracts/configs/GuildApplicationMessagePanelConfig.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildPanelJoinButtonCollectable.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/guilds/MembersLayer.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class GuildWidgetsTest : public ShellTest {
 protected:
  GuildWidgetsTest() {
    UseBlankPanel(PanelType::GuildApplicationMessagePanel);
    UseBlankPanel(PanelType::GuildJoin);
    UseBlankPanel(PanelType::GuildSearch);
  }

  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("IdentityServices", &canvas);
    Row = &Templates::Create("GuildNameRow", &canvas);
    Buttons = &Templates::Create("GuildJoinButtons", &canvas);
    // The config property is added by the fixture, so its change event has to be wired to the
    // buttons here, by the name of the handler.
    Config = &Buttons->AddComponent<GuildPanelConfigProperty>();
    Config->Changed().Wire(*Buttons->GetComponent<GuildPanelJoinButtonCollectable>(), "OnPropertyChanged");
  }

  // Shows the buttons for another guild. Returns the name of the one that is offered, e.g. "join".
  std::string Offer(bool joinEnabled = true, bool asksFirst = false) {
    Config->SetValue(std::make_shared<GuildPreviewPanelConfig>(Other->Id, joinEnabled, true, asksFirst));
    return Offered();
  }
  static std::string Offered() {
    for (const std::string name : {"join", "apply", "applied", "invited"}) {
      if (IsShown("GuildJoinButtons/" + name)) return name;
    }
    return "";
  }
  void FindOther() {
    LogIn();
    const std::int64_t id = AnotherGuild();
    Play().GuildActions->GetGuildInfo(id, {});
    ASSERT_TRUE(FramesUntil([&] { return FindGuild(id) != nullptr; }));
    Settle();
    Other = FindGuild(id);
    // Opening the guild gives the tests a common start, in which "join" is offered.
    Other->IsOpen.Update(1);
  }
  // The end of a window belongs to it. With now at 1000 the open window runs from 991 to 1000, the
  // closed one from 991 to 999.
  void SetTransferWindow(bool isOpen) {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    Push(Format(R"({{"season":{{"twindows":{{"enabled":1,"ranges":[{{"s":{0},"e":{1}}}]}}}}}})", now - 9,
                isOpen ? now : now - 1));
  }

  Ref<SceneObject> Row;
  Ref<SceneObject> Buttons;
  Ref<GuildPanelConfigProperty> Config;
  std::shared_ptr<Guild> Other;
};

// Changes add up from step to step, which also tests precedence: an invitation beats a closed
// guild, and a sent application beats the invitation that is still set. A guild at its member
// limit takes applications; with one member fewer it can be joined.
TEST_F(GuildWidgetsTest, TheButtonFitsTheGuild) {
  FindOther();
  EXPECT_EQ(Offer(false), "");
  EXPECT_EQ(Offer(), "join");
  const std::int32_t limit = Live().Setup->GuildMembersCount.Value();
  Other->MembersCountServerData.Update(limit);
  EXPECT_EQ(Offer(), "apply");
  Other->MembersCountServerData.Update(limit - 1);
  EXPECT_EQ(Offer(), "join");
  Other->IsOpen.Update(0);
  EXPECT_EQ(Offer(), "apply");
  Other->InvitationExists.Update(1);
  EXPECT_EQ(Offer(), "invited");
  Other->ApplicationSent.Update(1);
  EXPECT_EQ(Offer(), "applied");
  Other = MyGuild();
  EXPECT_EQ(Offer(), "");
}

TEST_F(GuildWidgetsTest, GuildsCanBeChangedInATransferWindowOrFromTheSearch) {
  FindOther();
  SetTransferWindow(false);
  // The last argument asks for a question before joining, so a permitted press opens GuildJoin
  // instead of sending the request.
  Offer(true, true);
  Press("GuildJoinButtons/join");
  EXPECT_EQ(Alert(), Translated("I_THERE_IS_NO_ACTIVE_TRANSFER_WINDOW"));
  Settle();
  EXPECT_NE(Phone->Game.LastJsonOf("player/biguildjoinfail").find("NO_ACTIVE_TRANSFER_WINDOW"), std::string::npos);
  EXPECT_EQ(Stack(), "Main");

  SetTransferWindow(true);
  Press("GuildJoinButtons/join");
  EXPECT_EQ(Stack(), "Main GuildJoin");
  PressBack();

  SetTransferWindow(false);
  Open(PanelType::GuildSearch);
  // The window is closed again, but with GuildSearch open the same button is allowed.
  Press("GuildJoinButtons/join");
  EXPECT_EQ(Stack(), "Main GuildSearch GuildJoin");
}

TEST_F(GuildWidgetsTest, AFailedApplicationCanBeSentAgain) {
  FindOther();
  SetTransferWindow(true);
  Other->IsOpen.Update(0);
  Offer();
  // The message panel is blank, so the test calls the config's ApplyAction in its place. The
  // button shows "applied" at once; Settle lets the server's answer confirm or undo that.
  const auto apply = [&] {
    Press("GuildJoinButtons/apply");
    WaitForPanel(PanelType::GuildApplicationMessagePanel);
    const auto config = Blank(PanelType::GuildApplicationMessagePanel).LastConfig;
    dynamic_cast<const GuildApplicationMessagePanelConfig&>(*config).ApplyAction(Other->Id, "Hello!");
    EXPECT_EQ(Offered(), "applied");
    PressBack();
    Settle();
  };
  ExpectError("game error: No");
  Server->Faults.AnswerWith("guild/applicationcreate", {{"error", "No"}});
  apply();
  EXPECT_EQ(Offered(), "apply");
  Server->Faults.Clear();
  apply();
  EXPECT_EQ(Offered(), "applied");
  EXPECT_EQ(Alert(), Translated("I_GUILD_APPLY_SENT"));
}

TEST_F(GuildWidgetsTest, JoiningWithoutAQuestionLeadsHome) {
  FindOther();
  SetTransferWindow(true);
  Other->ReqLevel.Update(99);
  Offer();
  Press("GuildJoinButtons/join");
  EXPECT_EQ(Alert(), Format(Translated("I_LEVEL_REQ_NOT_MET"), 99));
  EXPECT_EQ(CountRequests("guild/join"), 0);

  Other->ReqLevel.Update(1);
  Press("GuildJoinButtons/join");
  ASSERT_TRUE(FramesUntil([&] { return Live().Player->GuildId.Value() == Other->Id; }));
  EXPECT_EQ(CountRequests("guild/join"), 1);
  WaitForPanel(PanelType::Main);
}

TEST_F(GuildWidgetsTest, ARowShowsWhoIsOnlineIfTheMembersAreKnown) {
  FindOther();
  Row->GetComponent<GuildIdProperty>()->SetValue(MyGuild()->Id);
  EXPECT_EQ(TextAt("GuildNameRow/name"), MyGuild()->Name.Value());
  EXPECT_TRUE(IsShown("GuildNameRow/dot"));
  // Guild 5 is pushed with a name and a count but no members, so the row shows the count from the
  // push. The tag in the name must come through unchanged.
  const std::int64_t unknown = 5;
  Push(Format(R"({{"guilds":{{"{0}":{{"n":"<b>Owls","m":7}}}}}})", unknown));
  Row->GetComponent<GuildIdProperty>()->SetValue(unknown);
  EXPECT_EQ(TextAt("GuildNameRow/name"), "<b>Owls");
  EXPECT_EQ(TextAt("GuildNameRow/count"), "7 members");
}

TEST_F(GuildWidgetsTest, MembersAboveTheDivisionsCapHaveALayerOfTheirOwn) {
  LogIn();
  MyGuild()->Division.Update(6);
  const std::int32_t cap = DivisionCapOf(MyGuild().get());
  const Type& type = *Type::Find("DivisionLimitLayer", Type::Of<Component>());
  auto& layer = dynamic_cast<MembersLayer&>(SceneObject::Create("layer").AddComponent(type));
  layer.Setup(MyGuild()->Id);
  const auto belongsAt = [&](std::int32_t level) {
    GuildMember member;
    member.Level.Update(level);
    return layer.AreMetRequirements(member);
  };
  Phone->Game.DataProvider->StaticData->GameSettings->ProcessLine("division_limits_enabled,1");
  // The cap itself is still within the limit; one level above belongs to the layer, and with the
  // setting off even that level does not.
  EXPECT_TRUE(belongsAt(cap + 1));
  EXPECT_FALSE(belongsAt(cap));
  Phone->Game.DataProvider->StaticData->GameSettings->ProcessLine("division_limits_enabled,0");
  EXPECT_FALSE(belongsAt(cap + 1));
}

TEST_F(GuildWidgetsTest, BadgesShowWhatThePlayerHasNotSeen) {
  LogIn();
  // Forgetting the templates lets those of the added folder be found.
  Application::AddContentFolder("tests/game/shell/guilds/content");
  Templates::Forget();
  Templates::Create("GuildBadges", Row->Parent());
  // Reads the badges as one line: "1 of 3!" means one unseen, three in total, and the anyAtAll
  // mark shown. A dash stands for a hidden count.
  const auto badges = [] {
    const std::string unseen = IsShown("GuildBadges/newCount") ? TextAt("GuildBadges/newCount") : "-";
    return unseen + " of " + TextAt("GuildBadges/allCount") + (IsShown("GuildBadges/anyAtAll") ? "!" : "");
  };
  const auto setMaster = [&](bool isMaster) {
    // Clears the role from the other members, so the player is the one master or there is none.
    for (const auto& [id, member] : MyGuild()->Members->Value()) member->GuildMaster.Update(isMaster && id == MyId());
  };
  Push(R"({"guild_applications":{"7":{"p":1001},"8":{"p":1002}}})");
  EXPECT_EQ(badges(), "- of 2") << "an ordinary member";
  setMaster(true);
  Push(R"({"guild_applications":{"9":{"p":1003}}})");
  EXPECT_EQ(badges(), "3 of 3!");
  GameServices::LocalData()->SeenGuildApplications->Set({7, 9});
  // Application 8 is pushed again to refresh the badges; the total stays three. With 7 and 9 seen,
  // one is left.
  Push(R"({"guild_applications":{"8":{"p":1002}}})");
  EXPECT_EQ(badges(), "1 of 3!");

  EXPECT_FALSE(IsShown("GuildBadges/isInvited"));
  Push(R"({"invitation_list":[{"invitation_id":4}]})");
  EXPECT_TRUE(IsShown("GuildBadges/isInvited"));
  GameServices::LocalData()->SeenGuildInvitation->Set({4});
  Push(R"({"invitation_list":[{"invitation_id":4}]})");
  EXPECT_FALSE(IsShown("GuildBadges/isInvited"));
}

TEST(TransferWindowsTest, TheFirstWindowInTheListCounts) {
  const auto season = Json::Deserialize<Season>(
      R"({"twindows":{"enabled":"true","ranges":[{"s":10,"e":20},{"s":15,"e":40},{"s":90,"e":95},{"s":60,"e":70}]}})");
  const auto windows = SeasonExtensions::GetTransferWindows(season.get());
  ASSERT_TRUE(windows);
  // Gives the end of the current window and the start of the next, with 0 where there is none.
  const auto at = [&](std::int64_t now) {
    const auto found = windows->Get(now);
    return std::pair(found.Current ? found.Current->EndTs : 0, found.Next ? found.Next->StartTs : 0);
  };
  // Both of the first two windows contain 15, and the earlier in the list wins. Next is the first
  // in the list that starts at the given time or later, so at 20 it is 90, although 60 comes
  // sooner.
  EXPECT_EQ(at(15), std::pair(20l, 15l));
  EXPECT_EQ(at(20), std::pair(20l, 90l)) << "the end belongs to the window";
  EXPECT_EQ(at(21), std::pair(40l, 90l));
  EXPECT_EQ(at(96), std::pair(0l, 0l));
  EXPECT_FALSE(SeasonExtensions::GetTransferWindows(nullptr));
}

}  // namespace
}  // namespace Zemlo

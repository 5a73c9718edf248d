/*
 * Covers finding, joining, creating and editing guilds. The first test drives GuildSearchRequest
 * alone and shows how outdated answers are ignored; the others run in a shell with a guild slot
 * already in the scene. Transfer windows are pushed relative to the current time, since the slot
 * and the home banner depend on them. Several tests move back and forth between panels to make
 * sure that entries and results survive and that nothing is left on the stack.
 */
#include "engine/base/Format.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/input/MarletInputField.h"
#include "game/flow/GameServices.h"
#include "game/guilds/panels/find/GuildSearchRequest.h"
#include "game/guilds/panels/find/GuildSlot.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/GuildBannerCreatorPanelConfig.h"
#include "game/shell/contracts/configs/GuildCreatePanelConfig.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

TEST(GuildSearchRequestTest, OnlyTheLatestAnswerCounts) {
  const struct : Tracked {
  } owner;
  GuildSearchRequest search;
  int answers = 0;
  // Begin returns the function that reports the end of this particular search. Once a second
  // search has begun, the first one's report has no effect.
  const Finished first = search.Begin(&owner, [&] { ++answers; });
  const Finished second = search.Begin(&owner, [&] { ++answers; });
  first(true);
  EXPECT_EQ(search.State(), ListState::Loading);
  second(false);
  EXPECT_EQ(search.State(), ListState::Failed);
  // A late success must not turn the failure of the newer search into a result, nor count as
  // another answer.
  first(true);
  EXPECT_EQ(search.State(), ListState::Failed);
  EXPECT_EQ(answers, 1);

  const Finished cancelled = search.Begin(&owner, [&] { ++answers; });
  // Cancelling also invalidates the report already handed out, so the owner is not called.
  search.Cancel();
  cancelled(true);
  EXPECT_EQ(answers, 1);
}

class GuildFindTest : public ShellTest {
 protected:
  // The tests just need to see that the join panel opens, so its content is left blank.
  GuildFindTest() { UseBlankPanel(PanelType::GuildJoin); }

  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("IdentityServices", &canvas);
    Slot = Templates::Create("GuildSlot", &canvas).GetComponent<GuildSlot>();
  }
  // Also opens or closes the transfer window.
  void Show(const std::shared_ptr<Guild>& guild, bool isWindowOpen) {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    // The range began nine seconds ago. It either runs for another 99 seconds or ended one second
    // ago, so it contains the present time just when the window should be open.
    Push(Format(R"({{"season":{{"no":1,"twindows":{{"enabled":1,"ranges":[{{"s":{0},"e":{1}}}]}}}}}})", now - 9,
                isWindowOpen ? now + 99 : now - 1));
    // Sets the slot up after the push, so that it works with the new transfer window and the
    // guild's current member count.
    Slot->Setup(guild, /*isMyGuild=*/false, MaxGuildSize(), {});
  }
  std::shared_ptr<Guild> FindOther() {
    // With 29 members there is one place left; an update to 30 fills the guild.
    Push(R"({"guilds":{"777":{"n":"Owls","m":29,"open":1,"reqlvl":1}}})");
    return FindGuild(777);
  }

  Ref<GuildSlot> Slot;
};

TEST_F(GuildFindTest, ExplainsWhyAGuildCannotBeJoined) {
  LogIn();
  const auto other = FindOther();
  Show(other, /*isWindowOpen=*/false);
  // A closed transfer window does not hide the button: the player may press it and is told why
  // joining fails.
  EXPECT_TRUE(IsShown("GuildSlot/join_guild"));
  Slot->JoinImmediately();
  EXPECT_EQ(Alert(), Translated("I_THERE_IS_NO_ACTIVE_TRANSFER_WINDOW"));

  other->MembersCountServerData.Update(30);
  Show(other, /*isWindowOpen=*/true);
  EXPECT_FALSE(IsShown("GuildSlot/join_guild")) << "a full guild counts as closed";
  // Called directly, because the hidden button cannot be pressed; the method has to check for a
  // full guild itself.
  Slot->JoinImmediately();
  EXPECT_EQ(Alert(), Translated("SERVER-GUILD-FULL"));
  EXPECT_EQ(Stack(), "Main");

  other->MembersCountServerData.Update(29);
  Show(other, /*isWindowOpen=*/true);
  Slot->JoinImmediately();
  WaitForPanel(PanelType::GuildJoin);
}

TEST_F(GuildFindTest, KeepsTheFormWhenTheServerRefusesAChange) {
  LogIn();
  const std::string name = MyGuild()->Name.Value();
  Open(PanelType::GuildEdit, std::make_shared<GuildCreatePanelConfig>(/*isEditMode=*/true, nullptr, nullptr));
  EXPECT_EQ(TextAt("GuildEdit/guildName/text"), name);
  // LogIn alone does not make the player guild master, so the server refuses the change. The form
  // must stay on the stack.
  Press("GuildEdit/save");  // only the guild's master may do this
  ASSERT_TRUE(FramesUntil([&] { return !Alert().empty(); }));
  EXPECT_EQ(Stack(), "Main GuildEdit");
}

TEST_F(GuildFindTest, AnOpenListOfTheFormClosesBelowAPopup) {
  LogIn();
  Open(PanelType::GuildEdit, std::make_shared<GuildCreatePanelConfig>(/*isEditMode=*/true, nullptr, nullptr));
  Press("GuildEdit/level/field");
  // Without this check the last one would also pass if the list had never opened.
  ASSERT_TRUE(IsShown("GuildRequiredLevelSlot"));
  Open(PanelType::Confirm);
  EXPECT_FALSE(IsShown("GuildRequiredLevelSlot"));
}

TEST_F(GuildFindTest, TheFormKeepsItsEntriesWhileTheBannerChanges) {
  LogIn();
  Open(PanelType::GuildBannerCreator,
       std::make_shared<GuildBannerCreatorPanelConfig>(/*createGuildMode=*/true, nullptr, nullptr));
  Press("GuildBannerCreator/confirmButton");
  WaitForPanel(PanelType::GuildCreate);
  // The name is typed into the form but not submitted. It must survive the detour through the
  // banner creator, which leads to the form a second time.
  OnScreen::Get("GuildCreate/guildName").GetComponent<MarletInputField>()->SetText("Owls");
  Press("GuildCreate/editBanner");
  FinishAnimations();
  Press("GuildBannerCreator/confirmButton");
  WaitForPanel(PanelType::GuildCreate);
  EXPECT_EQ(TextAt("GuildCreate/guildName/text"), "Owls");
}

TEST_F(GuildFindTest, WhatWasFoundStaysWhileThePlayerLooksAtAGuild) {
  LogIn();
  const std::int64_t other = AnotherGuild();
  Open(PanelType::GuildSearch);
  Settle();
  OnScreen::Get("GuildSearch/query").GetComponent<MarletInputField>()->SetText(FindGuild(other)->Name.Value());
  Press("GuildSearch/start");
  Settle();
  // The query is the guild's exact name, so a single slot is expected. A second slot after the
  // return would mean that the list had been replaced.
  ASSERT_FALSE(IsShown("GuildSearch/GuildSlot[1]"));
  // Remembers the number of searches so far; coming back from the preview must show the old result
  // without sending another.
  const int searches = CountRequests("guild/search");
  Open(PanelType::GuildPreview, std::make_shared<GuildPreviewPanelConfig>(other, true, true, true));
  PressBack();
  FinishAnimations();
  EXPECT_TRUE(IsShown("GuildSearch/GuildSlot"));
  EXPECT_FALSE(IsShown("GuildSearch/GuildSlot[1]"));
  EXPECT_EQ(CountRequests("guild/search"), searches);
}

TEST_F(GuildFindTest, ClosesTheFormTogetherWithTheBannerCreator) {
  LogIn();
  Open(PanelType::GuildBannerCreator,
       std::make_shared<GuildBannerCreatorPanelConfig>(/*createGuildMode=*/true, nullptr, nullptr));
  Press("GuildBannerCreator/confirmButton");
  WaitForPanel(PanelType::GuildCreate);
  Press("GuildCreate/editBanner");
  // While the banner is edited the form is off the stack. Confirming brings it back, and closing
  // it must then leave no banner creator behind, so that just Main remains.
  ASSERT_TRUE(FramesUntil([&] { return Stack() == "Main GuildBannerCreator"; }));
  Press("GuildBannerCreator/confirmButton");
  WaitForPanel(PanelType::GuildCreate);
  Press("GuildCreate/close");
  EXPECT_TRUE(FramesUntil([&] { return Stack() == "Main"; })) << Stack();
}

TEST_F(GuildFindTest, TheHomeBannerFollowsTheTransferWindowByTheClock) {
  LogIn();
  Templates::Create("TransferWindows", Slot->Host().Parent());
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // The window opens in 30 seconds and ends in 60. The checks fall at about 5, 35 and 65 seconds:
  // before, during and after it.
  Push(Format(R"({{"season":{{"no":1,"twindows":{{"enabled":1,"ranges":[{{"s":{0},"e":{1}}}]}}}}}})", now + 30,
              now + 60));
  Pass(5);
  EXPECT_FALSE(IsShown("TransferWindows/banners"));
  // No further push arrives, so the banner has to follow the clock by itself, both when it appears
  // and when it goes.
  Pass(30);
  EXPECT_TRUE(IsShown("TransferWindows/banners"));
  Pass(30);
  EXPECT_FALSE(IsShown("TransferWindows/banners"));
}

}  // namespace
}  // namespace Zemlo

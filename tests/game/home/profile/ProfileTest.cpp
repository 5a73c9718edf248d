/*
 * Uses the profile, the name editor, the skins, the trophy shelves and the avatar upload like a
 * player, and compares texts, alerts and request counts. Slow or refused answers come from
 * Server->Faults, which the tests set after LogIn so that the login itself is not affected.
 * Helpers such as OpenPreview and Invite end with Settle and leave no answer under way; a test
 * that has to look at a pending answer opens the panel or sends the invitation without them.
 */
#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Texture.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Image.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/input/MarletInputField.h"
#include "game/config/items/StaticSkins.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/home/profile/HeroTrophyViews.h"
#include "game/home/skins/SkinsPanelType.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/HeroPanelConfig.h"
#include "game/shell/contracts/configs/PlayerInvitationMessagePanelConfig.h"
#include "game/shell/heroes/SkinsLogic.h"
#include "game/shell/identity/UserAvatars.h"
#include "server/game/World.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class ProfileTest : public ShellTest {
 protected:
  // The blank panel takes the place of the real one and keeps the config it was opened with, from
  // which SendInvitation gets the action to run.
  ProfileTest() { UseBlankPanel(PanelType::PlayerInvitationMessagePanel); }

  // The test folder has to be added before Create looks for a template, and Forget drops those
  // that were known without it.
  void OnSceneCreated(SceneObject& canvas) override {
    Application::AddContentFolder("tests/game/home/content");
    Templates::Forget();
    Templates::Create("IdentityServices", &canvas);
  }

  // Takes the first member who is not the player, or 0 if the guild has no other.
  std::int64_t Mate() const {
    for (const auto& [id, member] : MyGuild()->Members->Value()) {
      if (id != MyId()) return id;
    }
    return 0;
  }
  // A player of another guild, who may be invited.
  std::int64_t Stranger() {
    // Players without a guild are passed over, as their guild is 0. The own player is looked up in
    // the server's world, so LogIn has to come first.
    std::int64_t stranger = 0;
    Server->WithWorld([&](Server::World& world) {
      for (auto& [id, player] : world.Players) {
        if (player.Guild != 0 && player.Guild != world.Players[MyId()].Guild) stranger = id;
      }
    });
    return stranger;
  }
  void OpenPreview(std::int64_t player) {
    Open(PanelType::HeroPreview, std::make_shared<HeroPanelConfig>(player));
    Settle();
  }
  void Invite() {
    SendInvitation();
    Settle();
  }
  // Stands in for the player who writes a message: the blank panel is closed first, then the
  // action from its config runs with the text. Use it only where the button opens that panel; the
  // reference cast throws if the config is of another type. It does not wait for the server's
  // answer.
  void SendInvitation() {
    Press("HeroPreview/invite");
    const auto& config = *Blank(PanelType::PlayerInvitationMessagePanel).LastConfig;
    PanelsManager::Close(PanelType::PlayerInvitationMessagePanel);
    FinishAnimations();
    dynamic_cast<const PlayerInvitationMessagePanelConfig&>(config).InviteAction("Hello");
  }
  void OpenEditor() {
    Open(PanelType::EditPlayer);
    Press("newName/start");
  }
  void Type(const std::string& name) { Name()->SetText(name); }
  MarletInputField* Name() const {
    return PanelsManager::GetShowedPanel(PanelType::EditPlayer)->Host().GetComponentInChildren<MarletInputField>();
  }
  // Needs an open editor, since the panel is used without a null check. A missing save button
  // counts as one that cannot be pressed.
  static bool CanSave() {
    const auto* panel = PanelsManager::GetShowedPanel(PanelType::EditPlayer);
    for (const Button* button : panel->Host().GetComponentsInChildren<Button>()) {
      if (button->Host().Name() == "save") return button->IsInteractable();
    }
    return false;
  }
};

TEST_F(ProfileTest, ACareerThatHasNotArrivedShowsNoResults) {
  LogIn();
  // Holds back the answer so that the panel can be seen without a career. The dash means "not
  // known yet", as opposed to a result of 0.
  Server->Faults.DelayFrames(std::chrono::seconds(2));
  Open(PanelType::HeroPreview, std::make_shared<HeroPanelConfig>(Mate()));
  EXPECT_EQ(TextAt("totals/battles/value"), "–");
  Settle();
  EXPECT_NE(TextAt("totals/battles/value"), "–");
}

TEST_F(ProfileTest, OnlyOtherPlayersAreRequested) {
  LogIn();
  Open(PanelType::Hero, std::make_shared<HeroPanelConfig>(MyId()));
  Settle();
  // The own profile is already in the live model, so only the history is requested. A mate's
  // profile has to be fetched, which brings the first count to 1 further down.
  EXPECT_EQ(CountRequests("player/getprofile"), 0);
  EXPECT_EQ(CountRequests("player/gethistory"), 1);
  EXPECT_GT(GameServices::LocalData()->HeroPanelSeenTs->Get(), 0);
  EXPECT_EQ(TextAt("Hero/userName"), Live().Player->Name.Value());
  EXPECT_TRUE(IsShown("Hero/wardrobe"));
  // The panel stays open here, so the new name must reach it through the model's change alone.
  Push(R"({"player":{"name":"Zoe"}})");
  EXPECT_EQ(TextAt("Hero/userName"), "Zoe");

  OpenPreview(Mate());
  EXPECT_EQ(CountRequests("player/getprofile"), 1);
  EXPECT_EQ(TextAt("HeroPreview/userName"), MyGuild()->Members->Get(Mate())->Name());
  EXPECT_FALSE(IsShown("HeroPreview/invite")) << "a guild mate";
}

TEST_F(ProfileTest, ARefusedInvitationCanBeSentAgain) {
  LogIn();
  OpenPreview(Stranger());
  ASSERT_TRUE(IsShown("HeroPreview/invite"));
  // A refusal has to leave the button in place; only the accepted second try hides it.
  Server->Faults.Refuse("player/invitetoguild", "Not now");
  Invite();
  EXPECT_EQ(Alert(), "Not now");
  ASSERT_TRUE(IsShown("HeroPreview/invite"));
  Server->Faults.Clear();
  Invite();
  EXPECT_EQ(Alert(), Translated("I_GUILD_INVITE_SENT"));
  EXPECT_FALSE(IsShown("HeroPreview/invite"));
}

TEST_F(ProfileTest, AnInvitationIsConfirmedAfterTheProfileHasClosed) {
  LogIn();
  OpenPreview(Stranger());
  // Set after the preview has opened, because OpenPreview would otherwise wait out the delay. The
  // empty alert checked below proves that the message comes from the late answer.
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the profile has closed
  SendInvitation();
  PressBack();
  FinishAnimations();
  ASSERT_EQ(PanelsManager::GetShowedPanel(PanelType::HeroPreview), nullptr);
  ASSERT_EQ(Alert(), "");
  ASSERT_TRUE(FramesUntil([] { return !Alert().empty(); }));
  EXPECT_EQ(Alert(), Translated("I_GUILD_INVITE_SENT"));
}

TEST_F(ProfileTest, AClosedGuildInvitesThroughItsLeaders) {
  LogIn();
  OpenPreview(Stranger());
  // Doubled braces are literal ones for Format, and {0} becomes the guild's id. The guild is
  // closed while the preview is already open, so the press must go by the current state and send
  // nothing.
  Push(Format(R"({{"guilds":{{"{0}":{{"open":0,"reqlvl":1}}}}}})", MyGuild()->Id));
  Press("HeroPreview/invite");
  EXPECT_EQ(Alert(), Translated("I_GUILD_INVITE_POS_REQ_NOT_MET"));
  EXPECT_EQ(CountRequests("player/invitetoguild"), 0);
}

TEST_F(ProfileTest, AnAnswerToAnEarlierNameDoesNotAllowTheLatest) {
  LogIn();
  OpenEditor();
  Server->Faults.DelayFrames(std::chrono::milliseconds(40));
  // The frame lets the check of "Marvin" go out before "Mo" replaces it. Its answer, a good one,
  // arrives during the loop and must not enable saving for the name that is now in the field.
  Type("Marvin");
  Frame();
  Type("Mo");  // too short
  for (int frame = 0; frame < 30; ++frame) {
    Frame();
    ASSERT_FALSE(CanSave());
  }
  Settle();
  EXPECT_FALSE(CanSave());
  EXPECT_TRUE(IsShown("EditPlayer/problem"));
}

TEST_F(ProfileTest, ANameThatIsTypedOnASlowConnectionWaitsForTwoAnswersAtMost) {
  LogIn();
  OpenEditor();
  Server->Faults.DelayFrames(std::chrono::milliseconds(100));
  // The count before typing is the baseline, so that requests made by opening the editor do not
  // matter.
  const auto asked = CountRequests("checkname");
  // No frame passes between the names. Six are typed but two are checked: "M", which is asked at
  // once, and "Marvin", the latest when that answer arrives.
  for (const char* name : {"M", "Ma", "Mar", "Marv", "Marvi", "Marvin"}) Type(name);
  // The condition runs on each frame of the wait, so it also proves that the verdict on "M" is
  // never shown while "Marvin" is still to be checked.
  EXPECT_TRUE(FramesUntil([] {
    EXPECT_FALSE(IsShown("EditPlayer/problem")) << "\"M\" is too short, \"Marvin\" is not";
    return CanSave();
  }));
  EXPECT_EQ(CountRequests("checkname") - asked, 2);
}

TEST_F(ProfileTest, ANameCanBeSavedAlthoughItsCheckWasRefused) {
  LogIn();
  OpenEditor();
  // A refused request says nothing about the name itself, so it must not block saving. Closing
  // then sends the change, as the save button would.
  Server->Faults.Refuse("checkname", "Not now");
  Type("Marvin");
  Settle();
  EXPECT_TRUE(CanSave());
  Press("EditPlayer/close");
  Settle();
  EXPECT_EQ(CountRequests("player/changename"), 1);
}

TEST_F(ProfileTest, ClosingSavesANameOnce) {
  LogIn();
  OpenEditor();
  Type("Mo");
  Settle();
  Press("EditPlayer/close");
  Settle();
  EXPECT_EQ(CountRequests("player/changename"), 0) << "the server has refused it";

  OpenEditor();
  Type("Marvin");
  Settle();
  // Save and close follow each other without a wait, and both would send the name. The total of 1
  // shows that the second one recognises it as already sent.
  Press("EditPlayer/save");
  Press("EditPlayer/close");
  Settle();
  EXPECT_EQ(CountRequests("player/changename"), 1);
  EXPECT_EQ(Live().Player->Name.Value(), "Marvin");

  OpenEditor();
  Press("EditPlayer/close");
  Settle();
  EXPECT_EQ(CountRequests("player/changename"), 1) << "nothing was typed";
}

TEST_F(ProfileTest, ARefusedChoiceReturnsToThePreviousOne) {
  LogIn();
  const auto skins = SkinsLogic::GetAllPlayerSkins();
  ASSERT_GE(skins.size(), 2u);
  EXPECT_TRUE(IsAnswered(SkinsLogic::ChangeSkin(skins[0]->Key)));
  // The second call for the same skin is answered without a request, so the count stays at 1.
  EXPECT_TRUE(IsAnswered(SkinsLogic::ChangeSkin(skins[0]->Key)));
  EXPECT_EQ(CountRequests("player/setskin"), 1) << "it is worn already";

  // The choice is applied before the server answers. When the refusal arrives, the promise fails
  // and the skin goes back to the one worn before.
  Server->Faults.Refuse("player/setskin", "Not now");
  const Promise<> answer = SkinsLogic::ChangeSkin(skins[1]->Key);
  EXPECT_EQ(SkinsLogic::GetSkinId(MyId()), skins[1]->Key) << "shown at once";
  EXPECT_FALSE(IsAnswered(answer));
  EXPECT_EQ(SkinsLogic::GetSkinId(MyId()), skins[0]->Key);
}

TEST_F(ProfileTest, ASkinIsNewUntilItIsTriedOn) {
  // Set ahead of LogIn because the test gives itself a skin with a server command.
  IsDeveloper = true;
  LogIn();
  EXPECT_FALSE(SkinsLogic::IsThereAnyNewSkin());
  ServerCommand("additem 1042");
  ASSERT_TRUE(FramesUntil([] { return SkinsLogic::IsThereAnyNewSkin(); }));
  EXPECT_TRUE(SkinsLogic::IsItNewSkin(1042));
  Open(SkinsPanelType::HeroSkinEditPanel);
  // The slot has to be the one of item 1042, as the last check expects that skin to be worn.
  // Pressing it both ends its "new" state and puts it on.
  Press("HeroSkinPreviewSlot[4]");
  Settle();
  EXPECT_FALSE(SkinsLogic::IsThereAnyNewSkin());
  EXPECT_EQ(SkinsLogic::GetSkinId(MyId()), 1042u);
}

// Each provider of the template has one trophy, and each shelf three places.
TEST_F(ProfileTest, TrophiesFillOneShelfAfterAnother) {
  LogIn();
  SceneObject& view = Templates::Create("FiveTrophies", &Panels().Host());
  const auto shelves = view.GetComponentsInChildren<BestHeroTrophiesShelfView>();
  ASSERT_EQ(shelves.size(), 2u);
  EXPECT_TRUE(shelves[1]->Trophies()[0]->Host().IsActive());
  EXPECT_FALSE(shelves[1]->Trophies()[1]->Host().IsActive());
  // Makes the view fill its shelves again. The following count includes inactive shelves, so one
  // that was merely hidden and replaced would show up.
  view.GetComponentInChildren<SeasonHeroTrophiesProvider>()->RefreshEvent.Raise();
  EXPECT_EQ(view.GetComponentsInChildren<BestHeroTrophiesShelfView>(true).size(), 2u) << "shelves are reused";
}

TEST_F(ProfileTest, APictureThatCannotBeSentIsTakenBack) {
  Settings->Servers[0].Http = "http" + Settings->Servers[0].WebService.substr(2) + "/";
  LogIn();
  Open(PanelType::EditPlayer);
  const auto& avatar =
      *PanelsManager::GetShowedPanel(PanelType::EditPlayer)->Host().GetComponentInChildren<UserAvatar>();
  // A reference to the image's current sprite, so it follows each change, while the copy in
  // "before" keeps the old sprite for comparison. The new picture is shown at once, and the old
  // one may return some frames after the alert.
  const auto& picture = avatar.Host().Find("picture")->GetComponent<Image>()->CurrentSprite();
  const std::shared_ptr<Sprite> before = picture;
  Server->Faults.FailHttp("uploadavatar", 403);
  FindService<UserAvatars>()->OnAvatarTextureLoaded(std::make_shared<Texture>(Picture(64, 64, {255, 0, 0, 255})));
  EXPECT_NE(picture, before);
  ASSERT_TRUE(FramesUntil([] { return !Alert().empty(); }));
  EXPECT_EQ(Alert(), Translated("I_AVATAR_NOT_UPLOADED"));
  EXPECT_TRUE(FramesUntil([&] { return picture == before; }));
}

}  // namespace
}  // namespace Zemlo

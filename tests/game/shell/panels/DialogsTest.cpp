/*
 * Plays through the confirm, ban and account deletion panels by pressing their buttons and waiting
 * for the panel that should follow. Bans are given by console commands to the test server, and
 * time is moved by hand, so that hours pass at once. Results are read from the panel stack, the
 * counted requests and the recorded game states.
 */
#include "engine/driver/OnScreen.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Image.h"
#include "game/shell/dialogs/ConfirmPanel.h"
#include "services/platform/IHelpshift.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Counts how often the FAQ is opened and ignores the other calls.
struct CountingSupportDesk : IHelpshift {
  void Initialize() override {}
  void ShowFAQSection(const std::string&) override {}
  void Refresh() override {}
  void OnApplicationQuit() override {}
  void ShowFAQ() override { ++Shown; }
  int Shown = 0;
};

class DialogsTest : public ShellTest {
 protected:
  // Needs a logged-in game and ends on the screen of an account marked for deletion. Each wait has
  // to come before the next press, as the button belongs to the panel that is waited for.
  void DeleteAccount() {
    Open(PanelType::AccountDeletionInfoPopup);
    Press("AccountDeletionInfoPopup/delete");
    WaitForPanel(PanelType::Confirm);
    Press("Confirm/yes");
    WaitForPanel(PanelType::AccountMarkedForDeletion);
  }
  // Counts the restarts among the recorded states, so it covers the time since that record was
  // last cleared.
  int CountRestarts() const { return static_cast<int>(std::ranges::count(Phone->Shell.States, "SoftReloadStarted")); }
};

TEST_F(DialogsTest, ConfirmReportsOnlyAnAnswer) {
  LogIn();
  std::string answers;
  // Asks the same question four times. The close button and the back key also end the panel but
  // must not call the callback, hence two answers for four questions.
  const auto ask = [&] {
    ConfirmPanel::Show({[&](bool isConfirmed) { answers += isConfirmed ? "yes " : "no "; },
                        "I_LINK_GIFT_TOO_LOW_LEVEL",
                        {std::string("a level that is too long for a short string")}});
    WaitForPanel(PanelType::Confirm);
  };
  ask();
  EXPECT_NE(TextAt("Confirm/message").find("too long for a short string"), std::string::npos);
  Press("Confirm/yes");
  ask();
  Press("Confirm/no");
  ask();
  Press("Confirm/close");
  ask();
  PressBack();
  EXPECT_EQ(answers, "yes no ");
  EXPECT_EQ(Stack(), "Main");

  // Opened without a config, the panel still has to close on yes.
  Open(PanelType::ConfirmLowerDivisionTransfer);
  Press("ConfirmLowerDivisionTransfer/yes");
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(DialogsTest, TheBackKeyOnTheHomeScreenAsksBeforeQuitting) {
  LogIn();
  PressBack();
  WaitForPanel(PanelType::Confirm);
  EXPECT_EQ(TextAt("Confirm/message"), Translated("T_EXIT_GAME_WARNING"));
  Press("Confirm/no");
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(DialogsTest, APermanentBanAnswersEveryGameState) {
  LogIn();
  ServerCommand("ban " + std::to_string(MyId()));
  // The ban is met twice, first by a reload of the running game and then by a new start. Both must
  // lead to the same panel, which the back key cannot close.
  Phone->Game.Reload();
  WaitForPanel(PanelType::BanPanel);
  StartGame();
  WaitForPanel(PanelType::BanPanel);
  PressBack();
  EXPECT_EQ(Stack(), "BanPanel");
  EXPECT_EQ(TextAt("BanPanel/message"), Live().BanMessage.Value());
  EXPECT_TRUE(IsShown("BanPanel/permanent"));
  EXPECT_FALSE(IsShown("BanPanel/temporary"));
}

TEST_F(DialogsTest, TheGameReturnsWhenATemporaryBanEnds) {
  LogIn();
  // 7500 seconds are 2 hours and 5 minutes. The skip of 7501 goes one second past the end, and the
  // game has to come back without a press.
  ServerCommand("ban " + std::to_string(MyId()) + " 7500");
  StartGame();
  WaitForPanel(PanelType::BanPanel);
  EXPECT_EQ(TextAt("BanPanel/timer"), "2h 5m");
  Skip(7501);
  WaitForPanel(PanelType::Main);
}

TEST_F(DialogsTest, TheGameReturnsWhenABanEndsDuringAPause) {
  LogIn();
  ServerCommand("ban " + std::to_string(MyId()) + " 60");
  StartGame();
  WaitForPanel(PanelType::BanPanel);
  Phone->Application->NotifyApplicationPaused(true);
  // The clock moves 120 seconds while the application is paused, so the ban of 60 seconds is over
  // on return. Resuming has to notice this.
  Clock->Step(120);
  Phone->Application->NotifyApplicationPaused(false);
  WaitForPanel(PanelType::Main);
}

TEST_F(DialogsTest, TheGameReturnsWhenAPermanentBanIsLiftedDuringAPause) {
  LogIn();
  const std::string ban = "ban " + std::to_string(MyId());
  ServerCommand(ban);
  Phone->Game.Reload();
  WaitForPanel(PanelType::BanPanel);
  Phone->Application->NotifyApplicationPaused(true);
  // A newly created player sends the command. It replaces the permanent ban by one of a single
  // second, which runs out during the step of 60.
  Server->Ask(Server->CreatePlayer(), "logged/player/console", {{"param", ban + " 1"}});
  Clock->Step(60);
  Phone->Application->NotifyApplicationPaused(false);
  WaitForPanel(PanelType::Main);
}

TEST_F(DialogsTest, DecliningTheDeletionClosesThePopup) {
  LogIn();
  Open(PanelType::AccountDeletionInfoPopup);
  Press("AccountDeletionInfoPopup/delete");
  WaitForPanel(PanelType::Confirm);
  EXPECT_EQ(OnScreen::Get("Confirm/yes").GetComponent<Image>()->CurrentSprite(), Sprites::Find("ui/button_red"));
  Press("Confirm/no");
  EXPECT_EQ(Stack(), "Main");
  // Declining must not have sent anything to the server.
  EXPECT_EQ(CountRequests("player/deleteaccount"), 0);
}

TEST_F(DialogsTest, TheDeletionScreenSurvivesAReloadAndANewStart) {
  LogIn();
  DeleteAccount();
  Phone->Game.Reload();
  // The login sent the first player/init, so the second one shows that the reload has reached the
  // server.
  ASSERT_TRUE(FramesUntil([&] { return CountRequests("player/init") == 2; }));
  Settle();
  EXPECT_FALSE(IsShown("blocked"));

  StartGame();
  WaitForPanel(PanelType::AccountMarkedForDeletion);
  Settle();
  EXPECT_EQ(Stack(), "AccountMarkedForDeletion");
  EXPECT_TRUE(IsShown("googleSteps"));

  const auto desk = std::make_shared<CountingSupportDesk>();
  // The desk is registered after the new start and before the press, which has to find it among
  // the services of the running game.
  Phone->Core->AddService<IHelpshift>(desk);
  Press("AccountMarkedForDeletion/support");
  EXPECT_EQ(desk->Shown, 1);
}

TEST_F(DialogsTest, WhenTheDeletionIsDueTheGameStartsOverOnce) {
  LogIn();
  const std::int64_t deleted = MyId();
  DeleteAccount();
  // Skips exactly the seconds that remain, so the deletion counts as due at the very moment it was
  // set for.
  Skip(static_cast<double>(Live().AccountMarkedForDeletion.Value() - Clock->GetUnixTimeSeconds()));
  // The emptied token is what makes the following start create a new player, whose id is compared
  // below.
  EXPECT_EQ(Phone->Game.LocalData->Token->Get(), "");
  EXPECT_FALSE(Phone->Game.LocalData->ShowPlayAsAGuestButton->Get());
  WaitForPanel(PanelType::Main);
  EXPECT_NE(MyId(), deleted);
  EXPECT_EQ(CountRestarts(), 1);
}

TEST_F(DialogsTest, WithoutADeletionTimeTheGameRestartsAndKeepsTheAccount) {
  LogIn();
  const std::int64_t id = MyId();
  // Shown by hand, the panel finds no deletion time. It must restart the game once, without a
  // loop, and leave the login as it was.
  PanelsManager::Show(PanelType::AccountMarkedForDeletion);
  WaitForState("PlayerLoggedIn");
  EXPECT_EQ(MyId(), id);
  EXPECT_EQ(CountRestarts(), 1);
}

}  // namespace
}  // namespace Zemlo

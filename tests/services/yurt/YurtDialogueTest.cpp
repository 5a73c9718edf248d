/*
 * Plays whole account dialogues on the screen: the tests tap, type and wait while requests go to
 * the server that the base fixture runs. A typical run creates an account past the client, opens
 * the login form from the account card, submits it and confirms the link, after which Yurt holds a
 * token. OpenLoginThatSwitchesPlayer takes the other path, where the caller links and Trace
 * records the order. Results are read from the panel stack, the collected log and the number of
 * requests, and trouble is staged through the shared Connection, Server, Google and Facebook
 * objects.
 */
#include "engine/app/SystemLinks.h"
#include "engine/base/File.h"
#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"
#include "framework/ui/device/MailComposer.h"
#include "services/yurt/views/YurtPanelConfigs.h"
#include "tests/services/yurt/YurtTest.h"

namespace Halvik {
namespace {

class YurtDialogueTest : public YurtTest {
 protected:
  void OpenLogin() {
    TapOn("YurtAccountCard/login");
    WaitForPanels("YurtLoginFormView");
  }
  // Expects the login form to be open. It accepts the terms but leaves the news box alone, hence
  // "acceptCommunication: False" in the log of the registration test.
  void FillRegistration() {
    TapOn("YurtLoginFormView/register");
    Enter("YurtRegistrationFormView/email", Email);
    Enter("YurtRegistrationFormView/password", Password);
    Enter("YurtRegistrationFormView/confirmPassword", Password);
    TapOn("YurtRegistrationFormView/terms");
  }
  // Closed panels alone do not prove the link, so this also waits until the state is connected and
  // the token has arrived.
  void ConfirmLink() {
    TapOn("YurtConfirmConnectAccount/assign");
    WaitForPanels("");
    ASSERT_TRUE(FramesUntil([&] { return Yurt->IsConnected() && !Yurt->YurtToken().empty(); }));
  }
  void LinkNewAccount() {
    CreateAccount();
    OpenLogin();
    SubmitLogin();
    ConfirmLink();
  }
  // As the game's own login button does it: no joining token is fetched, and linking is left to the caller.
  void OpenLoginThatSwitchesPlayer() {
    // Trace gets "form " or "social " at the login and "finished" at the end of the link, so "form
    // finished" proves both the kind of login and the order.
    const auto onLoggedIn = [this](const std::shared_ptr<const YurtLoggedInStatus>& status) {
      Trace += dynamic_cast<const YurtLoggedInByForm*>(status.get()) != nullptr ? "form " : "social ";
      Yurt->LoginToGameAccountViaYurtToken(
          {.YurtToken = *status->LoginResponse.Token,
           .ShouldConnectGameAccountToYurt = status->LoginResponse.PlayerCanBeConnectedToYurt(),
           .OnFinish = [this] { Trace += "finished"; }});
    };
    Yurt->LoginToYurtAccount({.OnLoggedIn = onLoggedIn, .CallConnectAutomatically = false});
  }
  // Presses twice within one frame.
  void DoubleTap(const std::string& path) {
    // Calls the button directly because TapOn runs frames before it taps, which would give the
    // first press time to take effect.
    Button& button = *OnScreen::Get(path).GetComponent<Button>();
    button.Press();
    button.Press();
  }
  bool Logged(const std::string& text) { return Log().find(text) != std::string::npos; }
};

TEST_F(YurtDialogueTest, RegistersConfirmsAndLinksThePlayer) {
  Picture("card-disconnected");
  OpenLogin();
  Picture("login");
  FillRegistration();
  Picture("registration");
  TapOn("YurtRegistrationFormView/submit");
  Enter("YurtConfirmCode/code", "wrong");
  Press(Key::Enter);
  WaitForMessage("YurtConfirmCode", "T_YURT_WRONG_CODE");
  Picture("code");
  Enter("YurtConfirmCode/code", MailedCode());
  TapOn("YurtConfirmCode/submit");
  WaitForPanels("YurtLoginFormView YurtAccountCreated");
  Picture("created");
  TapOn("YurtAccountCreated/ok");
  SubmitLogin();
  WaitForPanels("YurtLoginFormView YurtConfirmConnectAccount");
  Picture("connect");
  // A successful login does not link yet; the state may change only after the player confirms.
  EXPECT_EQ(Yurt->State(), YurtState::Disconnected);
  ConfirmLink();
  EXPECT_EQ(Yurt->Email(), Email);
  // Secrets are masked by value while the field names and harmless values stay readable, so the
  // log still shows what was sent.
  EXPECT_TRUE(
      Logged("/account/register/ with data:\nemail: ***\npassword: ***\nacceptTerms: True\n"
             "acceptCommunication: False"));
  EXPECT_TRUE(
      Logged("/account/login/ with data:\ngame: wavecrest\ngame_token: ***\nplatform: android\n"
             "confirm_assign: 1\nemail: ***\npassword: ***"));

  // With an account already linked, a login request must open nothing; the frame gives a wrongly
  // opened panel the chance to appear.
  Yurt->LoginToYurtAccount({});
  Frame();
  WaitForPanels("");
}

TEST_F(YurtDialogueTest, KeepsSecretsOutOfLogsFilesAndClosedForms) {
  LinkNewAccount();
  const std::string token = Yurt->YurtToken();
  ASSERT_FALSE(token.empty());
  // The last entry is the part of the address before the @, so a half-masked email would be
  // noticed too.
  for (const std::string& secret : {token, Yurt->GameAccountToken(), std::string(Password), std::string("ann+game")}) {
    EXPECT_FALSE(Logged(secret)) << secret;
  }
  // Looks through everything written under the data folder, in whatever file it lands. Directories
  // count as empty text.
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Folder.Path())) {
    const std::string content = entry.is_regular_file() ? ReadFile(entry.path()).value_or("") : "";
    EXPECT_TRUE(content.find(token) == content.npos && content.find(Password) == content.npos) << entry.path();
  }
  // The form may outlive its closing by some frames, so wait until it is gone before looking for
  // inputs that still hold the password.
  ASSERT_TRUE(FramesUntil([] { return OnScreen::FindPanel("YurtLoginFormView") == nullptr; }));
  for (const TextInput* input : Root->GetComponentsInChildren<TextInput>(true)) EXPECT_NE(input->Text(), Password);

  // A store opened anew on the same key file stands in for the next run. The token must be
  // readable through it although the sweep above found no plain copy on disk.
  Core->RemoveService<CredentialStore>();
  Core->AddService(CredentialStore::Create(*Core, Folder / "key"));
  YurtLocalData nextRun(Core->Logger);
  EXPECT_EQ(nextRun.GetYurtToken(Yurt->PlayerId()), token);
  EXPECT_EQ(nextRun.GetEmail(Yurt->PlayerId()), Email);
}

TEST_F(YurtDialogueTest, ExplainsInvalidAndRefusedForms) {
  CreateAccount();
  OpenLogin();
  const auto buttonSprite = [] {
    return OnScreen::Get("YurtLoginFormView/submit").GetComponent<Image>()->CurrentSprite();
  };
  // Taken while the form is empty, this is the look to compare with: an email alone keeps it, and
  // email plus password changes it.
  const auto greyed = buttonSprite();
  // A greyed button still reacts, because the tap is how the player learns what is missing.
  TapOn("YurtLoginFormView/submit");
  WaitForMessage("YurtLoginFormView", "T_YURT_EMAIL_REQUIRED");
  Enter("YurtLoginFormView/email", Email);
  EXPECT_EQ(TextOf("YurtLoginFormView/message"), "");
  EXPECT_EQ(buttonSprite(), greyed);
  // Both refusals came from the local check. CreateAccount posts past the client, so its requests
  // do not count here.
  EXPECT_EQ(PostCount(), 0);

  Press(Key::Enter);  // moves on to the password
  ControlTest::Write("wrong");
  EXPECT_NE(buttonSprite(), greyed);
  Press(Key::Enter);
  WaitForMessage("YurtLoginFormView", "T_YURT_WRONG_LOGIN");
  // The email already belongs to the account made at the start, so the form passes the local check
  // and the server refuses it.
  FillRegistration();
  TapOn("YurtRegistrationFormView/submit");
  WaitForMessage("YurtRegistrationFormView", "T_YURT_EMAIL_TAKEN");
}

TEST_F(YurtDialogueTest, RecoversFromALostOrUnreadableReply) {
  CreateAccount();
  OpenLogin();
  // A reference into the live connection settings: assigning to it redirects the requests that
  // follow, and assigning the old value repairs them.
  std::string& address = Connection->Servers[0].Http;
  const std::string working = address;
  // The first address gives no connection at all, the second reaches the server but gets a reply
  // that cannot be read. The player sees the same message for both; the log line checked below
  // belongs to the second.
  for (const std::string& broken : {std::string("http://127.0.0.1:1/"), working + "missing/"}) {
    address = broken;
    SubmitLogin();
    WaitForMessage("YurtLoginFormView", "T_YURT_NO_REPLY");
  }
  Picture("no-reply");
  EXPECT_TRUE(Logged("Failed to deserialize response: "));
  address = working;
  // No retyping here: the form has to keep its values after a failure so that a plain retry works.
  TapOn("YurtLoginFormView/submit");
  ConfirmLink();
}

TEST_F(YurtDialogueTest, ResetsThePasswordDespiteADoubleTap) {
  CreateAccount();
  OpenLogin();
  TapOn("YurtLoginFormView/forgot");
  Enter("YurtForgotPassword/email", Email);
  Picture("forgot");
  // Both presses land before a reply can arrive. One counted request proves that the second press
  // was ignored.
  DoubleTap("YurtForgotPassword/submit");
  WaitForPanels("YurtLoginFormView YurtPassNewPassword");
  EXPECT_EQ(PostCount(), 1);
  Enter("YurtPassNewPassword/code", "wrong");
  Enter("YurtPassNewPassword/password", "N3w-one");
  Enter("YurtPassNewPassword/confirmPassword", "N3w-one");
  TapOn("YurtPassNewPassword/submit");
  WaitForMessage("YurtPassNewPassword", "T_YURT_WRONG_CODE");
  Picture("new-password");
  // A wrong attempt must not use up the mailed code, nor close the panel, so the same form is
  // completed with the right one.
  Enter("YurtPassNewPassword/code", MailedCode());
  TapOn("YurtPassNewPassword/submit");
  WaitForPanels("YurtLoginFormView YurtPasswordResetSuccessfully");
  Picture("password-changed");
  TapOn("YurtPasswordResetSuccessfully/ok");
  // Logging in with the new password shows that the server really changed it, beyond the success
  // panel.
  SubmitLogin("N3w-one");
  ConfirmLink();
}

TEST_F(YurtDialogueTest, SignsUpWithFacebookUsingTheTokenOfTheLogin) {
  OpenLogin();
  TapOn("YurtLoginFormView/facebook");
  TapOn("YurtAcceptTerms/submit");
  WaitForMessage("YurtAcceptTerms", "T_YURT_ACCEPT_TERMS");
  TapOn("YurtAcceptTerms/terms");
  TapOn("YurtAcceptTerms/news");
  Picture("terms");
  Facebook->Token = "another:other@example.com";
  TapOn("YurtAcceptTerms/submit");
  WaitForPanels("YurtLoginFormView YurtAcceptTerms YurtConfirmConnectAccount");
  EXPECT_TRUE(Logged("platform: android\nacceptTerms: True\nacceptCommunication: True\ntoken: ***"));
  ConfirmLink();
  EXPECT_EQ(Yurt->Email(), "ann@example.com");
}

TEST_F(YurtDialogueTest, ReturnsToTheLoginFormIfTheIdentityHasNoEmail) {
  // In these scripted tokens the email follows the colon; here nothing does, so the server gets an
  // identity without an address.
  Google->Next = ScriptedGoogle::Result::Resolved(GoogleSignInUser{.IdToken = "google-carol:"});
  OpenLogin();
  TapOn("YurtLoginFormView/register");
  TapOn("YurtRegistrationFormView/google");
  TapOn("YurtAcceptTerms/terms");
  TapOn("YurtAcceptTerms/submit");
  // The registration and terms panels have to close as well, since neither can supply the missing
  // email.
  WaitForPanels("YurtLoginFormView");
  WaitForMessage("YurtLoginFormView", "T_YURT_MISSING_EMAIL");
}

TEST_F(YurtDialogueTest, SendsNothingIfASocialLoginIsCancelledOrFails) {
  OpenLogin();
  // A response without an error text is a cancelled login. Like the empty Google result below, it
  // leaves the form without a message, because the player chose to stop.
  Facebook->Response = FacebookResponse(true, "");
  TapOn("YurtLoginFormView/facebook");
  Google->Next = ScriptedGoogle::Result::Resolved();
  TapOn("YurtLoginFormView/google");
  EXPECT_TRUE(Logged("Google Sign-In was canceled."));
  EXPECT_TRUE(Logged("during gmail login: Something went wrong with Gmail login, ID token is empty"));
  EXPECT_EQ(TextOf("YurtLoginFormView/message"), "");

  // With an error text the same login counts as failed, so now the player gets a message. Still no
  // request may reach the account server.
  Facebook->Response = FacebookResponse(false, "offline");
  TapOn("YurtLoginFormView/facebook");
  WaitForMessage("YurtLoginFormView", "T_YURT_NO_REPLY");
  EXPECT_EQ(PostCount(), 0);
}

TEST_F(YurtDialogueTest, ReportsAFailedGoogleSignIn) {
  OpenLogin();
  // A rejected promise is a failure and must show a message, unlike the resolved but empty result
  // of a cancelled sign-in.
  Google->Next = ScriptedGoogle::Result::Rejected("offline");
  TapOn("YurtLoginFormView/google");
  EXPECT_TRUE(Logged("Google Sign-In Error: offline"));
  WaitForMessage("YurtLoginFormView", "T_YURT_NO_REPLY");
  EXPECT_EQ(PostCount(), 0);
}

TEST_F(YurtDialogueTest, AReplyToAClosedFormOpensNothing) {
  // This promise stays pending, so the form can be closed while the sign-in is still under way.
  Google->Next = ScriptedGoogle::Result();
  OpenLogin();
  TapOn("YurtLoginFormView/google");
  Panels->ClosePanel(YurtPanelType::YurtLoginFormView);
  WaitForPanels("");
  Google->Next.Resolve(GoogleSignInUser{.DisplayName = "Ben", .IdToken = "google-ben:ben@example.com"});
  // Waits for the server's reply to be logged and then runs ten more frames; checking earlier
  // could pass before a late panel had the chance to open.
  ASSERT_TRUE(FramesUntil([&] { return Logged("received response"); }));
  for (int frame = 0; frame < 10; ++frame) Frame();
  WaitForPanels("");
}

TEST_F(YurtDialogueTest, ARefusedLinkDoesNotFinishTheLogin) {
  CreateAccount();
  OpenLogin();
  SubmitLogin();
  WaitForPanels("YurtLoginFormView YurtConfirmConnectAccount");
  Await(YurtNetworkController::RequestGameToken());  // voids the token that the dialogue holds
  TapOn("YurtConfirmConnectAccount/assign");
  // The refusal closes the confirmation and shows on the login form beneath it, where the player
  // can submit again.
  WaitForMessage("YurtLoginFormView", "T_YURT_WRONG_GAME_TOKEN");
  WaitForPanels("YurtLoginFormView");
  EXPECT_FALSE(Logged("Yurt login successfully!"));

  TapOn("YurtLoginFormView/submit");  // the message says to try again
  ConfirmLink();
}

TEST_F(YurtDialogueTest, FetchesAJoiningTokenIfTheLinkHasNone) {
  CreateAccount();
  const std::int64_t player = Yurt->PlayerId();
  OpenLoginThatSwitchesPlayer();
  SubmitLogin();
  WaitForPanels("YurtConfirmConnectAccount");
  // The request goes out with confirm_assign 0 and without a game_token line, so this login by
  // itself cannot link the player.
  EXPECT_TRUE(Logged("game: wavecrest\nplatform: android\nconfirm_assign: 0\n"));
  TapOn("YurtConfirmConnectAccount/assign");
  ASSERT_TRUE(FramesUntil([&] { return Trace == "form finished"; })) << Trace;
  // One request for the login and one for the link. The player id must stay the same, because the
  // account is joined to the current player and not switched.
  EXPECT_EQ(PostCount(), 2);
  EXPECT_EQ(Live->Login->Id.Value(), player);
  EXPECT_EQ(ShownErrors, "");
}

TEST_F(YurtDialogueTest, ReportsAFailedLinkAfterTheFormsHaveClosed) {
  CreateAccount();
  OpenLoginThatSwitchesPlayer();
  SubmitLogin();
  WaitForPanels("YurtConfirmConnectAccount");
  // The login has succeeded by now, so this breaks the link alone. No form is left to carry the
  // message, which is why it is expected among the shown errors, and OnFinish must run all the
  // same.
  Connection->Servers[0].Http = "http://127.0.0.1:1/";
  TapOn("YurtConfirmConnectAccount/assign");
  ASSERT_TRUE(FramesUntil([&] { return Trace == "form finished"; })) << Trace;
  EXPECT_TRUE(ShownErrors.starts_with(Localization->Texts["T_YURT_NO_REPLY"])) << ShownErrors;
  WaitForPanels("");
}

TEST_F(YurtDialogueTest, SwitchingPlayersTakesTheTokenAlong) {
  LinkNewAccount();
  const std::int64_t hero = Yurt->PlayerId();
  const std::string firstToken = Yurt->YurtToken();
  BecomeNewPlayer();
  const std::int64_t guest = Yurt->PlayerId();
  // Account data is kept per player, so the new player starts with no token, email or joining
  // token.
  EXPECT_EQ(Yurt->YurtToken() + Yurt->Email() + Yurt->GameAccountToken(), "");

  OpenLoginThatSwitchesPlayer();
  SubmitLogin();
  // No confirmation is tapped here: the account already has its player, so the login leads
  // straight to the switch.
  ASSERT_TRUE(FramesUntil([&] { return Trace == "form finished"; })) << Trace;
  RestartWithLastLogin();
  EXPECT_EQ(Yurt->PlayerId(), hero);
  EXPECT_NE(Yurt->YurtToken(), "");
  // The second login issued a token of its own, and that one must move to the linked player.
  // Nothing may stay behind under the guest's id, as the stored data shows below.
  EXPECT_NE(Yurt->YurtToken(), firstToken);
  YurtLocalData stored(Core->Logger);
  EXPECT_EQ(stored.GetYurtToken(guest) + stored.GetEmail(guest), "");
}

TEST_F(YurtDialogueTest, KeepsNoSecretsOfAnotherAccount) {
  CreateAccount();
  OpenLogin();
  TapOn("YurtLoginFormView/google");  // Ben's account
  TapOn("YurtAcceptTerms/terms");
  TapOn("YurtAcceptTerms/submit");
  WaitForPanels("YurtLoginFormView YurtAcceptTerms YurtConfirmConnectAccount");
  // Instead, the player links Ann's account on another device.
  const std::string form = "email=" + MailComposer::EscapeText(Email) +
                           "&password=" + MailComposer::EscapeText(Password) +
                           "&confirm_assign=1&game_token=" + Yurt->GameAccountToken();
  ASSERT_NE(Post("login", form).find(R"("ok")"), std::string::npos);
  ASSERT_TRUE(FramesUntil([&] { return Yurt->IsConnected(); }));
  // Connected, but to an account whose token this device never received. The token and email of
  // the unconfirmed login must not be passed off as its own.
  EXPECT_EQ(Yurt->YurtToken() + Yurt->Email(), "");
}

TEST_F(YurtDialogueTest, ResumesOnlyAStepThatThePlayerDidNotClose) {
  OpenLogin();
  // Covers both ways for the player to close a step. Each round ends with just the login form
  // open, which is where the next one starts.
  for (const bool usesBackKey : {true, false}) {
    TapOn("YurtLoginFormView/google");
    WaitForPanels("YurtLoginFormView YurtAcceptTerms");
    // Closing the lower form takes the terms panel with it. That is not the player's refusal of
    // the step, so ResumeLogin has to bring back both.
    Panels->ClosePanel("YurtLoginFormView");
    WaitForPanels("");
    Yurt->ResumeLogin();
    WaitForPanels("YurtLoginFormView YurtAcceptTerms");
    if (usesBackKey) {
      Press(Key::Escape);
    } else {
      TapOn("YurtAcceptTerms/close");
    }
    // Now the player closed the step, so resuming must leave the login form alone.
    Yurt->ResumeLogin();
    Frame();
    WaitForPanels("YurtLoginFormView");
  }
}

TEST_F(YurtDialogueTest, BlocksTheFormUntilTheJoiningTokenRequestSettles) {
  // The request stays open until the client stops, which keeps the loading cover up for the
  // picture and the check.
  Server->Faults.NeverAnswer("logged/yurt/getjoiningtoken");
  OpenLogin();
  Picture("loading");
  EXPECT_EQ(OnScreen::Find("YurtLoginFormView/loading").size(), 1u);
  // Stopping the client fails the pending request; the form must be released on failure as well as
  // on success.
  Client->StopClient("the request fails");
  EXPECT_TRUE(FramesUntil([] { return OnScreen::Find("YurtLoginFormView/loading").empty(); }));
}

TEST_F(YurtDialogueTest, ShowsTheCoinsAndOpensTheAccountPage) {
  EXPECT_TRUE(Yurt->GetCoins().IsResolved());  // no request without an account
  LinkNewAccount();
  TapOn("coins/counter");
  EXPECT_EQ(TextOf("coins/explanation"), Localization->Texts["T_YURT_YCOINS_ZERO_DESC"]);
  TapOn("coins/dismiss");
  Console("addycoins 1");
  EXPECT_EQ(TextOf("coins/amount"), "1");
  TapOn("coins/counter");
  EXPECT_TRUE(TextOf("coins/explanation").starts_with("You have 1 coin."));
  Picture("card-connected");
  TapOn("coins/dismiss");
  // No frame runs between these two calls, so the second has to come back resolved without waiting
  // for the first.
  EXPECT_TRUE(Yurt->GetCoins().IsPending());
  EXPECT_TRUE(Yurt->GetCoins().IsResolved());

  std::string opened;
  SystemLinks::SetOpener([&](const std::string& url) { opened = url; });
  TapOn("YurtAccountCard/open");
  // The opener refers to a local variable, so it is removed before the test ends.
  SystemLinks::SetOpener({});
  // The plus sign and the @ in the email must be escaped, as %2B and %40, to survive in the query.
  EXPECT_EQ(opened, Connection->Servers[0].Http + "account/page?yurt_token=" + Yurt->YurtToken() +
                        "&yurt_email=ann%2Bgame%40example.com&yurt_app=wavecrest");
}

TEST_F(YurtDialogueTest, WidgetsFollowTheRemoteSwitches) {
  Templates::Create("YurtStartupOffer", Home).Rect().SetAnchoredPosition({0, -400});
  // Raises the player event first, because widgets read the switches again on it, then counts the
  // login buttons and the offers on the screen.
  const auto shown = [&] {
    Yurt->OnEvent(*Live->Player);
    return std::pair(OnScreen::Find("YurtAccountCard/login").size(), OnScreen::Find("YurtStartupOffer/offer").size());
  };
  using Shown = decltype(shown());
  Switches->IsEnabled = false;
  EXPECT_EQ(shown(), Shown(0, 0));
  Switches->IsEnabled = true;
  // This switch governs the offer alone; the account card keeps its login button.
  Switches->HasStartupLogin = false;
  EXPECT_EQ(shown(), Shown(1, 0));
  Switches->HasStartupLogin = true;
  EXPECT_EQ(shown(), Shown(1, 1));
  Picture("startup-offer");

  // Set before the form opens, so the form is built without the Facebook button while Google
  // stays.
  Switches->HasFacebook = false;
  TapOn("YurtStartupOffer/offer");
  WaitForPanels("YurtLoginFormView");
  EXPECT_EQ(OnScreen::Find("YurtLoginFormView/facebook").size(), 0u);
  EXPECT_EQ(OnScreen::Find("YurtLoginFormView/google").size(), 1u);
}

}  // namespace
}  // namespace Halvik

#include "services/platform/facebook/FacebookService.h"
#include "services/platform/support/HelpshiftBehaviour.h"
#include "services/platform/support/HelpshiftService.h"
#include "services/platform/tracking/AppTracking.h"
#include "tests/platform/StandInTest.h"

namespace Halvik {
namespace {

struct FixedSupportData : HelpshiftDataProvider {
  std::string AppVersion() const override { return "1.2.3"; }
  std::int64_t PlayerId() const override { return 1001; }
  std::string PlayerName() const override { return "Ann"; }
};

class LocalSocialTest : public StandInTest {
 protected:
  IFacebook& StartFacebook() {
    FacebookFactory::Create();
    IFacebook& facebook = *Core->GetService<IFacebook>();
    facebook.Initialize();
    Deliver();
    return facebook;
  }

  std::string LogIn(const std::string& choice) {
    std::string outcome;
    // Outcomes are appended, so a second answer to one login would show up as okok. The callback
    // refers to a local variable, and its answer must have arrived by the time Choose returns.
    Core->GetService<IFacebook>()->LoginWithFriends([&](const FacebookResponse& response) {
      outcome += response.IsSuccessfulResult() ? "ok" : response.IsCancelled() ? "cancelled" : response.ErrorMessage();
    });
    Screen::TakePicture(PicturesFolder("platform") / "facebook.png");
    Choose(choice);
    return outcome;
  }

  void RequestTracking() {
    // Repeated requests in one launch share a single service.
    if (!Core->HasService<IAppTracking>()) AppTrackingFactory::Create();
    Core->GetService<IAppTracking>()->RequestTracking(
        [this](AuthorizationStatus status) { Trace += Format("{0} ", status); });
  }
};

TEST_F(LocalSocialTest, FacebookAnswersEveryLoginOnceAndRemembersTheUser) {
  Launch();
  StartFacebook();
  EXPECT_EQ(LogIn("cancel"), "cancelled");
  EXPECT_EQ(LogIn("fail"), "simulated failure");
  DeviceFacts::Simulated->Kind = NetworkKind::None;
  EXPECT_EQ(LogIn("bob"), "no network");
  // Rebuilds the simulated facts with their defaults, which brings the network back.
  DeviceFacts::Simulated.emplace();
  EXPECT_EQ(LogIn("alice"), "ok");

  // No login follows here: the user comes from the data stored by the launch before.
  Launch();
  IFacebook& facebook = StartFacebook();
  EXPECT_EQ(facebook.LoginInfo().UserId(), "facebook-alice");
  EXPECT_EQ(facebook.LoginInfo().AccessToken(), "facebook-alice:alice@example.com");
  facebook.GetFriends(false, [&](bool, const auto& ids) { Trace += ids.value().at(1); });
  facebook.GetProfilePicture([&](auto picture) { Trace += picture ? " picture" : ""; }, ProfilePictureType::Large);
  Deliver();
  EXPECT_EQ(Trace, "facebook-carol picture");

  facebook.LogOut();
  Launch();
  EXPECT_FALSE(StartFacebook().IsLoggedIn());
}

TEST_F(LocalSocialTest, AndroidIsAuthorizedWithoutADialog) {
  Launch();
  RequestTracking();
  EXPECT_EQ(Trace, "Authorized ");
  EXPECT_FALSE(HasDialog());
}

TEST_F(LocalSocialTest, IosWaitsForConsentAndLimitsTheLoginWithoutIt) {
  Launch(Platform::IOS);
  RequestTracking();
  RequestTracking();
  Deliver();
  EXPECT_EQ(Trace, "");
  // One choice answers both waiting requests. After the next launch the stored answer is used
  // without a dialog.
  Choose("deny");
  EXPECT_EQ(std::exchange(Trace, {}), "Denied Denied ");

  Launch(Platform::IOS);
  RequestTracking();
  Deliver();
  EXPECT_EQ(std::exchange(Trace, {}), "Denied ");
  EXPECT_FALSE(HasDialog());

  IFacebook& facebook = StartFacebook();
  EXPECT_EQ(LogIn("bob"), "ok");
  EXPECT_EQ(facebook.LoginInfo().UserId(), "facebook-bob");
  // Without tracking consent the login is limited: the access token is empty and the identity
  // comes in the authorization token.
  EXPECT_EQ(facebook.LoginInfo().AccessToken(), "");
  EXPECT_EQ(facebook.LoginInfo().AuthorizationToken(), "facebook-bob:bob@example.com");
  facebook.GetFriends(false, [&](bool, const auto& ids) { Trace += ids.value().at(0); });
  EXPECT_EQ(Trace, "facebook-alice");
}

TEST_F(LocalSocialTest, SupportDeskIdentifiesThePlayerCountsRepliesAndResistsFlooding) {
  Launch();
  const auto desk = std::make_shared<HelpshiftService>(*Core->Logger, std::make_shared<HelpshiftSettings>(),
                                                       &Add<FixedSupportData>());
  desk->Initialize();
  Core->AddService<IHelpshift>(desk);

  desk->ShowFAQ();
  Screen::TakePicture(PicturesFolder("platform") / "support.png");
  const std::string text = OnScreen::TextOf(OnScreen::Get("TestDialog/text")).value();
  for (const char* part : {"Hello, Ann", "player_id: 1001", "app_version: 1.2.3", "user_id_field: 1001"}) {
    EXPECT_NE(text.find(part), text.npos) << part;
  }
  Choose("write");
  Deliver();
  EXPECT_EQ(desk->UnreadMessagesCount, 1);
  // A count that is not a plain number is ignored, so it stays 1 and does not become 7.
  SceneTree::Find<HelpshiftBehaviour>(true)->didReceiveUnreadMessagesCount("7 or so");
  EXPECT_EQ(desk->UnreadMessagesCount, 1);

  // The desk stays closed at 2 after the first opening and opens again at 3. The refused call at 2
  // does not start the wait anew.
  Clock->Step(2);
  desk->ShowFAQ();
  EXPECT_FALSE(HasDialog());
  Clock->Step(1);
  desk->ShowFAQSection("payments");
  Choose("cancel");
  Deliver();
  EXPECT_EQ(desk->UnreadMessagesCount, 0);
}

}  // namespace
}  // namespace Halvik

/*
 * Tests what happens to a player's outside accounts when the game logs in or switches accounts.
 * Two fakes hold the sign-in state and are registered again for each new game in OnSceneCreated.
 * The tests change that state, start or restart the game, and check who is still signed in.
 */
#include "game/flow/Gameplay.h"
#include "game/flow/player/SocialActions.h"
#include "game/shell/accounts/SignedInIds.h"
#include "services/platform/IFacebook.h"
#include "services/platform/ISocialLoginManager.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// User carries the whole state: empty means signed out, and the same string serves as id and
// access token. The login methods ignore their callbacks, so a test signs in by setting User.
struct SignedInFacebook : IFacebook, IFacebookLogin {
  std::string User;

  std::string UserId() const override { return User; }
  std::string AccessToken() const override { return User; }
  std::string AuthorizationToken() const override { return {}; }

  const IFacebookLogin& LoginInfo() override { return *this; }
  bool IsLoggedIn() const override { return !User.empty(); }
  void LogOut() override { User.clear(); }
  void Initialize() override {}
  void LoginWithFriends(OnLoginFinished) override {}
  void Login(const std::vector<std::string>&, OnLoginFinished) override {}
  void GetFriends(bool, OnFriendsReceived) override {}
  void GetQuery(const std::string&, std::function<void(bool)>) override {}
  void GetProfilePicture(std::function<void(std::shared_ptr<Texture>)>, ProfilePictureType) override {}
  void ShareLink(const std::string&) override {}
  void SetAdvertiserTrackingEnabled(bool) override {}
};

struct SignedInPlatform : ISocialLoginManager {
  bool IsSignedIn = true;

  bool IsAuthorized() const override { return IsSignedIn; }
  std::string AuthorizedUserId() const override { return "ann"; }
  void Login(std::function<void(bool)>) override {}
  void LogOut() override { IsSignedIn = false; }
};

class PlayerLoginTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject&) override {
    Phone->Core->AddService<IFacebook>(Facebook);
    Phone->Core->AddService<ISocialLoginManager>(MobilePlatform);
  }

  // The fakes belong to the fixture, not to the game, so their state survives a second LogIn and
  // can be compared across it.
  const std::shared_ptr<SignedInFacebook> Facebook = std::make_shared<SignedInFacebook>();
  const std::shared_ptr<SignedInPlatform> MobilePlatform = std::make_shared<SignedInPlatform>();
};

TEST_F(PlayerLoginTest, OnlyALinkedFacebookAccountStaysSignedIn) {
  LogIn();
  Facebook->User = "carol";  // the question whether to link her account ends with the game
  LogIn();
  EXPECT_EQ(Facebook->User, "");

  Facebook->User = "ann";
  const auto link = [&](const Finished& onFinished) {
    Play().SocialActions->SetPlatformId(SignedInFacebookIds(), onFinished);
  };
  ASSERT_TRUE(Succeeds(link));
  LogIn();
  EXPECT_EQ(Facebook->User, "ann");
}

// No Facebook user is set, so the switch fails. The game still restarts, and the check is that
// this has not signed the hero out of the platform.
TEST_F(PlayerLoginTest, AFailedSwitchLeavesTheHeroHisOwnAccount) {
  LogIn();
  SwitchToLinkedHero(SignedInFacebookIds());  // she has signed out while the game was asking
  ASSERT_TRUE(FramesUntil([&] { return !IsLoggedIn(); })) << "the game restarts";
  EXPECT_TRUE(MobilePlatform->IsSignedIn);
}

}  // namespace
}  // namespace Zemlo

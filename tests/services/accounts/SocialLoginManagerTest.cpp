/*
 * Plays both sides of a sign-in: the test asks a SocialLoginManager to log in, and a scripted
 * IPlayGames holds back each result callback until the test calls it with a status. Each answer
 * adds "yes " or "no " to Results, so that string shows how many callers were answered and how.
 * The id and name of the user are kept in settings that lie in a JSON file.
 */
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "services/accounts/social/IPlayGames.h"
#include "services/accounts/social/SocialLoginManager.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

struct ScriptedPlayGames : IPlayGames {
  void Initialize(bool) override {}
  void Authenticate(std::function<void(SignInStatus)> onResult) override { Attempts.push_back(std::move(onResult)); }
  bool IsAuthenticated() const override { return true; }
  std::string UserId() const override { return Id; }
  std::string UserDisplayName() const override { return "Ann"; }

  std::string Id = "g1";
  std::vector<std::function<void(SignInStatus)>> Attempts;
};

struct StoredSocialUser final : ISocialLoginStorage {
  explicit StoredSocialUser(const std::shared_ptr<ILocalDataStorage>& storage)
      : Id(storage, "id"), Name(storage, "name") {}
  LocalDataSetting<std::string>* SocialLoginUserId() override { return &Id; }
  LocalDataSetting<std::string>* SocialLoginUserName() override { return &Name; }

  LocalDataSetting<std::string> Id;
  LocalDataSetting<std::string> Name;
};

class SocialLoginManagerTest : public CoreTest {
 protected:
  // Manager is a member, so it exists before this body registers Games; it must not need the
  // service until the first Login.
  SocialLoginManagerTest() {
    Services::SetServiceLocator(Core);
    Core->AddService<IPlayGames>(Games);
  }
  void Login() {
    Manager.Login([this](bool isSuccess) { Results += isSuccess ? "yes " : "no "; });
  }

  std::shared_ptr<ScriptedPlayGames> Games = std::make_shared<ScriptedPlayGames>();
  std::shared_ptr<StoredSocialUser> Stored =
      std::make_shared<StoredSocialUser>(JsonFileLocalDataStorage::Create(*Core, "T", "social.dat"));
  SocialLoginManager Manager{*Core->Logger, Stored, false};
  std::string Results;
};

TEST_F(SocialLoginManagerTest, AnswersEveryCallerOfOneSignInOnce) {
  Login();
  Login();
  ASSERT_EQ(Games->Attempts.size(), 1u);
  Games->Attempts[0](SignInStatus::AlreadyInProgress);
  EXPECT_EQ(Results, "");
  // AlreadyInProgress settled nothing, so this status answers both waiting callers; the repeat on
  // the next line finds nobody left and adds nothing.
  Games->Attempts[0](SignInStatus::Success);
  Games->Attempts[0](SignInStatus::Success);
  EXPECT_EQ(Results, "yes yes ");
  EXPECT_EQ(Manager.AuthorizedUserId(), "g1");
  EXPECT_EQ(Stored->Name.Get(), "Ann");
}

TEST_F(SocialLoginManagerTest, ForgetsTheStoredUserAfterAFailure) {
  // A Success status is not enough: with the user id "1000" the login counts as failed, just like
  // the two cases before it.
  const std::pair<SignInStatus, const char*> cases[] = {
      {SignInStatus::Canceled, "g1"}, {SignInStatus::NetworkError, "g1"}, {SignInStatus::Success, "1000"}};
  for (const auto& [status, id] : cases) {
    Stored->Id.Set("earlier");
    Stored->Name.Set("Bob");
    Games->Id = id;
    Login();
    Games->Attempts.back()(status);
    EXPECT_FALSE(Manager.IsAuthorized());
    EXPECT_EQ(Manager.WasCancelled(), status == SignInStatus::Canceled);
    EXPECT_EQ(Stored->Id.Get() + Stored->Name.Get(), "");
  }
  EXPECT_EQ(Results, "no no no ");
}

}  // namespace
}  // namespace Halvik

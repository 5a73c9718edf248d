#pragma once

#include <chrono>
#include <fstream>
#include <mutex>
#include <thread>

#include "engine/app/Application.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "framework/net/GameNetworkClient.h"
#include "framework/ui/panels/PanelsManagerBase.h"
#include "server/GameServer.h"
#include "services/platform/CredentialStore.h"
#include "services/platform/IFacebook.h"
#include "services/yurt/YurtController.h"
#include "services/yurt/google/IGoogleSignIn.h"
#include "services/yurt/model/YurtRootData.h"
#include "tests/framework/net/NetFixture.h"
#include "tests/framework/ui/ViewTest.h"
#include "tests/server/ClientFixture.h"

namespace Halvik {

struct YurtTestPlayer : Bridge, IYurtPlayer {
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> YurtId;

  std::int64_t GetId() const override { return Id.Value(); }
  std::int64_t GetYurtId() const override { return YurtId.Value(); }
};

struct YurtTestRoot : Connection::Model::Root, IYurtRootData {
  // The type is qualified because the member takes the same name, which would otherwise change its
  // meaning within the struct.
  std::shared_ptr<Halvik::Login> Login;
  std::shared_ptr<YurtTestPlayer> Player;

  const YurtRootData* Yurt() override { return Get<YurtRootData>().get(); }
  // Returns null until `Player` is assigned. The root keeps the ownership, so the pointer is good
  // only as long as `Player` holds the same object.
  const IYurtPlayer* YurtPlayer() override { return Player.get(); }
};

// Everything is on by default. A test that needs a feature to be missing sets its field to false
// before the controller asks.
struct YurtTestSwitches : IYurtSettings {
  bool IsEnabled = true;
  bool HasFacebook = true;
  bool HasStartupLogin = true;

  bool IsYurtEnabled() const override { return IsEnabled; }
  bool IsYurtFacebookLoginEnabled() const override { return HasFacebook; }
  bool IsYurtStartupLoginEnabled() const override { return HasStartupLogin; }
};

// One object plays both interfaces, so `LoginInfo` can return the object itself. The user counts
// as logged in from the start and stays so, even after `LogOut`.
struct ScriptedFacebook : IFacebook, IFacebookLogin {
  FacebookResponse Response{true};
  std::string Token = "facebook-ann:ann@example.com";

  std::string UserId() const override { return "ann"; }
  std::string AccessToken() const override { return Token; }
  std::string AuthorizationToken() const override { return {}; }

  const IFacebookLogin& LoginInfo() override { return *this; }
  bool IsLoggedIn() const override { return true; }
  void Initialize() override {}
  // Calls back before it returns, so the caller must be ready for the answer while it is still
  // inside this call. To script a failed login, change `Response` first.
  void LoginWithFriends(OnLoginFinished onFinished) override { onFinished(Response); }
  // Marks the running test as failed and leaves the callback uncalled: only the login with friends
  // is part of the script.
  void Login(const std::vector<std::string>&, OnLoginFinished) override { ADD_FAILURE(); }
  void LogOut() override {}
  void GetFriends(bool, OnFriendsReceived) override {}
  void GetQuery(const std::string&, std::function<void(bool)>) override {}
  void GetProfilePicture(std::function<void(std::shared_ptr<Texture>)>, ProfilePictureType) override {}
  void ShareLink(const std::string&) override {}
  void SetAdvertiserTrackingEnabled(bool) override {}
};

struct ScriptedGoogle : IGoogleSignIn {
  using Result = Promise<std::optional<GoogleSignInUser>>;
  // Already resolved, so a sign-in has its answer at once. A test can assign another promise, for
  // example one with an empty optional in place of a user.
  Result Next = Result::Resolved(GoogleSignInUser{.DisplayName = "Ben", .IdToken = "google-ben:ben@example.com"});

  Result SignIn(const GoogleSignInConfiguration&) override { return Next; }
};

// These hooks do nothing, so panels get no extra setup or sorting here, and the callback of a
// request to close the game is never run.
class YurtTestPanels : public PanelsManagerBase {
  void AdditionalConfiguration(const PanelSettings&) override {}
  void AdditionalSorting(std::span<GamePanelBase* const>) override {}
  void AskToCloseTheGame(std::function<void()>) override {}
};

// The account service's client with its real panels and texts, logged in to a real server as a new player. Pictures
// for review are saved to pictures/accounts in the build folder.
class YurtTest : public ViewTest,
                 public Tracked,
                 public IEventListener<YurtTestPlayer>,
                 public IEventListener<ErrorEventData> {
 public:
  // Needs `Yurt` to be set before the first player event arrives.
  void OnEvent(YurtTestPlayer& player) override { Yurt->OnEvent(player); }
  // Messages are joined without a separator. An empty string means that no error event has come.
  void OnEvent(ErrorEventData& error) override { ShownErrors += error.Message; }

 protected:
  // The plus here and the ampersand in the password have meanings of their own in form-encoded
  // text, so they survive a form only if they are escaped.
  static constexpr const char* Email = "ann+game@example.com";
  static constexpr const char* Password = "Dice&Tea4";

  YurtTest();
  ~YurtTest() override;

  void UseLanguage(const std::string& code);
  void Frame();
  bool FramesUntil(const std::function<bool()>& condition);
  void Await(const Promise<>& promise);

  // The game's side
  void BecomeNewPlayer();
  void RestartWithLastLogin();
  void Console(const std::string& command);

  // The server's side
  std::string MailedCode(const std::string& email = Email);
  std::string Post(const std::string& endpoint, const std::string& form);
  void CreateAccount();

  // The player's side. A tap waits until nothing covers its object.
  void TapOn(const std::string& path);
  void Enter(const std::string& path, const std::string& text);
  void SubmitLogin(const std::string& password = Password);
  void WaitForPanels(const std::string& names);  // all above the home screen, the lowest first
  void WaitForMessage(const std::string& panel, const std::string& tag);
  std::string TextOf(const std::string& path);
  void Picture(const std::string& name);

  std::string Log();
  int PostCount();

  std::unique_ptr<Server::GameServer> Server;
  std::shared_ptr<ConnectionSettings> Connection = std::make_shared<ConnectionSettings>();
  std::shared_ptr<YurtTestRoot> Live = std::make_shared<YurtTestRoot>();
  std::shared_ptr<GameNetworkClient> Client;
  std::shared_ptr<YurtTestSwitches> Switches = std::make_shared<YurtTestSwitches>();
  std::shared_ptr<ScriptedFacebook> Facebook = std::make_shared<ScriptedFacebook>();
  std::shared_ptr<ScriptedGoogle> Google = std::make_shared<ScriptedGoogle>();
  std::shared_ptr<YurtController> Yurt;
  // This pointer and the next do not own their objects and are null until they are assigned.
  YurtTestPanels* Panels = nullptr;
  SceneObject* Home = nullptr;
  std::string ShownErrors;

 private:
  void AddToLog(LogData& data);
  std::string OpenPanels() const;

  std::string _gameToken;
  std::mutex _logLock;
  std::string _log;
};

}  // namespace Halvik

#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "framework/core/ICustomService.h"
#include "framework/core/IEventListener.h"
#include "framework/core/WeakEvent.h"
#include "services/yurt/model/IYurtFormView.h"
#include "services/yurt/model/IYurtRootData.h"
#include "services/yurt/model/IYurtSettings.h"
#include "services/yurt/model/YurtConfigs.h"
#include "services/yurt/model/YurtFormData.h"
#include "services/yurt/model/YurtLocalData.h"
#include "services/yurt/network/YurtNetworkController.h"

namespace Halvik {

class GamePanelBase;
class YurtFlow;
class YurtLoginFormView;
enum class YurtPanelType;

// The numbers are the states of YurtSwitch; 2 is unused.
enum class YurtState { Disabled = 0, Disconnected = 1, Connected = 3 };

// The game's entry point to Yurt, the publisher's cross-game account service. It runs the sign-in dialogue, links game
// accounts, keeps each player's token and reports the account's coins. Main thread only.
class YurtController : public ICustomService, public Tracked, public IEventListener<YurtRootData> {
 public:
  // Either argument may be null.
  YurtController(std::shared_ptr<IYurtRootData> rootData, std::shared_ptr<IYurtSettings> settings);
  ~YurtController() override;

  std::int64_t YurtId() const;
  std::int64_t PlayerId() const;
  bool IsConnected() const { return YurtId() > 0; }
  std::int64_t Coins() const;
  YurtState State() const;
  bool IsYurtFacebookLoginEnabled() const { return _settings && _settings->IsYurtFacebookLoginEnabled(); }
  bool IsStartupLoginEnabled() const { return _settings && _settings->IsYurtStartupLoginEnabled(); }

  // The current player's values, or empty strings.
  std::string YurtToken() { return _localData.GetYurtToken(PlayerId()); }
  std::string Email() { return _localData.GetEmail(PlayerId()); }
  const std::string& GameAccountToken() const { return _networkController.GameAccountToken; }
  void SetGameAccountToken(std::string token) { _networkController.GameAccountToken = std::move(token); }

  IWeakObservable<>& OnYurtStateChanged() { return _onYurtStateChanged; }
  IWeakObservable<>& OnYurtCoinsChanged() { return _onYurtCoinsChanged; }

  // Opens the sign-in dialogue, unless the player is already connected.
  void LoginToYurtAccount(LoginToYurtAccountConfig config);
  // Logs in to the game account that is linked to a token. The caller restarts the game afterwards.
  void LoginToGameAccountViaYurtToken(const LoginToGameAccountViaYurtConfig& config);
  // Asks the player to confirm, then links a game account to the account that last signed in.
  void ConnectGameAccountToYurt(ConnectGameAccountToYurtConfig config = {});
  // Shows the login form and the interrupted step again. Does nothing if no step was interrupted. `onLoggedIn` replaces
  // the action of the view that began, which may be gone.
  void ResumeLogin(std::function<void(std::shared_ptr<const YurtLoggedInStatus>)> onLoggedIn = {});

  void OpenYurtPage();
  // Settles when Coins is up to date. Sends at most one request per fixed time step.
  Promise<> GetCoins();

  // The game calls this whenever the player's data arrives.
  void OnEvent(const IYurtPlayer& player);
  void OnEvent(YurtRootData& data) override;

 private:
  // An account that has signed in. Its secrets are kept only for the player who is linked to it.
  struct SignIn {
    std::int64_t YurtId = 0;
    std::string Token;
    std::string Email;
  };

  // Panels
  void OpenLoginForm();
  void OpenRegistrationForm();
  void OpenForgotPasswordForm();
  void AcceptTerms();
  void ConfirmCode();
  void PassNewPassword();
  void ConfirmConnect();
  template <class TConfig, class T>
  std::shared_ptr<TConfig> FormConfig(void (YurtController::*onSubmit)(const T&, IYurtFormView&));
  template <class T>
  void ShowStep(void (YurtController::*step)(), YurtPanelType panel,
                void (YurtController::*onSubmit)(const T&, IYurtFormView&));
  void OnPanelOpened(GamePanelBase& panel);
  void ShowOnLoginForm(const std::string& messageTag);

  // Submitted forms
  template <class TFlow>
  void StartFlow();
  void OnLoginRequested(const YurtLoginData& data, IYurtFormView& view);
  void OnRegisterRequested(const YurtRegisterData& data, IYurtFormView& view);
  void OnResetPasswordRequested(const ResetPasswordData& data, IYurtFormView& view);
  void OnNewPasswordPassed(const PassedNewPasswordData& data, IYurtFormView& view);
  void OnConfirmEmailRequested(const ConfirmCodeData& data, IYurtFormView& view);
  void OnAcceptTermsRequested(const AcceptTermsData& data, IYurtFormView& view);
  void OnConnectConfirmed();

  // Replies
  using ReplyHandler = std::function<void(const YurtMessageResponse& reply)>;
  void WhenReplied(const Promise<YurtReply>& request, WeakYurtFormView view, ReplyHandler onReply);
  void LogStepFailure(const Promise<YurtReply>& request);
  void HandleReply(const YurtMessageResponse& reply, const WeakYurtFormView& view);
  void OnSignedIn(const YurtMessageResponse& reply);
  void OnLoggedIn(const YurtMessageResponse& reply);
  void OnRegistered();
  void OnConnectingFinished(const YurtReply& reply);
  void ReportLinkFailure(const std::string& messageTag);

  std::string ReceivedGameAccountToken() const;
  bool IsFormFlow() const;
  void ClearStep() { _currentStep = nullptr; }

  const std::shared_ptr<IYurtRootData> _rootData;
  const std::shared_ptr<IYurtSettings> _settings;
  const std::shared_ptr<ILogger> _logger;
  YurtLocalData _localData;
  YurtNetworkController _networkController;
  WeakEvent<> _onYurtStateChanged;
  WeakEvent<> _onYurtCoinsChanged;
  std::optional<std::int64_t> _coinsRequestTime;  // in fixed time steps
  std::int64_t _lastPlayerId = 0;
  std::optional<SignIn> _lastSignIn;  // until that player's data arrives

  // The dialogue in progress
  LoginToYurtAccountConfig _config;
  Ref<YurtLoginFormView> _loginFormView;
  std::unique_ptr<YurtFlow> _currentFlow;
  void (YurtController::*_currentStep)() = nullptr;  // shows the panel that the player is on
  std::function<void(const YurtReply&)> _connectingGameAccountToYurtFinishedAction;
};

struct YurtInitializer {
  // Creates the controller and registers it as a service.
  static std::shared_ptr<YurtController> Create(std::shared_ptr<IYurtRootData> rootData,
                                                std::shared_ptr<IYurtSettings> settings);
};

}  // namespace Halvik

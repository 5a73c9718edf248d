#include "services/yurt/YurtController.h"

#include "engine/app/SystemLinks.h"
#include "engine/frame/Time.h"
#include "framework/core/FindService.h"
#include "framework/core/InputBlock.h"
#include "framework/core/util/Exceptions.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/device/MailComposer.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "services/yurt/flows/YurtFacebookFlow.h"
#include "services/yurt/flows/YurtFormFlow.h"
#include "services/yurt/flows/YurtGmailFlow.h"
#include "services/yurt/model/YurtLoginSettings.h"
#include "services/yurt/model/YurtRootData.h"
#include "services/yurt/views/YurtLoginFormView.h"

namespace Halvik {

namespace {

constexpr double YurtFixedStepsPerSecond = 60;

void ShowYurtPanel(YurtPanelType type, PanelConfigPtr config = nullptr) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(type, std::move(config));
}

void CloseYurtPanel(YurtPanelType type) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ClosePanel(type, false);
}

void CloseYurtRegistrationPanels() {
  CloseYurtPanel(YurtPanelType::YurtConfirmCode);
  CloseYurtPanel(YurtPanelType::YurtRegistrationFormView);
  CloseYurtPanel(YurtPanelType::YurtAcceptTerms);
}

void CloseAllYurtPanels() {
  for (const auto& [name, value] : EnumTable::Of<YurtPanelType>().Names()) {
    CloseYurtPanel(static_cast<YurtPanelType>(value));
  }
}

template <class TRecord, class T>
bool IsYurtRecord(const T& data) {
  return dynamic_cast<const TRecord*>(&data) != nullptr;
}

bool IsUnreadableYurtReply(std::exception_ptr error) {
  try {
    std::rethrow_exception(error);
  } catch (const UnreadableYurtReplyException&) {
    return true;
  } catch (...) {
    return false;
  }
}

}  // namespace

std::shared_ptr<YurtController> YurtInitializer::Create(std::shared_ptr<IYurtRootData> rootData,
                                                        std::shared_ptr<IYurtSettings> settings) {
  auto controller = std::make_shared<YurtController>(std::move(rootData), std::move(settings));
  if (Services::Initialized()) Services::Core()->AddService(controller);
  return controller;
}

YurtController::YurtController(std::shared_ptr<IYurtRootData> rootData, std::shared_ptr<IYurtSettings> settings)
    : _rootData(std::move(rootData)),
      _settings(std::move(settings)),
      _logger(LoggerFor("YURT")),
      _localData(_logger),
      _networkController(_logger) {
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<YurtRootData>(this);
}

YurtController::~YurtController() = default;

// --- State

std::int64_t YurtController::YurtId() const {
  const IYurtPlayer* player = _rootData ? _rootData->YurtPlayer() : nullptr;
  return player == nullptr ? 0 : player->GetYurtId();
}

std::int64_t YurtController::PlayerId() const {
  const IYurtPlayer* player = _rootData ? _rootData->YurtPlayer() : nullptr;
  return player == nullptr ? 0 : player->GetId();
}

std::int64_t YurtController::Coins() const {
  const YurtRootData* yurt = _rootData ? _rootData->Yurt() : nullptr;
  return yurt == nullptr ? 0 : yurt->Coins.Value();
}

std::string YurtController::ReceivedGameAccountToken() const {
  const YurtRootData* yurt = _rootData ? _rootData->Yurt() : nullptr;
  return yurt == nullptr ? "" : yurt->GameAccountToken.Value();
}

YurtState YurtController::State() const {
  if (!_settings || !_settings->IsYurtEnabled()) return YurtState::Disabled;
  return IsConnected() ? YurtState::Connected : YurtState::Disconnected;
}

bool YurtController::IsFormFlow() const {
  return dynamic_cast<const YurtFormFlow*>(_currentFlow.get()) != nullptr;
}

void YurtController::OnEvent(const IYurtPlayer&) {
  const std::int64_t playerId = PlayerId();
  if (_lastSignIn && IsConnected() && _lastSignIn->YurtId == YurtId()) {
    _localData.SetYurtToken(playerId, _lastSignIn->Token);
    _localData.SetEmail(playerId, _lastSignIn->Email);
    _lastSignIn.reset();
  }
  if (playerId > 0) {
    const std::int64_t previous = std::exchange(_lastPlayerId, playerId);
    if (previous > 0 && previous != playerId) {  // the previous player's dialogue must not be resumed
      ClearStep();
      _currentFlow.reset();
      SetGameAccountToken({});
    }
  }
  _onYurtStateChanged.Raise();
}

void YurtController::OnEvent(YurtRootData&) {
  _onYurtCoinsChanged.Raise();
}

// --- Operations

void YurtController::LoginToYurtAccount(LoginToYurtAccountConfig config) {
  if (IsConnected()) return;
  if (auto* panels = FindService<IPanelsManager>()) {
    panels->PanelOpenedEvent().Subscribe(this, &YurtController::OnPanelOpened);
  }
  _config = std::move(config);
  OpenLoginForm();
}

void YurtController::LoginToGameAccountViaYurtToken(const LoginToGameAccountViaYurtConfig& config) {
  const auto logIn = [this, token = config.YurtToken, onFinish = config.OnFinish] {
    YurtNetworkController::LoginToGameAccount(token).Finally(this, [onFinish] {
      if (onFinish) onFinish();
    });
  };
  if (config.ShouldConnectGameAccountToYurt) {
    // After a failure the player keeps the hero in play. Logging in would replace it.
    const auto onLinked = [logIn, onFinish = config.OnFinish](const YurtReply& reply) {
      if (reply && reply->IsOk()) {
        logIn();
      } else if (onFinish) {
        onFinish();
      }
    };
    ConnectGameAccountToYurt({.GameAccountToken = _config.GameAccountToken, .OnFinish = onLinked});
  } else {
    logIn();
  }
}

void YurtController::ConnectGameAccountToYurt(ConnectGameAccountToYurtConfig config) {
  SetGameAccountToken(std::move(config.GameAccountToken));
  _connectingGameAccountToYurtFinishedAction = std::move(config.OnFinish);
  ConfirmConnect();
}

void YurtController::ResumeLogin(std::function<void(std::shared_ptr<const YurtLoggedInStatus>)> onLoggedIn) {
  const auto step = _currentStep;
  if (step == nullptr) return;
  if (onLoggedIn) _config.OnLoggedIn = std::move(onLoggedIn);
  CloseAllYurtPanels();
  OpenLoginForm();
  (this->*step)();
}

void YurtController::OpenYurtPage() {
  const auto settings = YurtLoginSettings::Get();
  if (!settings) {
    _logger->Error("the YurtLoginSettings asset is missing");
    return;
  }
  const auto escape = &MailComposer::EscapeText;
  SystemLinks::Open(settings->YurtUrl() + "?yurt_token=" + escape(YurtToken()) + "&yurt_email=" + escape(Email()) +
                    "&yurt_app=" + escape(settings->AppName()));
}

Promise<> YurtController::GetCoins() {
  const auto step = static_cast<std::int64_t>(Time::Now() * YurtFixedStepsPerSecond);
  if (!IsConnected() || _coinsRequestTime == step) return Promise<>::Resolved();
  _coinsRequestTime = step;
  return YurtNetworkController::RequestCoinsCount();
}

// --- Panels

template <class TConfig, class T>
std::shared_ptr<TConfig> YurtController::FormConfig(void (YurtController::*onSubmit)(const T&, IYurtFormView&)) {
  auto config = std::make_shared<TConfig>();
  config->OnDataChanged = [](const T& data, IYurtFormView& view) {
    view.ShowInfoMessage("");
    view.SubmitEnabled(!YurtFormValidator::Validate(data).IsValid);
  };
  // A second submit must not replace the flow that is waiting for the reply to the first.
  config->OnSubmitButton = [self = Ref(this), onSubmit](const T& data, IYurtFormView& view) {
    if (self && self->_networkController.CheckIdle()) (*self.*onSubmit)(data, view);
  };
  return config;
}

template <class T>
void YurtController::ShowStep(void (YurtController::*step)(), YurtPanelType panel,
                              void (YurtController::*onSubmit)(const T&, IYurtFormView&)) {
  _currentStep = step;
  const auto config = FormConfig<YurtFormConfig<T>>(onSubmit);
  config->OnUserCloseView = WhileAlive(this, [this] { ClearStep(); });
  ShowYurtPanel(panel, config);
}

void YurtController::OpenLoginForm() {
  const auto config = FormConfig<YurtLoginFormConfig>(&YurtController::OnLoginRequested);
  config->OnRegistrationRequested = WhileAlive(this, [this] { OpenRegistrationForm(); });
  config->OnForgotPasswordRequested = WhileAlive(this, [this] { OpenForgotPasswordForm(); });
  ShowYurtPanel(YurtPanelType::YurtLoginFormView, config);
}

void YurtController::OpenRegistrationForm() {
  ShowYurtPanel(YurtPanelType::YurtRegistrationFormView,
                FormConfig<YurtFormConfig<YurtRegisterData>>(&YurtController::OnRegisterRequested));
}

void YurtController::OpenForgotPasswordForm() {
  ShowYurtPanel(YurtPanelType::YurtForgotPassword,
                FormConfig<YurtFormConfig<ResetPasswordData>>(&YurtController::OnResetPasswordRequested));
}

void YurtController::AcceptTerms() {
  ShowStep(&YurtController::AcceptTerms, YurtPanelType::YurtAcceptTerms, &YurtController::OnAcceptTermsRequested);
}

void YurtController::ConfirmCode() {
  ShowStep(&YurtController::ConfirmCode, YurtPanelType::YurtConfirmCode, &YurtController::OnConfirmEmailRequested);
}

void YurtController::PassNewPassword() {
  ShowStep(&YurtController::PassNewPassword, YurtPanelType::YurtPassNewPassword, &YurtController::OnNewPasswordPassed);
}

void YurtController::ConfirmConnect() {
  _currentStep = &YurtController::ConfirmConnect;
  const auto config = std::make_shared<YurtConfirmConnectAccountConfig>();
  config->OnConfirmed = WhileAlive(this, [this] { OnConnectConfirmed(); });
  config->OnUserCloseView = WhileAlive(this, [this] { ClearStep(); });
  ShowYurtPanel(YurtPanelType::YurtConfirmConnectAccount, config);
}

void YurtController::OnPanelOpened(GamePanelBase& panel) {
  const Ref<YurtLoginFormView> form = dynamic_cast<YurtLoginFormView*>(&panel);
  if (!form) return;
  _loginFormView = form;
  const auto onTokenDownloaded = [this, form] {
    // A resumed confirmation keeps the token that it was opened with.
    if (_currentStep != &YurtController::ConfirmConnect) SetGameAccountToken(ReceivedGameAccountToken());
    if (form) form->LoadingGameToken(false);
  };
  if (_config.ShouldDownloadGameAccountToken && _currentStep != &YurtController::ConfirmConnect) {
    form->LoadingGameToken(true);
    YurtNetworkController::RequestGameToken().Finally(this, onTokenDownloaded);
  } else {
    onTokenDownloaded();
  }
}

void YurtController::ShowOnLoginForm(const std::string& messageTag) {
  if (_loginFormView) _loginFormView->ShowInfoMessage(messageTag);
}

// --- Submitted forms

template <class TFlow>
void YurtController::StartFlow() {
  _currentFlow = std::make_unique<TFlow>(_networkController, _logger);
}

void YurtController::OnLoginRequested(const YurtLoginData& data, IYurtFormView& view) {
  if (IsYurtRecord<YurtLoginViaForm>(data)) StartFlow<YurtFormFlow>();
  if (IsYurtRecord<YurtLoginViaFb>(data)) StartFlow<YurtFacebookFlow>();
  if (IsYurtRecord<YurtLoginViaGmail>(data)) StartFlow<YurtGmailFlow>();
  if (!_currentFlow) return;
  const WeakYurtFormView form = view;
  WhenReplied(_currentFlow->Login(view, data), form, [this, form](const auto& reply) { HandleReply(reply, form); });
}

void YurtController::OnRegisterRequested(const YurtRegisterData& data, IYurtFormView& view) {
  if (IsYurtRecord<YurtRegisterViaForm>(data)) StartFlow<YurtFormFlow>();
  if (IsYurtRecord<YurtRegisterViaFb>(data)) StartFlow<YurtFacebookFlow>();
  if (IsYurtRecord<YurtRegisterViaGmail>(data)) StartFlow<YurtGmailFlow>();
  if (!_currentFlow) return;
  const WeakYurtFormView form = view;
  WhenReplied(_currentFlow->Register(view, data), form, [this, form](const auto& reply) { HandleReply(reply, form); });
}

void YurtController::OnResetPasswordRequested(const ResetPasswordData& data, IYurtFormView& view) {
  StartFlow<YurtFormFlow>();
  const WeakYurtFormView form = view;
  WhenReplied(_currentFlow->ResetPassword(view, data), form, [this, form](const YurtMessageResponse&) {
    form.Close();
    PassNewPassword();
  });
}

void YurtController::OnNewPasswordPassed(const PassedNewPasswordData& data, IYurtFormView& view) {
  if (!_currentFlow) return;
  const WeakYurtFormView form = view;
  WhenReplied(_currentFlow->PassNewPassword(view, data), form, [this, form](const YurtMessageResponse& reply) {
    if (!reply.IsOk()) {
      form.ShowInfoMessage(reply.StatusTag());
      return;
    }
    ClearStep();
    form.Close();
    ShowYurtPanel(YurtPanelType::YurtPasswordResetSuccessfully);
  });
}

void YurtController::OnConfirmEmailRequested(const ConfirmCodeData& data, IYurtFormView& view) {
  if (!_currentFlow) return;
  const WeakYurtFormView form = view;
  const Promise<YurtReply> request = _currentFlow->ConfirmEmail(view, data);
  LogStepFailure(request);
  WhenReplied(request, form, [this, form](const YurtMessageResponse& reply) {
    if (reply.IsOk()) {
      OnRegistered();
    } else {
      form.ShowInfoMessage(reply.StatusTag());
    }
  });
}

void YurtController::OnAcceptTermsRequested(const AcceptTermsData& data, IYurtFormView& view) {
  ClearStep();
  if (!_currentFlow) return;
  const WeakYurtFormView form = view;
  const Promise<YurtReply> request = _currentFlow->AcceptTerms(view, data);
  LogStepFailure(request);
  WhenReplied(request, form, [this, form](const auto& reply) { HandleReply(reply, form); });
}

void YurtController::OnConnectConfirmed() {
  if (!_currentFlow || !_networkController.CheckIdle()) return;
  // Without a token the request would name no game account, so fetch the current player's.
  Promise<> hasToken = Promise<>::Resolved();
  if (GameAccountToken().empty()) {
    hasToken = YurtNetworkController::RequestGameToken().Then(
        this, [this] { SetGameAccountToken(ReceivedGameAccountToken()); });
  }
  const auto link =
      BlockInputUntil(hasToken.Then(_currentFlow.get(), [this] { return _currentFlow->ConnectGameAccountToYurt(); }));
  link.Then(this, [this](const YurtReply& reply) { OnConnectingFinished(reply); });
  link.Catch(this, [this] { OnConnectingFinished(std::nullopt); });
}

// --- Replies

void YurtController::WhenReplied(const Promise<YurtReply>& request, WeakYurtFormView view, ReplyHandler onReply) {
  request.Catch([view](std::exception_ptr error) {
    if (IsUnreadableYurtReply(error)) view.ShowInfoMessage(YurtFailureTag(std::nullopt));
  });
  request.Then(this, [view, onReply = std::move(onReply)](const YurtReply& reply) {
    if (!view.IsOpen()) return;  // the game has closed the form, and whatever follows must not interrupt the player
    if (reply) {
      onReply(*reply);
    } else {
      view.ShowInfoMessage(YurtFailureTag(reply));
    }
  });
}

void YurtController::LogStepFailure(const Promise<YurtReply>& request) {
  request.Catch([logger = _logger](std::exception_ptr error) {
    logger->Info("An error occurred during yurt accepting terms: " + MessageOf(error));
  });
}

void YurtController::HandleReply(const YurtMessageResponse& reply, const WeakYurtFormView& view) {
  _logger->Info("response status: " + reply.Status);
  if (reply.IsOk()) {
    OnSignedIn(reply);
  } else if (reply.Status == "accept_terms") {
    if (!IsFormFlow()) AcceptTerms();  // the registration form asks for the terms itself
  } else if (reply.Status == "confirm_email") {
    ConfirmCode();
  } else if (reply.Status == "missing_email") {
    CloseYurtRegistrationPanels();
    ShowOnLoginForm(reply.StatusTag());
  } else {
    view.ShowInfoMessage(reply.StatusTag());
  }
}

void YurtController::OnSignedIn(const YurtMessageResponse& reply) {
  if (reply.YurtId) {
    _lastSignIn = SignIn{.YurtId = *reply.YurtId, .Token = reply.Token.value_or(""), .Email = reply.Email.value_or("")};
  }

  const bool linksFirst = _config.CallConnectAutomatically && (reply.NeedConfirmation() || !reply.HasUserData());
  if (!linksFirst) {
    if (reply.HasUserData()) OnLoggedIn(reply);
  } else if (reply.PlayerCanBeConnectedToYurt()) {
    ConnectGameAccountToYurt({.GameAccountToken = GameAccountToken(), .OnFinish = [this](const YurtReply& link) {
                                if (link && link->IsOk()) OnLoggedIn(*link);
                              }});
  }
}

void YurtController::OnLoggedIn(const YurtMessageResponse& reply) {
  if (auto* panels = FindService<IPanelsManager>()) {
    panels->PanelOpenedEvent().Unsubscribe(this, &YurtController::OnPanelOpened);
  }
  CloseAllYurtPanels();
  _loginFormView = nullptr;
  _logger->Info("Yurt login successfully!");
  if (const auto onLoggedIn = _config.OnLoggedIn) {
    if (IsFormFlow()) {
      onLoggedIn(std::make_shared<YurtLoggedInByForm>(reply));
    } else {
      onLoggedIn(std::make_shared<YurtLoggedInBySocials>(reply));
    }
  }
  ClearStep();
  _onYurtStateChanged.Raise();
}

void YurtController::OnRegistered() {
  ClearStep();
  CloseYurtRegistrationPanels();
  const auto config = std::make_shared<YurtAccountCreatedConfig>();
  config->OnClose = WhileAlive(this, [this] {
    if (!_loginFormView) OpenLoginForm();
  });
  ShowYurtPanel(YurtPanelType::YurtAccountCreated, config);
  if (_loginFormView) _loginFormView->Clear();
}

void YurtController::OnConnectingFinished(const YurtReply& reply) {
  ClearStep();
  CloseYurtPanel(YurtPanelType::YurtConfirmConnectAccount);
  if (!reply || !reply->IsOk()) {
    SetGameAccountToken({});  // it may have expired; the next attempt fetches a new one
    ReportLinkFailure(YurtFailureTag(reply));
  }
  if (const auto onFinish = std::exchange(_connectingGameAccountToYurtFinishedAction, nullptr)) onFinish(reply);
}

void YurtController::ReportLinkFailure(const std::string& messageTag) {
  if (_loginFormView && _loginFormView->IsRunning()) {
    CloseYurtRegistrationPanels();
    ShowOnLoginForm(messageTag);
  } else if (auto* texts = FindService<ILocalization>()) {
    Services::Core()->EventsHub->Rise(std::make_shared<ErrorEventData>(texts->Translate(messageTag)));
  }
}

}  // namespace Halvik

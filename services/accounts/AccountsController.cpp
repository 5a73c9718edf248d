/*
 * Signs the player in to an outside account, looks up the hero linked to it and opens the panel
 * that offers linking or switching. LookUp fills the shared PlatformAccounts, and the later steps
 * read the linked hero from there instead of receiving it as a result. ContinueLogging has to run
 * before the steps that use _config. While the player is choosing or searching, _currentStep holds
 * what Resume repeats if the dialogue is interrupted.
 */
#include "services/accounts/AccountsController.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/InputBlock.h"
#include "framework/core/util/Exceptions.h"
#include "framework/net/NetworkEvents.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "framework/ui/text/ILocalization.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "services/accounts/AccountsPanelConfigs.h"
#include "services/accounts/GetConnectedAccountMessage.h"
#include "services/platform/ISocialLoginManager.h"
#include "services/yurt/YurtController.h"

namespace Parts {

// Resume finds the panels to close through this table, so a type left out here would stay open.
ENUM(AccountsPanelType, SelectAccountToConnect, ConfirmAccountToConnect, ConfirmAccountToLogin,
     ConnectedAccountNotFound, YurtAccountCreatedBySocials);

TYPE(AccountsController, Component) {}

namespace {

void ShowAccountsPanel(AccountsPanelType type, PanelConfigPtr config) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(type, std::move(config));
}

void CloseAccountsPanel(AccountsPanelType type) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ClosePanel(type, false);
}

// The action runs before the panel closes. An empty action is allowed and leaves a callback that
// just closes the panel.
std::function<void()> RunAndClose(std::function<void()> action, AccountsPanelType type) {
  return [action = std::move(action), type] {
    if (action) action();
    CloseAccountsPanel(type);
  };
}

}  // namespace

// --- Linking or switching from the settings

void AccountsController::ConnectOrLoginViaFacebook(Action connectAction, Action loginAction,
                                                   Action alreadyLinkedAction) {
  // Passing true starts a new login even if Facebook already has a session, while the mobile
  // platform's session is reused.
  ConnectOrLogin(Provider::Facebook, LoginToFacebook(true), std::move(connectAction), std::move(loginAction),
                 std::move(alreadyLinkedAction));
}

void AccountsController::ConnectOrLoginViaMobilePlatform(Action connectAction, Action loginAction,
                                                         Action alreadyLinkedAction) {
  ConnectOrLogin(Provider::MobilePlatform, LoginAndUseMobilePlatform(), std::move(connectAction),
                 std::move(loginAction), std::move(alreadyLinkedAction));
}

void AccountsController::ConnectOrLogin(Provider provider, const Promise<>& signedIn, Action connectAction,
                                        Action loginAction, Action alreadyLinkedAction) {
  // The answer is forgotten before connectAction runs, so a lookup that follows the linking asks
  // the server again. Accounts() is called when the player confirms, not when the callback is
  // built.
  const Action connect = WhileAlive(this, [this, connectAction] {
    if (const auto accounts = Accounts()) accounts->AnsweredFor = {};  // linking outdates the answer
    if (connectAction) connectAction();
  });
  const auto lookedUp = GetConnectedAccountAfter(signedIn, provider);
  // LogFailure watches the promise that Then returns, so it reports a failed sign-in or lookup as
  // well as an exception from this handler.
  LogFailure(lookedUp.Then(this, [this, provider, connect, loginAction, alreadyLinkedAction] {
    if (LinkedHeroId(provider) != CurrentHeroId()) {
      OnFinish(provider, connect, loginAction);
    } else if (alreadyLinkedAction) {
      alreadyLinkedAction();
    }
  }));
  // This second branch on the same promise undoes a sign-in whose lookup failed or whose panel was
  // closed meanwhile. A Facebook login that stays pending reaches neither branch.
  lookedUp.Catch(this, [this, provider] { SignOutUnlessLinked(provider); });
}

void AccountsController::OnFinish(Provider provider, Action connectAction, Action loginAction) {
  using enum AccountsPanelType;
  const std::optional<std::int64_t> current = CurrentHeroId();
  const std::optional<std::int64_t> other = LinkedHeroId(provider);
  const Action onUserClose = WhileAlive(this, [this, provider] { SignOutUnlessLinked(provider); });
  // An answer of 0 or less means that the account has no hero, so there is nothing to switch to
  // and only linking is offered. With hero 7 in play, an answer of 0 asks to confirm linking 7,
  // and an answer of 9 asks to choose between 7 and 9.
  if (other && *other <= 0) {
    const auto config = std::make_shared<ConfirmAccountToConnectConfig>();
    config->HeroId = current.value_or(0);
    config->ConnectAction = RunAndClose(std::move(connectAction), ConfirmAccountToConnect);
    config->OnUserClose = onUserClose;
    ShowAccountsPanel(ConfirmAccountToConnect, config);
    return;
  }
  const auto config = std::make_shared<SelectAccountToConnectConfig>();
  config->LocalHeroId = current.value_or(0);
  config->ConnectedHeroId = other.value_or(0);
  config->ConnectAction = RunAndClose(std::move(connectAction), SelectAccountToConnect);
  config->LoginAction = RunAndClose(std::move(loginAction), SelectAccountToConnect);
  config->OnUserClose = onUserClose;
  ShowAccountsPanel(SelectAccountToConnect, config);
}

// --- After a sign-in to the account service

void AccountsController::ContinueLogging(SelectAccountToLoginConfig config) {
  // The config is kept because LoginViaYurtToken and LinkAndLogin read it only after the player
  // has answered a panel. A step left from an earlier config is dropped with it.
  _config = std::move(config);
  _configHeroId = CurrentHeroId().value_or(0);
  _currentStep = nullptr;
  const YurtLoggedInStatus* status = _config.YurtLoggedInStatus.get();
  const bool isAssignable = status != nullptr && status->LoginResponse.PlayerCanBeConnectedToYurt();
  if (isAssignable && dynamic_cast<const YurtLoggedInBySocials*>(status) != nullptr) {
    // The step is stored before the panel opens, so that Resume can open it again. The branches
    // below leave it empty and cannot be resumed.
    _currentStep = [this] { CreateOrLoginBySocialPlatform(); };
    CreateOrLoginBySocialPlatform();
    return;
  }
  // An assignable account, or a game without a hero, puts no current hero at stake, so the login
  // goes ahead without a question.
  if (isAssignable || !CurrentHeroId()) {
    LoginViaYurtToken(isAssignable);
  } else {
    // Without a status or an id this passes 0, and GetByYurtId then adds no id to the request.
    ConfirmReplacement(status == nullptr ? 0 : status->LoginResponse.YurtId.value_or(0));
  }
}

// The account has another hero. The current one may have no other way to log in.
void AccountsController::ConfirmReplacement(std::int64_t yurtId) {
  const auto lookedUp = GetConnectedAccountToYurt(yurtId);
  LogFailure(lookedUp.Then(this, [this] {
    const auto accounts = Accounts();
    const std::int64_t heroId = accounts ? accounts->Yurt.Value() : 0;
    if (heroId == CurrentHeroId()) return;  // a resumed dialogue has just linked it
    const auto config = std::make_shared<ConfirmAccountToLoginConfig>();
    config->LocalHeroId = CurrentHeroId().value_or(0);
    config->HeroId = heroId;
    // Both platforms are signed out before the login, because a session left open would be used
    // for the hero that comes into play. Nothing is linked here, since the account already has its
    // hero.
    const auto replaceHero = [this] {
      SignOut(Provider::Facebook);
      SignOut(Provider::MobilePlatform);
      LoginViaYurtToken(false);
    };
    config->LoginAction = RunAndClose(WhileAlive(this, replaceHero), AccountsPanelType::ConfirmAccountToLogin);
    ShowAccountsPanel(AccountsPanelType::ConfirmAccountToLogin, config);
  }));
}

// The hero must be the one seen by ContinueLogging. A step started with hero 7 is not resumed for
// hero 9, while one started without a hero, stored as 0, is resumed as long as there is still
// none.
bool AccountsController::HasStepToResume() const {
  return _currentStep && _configHeroId == CurrentHeroId().value_or(0);
}

void AccountsController::Resume() {
  // A resumed step opens its panels anew, so those left from before are closed first.
  for (const auto& [name, value] : EnumTable::Of<AccountsPanelType>().Names()) {
    CloseAccountsPanel(static_cast<AccountsPanelType>(value));
  }
  // This has to be evaluated before the exchange below, which empties the step that it tests.
  const bool hasStep = HasStepToResume();
  // Taking the step out lets it run at most once, and drops it if it belongs to another player.
  // The local copy also keeps the function alive should anything it calls assign _currentStep.
  const Action step = std::exchange(_currentStep, nullptr);
  if (hasStep) step();
}

void AccountsController::LoginViaYurtToken(bool shouldConnect) {
  auto* yurt = FindService<YurtController>();
  // Without the YurtController the login is dropped and OnLoggedInToGameAccount is not called.
  if (yurt == nullptr) return;
  const auto& status = _config.YurtLoggedInStatus;
  shouldConnect &= CurrentHeroId().has_value();  // without a hero there is nothing to link yet
  yurt->LoginToGameAccountViaYurtToken({.YurtToken = status ? status->LoginResponse.Token.value_or("") : "",
                                        .ShouldConnectGameAccountToYurt = shouldConnect,
                                        .OnFinish = _config.OnLoggedInToGameAccount});
}

void AccountsController::CreateOrLoginBySocialPlatform() {
  const auto config = std::make_shared<YurtAccountCreatedBySocialsConfig>();
  // Creating an account settles the question, so the step is cleared. The two searches below
  // replace it with their own. None of the three is wrapped in RunAndClose, so this controller
  // does not close the panel when they run.
  config->CreateNewAccount = WhileAlive(this, [this] {
    _currentStep = nullptr;
    LoginViaYurtToken(true);
  });
  config->FindAndLoginViaFacebook = WhileAlive(this, [this] { FindAndLogin(Provider::Facebook); });
  config->FindAndLoginViaMobilePlatform = WhileAlive(this, [this] { FindAndLogin(Provider::MobilePlatform); });
  ShowAccountsPanel(AccountsPanelType::YurtAccountCreatedBySocials, config);
}

void AccountsController::FindAndLogin(Provider provider) {
  // The step is stored before signing in, since the game may be interrupted while the player is
  // away. When resumed, it shows the choice again and repeats the lookup without a new sign-in. If
  // the sign-in did not succeed, the lookup is rejected and logged, and the choice remains on
  // screen.
  _currentStep = [this, provider] {
    CreateOrLoginBySocialPlatform();
    OfferLinkedHero(provider, GetConnectedAccount(provider));
  };
  // Unlike linking from the settings, a search accepts an existing Facebook session.
  const auto signedIn = provider == Provider::Facebook ? LoginToFacebook(false) : LoginAndUseMobilePlatform();
  OfferLinkedHero(provider, GetConnectedAccountAfter(signedIn, provider));
}

void AccountsController::OfferLinkedHero(Provider provider, const Promise<>& lookedUp) {
  LogFailure(lookedUp.Then(this, [this, provider] { ShowLinkedHero(provider); }));
}

// A missing answer and an answer of 0 or less both count as not found. The step stays set while
// either panel is open, so Resume can bring it back, and it is cleared by LinkAndLogin or
// StopSearch.
void AccountsController::ShowLinkedHero(Provider provider) {
  const std::int64_t heroId = LinkedHeroId(provider).value_or(0);
  if (heroId <= 0) {
    ShowAccountNotFoundPanel(provider);
    return;
  }
  const auto config = std::make_shared<ConfirmAccountToLoginConfig>();
  config->LocalHeroId = CurrentHeroId().value_or(0);
  config->HeroId = heroId;
  config->LoginAction = RunAndClose(WhileAlive(this, [this, provider] { LinkAndLogin(provider); }),
                                    AccountsPanelType::ConfirmAccountToLogin);
  config->OnUserClose = WhileAlive(this, [this, provider] { StopSearch(provider); });
  ShowAccountsPanel(AccountsPanelType::ConfirmAccountToLogin, config);
}

void AccountsController::ShowAccountNotFoundPanel(Provider provider) {
  const auto config = std::make_shared<AccountsPanelConfig>();
  config->OnUserClose = WhileAlive(this, [this, provider] { StopSearch(provider); });
  ShowAccountsPanel(AccountsPanelType::ConnectedAccountNotFound, config);
}

void AccountsController::StopSearch(Provider provider) {
  // Clearing the step keeps a later Resume from reopening a search that the player has closed.
  _currentStep = nullptr;
  SignOutUnlessLinked(provider);
}

// Joins the found hero to the Yurt account with the token from the lookup, then logs in through
// the caller's action for that provider.
void AccountsController::LinkAndLogin(Provider provider) {
  _currentStep = nullptr;
  auto* yurt = FindService<YurtController>();
  const auto accounts = Accounts();
  if (yurt == nullptr || !accounts) return;
  const bool isFacebook = provider == Provider::Facebook;
  // The action is copied, because the reply arrives later and _config may have been replaced by
  // then.
  const auto login = [action = isFacebook ? _config.LoginViaFacebookAction : _config.LoginViaMobilePlatformAction] {
    if (action) action();
  };
  const std::string token =
      isFacebook ? accounts->FacebookYurtGameToken.Value() : accounts->MobilePlatfromYurtGameToken();
  if (token.empty()) {  // the account service would link the current hero instead of the chosen one
    Log().Warning("no joining token for the linked hero");
    login();
    return;
  }
  // The login follows any reply, as its content is not examined here.
  yurt->ConnectGameAccountToYurt({.GameAccountToken = token, .OnFinish = [login](const YurtReply&) { login(); }});
}

// --- Sign-in

// A failed or cancelled login leaves the promise pending.
Promise<> AccountsController::LoginToFacebook(bool force) {
  // The callback holds a copy of this promise, and resolving that copy resolves the one returned
  // to the caller.
  const Promise<> loggedIn;
  auto* facebook = FindService<IFacebook>();
  if (facebook == nullptr) return loggedIn;
  if (!force && facebook->IsLoggedIn()) return Promise<>::Resolved();
  facebook->Login({}, [facebook, loggedIn](const FacebookResponse& response) {
    // Both the response and the session must confirm the login. A cancelled login shows no
    // message, while other failures raise an error event if texts are available.
    if (response.IsSuccessfulResult() && facebook->IsLoggedIn()) {
      loggedIn.Resolve();
    } else if (auto* texts = FindService<ILocalization>(); texts != nullptr && !response.IsCancelled()) {
      Services::Core()->EventsHub->Rise(
          std::make_shared<ErrorEventData>(texts->Translate("I_CANNOT_CONNECT_WITH_FACEBOOK")));
    }
  });
  return loggedIn;
}

// In contrast to LoginToFacebook, failures reject the promise, so the caller's failure handlers
// run.
Promise<> AccountsController::LoginAndUseMobilePlatform() {
  auto* social = FindService<ISocialLoginManager>();
  if (social == nullptr) return Promise<>::Rejected("social login manager is null");
  if (social->IsAuthorized()) return Promise<>::Resolved();
  const Promise<> loggedIn;
  social->Login([loggedIn, social](bool isSuccess) {
    if (isSuccess) {
      loggedIn.Resolve();
      return;
    }
    // The rejection comes before the check for cancelling, so a cancelled login also ends the flow
    // and only the message is left out.
    loggedIn.Reject("cannot connect");
    if (social->WasCancelled()) return;
    Services::Core()->EventsHub->Rise(std::make_shared<ErrorEventData>("cannot connect"));
  });
  return loggedIn;
}

void AccountsController::SignOut(Provider provider) {
  if (provider == Provider::Facebook) {
    if (auto* facebook = FindService<IFacebook>()) facebook->LogOut();
  } else if (auto* social = FindService<ISocialLoginManager>()) {
    social->LogOut();
  }
}

// The player has signed in without linking the account. The game would use it for the hero in play.
void AccountsController::SignOutUnlessLinked(Provider provider) {
  // With hero 7 in play, an account linked to 7 stays signed in, while one linked to 9 or to no
  // hero is signed out.
  if (LinkedHeroId(provider) != CurrentHeroId()) SignOut(provider);
}

// --- Lookups

void AccountsController::IsThereGameAccountConnectedToYurt(std::int64_t yurtId, std::function<void(bool)> onFinish) {
  // Finally calls back after a failure too. LookUp has cleared the previous answer before asking,
  // so a failed request does not report an earlier user's hero.
  GetConnectedAccountToYurt(yurtId).Finally(this, [this, onFinish] {
    const auto accounts = Accounts();
    if (onFinish) onFinish(accounts && accounts->Yurt.Value() > 0);
  });
}

Promise<> AccountsController::GetConnectedAccount(Provider provider) {
  return provider == Provider::Facebook ? GetConnectedAccountWithFacebook() : GetConnectedAccountWithMobilePlatform();
}

// Signing in happens outside the game and can take any time. If the panel that asked for it is closed by then, the
// promise is rejected, so that no question follows.
Promise<> AccountsController::GetConnectedAccountAfter(const Promise<>& signedIn, Provider provider) {
  // The panel is noted when the call is made, without waiting for the sign-in to end.
  const auto* panels = FindService<IPanelsManager>();
  const Ref<GamePanelBase> asking = panels == nullptr ? nullptr : panels->GetCurrentPanel();
  // hasPanel separates two cases: if no panel was open at the start the flow goes on, but if one
  // was open it must still be running and not hiding.
  const auto expectOpen = [hasPanel = asking != nullptr, asking] {
    const bool isOpen = asking && asking->IsRunning() && !asking->IsHiding();
    if (hasPanel && !isOpen) throw std::runtime_error("the panel that asked is closed");
  };
  // The check runs before the lookup to spare a needless request, and again after it because the
  // panel can close while the server is answering.
  return signedIn.Then(expectOpen)
      .Then(this, [this, provider] { return GetConnectedAccount(provider); })
      .Then(expectOpen);
}

Promise<> AccountsController::GetConnectedAccountWithFacebook() {
  auto* facebook = FindService<IFacebook>();
  if (facebook == nullptr || !facebook->IsLoggedIn()) return Promise<>::Rejected("facebook is not logged in");
  const IFacebookLogin& login = facebook->LoginInfo();
  return LookUp(&PlatformAccounts::UserIds::Facebook, login.UserId(), GetConnectedAccountMessage::GetByFacebook(login));
}

Promise<> AccountsController::GetConnectedAccountWithMobilePlatform() {
  const auto* social = FindService<ISocialLoginManager>();
  if (social == nullptr || !social->IsAuthorized()) return Promise<>::Rejected("mobile platform is not logged in");
  const std::string userId = social->AuthorizedUserId();
  return LookUp(&PlatformAccounts::UserIds::MobilePlatform, userId,
                GetConnectedAccountMessage::GetByMobilePlatform(userId));
}

Promise<> AccountsController::GetConnectedAccountToYurt(std::int64_t yurtId) {
  return LookUp(&PlatformAccounts::UserIds::Yurt, std::to_string(yurtId),
                GetConnectedAccountMessage::GetByYurtId(yurtId));
}

// An earlier answer is reused only for the same user.
Promise<> AccountsController::LookUp(std::string PlatformAccounts::UserIds::* answeredFor, const std::string& userId,
                                     GetConnectedAccountMessage message) {
  // The member pointer selects which kind of id this lookup is remembered under. After an answer
  // for Facebook user "42", asking for "42" again resolves at once, while "43" clears everything
  // and sends a request. Clearing also forgets the answers for the other kinds, as they share the
  // same members.
  if (const auto accounts = Accounts()) {
    if (!userId.empty() && accounts->AnsweredFor.*answeredFor == userId) return Promise<>::Resolved();
    accounts->Clear();  // a member that the response omits must not keep another user's value
  }
  // The user is recorded only after a successful response, so a failed lookup is sent again next
  // time. The accounts are fetched anew because they may not have existed before the response.
  return BlockInputUntil(SendRequest<GetConnectedAccountMessage>(message)).Then(this, [this, answeredFor, userId] {
    if (const auto accounts = Accounts()) accounts->AnsweredFor.*answeredFor = userId;
  });
}

std::shared_ptr<PlatformAccounts> AccountsController::Accounts() const {
  const auto* model = GameplayModel();
  return model == nullptr ? nullptr : model->PlatformAccounts();
}

// An empty result means that no answer is present, whereas 0 or less is an answer without a hero.
// OnFinish treats the two differently.
std::optional<std::int64_t> AccountsController::LinkedHeroId(Provider provider) const {
  const auto accounts = Accounts();
  if (!accounts) return std::nullopt;
  if (provider == Provider::MobilePlatform) return accounts->MobilePlatfromId();
  return accounts->Facebook.IsSent() ? std::optional(accounts->Facebook.Value()) : std::nullopt;
}

std::optional<std::int64_t> AccountsController::CurrentHeroId() const {
  const auto* model = GameplayModel();
  const auto player = model == nullptr ? nullptr : model->Player();
  // Ids of 0 or less count as no hero, so callers can use value_or(0) without hitting a real one.
  return player && player->Id.Value() > 0 ? std::optional(player->Id.Value()) : std::nullopt;
}

void AccountsController::LogFailure(const Promise<>& flow) {
  // The handler is attached on the side, so other handlers on the same promise still run.
  flow.Catch(this, [this](std::exception_ptr error) { Log().Warning(MessageOf(error)); });
}

}  // namespace Parts

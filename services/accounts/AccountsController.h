#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "parts/core/controller/PartController.h"
#include "services/accounts/IAccountsGameplayModel.h"
#include "services/accounts/PlatformAccounts.h"
#include "services/yurt/model/YurtConfigs.h"

namespace Parts {

class GetConnectedAccountMessage;

// Every member is optional.
struct SelectAccountToLoginConfig {
  std::shared_ptr<const Halvik::YurtLoggedInStatus> YurtLoggedInStatus;
  std::function<void()> OnLoggedInToGameAccount;
  std::function<void()> LoginViaFacebookAction;
  std::function<void()> LoginViaMobilePlatformAction;
};

// Finds out which hero an outside account is linked to, and lets the player choose between linking the current hero and
// switching to the other one. The callers supply the actions that do either.
class AccountsController : public PartController<IAccountsGameplayModel, StaticModel> {
 public:
  using Action = std::function<void()>;

  // The last action runs if the account already belongs to the current hero.
  void ConnectOrLoginViaFacebook(Action connectAction, Action loginAction, Action alreadyLinkedAction = {});
  void ConnectOrLoginViaMobilePlatform(Action connectAction, Action loginAction, Action alreadyLinkedAction = {});

  // Continues after a sign-in to the account service.
  void ContinueLogging(SelectAccountToLoginConfig config);
  // A step is only resumed for the player who started it.
  bool HasStepToResume() const;
  void Resume();

  // Reports false if the server cannot be asked.
  void IsThereGameAccountConnectedToYurt(std::int64_t yurtId, std::function<void(bool)> onFinish);

 private:
  enum class Provider { Facebook, MobilePlatform };

  Promise<> LoginToFacebook(bool force);
  Promise<> LoginAndUseMobilePlatform();
  static void SignOut(Provider provider);
  void SignOutUnlessLinked(Provider provider);

  Promise<> GetConnectedAccount(Provider provider);
  Promise<> GetConnectedAccountAfter(const Promise<>& signedIn, Provider provider);
  Promise<> GetConnectedAccountWithFacebook();
  Promise<> GetConnectedAccountWithMobilePlatform();
  Promise<> GetConnectedAccountToYurt(std::int64_t yurtId);
  Promise<> LookUp(std::string PlatformAccounts::UserIds::* answeredFor, const std::string& userId,
                   GetConnectedAccountMessage message);

  void ConnectOrLogin(Provider provider, const Promise<>& signedIn, Action connectAction, Action loginAction,
                      Action alreadyLinkedAction);
  void OnFinish(Provider provider, Action connectAction, Action loginAction);

  void CreateOrLoginBySocialPlatform();
  void FindAndLogin(Provider provider);
  void OfferLinkedHero(Provider provider, const Promise<>& lookedUp);
  void ShowLinkedHero(Provider provider);
  void ShowAccountNotFoundPanel(Provider provider);
  void StopSearch(Provider provider);
  void LinkAndLogin(Provider provider);
  void ConfirmReplacement(std::int64_t yurtId);
  void LoginViaYurtToken(bool shouldConnect);

  std::shared_ptr<PlatformAccounts> Accounts() const;
  std::optional<std::int64_t> LinkedHeroId(Provider provider) const;
  std::optional<std::int64_t> CurrentHeroId() const;
  void LogFailure(const Promise<>& flow);

  Action _currentStep;
  SelectAccountToLoginConfig _config;
  std::int64_t _configHeroId = 0;  // the player at the time of ContinueLogging
};

}  // namespace Parts

/*
 * Holds the player on a countdown until the deletion time passes or is cleared, or the player asks
 * for a new account. Update polls the live deletion time and picks one of three ways: restart with
 * the account kept, start a new account, or set the timer. The first two lead to Restart, which
 * raises _isRestarting so that no later frame or press triggers a second one.
 */
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/start/GameActions.h"
#include "game/model/Root.h"
#include "game/shell/accounts/SignedInIds.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/platform/Support.h"

namespace Zemlo {

// Counts down to the deletion of the account. The player can contact support or start over.
class AccountMarkedForDeletionPanel : public GamePanel {
 public:
  // What the player must do outside the game to remove all of their data.
  enum class AdditionalStepsType { NoActionNeeded = 0, GooglePlayLogin = 1, SignInWithAppleID = 2 };

 private:
  friend struct AccountMarkedForDeletionPanelType;

  void OnEnable() override;
  void Update() override;

  void SetupAdditionalStepsInfo() { SetStateSafe(_additionalStepsInfo, AdditionalStepsType::GooglePlayLogin); }
  void CreateNewAccount();
  void SendSupportMail();
  void Restart();

  Ref<GenericTimerBehaviour> _timer;
  Ref<MultiSwitch> _additionalStepsInfo;

  // The time the timer was last set to; 0 means not set since the panel was enabled.
  std::int64_t _shownDeletionTime = 0;
  bool _isRestarting = false;
};

TYPE(AccountMarkedForDeletionPanel, GamePanel) {
  Field("_timer", &AccountMarkedForDeletionPanel::_timer);
  Field("_additionalStepsInfo", &AccountMarkedForDeletionPanel::_additionalStepsInfo);
  Handler("CreateNewAccount", &AccountMarkedForDeletionPanel::CreateNewAccount);
  Handler("SendSupportMail", &AccountMarkedForDeletionPanel::SendSupportMail);
  Handler("SetupAdditionalStepsInfo", &AccountMarkedForDeletionPanel::SetupAdditionalStepsInfo);
}

void AccountMarkedForDeletionPanel::OnEnable() {
  // Both are reset because the panel can be enabled again; a stale _isRestarting would keep Update
  // from doing anything.
  _shownDeletionTime = 0;
  _isRestarting = false;
  SetupAdditionalStepsInfo();
}

void AccountMarkedForDeletionPanel::Update() {
  if (_isRestarting) return;
  // 0 if it was never sent or has been cleared. The account must not be given up then.
  const std::int64_t deletionTime = Live().AccountMarkedForDeletion.Value();
  // With a deletion time of 1000, timestamp 999 still counts down and 1000 starts a new account.
  if (deletionTime == 0) {
    Restart();
  } else if (deletionTime <= GameServices::GetCurrentTimestamp()) {
    CreateNewAccount();
  } else if (std::exchange(_shownDeletionTime, deletionTime) != deletionTime) {
    // Reached only when the time differs from the one shown, so the timer is not set anew every
    // frame.
    _timer->SetTimer(GameServices::GetCurrentTimestamp, deletionTime);
  }
}

void AccountMarkedForDeletionPanel::CreateNewAccount() {
  if (_isRestarting) return;
  SignOut();
  if (LocalDataManager* localData = GameServices::LocalData()) {
    localData->ShowPlayAsAGuestButton->Set(false);
    // Must happen before Restart, so that the game doesn't start again with the old account's
    // stored token.
    localData->Token->Set("");
  }
  Restart();
}

void AccountMarkedForDeletionPanel::Restart() {
  _isRestarting = true;
  if (const Gameplay* gameplay = GameServices::Game()) gameplay->GameActions->Restart();
}

void AccountMarkedForDeletionPanel::SendSupportMail() {
  Support::Contact();
}

}  // namespace Zemlo

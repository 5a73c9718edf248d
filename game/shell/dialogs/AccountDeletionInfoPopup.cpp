/*
 * Takes the player from the explanation to the deletion request in two steps: the DeleteAccount
 * handler opens a ConfirmPanel, and its answer arrives in OnAnswer. Declining closes this popup;
 * confirming logs out of Facebook and then asks GameActions to delete the account.
 */
#include "engine/draw/Sprite.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/start/GameActions.h"
#include "game/shell/dialogs/ConfirmPanel.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "services/platform/IFacebook.h"

namespace Zemlo {

// Explains what deleting the account means, and requests it after a confirmation.
class AccountDeletionInfoPopup : public GamePanel {
  friend struct AccountDeletionInfoPopupType;

  void DeleteAccount() {
    // The setting is checked on every press, so with deletion disabled no dialog opens.
    if (!IsSettingOn(&StaticGameSettings::AccountDeletionEnabled)) return;
    ConfirmPanel::Show({WhileAlive(this, [this](bool isConfirmed) { OnAnswer(isConfirmed); }),
                        "T_CONFIRM_ACCOUNT_DELETION", _confirmButtonSprite, _cancelButtonSprite});
  }

  void OnAnswer(bool isConfirmed) {
    if (!isConfirmed) {
      Close();
      return;
    }
    // The logout comes before the request and is skipped if the service is missing or nobody is
    // logged in.
    if (auto* facebook = FindService<IFacebook>(); facebook != nullptr && facebook->IsLoggedIn()) facebook->LogOut();
    if (const Gameplay* gameplay = GameServices::Game()) gameplay->GameActions->DeleteAccount();
  }

  std::shared_ptr<Sprite> _confirmButtonSprite;
  std::shared_ptr<Sprite> _cancelButtonSprite;
};

TYPE(AccountDeletionInfoPopup, GamePanel) {
  Field("_confirmButtonSprite", &AccountDeletionInfoPopup::_confirmButtonSprite);
  Field("_cancelButtonSprite", &AccountDeletionInfoPopup::_cancelButtonSprite);
  Handler("DeleteAccount", &AccountDeletionInfoPopup::DeleteAccount);
}

}  // namespace Zemlo

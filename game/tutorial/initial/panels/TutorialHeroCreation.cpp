#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/home/profile/PlayerNamePanel.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/tutorial/runner/targets/TutorialTag.h"

namespace Zemlo {

// The first screen of a new player, who chooses a name.
class TutorialHeroCreation : public PlayerNamePanel {
  friend struct TutorialHeroCreationType;

  // The name of the account with which the player has signed in, or else the server's choice.
  std::string InitialName() const override {
    const std::string accountName = GameServices::LocalData()->SocialLoginUserName->Get();
    const auto& player = Live().Player;
    return !accountName.empty() || !player ? accountName : player->Name.Value();
  }
  void OnNameSaved() override { _tutorialTag->OnClick(); }

  void ChangeName() {
    if (InputName().empty()) {
      ErrorNotifier::ShowAlert("T_ENTER_YOUR_NAME");
    } else {
      SaveName();
    }
  }

  Ref<TutorialTag> _tutorialTag;
};

TYPE(TutorialHeroCreation, PlayerNamePanel) {
  Field("_tutorialTag", &TutorialHeroCreation::_tutorialTag);
  Handler("ChangeName", &TutorialHeroCreation::ChangeName);
}

}  // namespace Zemlo

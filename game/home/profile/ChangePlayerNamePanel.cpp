#include "game/flow/GameServices.h"
#include "game/home/profile/PlayerNamePanel.h"

namespace Zemlo {

// Asks for the player's name and nothing else.
class ChangePlayerNamePanel : public PlayerNamePanel {
  friend struct ChangePlayerNamePanelType;

  std::string InitialName() const override {
    const Root& root = Live();
    return !root.Player ? "" : root.Player->Name.Value();
  }
  void OnNameSaved() override { Close(); }

  void ChangeName() {
    if (InputName() == InitialName()) {
      Close();
    } else if (!InputName().empty()) {
      SaveName();
    }
  }
};

TYPE(ChangePlayerNamePanel, PlayerNamePanel) {
  Handler("ChangeName", &ChangePlayerNamePanel::ChangeName);
}

}  // namespace Zemlo

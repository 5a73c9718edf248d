/*
 * Closes when the name is unchanged, saves it when it differs, and closes once it is saved.
 */
#include "game/flow/player/PlayersCache.h"
#include "game/home/profile/PlayerNamePanel.h"

namespace Zemlo {

// Asks for the player's name and nothing else.
class ChangePlayerNamePanel : public PlayerNamePanel {
  friend struct ChangePlayerNamePanelType;

  std::string InitialName() const override { return MyPlayerName(); }
  void OnNameSaved() override { Close(); }

  void ChangeName() {
    // Compared first, so an unchanged name costs no request; otherwise an empty one is ignored.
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

#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"
#include "game/flow/Game.h"
#include "game/shell/availability/StorePage.h"
#include "game/shell/contracts/configs/GameUpdateRequiredPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Shown when the server no longer accepts this version. It only leads to the store.
class GameUpdateRequiredPanel : public ConfiguredPanel<GameUpdateRequiredPanelConfig> {
 public:
  void OpenStore() { OpenStorePage(); }
  // The server accepts this version again.
  void RequestRefreshedData() override {
    if (Game* game = Game::Instance()) game->Restart();
  }

 protected:
  void OnSetup(const Config& config, int /*tabIndex*/) override {
    _currentVersion->SetText(Game::Instance() ? Game::Instance()->VersionString() : "");
    _requiredVersion->SetText(config.MinVersion);
  }

 private:
  friend struct GameUpdateRequiredPanelType;

  Ref<Label> _currentVersion;
  Ref<Label> _requiredVersion;
};

TYPE(GameUpdateRequiredPanel, GamePanel) {
  Field("_currentVersion", &GameUpdateRequiredPanel::_currentVersion);
  Field("_requiredVersion", &GameUpdateRequiredPanel::_requiredVersion);
  Handler("OpenStore", &GameUpdateRequiredPanel::OpenStore);
}

}  // namespace Zemlo

#include "game/flow/GameServices.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Greets the player in a new guild.
class GuildWelcomePanel : public GamePanel {
  friend struct GuildWelcomePanelType;

  void OnEnable() override {
    const Root* root = GameServices::Data();
    _guildId->SetValue(root != nullptr && root->Player ? root->Player->GuildId.Value() : 0);
  }

  Ref<GuildIdProperty> _guildId;
};

TYPE(GuildWelcomePanel, GamePanel) {
  Field("_guildId", &GuildWelcomePanel::_guildId);
}

}  // namespace Zemlo

#include "engine/base/Type.h"
#include "framework/core/ILogger.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/GameActions.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Restarts the game when the player has been removed from the guild. The start then leads to the right screen.
class GuildKickRestart : public ListeningTo<Component, Player, GameStateEventData> {
 public:
  // The server keeps reporting a kick until the player joins another guild, so only the update that ends the membership
  // counts.
  void OnEvent(Player& player) override {
    const bool isInGuild = player.GuildId.Value() != 0;
    const bool wasKicked = std::exchange(_wasInGuild, isInGuild) && !isInGuild && player.KickedFromGuild.Value() != 0;
    if (!wasKicked || !GameServices::Game()->PlayerLoggedIn) return;
    if (PanelsManager::IsPanelShowed(PanelType::GuildKicked) || GameServices::LocalData()->Token->Get().empty()) return;
    LoggerFor("PANELS")->Info("restarting the game because of guild kicked out you");
    GameServices::Game()->GameActions->Restart();
  }
  void OnEvent(GameStateEventData& event) override {
    if (event.Is<GameStateStartup>()) _wasInGuild = false;
  }

 private:
  bool _wasInGuild = false;  // at the previous update of the player
};

TYPE(GuildKickRestart, Component) {}

}  // namespace Zemlo

/*
 * Reads the version, id and name anew on each call, so the answers follow a change of account. The
 * version is empty while there is no game, and the name is empty while there is no player.
 */
#include "engine/base/Type.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "services/platform/support/HelpshiftService.h"

namespace Zemlo {

// Identifies the current player to the support desk.
class HelpshiftDataProvider : public Halvik::HelpshiftDataProvider {
 public:
  std::string AppVersion() const override {
    const Game* game = Game::Instance();
    return game ? game->VersionString() : "";
  }

  std::int64_t PlayerId() const override { return MyPlayerId(); }

  std::string PlayerName() const override {
    const Root& root = Live();
    return root.Player ? root.Player->Name.Value() : "";
  }
};

TYPE(HelpshiftDataProvider, Halvik::HelpshiftDataProvider) {}

}  // namespace Zemlo

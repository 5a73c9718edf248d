#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "framework/core/ILogger.h"
#include "framework/core/files/DiskIsFullEventData.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/start/GameActions.h"
#include "game/shell/overlays/ErrorNotifier.h"

namespace Zemlo {

// Tells the player that the disk is full, and restarts the game.
class FullDiskAlert : public ListeningTo<Component, DiskIsFullEventData> {
 public:
  void OnEvent(DiskIsFullEventData& event) override {
    LoggerFor("PANELS")->Info(Format("disk is full: {0}", DescribeException(event.Exception)));
    ErrorNotifier::ShowAlert("I_DISK_IS_FULL");
    // Restarting a start-up could lose the answer with a new player's login token.
    const Gameplay& gameplay = *GameServices::Game();
    if (gameplay.PlayerLoggedIn) gameplay.GameActions->Restart();
  }
};

TYPE(FullDiskAlert, Component) {}

}  // namespace Zemlo

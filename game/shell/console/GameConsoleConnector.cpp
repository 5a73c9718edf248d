/*
 * Receives a newly created console through the handler registered by name below, and passes its
 * shell to GameActions. A null console is passed on as a null shell.
 */
#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "framework/core/FindService.h"
#include "framework/diagnostics/console/Console.h"
#include "game/flow/Gameplay.h"
#include "game/flow/start/GameActions.h"

namespace Zemlo {

// Hands the developer console to the game, which loads its commands.
class GameConsoleConnector : public Component {
 public:
  void OnConsoleCreated(const Ref<DevConsole::Console>& console) {
    const auto* gameplay = FindService<Gameplay>();
    // Gameplay has to be registered before the console is created, or no commands are set up.
    if (gameplay == nullptr) {
      Services::Log()->Error("Gameplay is null");
      return;
    }
    gameplay->GameActions->SetupCommands(console ? console->Shell() : nullptr);
  }
};

TYPE(GameConsoleConnector, Component) {
  Handler("OnConsoleCreated", &GameConsoleConnector::OnConsoleCreated);
}

}  // namespace Zemlo

/*
 * Passes console commands on to the server and restarts the game after a successful login command.
 * One class only forwards finished messages. The other sends command text through the Gameplay
 * service, prints a failed request in the console and reads the command's result from the live
 * model.
 */
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/util/Exceptions.h"
#include "framework/diagnostics/console/CommandsStorage.h"
#include "framework/diagnostics/console/Console.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/model/session/Answers.h"

// How console commands reach the server. The settings asset "Halvik/Commands" names these classes.

namespace Zemlo {

class NetworkCommandCreator : public NetworkCommandsCreator {
 public:
  void SendMessage(std::shared_ptr<NetworkMessage> message) override { SendRequest(std::move(message)); }
};

TYPE(NetworkCommandCreator, NetworkCommandsCreator) {}

class ServerCommandsCreator : public DevConsole::ServerCommandsCreator {
 public:
  void Execute(const std::string& message) override {
    const Ref<Gameplay> gameplay = FindService<Gameplay>();
    if (!gameplay) return;
    // An error line begins with the command's first word: ".login abc" gives ".login", and a
    // message without a space is used whole.
    const Promise<ServerAnswer> answer = gameplay->ServerActions->ExecuteServerCommand(message);
    // A refused or lost request has no console answer to print.
    answer.Catch([name = message.substr(0, message.find(' '))](const std::exception_ptr& error) {
      const auto* console = FindService<DevConsole::Console>();
      if (console) console->Shell()->Print(Priority::Error, name + ": " + MessageOf(error));
    });
    // The space at the end counts, so a bare ".login" stops here.
    if (!message.starts_with(".login ")) return;
    answer.Then([gameplay] {
      // An answer can arrive for a command that failed, so the result in the model decides. The
      // gameplay is tested again because the answer comes later.
      if (gameplay && HasCommandSucceeded()) gameplay->GameActions->Restart();
    });
  }

 private:
  static bool HasCommandSucceeded() {
    const auto& answer = Live().Console;
    return answer && answer->Success.Value();
  }
};

TYPE(ServerCommandsCreator, DevConsole::ServerCommandsCreator) {}

}  // namespace Zemlo

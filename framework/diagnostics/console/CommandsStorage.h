#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"
#include "framework/diagnostics/console/CommandsGatherer.h"
#include "framework/net/NetworkCommandsCreator.h"

namespace Halvik::DevConsole {

// Sends a command line to the game server.
class ServerCommandsCreator {
 public:
  virtual ~ServerCommandsCreator() = default;
  virtual void Execute(const std::string& message) = 0;
};

// Fills the console with three groups of commands: "client" and "network", which are declared with COMMANDS, and
// "server", which the server lists. Production and public-test builds get none of them.
class CommandsStorage final : public ICustomService {
 public:
  // Either creator may be null; its group is then missing.
  CommandsStorage(std::shared_ptr<NetworkCommandsCreator> networkCommandsCreator,
                  std::shared_ptr<ServerCommandsCreator> serverCommandsCreator);

  // Returns the registered store. The first call creates it from the settings asset "Halvik/Commands", which names the
  // classes of the two creators. Logs an error and returns null if the asset is missing.
  static CommandsStorage* Get();

  // Adds the client and network groups, once.
  void Load();
  // `help` is the server's list: {"name": {"desc": "…", "args": ["id", "[count]"]}, …}.
  void AddServerCommands(const std::string& help);
  // Registers the commands and announces them under the group name `type`.
  static void AddCommandsToShell(std::vector<Command> commands, const std::string& type);

 private:
  const std::shared_ptr<NetworkCommandsCreator> _networkCommandsCreator;
  const std::shared_ptr<ServerCommandsCreator> _serverCommandsCreator;
  bool _isLoaded = false;
};

}  // namespace Halvik::DevConsole

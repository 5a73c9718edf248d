/*
 * Wires one registry and one output into both the shell and the built-in commands.
 */
#include "framework/diagnostics/console/Console.h"

#include "framework/diagnostics/console/BuildInCommands.h"
#include "framework/diagnostics/console/Shell.h"

namespace Halvik::DevConsole {

Console::Console(const std::shared_ptr<ILogger>& logger, const std::shared_ptr<IConsoleOutput>& consoleOutput,
                 IFileStorage* fileStorage) {
  const std::shared_ptr<ILogger> tagged = logger ? logger->GetWrapper("CONSOLE") : nullptr;
  const auto gatherer = std::make_shared<CommandsGatherer>(tagged);
  _shell = std::make_shared<DevConsole::Shell>(tagged, gatherer, consoleOutput, fileStorage);
  // The commands keep plain references to both objects. These hold because the shell created above
  // shares ownership of them.
  BuildInCommands::Initialize(*gatherer, *consoleOutput);
}

}  // namespace Halvik::DevConsole

#pragma once

#include <string_view>

#include "framework/diagnostics/console/CommandsGatherer.h"
#include "framework/diagnostics/console/IShell.h"

namespace Halvik::DevConsole {

// The commands that every console has: help, search and clear.
struct BuildInCommands {
  static constexpr std::string_view HelpName = "help";
  static constexpr std::string_view SearchName = "search";

  // The commands keep references to both arguments.
  static void Initialize(ICommandGatherer& commandGatherer, IConsoleOutput& consoleOutput);
  // Describes the commands that begin with `command`, or all of them if it is empty.
  static void PrintHelp(const ICommandGatherer& commandGatherer, IConsoleOutput& consoleOutput,
                        std::string_view command);
  // Describes the commands that mention the text.
  static void PrintSearch(const ICommandGatherer& commandGatherer, IConsoleOutput& consoleOutput,
                          std::string_view search);
};

}  // namespace Halvik::DevConsole

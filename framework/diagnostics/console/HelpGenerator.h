#pragma once

#include <span>
#include <string>
#include <string_view>

#include "framework/diagnostics/console/CommandsGatherer.h"

namespace Halvik::DevConsole {

// Describes commands as rich text.
struct HelpGenerator {
  static constexpr std::string_view HELP_COMMAND_COLOR = "C0FFFD";
  static constexpr std::string_view USAGE_COLOR = "AEAEAE";
  static constexpr std::string_view ARG_COLOR = "FFF4CC";

  // One line for each command.
  static std::string Generate(const Commands& commands, std::span<const CommandAlias> aliases);
  // The command with its usage and arguments.
  static std::string Generate(const Command& command, std::span<const CommandAlias> aliases);
  static std::string GetCommandArgType(const CommandArg& arg);
};

}  // namespace Halvik::DevConsole

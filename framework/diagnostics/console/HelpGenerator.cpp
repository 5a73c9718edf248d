/*
 * Builds the rich text of the help in two forms: a counted list with a line for each command, or
 * one command with its usage and arguments. Both start from EntryLine, so names, aliases and
 * descriptions look the same in either.
 */
#include "framework/diagnostics/console/HelpGenerator.h"

#include "framework/diagnostics/console/ConsoleText.h"

namespace Halvik::DevConsole {

namespace {

std::string Colored(std::string_view color, std::string_view text) {
  return Format("<color=#{0}>{1}</color>", color, text);
}

// Puts the text in the second column and ends the line.
std::string SecondColumn(const std::string& text) {
  // The indent goes back to zero before the line ends, so that the next line starts at the left
  // edge.
  return " <indent=15em>" + text + "<indent=0em>\n";
}

// Lists the name first and then its aliases, in the order they were added. The span may hold
// aliases of every command, so those of others are filtered out here.
std::string EntryLine(const Command& command, std::span<const CommandAlias> aliases) {
  std::string names = Colored(HelpGenerator::HELP_COMMAND_COLOR, command.Alias);
  for (const CommandAlias& alias : aliases) {
    if (alias.BaseCommandName != command.Alias) continue;
    names += ", " + Colored(HelpGenerator::HELP_COMMAND_COLOR, alias.AliasName);
  }
  return names + SecondColumn(command.Description);
}

std::string ArgumentLine(const CommandArg& arg) {
  const std::vector<std::string> values = arg.PossibleValues();
  // The list ends with a line break, which puts the description below it. An argument without
  // fixed values has its description on the first line.
  const std::string valueList = values.empty() ? "" : "{" + JoinTexts(values, ", ") + "}\n";
  const std::string optional = arg.IsRequired ? "" : "(optional) ";
  return "  " + Colored(HelpGenerator::ARG_COLOR, arg.Name) + " (" + HelpGenerator::GetCommandArgType(arg) + ")" +
         SecondColumn(optional + "<i>" + valueList + "</i>" + arg.Description);
}

}  // namespace

std::string HelpGenerator::Generate(const Commands& commands, std::span<const CommandAlias> aliases) {
  std::string help = Format("number of commands: {0}\n\n", commands.size());
  for (const Command* command : commands) help += EntryLine(*command, aliases);
  return help;
}

// For a command give with a required id and an optional count, the usage reads "give id [count]",
// followed by a line for each argument.
std::string HelpGenerator::Generate(const Command& command, std::span<const CommandAlias> aliases) {
  std::string help = EntryLine(command, aliases) + Colored(USAGE_COLOR, "usage:") + " <b>" + command.Alias + "</b>";
  for (const CommandArg& arg : command.Arguments) {
    help += " " + Colored(ARG_COLOR, arg.IsRequired ? arg.Name : "[" + arg.Name + "]");
  }
  help += '\n';
  for (const CommandArg& arg : command.Arguments) help += ArgumentLine(arg);
  return help;
}

std::string HelpGenerator::GetCommandArgType(const CommandArg& arg) {
  return arg.ValueType->Name();
}

}  // namespace Halvik::DevConsole

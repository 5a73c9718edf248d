#include "framework/diagnostics/console/BuildInCommands.h"

#include <algorithm>

#include "framework/core/ServiceLocator.h"
#include "framework/diagnostics/console/ConsoleEvents.h"
#include "framework/diagnostics/console/ConsoleText.h"
#include "framework/diagnostics/console/HelpGenerator.h"

namespace Halvik::DevConsole {

namespace {

void PrintDescriptions(IConsoleOutput& output, const Commands& commands, std::span<const CommandAlias> aliases) {
  if (commands.empty()) return;
  output.Print(Priority::Info, commands.size() == 1 ? HelpGenerator::Generate(*commands.front(), aliases)
                                                    : HelpGenerator::Generate(commands, aliases));
}

bool Mentions(const Command& command, const std::string& lowerCaseText) {
  const auto contains = [&](const std::string& text) { return text.find(lowerCaseText) != text.npos; };
  return contains(ToLowerCase(command.Alias)) || contains(ToLowerCase(command.Description)) ||
         std::ranges::any_of(command.Arguments,
                             [&](const CommandArg& arg) { return contains(arg.Name) || contains(arg.Description); });
}

}  // namespace

void BuildInCommands::Initialize(ICommandGatherer& commandGatherer, IConsoleOutput& consoleOutput) {
  const auto add = [&](Command command, std::initializer_list<const char*> aliases) {
    const std::string name = command.Alias;
    commandGatherer.AddCommand(std::move(command));
    for (const char* alias : aliases) commandGatherer.AddAlias(name, alias);
  };
  const auto withText = [&](decltype(&PrintHelp) print) -> CommandExecuteDelegate {
    return [&commandGatherer, &consoleOutput, print](CommandValues values) {
      print(commandGatherer, consoleOutput, values[0] ? *values[0] : "");
      return std::string();
    };
  };
  const auto clear = [](CommandValues) {
    if (Services::Initialized()) Services::Core()->EventsHub->Rise(std::make_shared<ClearConsoleEvent>());
    return std::string();
  };

  add({.Alias = std::string(HelpName),
       .Description = "print info about all available commands",
       .Arguments = {CommandArg("command", "help for specific command").Optional()},
       .Execute = withText(&PrintHelp)},
      {"h", "?"});
  add({.Alias = std::string(SearchName),
       .Description = "searches for text in command name or description",
       .Arguments = {CommandArg("text", "text to look for")},
       .Execute = withText(&PrintSearch)},
      {"s", "!"});
  add({.Alias = "clear", .Description = "clears text in console output", .Arguments = {}, .Execute = clear}, {"c"});
}

void BuildInCommands::PrintHelp(const ICommandGatherer& commandGatherer, IConsoleOutput& consoleOutput,
                                std::string_view command) {
  const auto& aliases = commandGatherer.GetAllAliases();
  if (command.empty()) {
    consoleOutput.Print(Priority::Info, HelpGenerator::Generate(commandGatherer.GetAllCommands(), aliases));
    return;
  }
  const Command* exact = commandGatherer.GetCommand(command);
  PrintDescriptions(consoleOutput, exact ? Commands{exact} : commandGatherer.GetCommandStartingWith(command), aliases);
}

void BuildInCommands::PrintSearch(const ICommandGatherer& commandGatherer, IConsoleOutput& consoleOutput,
                                  std::string_view search) {
  const std::string text = ToLowerCase(search);
  Commands matches = commandGatherer.GetAllCommands();
  std::erase_if(matches, [&](const Command* command) { return !Mentions(*command, text); });
  PrintDescriptions(consoleOutput, matches, {});
}

}  // namespace Halvik::DevConsole

/*
 * Keeps commands in a map by name, aliases in a separate list, and both kinds of key in one sorted
 * set that serves the prefix search. Lookups hand out pointers into the map. Its nodes stay where
 * they are when others are added, and no method removes a command, so the pointers last as long as
 * the registry.
 */
#include "framework/diagnostics/console/CommandsGatherer.h"

#include <algorithm>

namespace Halvik::DevConsole {

CommandsGatherer::CommandsGatherer(const std::shared_ptr<ILogger>& logger)
    : _logger(logger ? logger->GetWrapper("PARSER") : nullptr) {}

void CommandsGatherer::AddCommand(Command command) {
  // Copied first, because the command is moved into the map and its name is still needed
  // afterwards.
  const std::string name = command.Alias;
  if (name.empty()) {
    Warn("trying to add command without name");
  } else if (_commands.try_emplace(name, std::move(command)).second) {
    _sortedKeys.insert(name);
  } else {
    Warn("trying to add command with name that already exists, neglecting", {name});
  }
}

void CommandsGatherer::AddCommands(std::vector<Command> commands) {
  for (Command& command : commands) AddCommand(std::move(command));
}

Commands CommandsGatherer::GetCommandStartingWith(std::string_view name) const {
  Commands found;
  if (name.empty()) return found;
  // Keys with a common prefix are neighbours in the sorted set, so the walk starts at the first
  // candidate and stops at the first mismatch. With the keys clear, h, help and search, the prefix
  // "h" visits h and help.
  for (auto key = _sortedKeys.lower_bound(name); key != _sortedKeys.end() && key->starts_with(name); ++key) {
    const Command* command = GetCommand(*key);
    if (std::ranges::find(found, command) == found.end()) found.push_back(command);
  }
  return found;
}

const Command* CommandsGatherer::GetCommand(std::string_view name) const {
  if (const auto found = _commands.find(name); found != _commands.end()) return &found->second;
  const CommandAlias* alias = FindAlias(name);
  // AddAlias accepts only existing commands and none is ever removed, so at() finds the name.
  return alias ? &_commands.at(alias->BaseCommandName) : nullptr;
}

Commands CommandsGatherer::GetAllCommands() const {
  Commands all;
  for (const auto& [name, command] : _commands) all.push_back(&command);
  return all;
}

void CommandsGatherer::AddAlias(const std::string& commandName, const std::string& alias) {
  const auto refuse = [&](std::string_view reason) { Warn(reason, {"command: " + commandName, "alias: " + alias}); };
  if (commandName.empty() || alias.empty()) {
    refuse("wrong command alias data");
  } else if (FindAlias(alias)) {
    refuse("command alias already exists");
  } else if (!_commands.contains(commandName)) {
    refuse("cannot add alias to not existing command");
  } else {
    _aliases.push_back({.BaseCommandName = commandName, .AliasName = alias});
    _sortedKeys.insert(alias);
  }
}

bool CommandsGatherer::IsAlias(std::string_view commandName, std::string_view alias) const {
  const CommandAlias* found = FindAlias(alias);
  return found && found->BaseCommandName == commandName;
}

// The result points into the vector, so it is valid only until the next alias is added.
const CommandAlias* CommandsGatherer::FindAlias(std::string_view alias) const {
  const auto found = std::ranges::find(_aliases, alias, &CommandAlias::AliasName);
  return found == _aliases.end() ? nullptr : &*found;
}

void CommandsGatherer::Warn(std::string_view text, LogLines lines) const {
  if (_logger) _logger->Warning(text, lines);
}

}  // namespace Halvik::DevConsole

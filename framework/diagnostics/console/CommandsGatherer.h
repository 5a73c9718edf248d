#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Command.h"
#include "framework/core/ILogger.h"

namespace Halvik::DevConsole {

using Command = CommandInfo;
using Commands = std::vector<const Command*>;  // valid for the life of the registry

struct CommandAlias {
  std::string BaseCommandName;
  std::string AliasName;
};

// The registry of console commands. Names and aliases are case-sensitive.
class ICommandGatherer {
 public:
  virtual ~ICommandGatherer() = default;

  // A command without a name, or with one that is taken, is refused with a warning.
  virtual void AddCommand(Command command) = 0;
  virtual void AddCommands(std::vector<Command> commands) = 0;

  // Returns each command whose name or alias begins with `name` once, in the order of the matching keys.
  virtual Commands GetCommandStartingWith(std::string_view name) const = 0;
  // Returns the command with exactly this name or alias, or null.
  virtual const Command* GetCommand(std::string_view name) const = 0;
  virtual Commands GetAllCommands() const = 0;  // by name

  virtual const std::vector<CommandAlias>& GetAllAliases() const = 0;  // in the order they were added
  virtual void AddAlias(const std::string& commandName, const std::string& alias) = 0;
  virtual bool IsAlias(std::string_view commandName, std::string_view alias) const = 0;
};

class CommandsGatherer final : public ICommandGatherer {
 public:
  explicit CommandsGatherer(const std::shared_ptr<ILogger>& logger);  // the logger may be null

  void AddCommand(Command command) override;
  void AddCommands(std::vector<Command> commands) override;
  Commands GetCommandStartingWith(std::string_view name) const override;
  const Command* GetCommand(std::string_view name) const override;
  Commands GetAllCommands() const override;
  const std::vector<CommandAlias>& GetAllAliases() const override { return _aliases; }
  void AddAlias(const std::string& commandName, const std::string& alias) override;
  bool IsAlias(std::string_view commandName, std::string_view alias) const override;

 private:
  const CommandAlias* FindAlias(std::string_view alias) const;
  void Warn(std::string_view text, LogLines lines = {}) const;

  std::map<std::string, Command, std::less<>> _commands;
  std::set<std::string, std::less<>> _sortedKeys;  // names and aliases
  const std::shared_ptr<ILogger> _logger;
  std::vector<CommandAlias> _aliases;
};

}  // namespace Halvik::DevConsole

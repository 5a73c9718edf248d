#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/diagnostics/console/CommandsGatherer.h"
#include "framework/diagnostics/console/History.h"
#include "framework/diagnostics/console/IShell.h"

namespace Halvik::DevConsole {

class Shell final : public IShell {
 public:
  // The logger and the file storage may be null.
  Shell(const std::shared_ptr<ILogger>& logger, std::shared_ptr<ICommandGatherer> commandGatherer,
        std::shared_ptr<IConsoleOutput> consoleOutput, IFileStorage* fileStorage);

  void Execute(const std::string& text) override;
  std::string AutoComplete(const std::string& text) override;
  std::string WithoutSecrets(const std::string& text) const override;

  IHistory& History() override { return _history; }
  ICommandGatherer& CommandGatherer() override { return *_commandGatherer; }
  void Print(Priority priority, const std::string& message) override { _consoleOutput->Print(priority, message); }

 private:
  struct TypedLine {
    std::string Name;
    std::vector<std::string> Arguments;
    Commands Found;  // the command with exactly this name or alias, or else all that begin with it
  };

  std::optional<TypedLine> FindCommands(const std::string& text) const;
  void Run(const Command& command, const TypedLine& line);
  void CompleteArgument(const CommandArg& argument, std::string& word);

  DevConsole::History _history;
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IConsoleOutput> _consoleOutput;
  const std::shared_ptr<ICommandGatherer> _commandGatherer;
};

}  // namespace Halvik::DevConsole

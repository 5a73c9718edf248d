#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "framework/diagnostics/console/Console.h"
#include "framework/diagnostics/console/window/MessageType.h"

namespace Halvik::DevConsole {

class ConsoleBehaviour;

// Writes the console's output to the log and to a printer.
class ConsoleOutput final : public IConsoleOutput {
 public:
  using Printer = std::function<void(MessageType type, const std::string& text)>;

  // All arguments may be null. `context` is the object that the log lines refer to.
  ConsoleOutput(const std::shared_ptr<ILogger>& logger, Printer printer, Ref<Component> context = {});

  void Print(Priority priority, const std::string& message) override;
  void Print(MessageType type, const std::string& text);

 private:
  const std::shared_ptr<ILogger> _logger;
  const Printer _printer;
  const Ref<Component> _context;
};

using ConsoleCreatedEvent = Event<Ref<Console>>;

// Creates and registers the console service if developer tools are enabled, and connects it to the window.
class ConsoleConnector : public Component {
 public:
  void AddConsoleOutput(MessageType type, const std::string& text);

 protected:
  void Awake() override;

 private:
  friend struct ConsoleConnectorType;

  Ref<ConsoleBehaviour> _consoleBehaviour;
  ConsoleCreatedEvent _createdEvent;
  std::shared_ptr<ConsoleOutput> _consoleOutput;
};

}  // namespace Halvik::DevConsole

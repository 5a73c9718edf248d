#include "framework/diagnostics/console/window/ConsoleConnector.h"

#include "engine/base/Type.h"
#include "framework/core/IDevTools.h"
#include "framework/core/ServiceLocator.h"
#include "framework/diagnostics/console/window/ConsoleBehaviour.h"

namespace Halvik::DevConsole {

TYPE(ConsoleConnector, Component) {
  Field("_consoleBehaviour", &ConsoleConnector::_consoleBehaviour);
  Event("_createdEvent", &ConsoleConnector::_createdEvent);
}

ConsoleOutput::ConsoleOutput(const std::shared_ptr<ILogger>& logger, Printer printer, Ref<Component> context)
    : _logger(logger ? logger->GetWrapper("CONSOLE") : nullptr),
      _printer(std::move(printer)),
      _context(std::move(context)) {}

void ConsoleOutput::Print(Priority priority, const std::string& message) {
  Print(static_cast<MessageType>(priority), message);
}

void ConsoleOutput::Print(MessageType type, const std::string& text) {
  if (_logger) _logger->Info(text, _context.Get());
  if (_printer) _printer(type, text);
}

void ConsoleConnector::Awake() {
  if (!Services::Initialized()) return;
  ServiceLocator& core = *Services::Core();
  if (!core.DevTools || !core.DevTools->Enabled()) return;

  const auto addText = [window = _consoleBehaviour](MessageType type, const std::string& text) {
    if (window) window->AddText(type, text);
  };
  _consoleOutput = std::make_shared<ConsoleOutput>(core.Logger, addText, _consoleBehaviour.Get());
  const auto console = std::make_shared<Console>(core.Logger, _consoleOutput, core.FileStorage.get());
  core.AddService(console);
  if (_consoleBehaviour) _consoleBehaviour->Setup(console.get());
  _createdEvent.Invoke(console.get());
}

void ConsoleConnector::AddConsoleOutput(MessageType type, const std::string& text) {
  if (_consoleOutput && !text.empty()) _consoleOutput->Print(type, text);
}

}  // namespace Halvik::DevConsole

#include "framework/core/engine/EngineConsoleLogViewer.h"

#include "engine/base/Console.h"

namespace Halvik {

namespace {

LogType ChannelOf(Priority priority) {
  switch (priority) {
    case Priority::Warning:
      return LogType::Warning;
    case Priority::Error:
      return LogType::Error;
    case Priority::Exception:
      return LogType::Exception;
    default:
      return LogType::Log;
  }
}

// Whole characters only.
std::string Shortened(std::string_view message) {
  std::size_t length = EngineConsoleLogViewer::MESSAGE_MAX_LENGTH;
  if (message.size() <= length) return std::string(message);
  while (length > 0 && (message[length] & 0xC0) == 0x80) --length;
  return std::string(message.substr(0, length)).append(EngineConsoleLogViewer::ADDITIONAL_INFO);
}

}  // namespace

void EngineConsoleLogViewer::Initialize(std::shared_ptr<IDispatcher> dispatcher) {
  _dispatcher = std::move(dispatcher);
}

void EngineConsoleLogViewer::Print(bool isVerboseMode, Priority priority, std::exception_ptr exception,
                                   std::string_view message, const Object* context) {
  const std::shared_ptr<IDispatcher> dispatcher = _dispatcher;
  const bool isShown = priority >= Priority::Warning || (isVerboseMode && _editorVerboseMode);
  if (!dispatcher || !isShown) return;
  ConsoleMessage shown{.Type = ChannelOf(priority), .Text = Shortened(message)};
  if (exception) {
    // Its name keeps the message from coming back into the log.
    shown.StackTrace = std::exchange(shown.Text, Describe(exception));
  }
  dispatcher->TryExecuteOnMainThreadAsync([shown = std::move(shown), context = Ref(context)]() mutable {
    if (context) shown.Context = context->ScenePath();
    Console::Write(std::move(shown));
  });
}

std::string EngineConsoleLogViewer::GetContextString(const Object* context) const {
  return context == nullptr ? std::string() : context->ScenePath();
}

}  // namespace Halvik

/*
 * Filters log messages, shortens them and writes them to the engine console on the main thread.
 * Print prepares the text on the calling thread and leaves the scene lookup and the write to a
 * dispatched job.
 */
#include "framework/core/engine/EngineConsoleLogViewer.h"

#include "engine/base/Console.h"
#include "engine/base/Utf8.h"
#include "framework/core/engine/SceneObjectExtensions.h"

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

std::string Shortened(std::string_view message) {
  std::string kept(Utf8::Prefix(message, EngineConsoleLogViewer::MESSAGE_MAX_LENGTH));
  // The marker is added on top of MESSAGE_MAX_LENGTH, so a shortened text can exceed that limit.
  if (kept.size() < message.size()) kept += EngineConsoleLogViewer::ADDITIONAL_INFO;
  return kept;
}

}  // namespace

void EngineConsoleLogViewer::Initialize(std::shared_ptr<IDispatcher> dispatcher) {
  _dispatcher = std::move(dispatcher);
}

void EngineConsoleLogViewer::Print(bool isVerboseMode, Priority priority, std::exception_ptr exception,
                                   std::string_view message, const Object* context) {
  // Loads the atomic pointer once, so the null check and the later call use the same dispatcher.
  const std::shared_ptr<IDispatcher> dispatcher = _dispatcher;
  const bool isShown = priority >= Priority::Warning || (isVerboseMode && _editorVerboseMode);
  if (!dispatcher || !isShown) return;
  ConsoleMessage shown{.Type = ChannelOf(priority), .Text = Shortened(message)};
  if (exception) {
    // The exception's type name stops the message from being logged again.
    shown.StackTrace = std::exchange(shown.Text, DescribeException(exception));
  }
  // The job keeps a Ref to the context and resolves its hierarchy when it runs, not when the
  // message is logged.
  dispatcher->TryExecuteOnMainThreadAsync([shown = std::move(shown), context = Ref(context)]() mutable {
    shown.Context = GetHierarchy(context);
    Console::Write(std::move(shown));
  });
}

std::string EngineConsoleLogViewer::GetContextString(const Object* context) const {
  return GetHierarchy(context);
}

}  // namespace Halvik

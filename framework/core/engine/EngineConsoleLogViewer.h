#pragma once

#include <atomic>
#include <memory>

#include "framework/core/log/ILogPrinter.h"
#include "framework/core/threads/IDispatcher.h"

namespace Halvik {

// Shows the log on the engine's console, for start-ups that want it there: warnings and worse, and all else when both
// the logger and this viewer are verbose. Shows nothing before it is initialised.
class EngineConsoleLogViewer : public ILogViewer {
 public:
  static constexpr std::size_t MESSAGE_MAX_LENGTH = 16'000;
  static constexpr std::string_view ADDITIONAL_INFO = "...<more in log file>";

  explicit EngineConsoleLogViewer(bool editorVerboseMode) : _editorVerboseMode(editorVerboseMode) {}
  void Initialize(std::shared_ptr<IDispatcher> dispatcher);

  void Print(bool isVerboseMode, Priority priority, std::exception_ptr exception, std::string_view message,
             const Object* context) override;
  std::string GetContextString(const Object* context) const override;

 private:
  const bool _editorVerboseMode;
  std::atomic<std::shared_ptr<IDispatcher>> _dispatcher;  // set while other threads log already
};

}  // namespace Halvik

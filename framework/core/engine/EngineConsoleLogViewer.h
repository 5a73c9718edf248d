#pragma once

#include <atomic>
#include <memory>

#include "framework/core/log/ILogPrinter.h"
#include "framework/core/threads/IDispatcher.h"

namespace Halvik {

// Mirrors the log to the engine console: warnings and above, or everything when both the logger and the viewer are
// verbose. Does nothing until initialized.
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
  std::atomic<std::shared_ptr<IDispatcher>> _dispatcher;  // set while other threads may be logging
};

}  // namespace Halvik

/*
 * Routes engine console messages to an ILogPrinter through a Connection that this object shares
 * with two console listeners. The constructor installs the listeners and the destructor removes
 * them; the first prints every message, the second skips all but exceptions. The list of errors
 * with hidden call stacks is set through the connector and read, under the connection's lock, when
 * an exception with a stack is printed. Without a printer there is no connection, and the public
 * methods do nothing or return false.
 */
#include "framework/core/engine/EngineLogsConnector.h"

#include <algorithm>
#include <mutex>

#include <strings.h>

namespace Halvik {

// The numeric value of the type is the index, so the table must keep the order of LogType and have
// an entry for each of its values.
Priority ConvertPriority(LogType type) {
  static constexpr Priority Priorities[] = {Priority::Info, Priority::Warning, Priority::Error, Priority::Exception};
  return Priorities[static_cast<int>(type)];
}

class EngineLogsConnector::Connection {
 public:
  explicit Connection(std::shared_ptr<ILogPrinter> printer) : _printer(std::move(printer)) {}

  void Print(const ConsoleMessage& message) const {
    std::string text = message.Text;
    if (message.Type == LogType::Exception && !message.StackTrace.empty()) {
      // Checked before the stack is appended, because the whole message is compared. A hidden
      // stack goes out as its own Info entry, ahead of the error.
      if (ShouldHideCallStack(text)) {
        _printer->PrintMessage(Priority::Info, "EXCEPTION INFO: hidden stacktrace\n" + message.StackTrace);
      } else {
        text += "\n" + message.StackTrace;
      }
    }
    _printer->PrintMessage(ConvertPriority(message.Type), text);
  }

  void SetErrorsToHideCallStack(std::vector<std::string> errors) {
    std::scoped_lock guard(_lock);
    _errorsToHideCallStack = std::move(errors);
  }

  bool ShouldHideCallStack(std::string_view message) const {
    std::scoped_lock guard(_lock);
    // strncasecmp looks at message.size() characters at most, so the sizes are compared first:
    // "timeout" matches "Timeout" but not "Timeout: 5". An empty message never matches.
    return !message.empty() && std::ranges::any_of(_errorsToHideCallStack, [message](const std::string& error) {
      return error.size() == message.size() && strncasecmp(error.data(), message.data(), message.size()) == 0;
    });
  }

 private:
  const std::shared_ptr<ILogPrinter> _printer;
  mutable std::mutex _lock;
  std::vector<std::string> _errorsToHideCallStack;
};

EngineLogsConnector::EngineLogsConnector(std::shared_ptr<ILogPrinter> printer) {
  if (!printer) return;
  _connection = std::make_shared<Connection>(std::move(printer));
  Console::SetListeners([connection = _connection](const ConsoleMessage& message) { connection->Print(message); },
                        [connection = _connection](const ConsoleMessage& message) {
                          if (message.Type == LogType::Exception) connection->Print(message);
                        });
}

EngineLogsConnector::~EngineLogsConnector() {
  if (_connection) Console::SetListeners({}, {});
}

void EngineLogsConnector::SetErrorsToHideCallStack(std::vector<std::string> errors) {
  if (_connection) _connection->SetErrorsToHideCallStack(std::move(errors));
}

bool EngineLogsConnector::ShouldHideCallStack(std::string_view message) const {
  return _connection && _connection->ShouldHideCallStack(message);
}

}  // namespace Halvik

/*
 * Each message passes synchronously, on the writing thread, through the observer, then the
 * terminal if its level is high enough, then one of two listeners. The text overload of Write and
 * WriteException both end in Write(ConsoleMessage), and CallGuarded turns a thrown exception into
 * such a message. Writers share the listener pair under a lock and the level as an atomic, while
 * the observer has no lock.
 */
#include "engine/base/Console.h"

#include <atomic>
#include <cstdio>
#include <memory>
#include <mutex>
#include <typeinfo>

#include "engine/base/MainThread.h"
#include "engine/base/TypeName.h"

namespace Engine {
namespace {

// Both callbacks are replaced as one const object, so a writer never pairs a new listener with an
// old one.
struct Listeners {
  Console::Listener Main;
  Console::Listener Others;
};

std::mutex listenersLock;
std::shared_ptr<const Listeners> listeners = std::make_shared<Listeners>();
std::atomic<LogType> terminalLevel{LogType::Log};

std::function<void(LogType, std::string_view)>& LogObserver() {
  // The function is never destroyed, so Observe still works while static objects are being torn
  // down.
  static auto& observer = *new std::function<void(LogType, std::string_view)>;
  return observer;
}

void WriteToTerminal(const ConsoleMessage& message) {
  // LogType's numeric value is the index here, so a new type needs an entry at the matching
  // position.
  static constexpr std::string_view Marks[] = {"", "warning: ", "error: ", "exception: "};
  std::string line(Marks[static_cast<int>(message.Type)]);
  line += message.Text;
  if (!message.Context.empty()) line += " [" + message.Context + "]";
  if (message.Type >= LogType::Error && !message.StackTrace.empty()) line += "\n" + message.StackTrace;
  if (line.back() != '\n') line += '\n';
  // A single write per message keeps output from different threads from interleaving.
  std::fwrite(line.data(), 1, line.size(), message.Type == LogType::Log ? stdout : stderr);
}

}  // namespace

void Console::Write(LogType type, std::string_view text, std::string_view context) {
  Write({.Type = type, .Text = std::string(text), .StackTrace = {}, .Context = std::string(context)});
}

void Console::Write(ConsoleMessage message) {
  Observe(message.Type, message.Context.empty() ? message.Text : message.Text + " [" + message.Context + "]");
  if (message.Type >= terminalLevel.load(std::memory_order_relaxed)) WriteToTerminal(message);
  // The lock covers only the pointer copy. A listener can therefore call Write or SetListeners
  // without deadlock, and the copy keeps it alive if it is replaced meanwhile. A replaced listener
  // may thus still be running after SetListeners returns.
  std::shared_ptr<const Listeners> current;
  {
    std::scoped_lock guard(listenersLock);
    current = listeners;
  }
  const Listener& listener = MainThread::IsCurrent() ? current->Main : current->Others;
  if (listener) listener(message);
}

void Console::WriteException(std::string_view where, std::string_view context, std::exception_ptr exception) {
  std::string text = DescribeException(exception);
  if (!where.empty()) text = std::string(where) + ": " + text;
  Write(LogType::Exception, text, context);
}

void Console::CallGuarded(std::string_view where, FunctionRef<void()> action) {
  try {
    action();
  } catch (...) {
    // The default argument std::current_exception() is evaluated here, inside the handler, so it
    // yields the exception just caught.
    WriteException(where);
  }
}

void Console::SetListeners(Listener onMainThread, Listener onOtherThreads) {
  auto next = std::make_shared<Listeners>(Listeners{std::move(onMainThread), std::move(onOtherThreads)});
  std::scoped_lock guard(listenersLock);
  listeners = std::move(next);
}

void Console::SetTerminalLevel(LogType lowest) {
  terminalLevel = lowest;
}

void Console::SetObserver(std::function<void(LogType, std::string_view)> observer) {
  LogObserver() = std::move(observer);
}

void Console::Observe(LogType type, std::string_view text) {
  if (LogObserver()) LogObserver()(type, text);
}

std::string DescribeException(std::exception_ptr exception) {
  if (!exception) return "no exception";
  try {
    // Rethrowing is the way to get at the type behind an exception_ptr.
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    // The reference makes typeid report the dynamic type, not std::exception.
    return std::string(FullTypeName(typeid(error))) + ": " + error.what();
  } catch (const std::string& text) {
    return text;
  } catch (...) {
    return "an exception of unknown type";
  }
}

}  // namespace Engine

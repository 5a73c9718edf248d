/*
 * Turns log calls into formatted lines and hands them to their targets. The public methods first
 * send context, extra lines and a call stack as separate Info lines through PrintDetails, then the
 * message itself through Print. Print drops exceptions that were already logged, builds the line
 * with MakeLine and passes it to the file, the listeners and the viewer in that order. Until
 * Initialize has set the writer, lines skip the file but still reach the other targets.
 */
#include "framework/core/log/Logger.h"

#include <array>
#include <charconv>
#include <cmath>
#include <ctime>

#include "engine/base/Console.h"
#include "engine/stepping/DeviceClock.h"
#include "framework/core/LoggerWrapper.h"
#include "framework/core/log/CallStack.h"
#include "framework/core/log/LogIo.h"

namespace Halvik {

namespace {

constexpr std::string_view LoggedMark = "LoggedException";

// Searches the description for the type name instead of checking the type, so a description that
// merely contains the name also counts. A null exception does not.
bool IsLoggedAlready(const std::exception_ptr& exception) {
  return exception && DescribeException(exception).find(LoggedMark) != std::string::npos;
}

// Returns an empty string for levels that are not labeled in the log.
std::string_view LevelName(Priority priority) {
  // Indexed by the value of Priority, so the entries must follow the order of that enum, and a new
  // priority needs an entry here.
  static constexpr std::array<std::string_view, 6> Names = {"DEBUG", "", "", "WARNING", "ERROR", "EXCEPTION"};
  return Names[static_cast<std::size_t>(priority)];
}

// Appends one "[value] " field. A missing clock leaves the brackets empty, so the later fields
// keep their position. The reader may be a function or a member pointer, as std::invoke takes
// both.
template <class... TFormat>
void AppendField(std::string& line, const auto& clock, auto read, TFormat... format) {
  char digits[64];
  line += '[';
  if (clock) line.append(digits, std::to_chars(digits, std::end(digits), std::invoke(read, *clock), format...).ptr);
  line += "] ";
}

// Rounds to 7 decimals: 12.34567891 becomes 123456789.1 ticks, is rounded to 123456789 and gives
// 12.3456789.
double RoundedSeconds(const ITimestampGenerator& clock) {
  constexpr double ticksPerSecond = 1e7;  // more decimals would only be noise
  return std::round(clock.GetSecondsFromStartup() * ticksPerSecond) / ticksPerSecond;
}

LogType ToLogType(Priority priority) {
  if (priority >= Priority::Error) return priority == Priority::Error ? LogType::Error : LogType::Exception;
  return priority == Priority::Warning ? LogType::Warning : LogType::Log;
}

std::string LocalDateAndTime() {
  const std::time_t now = DeviceClock::UnixSeconds();
  std::tm local{};
  // Fills a local struct, as std::localtime would share one buffer among threads.
  localtime_r(&now, &local);
  char text[32];
  return {text, std::strftime(text, sizeof(text), "%Y-%m-%d %H:%M:%S", &local)};
}

}  // namespace

Logger::Logger(std::shared_ptr<IUnixTimeProvider> unixTimeProvider,
               std::shared_ptr<ITimestampGenerator> timestampGenerator,
               std::shared_ptr<IFrameCountProvider> frameCountProvider, std::shared_ptr<IFileStorage> fileStorage,
               std::shared_ptr<ILogViewer> logViewer)
    : _unixTimeProvider(std::move(unixTimeProvider)),
      _timestampGenerator(std::move(timestampGenerator)),
      _frameCountProvider(std::move(frameCountProvider)),
      _fileStorage(std::move(fileStorage)),
      _logViewer(std::move(logViewer)) {}

Logger::~Logger() {
  Shutdown();
}

// Without a file storage this returns null, yet the opening line still goes to the other targets.
std::shared_ptr<LogIo> Logger::Initialize(std::shared_ptr<IBackgroundWorker> backgroundWorker) {
  if (_fileStorage) {
    _logIo = std::make_shared<LogIo>(_fileStorage, _unixTimeProvider, std::move(backgroundWorker));
    // Published after the LogIo is complete, so a thread that logs meanwhile sees either null or a
    // usable writer. _logIo keeps the object alive for this raw pointer.
    _logWriter = _logIo.get();
  }
  Print(Priority::Info, "LOG " + LocalDateAndTime(), nullptr, nullptr, {.Viewer = true, .Event = true});
  return _logIo;
}

void Logger::Shutdown() {
  if (_logIo) _logIo->Shutdown();
}

void Logger::Info(std::string_view text, const Object* context) {
  if (text.empty()) return;
  // PrintDetails calls Info without a context, which ends the recursion.
  if (context != nullptr) PrintDetails({}, {}, context, false);
  Print(Priority::Info, text, context, nullptr, {.Viewer = true, .Event = true});
}
void Logger::Warning(std::string_view text, LogLines lines, const Object* context) {
  if (text.empty()) return;
  PrintDetails("WARNING", lines, context, true);
  Print(Priority::Warning, text, context, nullptr, {.Viewer = true, .Event = true});
}
void Logger::Error(std::string_view text, LogLines lines, const Object* context) {
  if (text.empty()) return;
  PrintDetails("ERROR", lines, context, true);
  Print(Priority::Error, text, context, nullptr, {.Viewer = true, .Event = true});
}
void Logger::Exception(std::exception_ptr e, LogLines lines, const Object* context) {
  // Checked before the details, or a context and a stack would be logged for an exception that
  // Print then drops.
  if (IsLoggedAlready(e)) return;
  PrintDetails("EXCEPTION", lines, context, true);
  Print(Priority::Exception, {}, context, std::move(e), {.Viewer = true, .Event = true});
}
void Logger::Debug(std::string_view, const Object*) {}
void Logger::DebugWarning(std::string_view text, LogLines lines, const Object* context) {
  PrintDetails("DEBUG_WARNING", lines, context, false);
  // The context is left out because PrintDetails has already logged it. An empty text still leaves
  // the details in the log.
  Info(text);
}

std::shared_ptr<ILogger> Logger::GetWrapper(std::string_view name) {
  // Requires that a shared_ptr owns this logger; otherwise shared_from_this throws.
  return std::make_shared<LoggerWrapper>(shared_from_this(), name);
}

void Logger::PrintMessage(Priority priority, std::string_view message, const Object* context,
                          std::exception_ptr exception) {
  Print(priority, message, context, std::move(exception), {.Viewer = false, .Event = true});
}
void Logger::PrintMessageToFileOnly(Priority priority, std::string_view message, std::exception_ptr exception) {
  Print(priority, message, nullptr, std::move(exception), {.Viewer = false, .Event = false});
}

void Logger::PrintDetails(std::string_view source, LogLines lines, const Object* context, bool withStack) {
  if (_logViewer && context != nullptr) {
    if (std::string text = _logViewer->GetContextString(context); !text.empty()) Info("Context: " + text);
  }
  for (std::string_view line : lines) Info(std::string(source) + " INFO: " + std::string(line));
  // Skips CallStack, PrintDetails and the public method that called it, so the trace starts at the
  // code that logged.
  if (withStack) Info("Stacktrace:\n" + CallStack(3));
}

void Logger::Print(Priority priority, std::string_view message, const Object* context, std::exception_ptr exception,
                   Targets targets) {
  if (IsLoggedAlready(exception)) return;
  // Catches exceptions that arrive already turned into text, with no exception object to check.
  if (priority == Priority::Exception && message.find(LoggedMark) != std::string_view::npos) return;
  std::string text(message);
  if (exception) {
    if (!text.empty()) text += "\n";
    text += DescribeException(exception);
  }
  // Lines that are not for the viewer come from the console, whose observer has seen them.
  if (targets.Viewer) Console::Observe(ToLogType(priority), text);
  std::string line = MakeLine(priority, text);
  if (ILogWriter* writer = _logWriter) writer->Write(line);
  // The line is moved only after the writer has had it; from here on, the listeners and the viewer
  // use data.Message.
  LogData data{.Priority = priority, .Message = std::move(line)};
  if (targets.Event) LogAdded.Raise(data);
  if (targets.Viewer && _logViewer) {
    // Wrapped so that IsLoggedAlready can recognize the exception if the viewer's side logs it
    // again.
    auto logged = exception ? std::make_exception_ptr(LoggedException(std::move(exception))) : nullptr;
    _logViewer->Print(IsVerboseMode, priority, std::move(logged), data.Message, context);
  }
}

// A warning may read "[12.5] [1700000000] [42] [WARNING] text", while an Info line has no level
// field. The newline is part of the line, as the file writer joins lines without adding one.
std::string Logger::MakeLine(Priority priority, std::string_view message) const {
  std::string line;
  line.reserve(message.size() + 64);
  AppendField(line, _timestampGenerator, RoundedSeconds, std::chars_format::fixed);
  AppendField(line, _unixTimeProvider, &IUnixTimeProvider::GetUnixTimeSeconds);
  AppendField(line, _frameCountProvider, &IFrameCountProvider::GetFrameCount);
  if (std::string_view level = LevelName(priority); !level.empty()) {
    line += '[';
    line += level;
    line += "] ";
  }
  line += message;
  line += '\n';
  return line;
}

}  // namespace Halvik

/*
 * Writes log calls to the engine console. For warnings, errors and exceptions, the context, extra
 * lines and call stack go out first as [INFO] entries, and the message itself comes last at its
 * own level. The class holds no state.
 */
#include "framework/core/TestsEngineConsoleLogger.h"

#include "engine/base/Console.h"
#include "framework/core/LoggerWrapper.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/core/log/CallStack.h"

namespace Halvik {

namespace {

void WriteInfo(const std::string& text) {
  Console::Write(LogType::Log, "[INFO] " + text);
}

// Writes nothing when the path is empty.
void WriteContext(const Object* context) {
  if (const std::string path = GetHierarchy(context); !path.empty()) WriteInfo("Context: " + path);
}

// Warning("low", {"a"}) puts "[INFO] WARNING INFO: a" and a stack trace ahead of "low". The source
// name shows which kind of message the extra lines belong to.
void WriteDetails(std::string_view source, LogLines lines, const Object* context) {
  WriteContext(context);
  for (std::string_view line : lines) WriteInfo(std::string(source) + " INFO: " + std::string(line));
  WriteInfo("Stacktrace:\n" + CallStack(3));
}

}  // namespace

void TestsEngineConsoleLogger::Info(std::string_view text, const Object* context) {
  WriteContext(context);
  WriteInfo(std::string(text));
}
void TestsEngineConsoleLogger::Warning(std::string_view text, LogLines lines, const Object* context) {
  WriteDetails("WARNING", lines, context);
  Console::Write(LogType::Warning, text);
}
void TestsEngineConsoleLogger::Error(std::string_view text, LogLines lines, const Object* context) {
  WriteDetails("ERROR", lines, context);
  Console::Write(LogType::Error, text);
}
void TestsEngineConsoleLogger::Exception(std::exception_ptr e, LogLines lines, const Object* context) {
  WriteDetails("EXCEPTION", lines, context);
  Console::Write(LogType::Exception, DescribeException(e));
}
void TestsEngineConsoleLogger::Debug(std::string_view text, const Object* context) {
  WriteContext(context);
  Console::Write(LogType::Log, "[DEBUG] " + std::string(text));
}
// Debug warnings are written at the same level as ordinary ones, with nothing to mark them as
// debug.
void TestsEngineConsoleLogger::DebugWarning(std::string_view text, LogLines lines, const Object* context) {
  Warning(text, lines, context);
}

// A new logger does as well as this one, since there is no state to share.
std::shared_ptr<ILogger> TestsEngineConsoleLogger::GetWrapper(std::string_view name) {
  return std::make_shared<LoggerWrapper>(std::make_shared<TestsEngineConsoleLogger>(), name);
}

}  // namespace Halvik

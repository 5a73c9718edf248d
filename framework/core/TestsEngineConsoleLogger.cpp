#include "framework/core/TestsEngineConsoleLogger.h"

#include "engine/base/Console.h"
#include "framework/core/LoggerWrapper.h"

namespace Halvik {

namespace {

void WriteLines(TestsEngineConsoleLogger& logger, std::string_view source, LogLines lines, const Object* context) {
  if (std::string path = context == nullptr ? std::string() : context->ScenePath(); !path.empty()) {
    logger.Info("Context: " + path, nullptr);
  }
  for (std::string_view line : lines) logger.Info(std::string(source) + " INFO: " + std::string(line), nullptr);
}

}  // namespace

void TestsEngineConsoleLogger::Info(std::string_view text, const Object* context) {
  if (context != nullptr) WriteLines(*this, {}, {}, context);
  Console::Write(LogType::Log, "[INFO] " + std::string(text));
}
void TestsEngineConsoleLogger::Warning(std::string_view text, LogLines lines, const Object* context) {
  WriteLines(*this, "WARNING", lines, context);
  Console::Write(LogType::Warning, text);
}
void TestsEngineConsoleLogger::Error(std::string_view text, LogLines lines, const Object* context) {
  WriteLines(*this, "ERROR", lines, context);
  Console::Write(LogType::Error, text);
}
void TestsEngineConsoleLogger::Exception(std::exception_ptr e, LogLines lines, const Object* context) {
  WriteLines(*this, "EXCEPTION", lines, context);
  Console::Write(LogType::Exception, Describe(e));
}
void TestsEngineConsoleLogger::Debug(std::string_view text, const Object* context) {
  if (context != nullptr) WriteLines(*this, {}, {}, context);
  Console::Write(LogType::Log, "[DEBUG] " + std::string(text));
}
void TestsEngineConsoleLogger::DebugWarning(std::string_view text, LogLines lines, const Object* context) {
  Warning(text, lines, context);
}

std::shared_ptr<ILogger> TestsEngineConsoleLogger::GetWrapper(std::string_view name) {
  return std::make_shared<LoggerWrapper>(std::make_shared<TestsEngineConsoleLogger>(), name);
}

}  // namespace Halvik

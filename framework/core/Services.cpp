#include "framework/core/Services.h"

#include <mutex>

#include "engine/base/Console.h"
#include "framework/core/LoggerWrapper.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/TestsEngineConsoleLogger.h"

namespace Halvik {

namespace {

std::atomic<ServiceLocator*> current{nullptr};

struct Holder {
  std::shared_ptr<ServiceLocator> Locator;
  // Stored separately because other threads may log while the locator is being destroyed.
  std::mutex LoggerLock;
  std::shared_ptr<ILogger> Logger = std::make_shared<TestsEngineConsoleLogger>();
};

// Never destroyed: threads may still be logging during an abrupt exit.
Holder& TheHolder() {
  static auto* holder = new Holder;
  return *holder;
}

std::shared_ptr<ILogger> CurrentLogger() {
  Holder& holder = TheHolder();
  std::scoped_lock guard(holder.LoggerLock);
  return holder.Logger;
}

// Looks up the current logger on every call, because its wrappers may predate the services.
class LateLogger : public ILogger {
 public:
  void Info(std::string_view text, const Object* context) override { CurrentLogger()->Info(text, context); }
  void Warning(std::string_view text, LogLines lines, const Object* context) override {
    CurrentLogger()->Warning(text, lines, context);
  }
  void Error(std::string_view text, LogLines lines, const Object* context) override {
    CurrentLogger()->Error(text, lines, context);
  }
  void Exception(std::exception_ptr e, LogLines lines, const Object* context) override {
    CurrentLogger()->Exception(std::move(e), lines, context);
  }
  void Debug(std::string_view text, const Object* context) override { CurrentLogger()->Debug(text, context); }
  void DebugWarning(std::string_view text, LogLines lines, const Object* context) override {
    CurrentLogger()->DebugWarning(text, lines, context);
  }
  std::shared_ptr<ILogger> GetWrapper(std::string_view name) override {
    return std::make_shared<LoggerWrapper>(std::make_shared<LateLogger>(), name);
  }
};

}  // namespace

ServiceLocator* Services::Internal() {
  ServiceLocator* locator = current;
  if (locator == nullptr) Console::Write(LogType::Error, "MISSING SERVICE LOCATOR");
  return locator;
}

bool Services::Initialized() {
  return current != nullptr;
}

std::shared_ptr<ILogger> Services::Log() {
  Internal();
  return CurrentLogger();
}

void Services::SetServiceLocator(std::shared_ptr<ServiceLocator> locator) {
  Holder& holder = TheHolder();
  // Shutdown callbacks may still use the services and the logger.
  if (holder.Locator) holder.Locator->Shutdown();
  std::shared_ptr<ILogger> logger = std::make_shared<TestsEngineConsoleLogger>();
  if (locator) logger = locator->Logger;
  {
    std::scoped_lock guard(holder.LoggerLock);
    holder.Logger.swap(logger);
  }
  current = locator.get();
  holder.Locator.swap(locator);
}

std::shared_ptr<ILogger> LoggerFor(std::string_view tag) {
  return LateLogger().GetWrapper(tag);
}

}  // namespace Halvik

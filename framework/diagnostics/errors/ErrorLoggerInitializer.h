#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "framework/diagnostics/errors/ErrorLoggerSettings.h"
#include "framework/diagnostics/errors/IErrorLogger.h"
#include "framework/diagnostics/errors/SuppressErrors.h"

namespace Halvik::ErrorLogger {

class LogsReader;

// Reports every logged warning, error and exception from its start on, and creates the stall detectors.
class ErrorLoggerInitializer : public Component, public IEventListener<SuppressErrors> {
 public:
  void OnEvent(SuppressErrors& table) override;

  std::shared_ptr<ErrorLogger::LogsReader> LogsReader;

 protected:
  // Both are called on the main thread; reports use their latest answers.
  virtual std::string GetPlayerId() = 0;
  virtual std::string GetBackendUri() = 0;

  void Start() override;
  void Update() override;
  void ShutDown();

 private:
  friend struct ErrorLoggerInitializerType;
  class LogForwarder;

  void Create(const ErrorLoggerSettings& settings);

  std::string _settings = "Halvik/ErrorLoggerSettings";  // the asset's path
  std::shared_ptr<IErrorLogger> _errorLogger;
  std::shared_ptr<LogForwarder> _forwarder;
};

}  // namespace Halvik::ErrorLogger

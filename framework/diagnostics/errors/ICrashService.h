#pragma once

#include <exception>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"

namespace Halvik::ErrorLogger {

enum class CrashEventLevel { Debug, Info, Warning, Error, Fatal };

struct CrashEvent {
  std::string Message;
  std::exception_ptr Exception;
  std::optional<CrashEventLevel> Level;
  std::string UserId;
  std::string Release;
  std::string ServerName;
  std::vector<std::string> Fingerprint;  // the service groups events by it
  std::map<std::string, std::string> Extra;
  std::map<std::string, std::string> Tags;
};

struct CrashServiceOptions {
  bool Debug = false;
  std::string Environment;
  // Sees every event before it is sent, and may change it. Returns false to drop it.
  std::function<bool(CrashEvent&)> BeforeSend;
};

// The platform's crash-reporting service. Thread-safe once it is initialized.
class ICrashService : public ICustomService, public std::enable_shared_from_this<ICrashService> {
 public:
  virtual void Initialize(CrashServiceOptions options) = 0;
  virtual void Capture(CrashEvent event) = 0;  // may block
  virtual void Close() = 0;
};

}  // namespace Halvik::ErrorLogger

#pragma once

#include <atomic>
#include <memory>

#include "framework/core/ServiceLocator.h"
#include "framework/diagnostics/errors/ICrashService.h"

namespace Halvik {

// Stands in for the crash-reporting service: each event becomes a JSON file in the data folder.
class LocalCrashService : public ErrorLogger::ICrashService {
 public:
  static constexpr const char* Folder = "crash-events";

  explicit LocalCrashService(const ServiceLocator& core) : _storage(core.FileStorage), _clock(core.UnixTimeProvider) {}

  void Initialize(ErrorLogger::CrashServiceOptions options) override;
  void Capture(ErrorLogger::CrashEvent event) override;
  void Close() override { _isOpen = false; }

 private:
  const std::shared_ptr<IFileStorage> _storage;
  const std::shared_ptr<IUnixTimeProvider> _clock;
  ErrorLogger::CrashServiceOptions _options;
  std::atomic<bool> _isOpen = false;
  std::atomic<std::size_t> _number = 0;
};

}  // namespace Halvik

#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "framework/assets/loading/IAssetFileLoader.h"
#include "framework/core/ILogger.h"

namespace Halvik {

// The file loaders by file type. Filled during composition; thread-safe afterwards.
class FileLoadersProvider : public IAssetDelay {
 public:
  explicit FileLoadersProvider(const std::shared_ptr<ILogger>& logger);  // the logger may be null

  void Add(std::shared_ptr<IAssetFileLoader> loader);
  // Falls back to another variant. Logs an error and returns null if no loader serves the extension.
  std::shared_ptr<IAssetFileLoader> GetFileLoader(std::string_view extension, std::int32_t variant = 0) const;

  std::int32_t DelayMilliseconds() const override { return _delayMilliseconds; }
  void SetDelayMilliseconds(std::int32_t milliseconds) override;

 private:
  const std::shared_ptr<ILogger> _logger;
  std::vector<std::shared_ptr<IAssetFileLoader>> _loaders;
  std::atomic<std::int32_t> _delayMilliseconds{0};
};

}  // namespace Halvik

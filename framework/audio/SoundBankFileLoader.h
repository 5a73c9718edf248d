#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "framework/assets/loading/IAssetFileLoader.h"

namespace Halvik {

class IDispatcher;
class IFileStorage;

// Completes the request of a sound bank. It holds no data, because the bank stays in the audio runtime.
class AssetResourceSoundBank final : public IAssetResource {
 public:
  explicit AssetResourceSoundBank(std::string fileName) : Resource(std::move(fileName)) {}

  const std::string Resource;
};

// Reads a bank file on the calling thread and passes it to the audio manager on the main thread. Thread-safe.
class SoundBankFileLoader : public IAssetFileLoader {
 public:
  SoundBankFileLoader(std::shared_ptr<IFileStorage> fileStorage, std::shared_ptr<IDispatcher> dispatcher,
                      std::shared_ptr<ILogger> logger);

  std::string_view Extension() const override { return "bank"; }
  std::int32_t Variant() const override { return 0; }
  void Load(const std::shared_ptr<AssetRequest>& request) override;
  void Load(const std::shared_ptr<AssetRequest>& request, AssetFileData data) override;

  std::int32_t DelayMilliseconds() const override { return _delayMilliseconds; }
  void SetDelayMilliseconds(std::int32_t milliseconds) override { _delayMilliseconds = milliseconds; }

 private:
  const std::shared_ptr<IFileStorage> _fileStorage;
  const std::shared_ptr<IDispatcher> _dispatcher;
  const std::shared_ptr<ILogger> _logger;
  std::atomic<std::int32_t> _delayMilliseconds{0};  // has no effect on banks
};

}  // namespace Halvik

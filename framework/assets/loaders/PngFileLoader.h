/*
 * Declares the loader that gets a PNG's bytes from storage or from its caller. Both Load overloads
 * end up in Decode, the one without data by way of ReadAndDecode. The services are fixed at
 * construction, so the delay is the only member that changes afterwards.
 */
#pragma once

#include <atomic>
#include <memory>
#include <vector>

#include "framework/assets/loading/IAssetFileLoader.h"
#include "framework/core/ILogger.h"

namespace Halvik {

class IBackgroundWorker;
class IDispatcher;
class IFileStorage;
class IThreadRun;

// Turns a PNG file into a sprite. Files are read and decoded on background threads, and requests end on the main
// thread. Create it with std::make_shared. Thread-safe.
class PngFileLoader : public IAssetFileLoader, public std::enable_shared_from_this<PngFileLoader> {
 public:
  PngFileLoader(const std::shared_ptr<ILogger>& logger, std::shared_ptr<IFileStorage> fileStorage,
                std::shared_ptr<IDispatcher> dispatcher, std::shared_ptr<IBackgroundWorker> backgroundWorker);

  std::string_view Extension() const override { return "png"; }
  std::int32_t Variant() const override { return 0; }
  void Load(const std::shared_ptr<AssetRequest>& request) override;
  void Load(const std::shared_ptr<AssetRequest>& request, AssetFileData data) override;

  std::int32_t DelayMilliseconds() const override { return _delayMilliseconds; }
  void SetDelayMilliseconds(std::int32_t milliseconds) override { _delayMilliseconds = milliseconds; }

 private:
  void ReadAndDecode(const std::shared_ptr<AssetRequest>& request, IThreadRun& run);
  // Decodes on the calling thread, which is why Load moves it off the main thread.
  void Decode(const std::shared_ptr<AssetRequest>& request, const std::vector<std::byte>& file);

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IFileStorage> _fileStorage;
  const std::shared_ptr<IDispatcher> _dispatcher;
  const std::shared_ptr<IBackgroundWorker> _backgroundWorker;
  // Atomic because Decode reads it on a background thread while the setter may run on another.
  std::atomic<std::int32_t> _delayMilliseconds{0};
};

}  // namespace Halvik

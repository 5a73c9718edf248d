/*
 * Turns PNG bytes into a texture and completes the request with a sprite. A request without data
 * is read on a background thread, with retries, and then joins the path for requests that arrive
 * with their bytes. That path decodes in place on a background thread, or moves the work to one
 * when called on the main thread. Failures found while reading or decoding go through
 * FailOnMainThread, and a success runs as a sequence that first waits out the configured delay.
 */
#include "framework/assets/loaders/PngFileLoader.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/MainThread.h"
#include "engine/draw/Sprite.h"
#include "framework/assets/loaders/LoaderSteps.h"
#include "framework/core/files/IFileStorage.h"
#include "framework/core/threads/IBackgroundWorker.h"

namespace Halvik {
namespace {

constexpr int MaxPngReads = 3;
constexpr std::int32_t PngRetryDelayMs = 200;
// 64 << 20 is 67,108,864 bytes, or 64 MiB. A file of exactly this size still passes, because only
// larger ones are refused.
constexpr std::int64_t MaxPngBytes = 64 << 20;

std::vector<std::byte> ReadPngFile(IFileStorage& storage, const std::string& path) {
  const auto stream = storage.GetFileStream(path, FileMode::Open, FileAccess::Read, false);
  if (!stream) throw std::runtime_error("the file cannot be opened");
  if (storage.GetFileSize(path) > MaxPngBytes) throw std::runtime_error("the file is too large");
  // A read without a result becomes an empty vector and not an exception, so ReadAndDecode does
  // not retry it. The Load overload with data then fails the request.
  return stream->ReadBytes().value_or(std::vector<std::byte>());
}

// The parameters are taken by value because the sequence's frame outlives the call that creates
// it.
Sequence CompleteWithPicture(std::shared_ptr<AssetRequest> request, std::shared_ptr<Texture> texture,
                             std::int32_t delayMilliseconds) {
  co_await WaitForDeveloperDelay(delayMilliseconds);
  request->Complete(std::make_shared<AssetResourceSprite>(std::make_shared<Sprite>(std::move(texture))));
}

}  // namespace

PngFileLoader::PngFileLoader(const std::shared_ptr<ILogger>& logger, std::shared_ptr<IFileStorage> fileStorage,
                             std::shared_ptr<IDispatcher> dispatcher,
                             std::shared_ptr<IBackgroundWorker> backgroundWorker)
    : _logger(logger->GetWrapper("PNG_LOADER")),
      _fileStorage(std::move(fileStorage)),
      _dispatcher(std::move(dispatcher)),
      _backgroundWorker(std::move(backgroundWorker)) {}

void PngFileLoader::Load(const std::shared_ptr<AssetRequest>& request) {
  if (request->Handle->IsReleased()) {
    request->Fail();
    return;
  }
  if (request->DownloadComplete()) return;
  request->Handle->StartLoading();
  const auto run = _backgroundWorker->TryExecuteOnBackgroundThread(
      [self = shared_from_this(), request](IDispatcher&, IThreadRun& run) { self->ReadAndDecode(request, run); },
      "loading png file - " + request->Handle->FullPath());
  // Without a run the job will not start, so nothing else would end the request.
  if (!run) request->Fail();
}

void PngFileLoader::ReadAndDecode(const std::shared_ptr<AssetRequest>& request, IThreadRun& run) {
  const std::string path = request->Handle->FullPath();
  std::vector<std::byte> file;
  // Failed reads 1 and 2 are each followed by a 200 ms wait, and read 3 gives up. A wait that
  // returns false ends the retries at once.
  for (int reads = 1;; ++reads) {
    try {
      file = ReadPngFile(*_fileStorage, path);
      break;
    } catch (const std::exception&) {
      if (reads < MaxPngReads && run.Wait(PngRetryDelayMs, "waiting for file to load from previous exception"))
        continue;
      _logger->Exception(std::current_exception(), {"cannot load file: " + path});
      FailOnMainThread(*_dispatcher, request);
      return;
    }
  }
  Load(request, std::move(file));
}

void PngFileLoader::Load(const std::shared_ptr<AssetRequest>& request, AssetFileData data) {
  // The data can also hold an opened bundle, as StreamingAssetLoader passes for engine bundles.
  // The pointer is then null and the request fails.
  auto* file = std::get_if<std::vector<std::byte>>(&data);
  if (file == nullptr || file->empty()) {
    _logger->Error(Format("data is not byte[] : {0}", request->AssetInfo().ToString()));
    FailOnMainThread(*_dispatcher, request);
    return;
  }
  if (!MainThread::IsCurrent()) {
    Decode(request, *file);
    return;
  }
  // The bytes are moved into the job, so `file` must not be used after this line. `self` keeps the
  // loader alive until the job has run.
  auto decode = [self = shared_from_this(), request, file = std::move(*file)](IDispatcher&, IThreadRun&) {
    self->Decode(request, file);
  };
  if (!_backgroundWorker->TryExecuteOnBackgroundThread(std::move(decode), "decoding png file")) request->Fail();
}

void PngFileLoader::Decode(const std::shared_ptr<AssetRequest>& request, const std::vector<std::byte>& file) {
  const DecodingTurn turn;
  const std::string fileName = request->AssetInfo().FileName;
  std::shared_ptr<Texture> texture;
  try {
    texture = Texture::FromPng({reinterpret_cast<const char*>(file.data()), file.size()}, fileName);
  } catch (const std::exception& error) {
    _logger->Error("error loading file by png file loader", {error.what(), fileName});
    FailOnMainThread(*_dispatcher, request);
    return;
  }
  // The delay is read here, once, so a later SetDelayMilliseconds does not change a picture that
  // is already decoded.
  RunRequestSequence(*_dispatcher, _logger, request, [request, texture, delay = DelayMilliseconds()] {
    return CompleteWithPicture(request, texture, delay);
  });
}

}  // namespace Halvik

/*
 * Brings a bank from disk or from supplied bytes into the audio manager. The overload that reads
 * the file hands its bytes to the other one, which queues the bank load on the main thread and
 * then completes or fails the request there.
 */
#include "framework/audio/SoundBankFileLoader.h"

#include "engine/base/Format.h"
#include "framework/assets/loaders/LoaderSteps.h"
#include "framework/audio/FMODAudioManager.h"
#include "framework/core/FindService.h"

namespace Halvik {
namespace {

// The cast is needed because LoadBank is not part of IAudioManager. Exceptions become false so
// that the caller still reaches Fail and the request does not stay open.
bool TryLoadBank(ILogger& logger, std::span<const std::byte> bytes, const AssetInfo& info) {
  auto* manager = dynamic_cast<FMODAudioManager*>(FindService<IAudioManager>());
  try {
    if (manager == nullptr || !manager->LoadBank(bytes, info)) return false;
  } catch (const std::exception& error) {
    logger.Warning("exception loading sound bank", {info.ToString(), error.what()});
    return false;
  }
  logger.Info(Format("loading sound bank: {0}", info.ToString()));
  return true;
}

}  // namespace

SoundBankFileLoader::SoundBankFileLoader(std::shared_ptr<IFileStorage> fileStorage,
                                         std::shared_ptr<IDispatcher> dispatcher, std::shared_ptr<ILogger> logger)
    : _fileStorage(std::move(fileStorage)), _dispatcher(std::move(dispatcher)), _logger(std::move(logger)) {}

void SoundBankFileLoader::Load(const std::shared_ptr<AssetRequest>& request) {
  if (request->DownloadComplete()) return;
  const std::string path = request->Handle->FullPath();
  const auto stream = _fileStorage->GetFileStream(path, FileMode::Open, FileAccess::Read, false);
  auto bytes = stream ? stream->ReadBytes() : std::nullopt;
  if (!bytes || bytes->empty()) {
    _logger->Warning("cannot load sound file data", {path, request->AssetInfo().ToString()});
    FailOnMainThread(*_dispatcher, request);
    return;
  }
  Load(request, std::move(*bytes));
}

void SoundBankFileLoader::Load(const std::shared_ptr<AssetRequest>& request, AssetFileData data) {
  auto* bytes = std::get_if<std::vector<std::byte>>(&data);
  if (bytes == nullptr) {
    FailOnMainThread(*_dispatcher, request);
    return;
  }
  auto load = [logger = _logger, request, bytes = std::move(*bytes)] {
    const AssetInfo info = request->AssetInfo();
    // The bank is loaded before the release check, so a request released meanwhile fails although
    // its bank stays available to the manager.
    if (TryLoadBank(*logger, bytes, info) && !request->Handle->IsReleased()) {
      request->Complete(std::make_shared<AssetResourceSoundBank>(info.FileName));
    } else {
      request->Fail();
    }
  };
  // If the dispatcher refuses the task, nothing else would end the request, so it fails on the
  // calling thread.
  if (!_dispatcher->TryExecuteOnMainThreadAsync(std::move(load))) request->Fail();
}

}  // namespace Halvik

/*
 * Picks a source for each requested file and runs the downloads. Load sends a request to a copy in
 * the data folder, to a shipped file or to the download queue, which ExecuteRequests empties while
 * slots are free. The map of running downloads holds, for each file id, the requests that joined
 * later, and EndDownload hands them back so that one result serves them all. Failed requests of
 * screens are kept in a list until a timer or a returning connection starts them again.
 */
#include "framework/assets/web/AssetWebProvider.h"

#include "engine/base/Console.h"
#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "framework/assets/bundles/AssetBundleUnloadHelper.h"
#include "framework/assets/bundles/AssetBundleWrapper.h"
#include "framework/assets/catalogue/AssetNameRules.h"
#include "framework/assets/loaders/FileLoadersProvider.h"
#include "framework/assets/loaders/StreamingAssetLoader.h"
#include "framework/assets/web/WebRequests.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/files/IFileStorage.h"
#include "framework/core/threads/IBackgroundWorker.h"
#include "framework/net/NetworkEvents.h"

namespace Halvik {

namespace {

// Requests of screens have priority 0 and go first.
constexpr std::int32_t RepeatedPriority = 1;
// Goes last, because these requests only replace a copy that is already shipped.
constexpr std::int32_t BetterQualityPriority = 2;

// The pause doubles after each failed repeat: 5, 10, 20, 40, 80 and 160 seconds, then 300 instead
// of 320, and 300 from there on.
constexpr float FirstPauseSeconds = 5;
constexpr float LongestPauseSeconds = 300;

AssetsConfig EffectiveSettings(const AssetsConfig* settings) {
  if (settings == nullptr) {
    return {.DownloadingTimeoutSec = AssetWebProvider::DEFAULT_TIMEOUT_SECONDS, .RetryDelayMS = 1};
  }
  AssetsConfig effective = *settings;
  if (effective.DownloadingTimeoutSec < 1) effective.DownloadingTimeoutSec = AssetsConfig().DownloadingTimeoutSec;
  // With a limit of 0 there would never be a free slot, and the queue would stand still.
  effective.MaxConcurrentAssetsDownloading = std::max(effective.MaxConcurrentAssetsDownloading, 1u);
  return effective;
}

DeviceGraphicsQuality QualityOfDevice() {
  return DeviceInfo::PerformanceProfile().GetGraphicsQuality();
}

// Joins the two with exactly one slash and encodes the name byte by byte: "cdn//" and "a b.png"
// give "cdn/a%20b.png". A character of several UTF-8 bytes becomes several escapes.
std::string FileUrl(std::string url, std::string_view fileName) {
  while (url.ends_with('/')) url.pop_back();
  url += '/';
  // The bytes must be unsigned, because std::isalnum is undefined for negative values and the
  // escape needs a number from 0 to 255.
  for (const unsigned char byte : fileName) {
    const bool isPlain = byte < 0x80 && (std::isalnum(byte) != 0 || byte == '_' || byte == '.' || byte == '-');
    url += isPlain ? std::string(1, static_cast<char>(byte)) : Format("%{0:X2}", static_cast<int>(byte));
  }
  return url;
}

bool IsUnsaved(const std::exception_ptr& error) {
  try {
    // An exception_ptr shows its type only when it is rethrown, so the catch clauses do the test.
    std::rethrow_exception(error);
  } catch (const UnsavedFileException&) {
    return true;
  } catch (...) {
    return false;
  }
}

std::string DescribeDownloadError(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const WebRequestException& failure) {
    return Format("{0}\n{1}", failure.what(), failure.Cause);
  } catch (...) {
    return DescribeException();
  }
}

// Closes the bundle of a lower-quality copy before its replacement is opened.
Sequence UnloadBundleOf(std::shared_ptr<AssetHandle> handle, std::uint32_t framesToWait) {
  const auto resource = handle->GetResource();
  // Without a bundle there is nothing to close, so the replacement need not wait.
  if (!resource || !resource->AssetBundle()) co_return;
  resource->Release();
  co_await WaitForFrames(static_cast<int>(framesToWait));
}

}  // namespace

// The loader of shipped files is built from other members, so these must be declared before it in
// the class: members are initialized in the order of declaration, not of this list.
AssetWebProvider::AssetWebProvider(Setup setup)
    : _settings(EffectiveSettings(setup.Settings.get())),
      _fileStorage(setup.FileStorage),
      _dispatcher(setup.BackgroundWorker->Dispatcher()),
      _logger(setup.Logger->GetWrapper("WEB_ASSETS")),
      _fileLoaders(setup.FileLoaders),
      _shippedFiles(std::make_shared<StreamingAssetLoader>(setup.Logger, _dispatcher, setup.BackgroundWorker,
                                                           _fileLoaders, setup.UnloadHelper, _fileStorage,
                                                           setup.Verifier)),
      _reloadGame(std::move(setup.ReloadGame)),
      _cdnAddress(std::move(setup.CdnAddress)) {
  if (setup.ApplicationController != nullptr) {
    setup.ApplicationController->AddOnApplicationQuit({this, &AssetWebProvider::OnQuit});
  }
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<NetworkStatusEvent>(this);
}

std::int32_t AssetWebProvider::DelayMilliseconds() const {
  return _fileLoaders->DelayMilliseconds();
}

void AssetWebProvider::SetDelayMilliseconds(std::int32_t milliseconds) {
  _fileLoaders->SetDelayMilliseconds(milliseconds);
}

// --- Choosing the source

bool AssetWebProvider::IsCachedLocally(const AssetInfo& assetInfo) const {
  if (!AssetNameRules::IsSafeFileName(assetInfo.FileName)) return false;
  return _shippedFiles->HasAsset(assetInfo, QualityOfDevice()) || IsInDataFolder(assetInfo);
}

bool AssetWebProvider::IsInDataFolder(const AssetInfo& info) const {
  // A power cut can leave an empty file.
  return !_fileStorage->IsFileEmpty(AssetsConfig::DownloadPath(info.FileName));
}

// The limit is the free space noted when a file last failed to save for lack of room. The disk
// counts as full until more than that is free.
bool AssetWebProvider::IsDiskFull() const {
  return FreeSpace(_fileStorage->PersistentDataPath()) <= _tooLittleSpace;
}

std::shared_ptr<AssetRequest> AssetWebProvider::Enqueue(const AssetInfo& assetInfo, AssetRequestQueue& queue,
                                                        Ref<SceneObject> assetParent, bool downloadOnly) {
  if (!AssetNameRules::IsSafeFileName(assetInfo.FileName)) {
    _logger->Error(Format("invalid file name of graphic with id: {0}", assetInfo.ID));
    return nullptr;
  }
  const bool isLocal = IsCachedLocally(assetInfo);
  auto request =
      std::make_shared<AssetRequest>(_logger, assetInfo, isLocal, std::move(assetParent), nullptr, downloadOnly);
  if (isLocal) {
    // A local request goes in front of the first one that needs a download, but behind earlier
    // local ones: with L1 and R1 queued, L2 makes the order L1, L2, R1.
    queue.EnqueueBefore(request, [](const Request& queued) { return !queued->IsCachedLocally; });
  } else {
    _onAssetDownloading.Raise(assetInfo);
    queue.Enqueue(request);
  }
  return request;
}

// True means that the load was started or queued, not that it has succeeded; the outcome arrives
// through the handle. An exception while choosing the source fails the request, so its listeners
// are not left waiting.
bool AssetWebProvider::Load(const std::shared_ptr<AssetRequest>& request) {
  if (!request || request->AssetInfo().FileName.empty()) return false;
  try {
    return ChooseSource(request);
  } catch (...) {
    _logger->Error("error loading asset by web provider", {DescribeException()});
    request->Fail();
    return false;
  }
}

bool AssetWebProvider::ChooseSource(const Request& request) {
  const AssetInfo info = request->AssetInfo();
  if (!request->IsCachedLocally || !HasCorrectSize(info)) {
    QueueDownload(request);
    return true;
  }
  // A copy in the data folder is preferred to a shipped one.
  if (!IsInDataFolder(info)) return LoadShippedFile(request);
  request->Source = AssetSource::Remote;
  // A running download of the same id may be writing this file, so the request joins it instead of
  // reading.
  return WaitForRunningDownload(request) || LoadLocalFile(request);
}

bool AssetWebProvider::HasCorrectSize(const AssetInfo& info) const {
  if (!_settings.CheckFileSize) return true;
  const std::int64_t size = _fileStorage->GetFileSize(AssetsConfig::DownloadPath(info.FileName));
  // A catalogue size of 0 means unknown, and then any file that is not empty passes. With 600
  // listed, a stored file of 512 bytes fails.
  if (size != 0 && (info.FileSize == 0 || size == info.FileSize)) return true;
  _logger->Info(
      Format("file {0} has incorrect size {1}. Should be {2}. Downloading again.", info.FileName, size, info.FileSize));
  return false;
}

bool AssetWebProvider::LoadLocalFile(const Request& request) {
  if (request->DownloadComplete()) return true;
  const AssetInfo info = request->AssetInfo();
  _logger->Info(Format("loading local file: {0}", info.ToString()));
  try {
    if (const auto loader = _fileLoaders->GetFileLoader(info.Type, 0)) {
      request->Handle->SetFullPath(_fileStorage->GetAbsolutePath(AssetsConfig::DownloadPath(info.FileName)));
      loader->Load(request);
      return true;
    }
    _logger->Error("no proper asset loader found for asset type: " + info.Type);
  } catch (...) {
    _logger->Error("error loading local file by web provider", {DescribeException()});
  }
  // Reached both when no loader fits the type and when one throws, so either way the request is
  // failed here.
  request->Fail();
  return false;
}

bool AssetWebProvider::LoadShippedFile(const Request& request) {
  const AssetInfo info = request->AssetInfo();
  const DeviceGraphicsQuality quality = QualityOfDevice();
  if (!_shippedFiles->HasAsset(info, quality)) {
    request->Fail();
    return false;
  }
  request->Source = AssetSource::Stream;
  // Only a copy of another quality is shipped. It is loaded first, and the wanted file is
  // downloaded once that load completes. `info` was copied before the handle is changed, so it
  // still names the wanted file.
  if (!_shippedFiles->HasExactAsset(info)) {
    const StreamingAssetInfo other = _shippedFiles->GetStreamingAssetInfo(info.ID, quality).value();
    request->Handle->ChangeAssetToLoad({other.Id, other.FileName});
    request->Handle->OnCompleted([weak = weak_from_this(), info](AssetHandle& handle) {
      if (const auto provider = weak.lock()) provider->DownloadBetterQuality(handle.shared_from_this(), info);
    });
  }
  _shippedFiles->Load(request);
  return true;
}

// The download has a request and a handle of its own, and its result is moved into the handle that
// the screen already holds. The lambdas keep that handle alive until then.
void AssetWebProvider::DownloadBetterQuality(const std::shared_ptr<AssetHandle>& handle, const AssetInfo& info) {
  const auto unload = [handle, frames = _settings.WaitFramesBeforeAssetUnloadAndUpdate] {
    return UnloadBundleOf(handle, frames);
  };
  const auto request = std::make_shared<AssetRequest>(_logger, info, false, nullptr, unload);
  request->Priority = BetterQualityPriority;
  request->Handle->OnCompleted([handle](AssetHandle& better) { handle->UpdateResource(better); });
  QueueDownload(request);
}

void AssetWebProvider::DownloadAfterPause(FailedFile file) {
  ICoroutineRunner* runner = Services::Initialized() ? Services::Core()->CoroutineRunner() : nullptr;
  if (runner == nullptr) return;
  // The list and the timer share the entry. Being in the list is what marks it as still due.
  const auto& failed = _failedFiles.emplace_back(std::make_shared<FailedFile>(std::move(file)));
  const auto download = [weak = weak_from_this(), failed] {
    if (const auto provider = weak.lock()) provider->DownloadAgain(failed);
  };
  runner->ScheduleWithSecondsRealtime(download, failed->PauseSeconds);
}

void AssetWebProvider::DownloadAgain(const std::shared_ptr<FailedFile>& file) {
  // Both the timer and a returning connection can call this for one entry. The first call removes
  // it, and the second finds nothing and stops, so the file is not requested twice.
  const bool isWaiting = std::erase(_failedFiles, file) > 0;
  if (!isWaiting || file->Handle->IsReleased()) return;
  const auto request = std::make_shared<AssetRequest>(_logger, file->Info, false, nullptr);
  // This priority also keeps OnDownloadError from scheduling the file; the callback below does
  // that with the longer pause.
  request->Priority = RepeatedPriority;
  request->Handle->OnCompleted([weak = weak_from_this(), file](AssetHandle& repeated) {
    const auto provider = weak.lock();
    if (provider && repeated.AwaitsDownload()) {
      provider->DownloadAfterPause({file->Handle, file->Info, std::min(2 * file->PauseSeconds, LongestPauseSeconds)});
    } else {
      file->Handle->UpdateResource(repeated);
    }
  });
  QueueDownload(request);
}

void AssetWebProvider::OnEvent(NetworkStatusEvent& event) {
  const bool isConnected = event.Status == NetworkStatusEvent::StatusType::Connected;
  // The exchange stores the new state and returns the old one, so only a change from disconnected
  // to connected counts. Repeated reports of a working connection start nothing.
  const bool isBack = std::exchange(_isDisconnected, !isConnected) && isConnected;
  if (!isBack || IsDiskFull()) return;
  // A copy is walked, because DownloadAgain erases from the list.
  for (const auto& file : std::vector(_failedFiles)) {
    file->PauseSeconds = FirstPauseSeconds;
    DownloadAgain(file);
  }
}

// --- Downloading

void AssetWebProvider::QueueDownload(const Request& request) {
  request->Source = AssetSource::Remote;
  // Smaller numbers go first and equal ones keep their order: with 0, 1, 1 and 2 queued, a new 1
  // lands just before the 2.
  _downloadQueue.EnqueueBefore(request, [&](const Request& queued) { return queued->Priority > request->Priority; });
  _dispatcher->TryExecuteOnMainThreadAsync([weak = weak_from_this()] {
    if (const auto provider = weak.lock()) provider->ExecuteRequests();
  });
}

bool AssetWebProvider::WaitForRunningDownload(const Request& request) {
  // The search and the addition share one lock, so EndDownload cannot take the list away between
  // them and leave this request without an answer.
  std::scoped_lock guard(_lock);
  const auto running = _inProgress.find(request->Handle->Id());
  if (running == _inProgress.end()) return false;
  running->second.push_back(request);
  return true;
}

void AssetWebProvider::ExecuteRequests() {
  // The lock is held only for the count, because the steps in the loop take it themselves.
  const auto hasFreeSlot = [this] {
    std::scoped_lock guard(_lock);
    return _inProgress.size() < _settings.MaxConcurrentAssetsDownloading;
  };
  while (!_dispatcher->IsAppShuttingDown() && hasFreeSlot()) {
    const Request request = _downloadQueue.Dequeue();
    if (!request) return;
    if (request->Handle->IsReleased()) {
      _logger->Info("asset released before downloading\n" + request->AssetInfo().ToString());
      request->Fail();
    } else if (WaitForRunningDownload(request)) {
      continue;  // two downloads of one file would write to the same place
    } else if (!request->IsCachedLocally && IsInDataFolder(request->AssetInfo())) {
      LoadLocalFile(request);  // an earlier request has fetched it meanwhile
    } else {
      StartDownload(request);
    }
  }
}

void AssetWebProvider::StartDownload(const Request& request) {
  const AssetInfo info = request->AssetInfo();
  {
    std::scoped_lock guard(_lock);
    // Takes the slot before anything can fail, so each way out goes through EndDownload. The list
    // starts empty: the request that runs the download is not in it.
    _inProgress.try_emplace(info.ID);
  }
  const std::string server = _cdnAddress ? _cdnAddress() : "";
  // A missing address is treated as a failed download and can be repeated later, while a download
  // object that cannot be created fails its requests for good.
  if (server.empty()) {
    OnDownloadError(request, "", std::make_exception_ptr(std::runtime_error("cannot get asset url")));
    return;
  }
  const std::string url = FileUrl(server, info.FileName);
  _logger->Info("downloading: " + url);
  const auto download = FileDownload::Create(_forcedApiType.value_or(_settings.WebRequestApi));
  if (!download) {
    _logger->Error("unable to create web request");
    for (const Request& waiting : EndDownload(request)) waiting->Fail();
    return;
  }

  const Promise<> done = download->Get({
      .Url = url,
      .TimeoutSeconds = _settings.DownloadingTimeoutSec,
      .Retries = _settings.DownloadingRetries,
      .RetriesDelayMS = _settings.RetryDelayMS,
      .OnRetry = [logger = _logger,
                  url](std::int32_t retry) { logger->Info(Format("retrying {0} : {1})", retry, url)); },
      .FilePath = AssetsConfig::DownloadPath(info.FileName),
      .FileSize = info.FileSize,
  });
  // A strong pointer keeps the provider alive until the download ends, unlike the weak ones used
  // for timers and queued calls.
  const auto self = shared_from_this();
  done.Then([self, request] {
        for (const Request& waiting : self->EndDownload(request)) self->LoadLocalFile(waiting);
      })
      .Catch([self, request, url](const std::exception_ptr& error) { self->OnDownloadError(request, url, error); })
      .Then([self] { self->ExecuteRequests(); });
}

void AssetWebProvider::OnDownloadError(const Request& request, const std::string& url,
                                       const std::exception_ptr& error) {
  _logger->Info(
      Format("unable to download graphic asset\nurl: {0}\nexception:\n{1}", url, DescribeDownloadError(error)));
  const bool isUnsaved = IsUnsaved(error);
  const std::int64_t free = FreeSpace(_fileStorage->PersistentDataPath());
  // Only a file that could not have fitted marks the disk as full. If 50 MB cannot be saved with
  // 40 MB free, the limit becomes 40 MB; with 60 MB free, the cause was another one and the limit
  // stays.
  if (isUnsaved && free <= request->AssetInfo().FileSize) _tooLittleSpace = free;
  // After a failed save, an early repeat would likely download everything again for nothing, so it
  // waits the longest time.
  const float pause = isUnsaved ? LongestPauseSeconds : FirstPauseSeconds;
  for (const Request& waiting : EndDownload(request)) {
    waiting->FailDownload();
    // Other requests are left out: a repeat is scheduled by its own callback, and a better-quality
    // copy is not tried again.
    const bool isOfScreen = waiting->Priority < RepeatedPriority;
    if (isOfScreen && waiting->Handle->AwaitsDownload()) {
      DownloadAfterPause({waiting->Handle, waiting->AssetInfo(), pause});
    }
  }
  if (_reloadGame && !_dispatcher->IsAppShuttingDown()) _reloadGame("unable to download graphic");
}

// Returns all requests that waited for this file. Those for another version of it are loaded anew.
std::vector<AssetWebProvider::Request> AssetWebProvider::EndDownload(const Request& request) {
  const AssetInfo info = request->AssetInfo();
  std::vector<Request> requests;
  {
    std::scoped_lock guard(_lock);
    // Taking the entry out also frees the slot. It must happen before the other requests are
    // loaded again, or they would join the download that has just ended.
    if (auto running = _inProgress.extract(info.ID)) requests = std::move(running.mapped());
  }
  requests.insert(requests.begin(), request);
  // Downloads are tracked by id, so requests for different file names can share one. If v2 was
  // fetched for two requests and a third wants v1, the two are returned in order and the third
  // goes back to Load.
  const auto others = std::ranges::stable_partition(
      requests, [&](const Request& waiting) { return waiting->AssetInfo().FileName == info.FileName; });
  for (const Request& other : others) Load(other);
  requests.erase(others.begin(), others.end());
  return requests;
}

// Fails the requests that have not been started, so their listeners get an answer. Running
// downloads are not touched.
void AssetWebProvider::OnQuit() {
  while (const Request request = _downloadQueue.Dequeue()) request->Fail();
}

}  // namespace Halvik

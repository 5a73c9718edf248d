#include "framework/assets/AssetsLoader.h"

#include "engine/app/UnusedAssets.h"
#include "engine/base/Format.h"
#include "framework/assets/catalogue/GraphicFiles.h"
#include "framework/assets/cleaning/AssetsCleaner.h"
#include "framework/assets/loaders/StreamingAssetsInstaller.h"
#include "framework/assets/loading/AssetLoadingProcess.h"
#include "framework/assets/statistics/BundleLoadStatistics.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {

namespace {

SceneObject* CreateCopyHolder() {
  SceneObject& holder = SceneObject::Create("AssetsLoader", nullptr, false);
  holder.KeepAlive();
  return &holder;
}

bool IsReleasedAndIdle(const AssetHandle& handle) {
  return handle.IsReleased() && !handle.IsLoading();
}

}  // namespace

struct AssetsLoader::Arguments {
  ServiceLocator& Locator;
  std::shared_ptr<IAssetProvider> Provider;
  std::shared_ptr<IFileIdToAssetConverter> Converter;
  AssetCacheList Caches;
  std::shared_ptr<ILogger> Logger;
  std::shared_ptr<IStreamingAssetsInstalledSetting> InstalledSetting;
  GetStatsServerUrl ServerUrl;
  AssetsConfig Settings;
};

std::shared_ptr<AssetsLoader> AssetsLoader::Create(ServiceLocator& serviceLocator,
                                                   std::shared_ptr<IAssetProvider> assetProvider,
                                                   std::shared_ptr<IFileIdToAssetConverter> converter,
                                                   AssetCacheList assetCaches, const std::shared_ptr<ILogger>& logger,
                                                   std::shared_ptr<IStreamingAssetsInstalledSetting> installedSetting,
                                                   GetStatsServerUrl serverUrl) {
  const auto settings = AssetsConfig::Get();
  const std::shared_ptr<AssetsLoader> loader(
      new AssetsLoader({serviceLocator, std::move(assetProvider), std::move(converter), std::move(assetCaches),
                        logger->GetWrapper("LOADER"), std::move(installedSetting), std::move(serverUrl),
                        settings ? *settings : AssetsConfig()}));
  serviceLocator.AddService(loader);
  return loader;
}

AssetsLoader::AssetsLoader(Arguments arguments)
    : AssetProvider(std::move(arguments.Provider)),
      AssetCaches(std::move(arguments.Caches)),
      LoadingProcess(AssetLoadingProcess::Start(*arguments.Locator.BackgroundWorker, AssetProvider, AssetCaches,
                                                &arguments.Settings)),
      Cleaner(std::make_shared<AssetsCleaner>(arguments.Logger)),
      Stats(BundleLoadStatistics::Create(std::move(arguments.ServerUrl), arguments.Settings.Stats)),
      _converter(std::move(arguments.Converter)),
      _logger(std::move(arguments.Logger)),
      _backgroundDownloadSleepMS(arguments.Settings.BackgroundDownloadSleepMS),
      _holder(CreateCopyHolder()),
      _installedSetting(std::move(arguments.InstalledSetting)),
      _installer(std::make_unique<StreamingAssetsInstaller>(_logger, arguments.Locator.FileStorage,
                                                            _installedSetting.get(), arguments.Locator.GameVersion)) {}

AssetsLoader::~AssetsLoader() {
  Sequences::Stop(_backgroundSequence);
  LoadingProcess->Stop();
}

// --- Loading

bool AssetsLoader::CheckConverter() const {
  if (!_converter) _logger->Error("no file converter");
  return _converter != nullptr;
}

void AssetsLoader::CheckInstallation() const {
  if (_installer->Installed()) return;
  _logger->Warning("streaming assets not installed, run installation first (AssetsLoader.Install)");
}

ScopedAssetHandle AssetsLoader::LoadAssetAsync(std::uint64_t fileId) {
  return LoadAssetAsync(CheckConverter() ? _converter->Convert(fileId, true).value_or(AssetInfo()) : AssetInfo());
}

ScopedAssetHandle AssetsLoader::LoadAssetAsync(std::string_view shortName) {
  return LoadAssetAsync(CheckConverter() ? _converter->Convert(shortName) : AssetInfo());
}

ScopedAssetHandle AssetsLoader::LoadAssetAsync(const AssetInfo& info) {
  return ScopedAssetHandle::Adopt(Load(info, false));
}

ScopedAssetHandle AssetsLoader::TryLoadAssetAsync(std::uint64_t fileId) {
  const auto info = CheckConverter() ? _converter->Convert(fileId, false) : std::nullopt;
  return info ? LoadAssetAsync(*info) : ScopedAssetHandle();
}

ScopedAssetHandle AssetsLoader::TryLoadAssetAsync(std::string_view shortName) {
  return CheckConverter() ? LoadAssetAsync(_converter->Convert(shortName)) : ScopedAssetHandle();
}

bool AssetsLoader::HasAsset(std::uint64_t fileId) const {
  CheckInstallation();
  const auto info = CheckConverter() ? _converter->Convert(fileId, false) : std::nullopt;
  return info && !info->IsEmpty();
}

bool AssetsLoader::IsDownloaded(std::uint64_t fileId) const {
  const auto info = _converter ? _converter->Convert(fileId, false) : std::nullopt;
  return info && LoadingProcess->IsCachedLocally(*info);
}

std::optional<AssetInfo> AssetsLoader::GetAssetInfo(std::uint64_t fileId) const {
  return _converter ? _converter->Convert(fileId, true) : std::nullopt;
}

std::shared_ptr<AssetHandle> AssetsLoader::Load(const AssetInfo& info, bool downloadOnly) {
  CheckInstallation();
  if (info.ID != 0) _requestedIds.insert(info.ID);

  if (const auto live = _handles.find(info.ID); live != _handles.end()) {
    if (live->second->Retain()) return live->second;
    _handles.erase(live);
  }
  if (auto cached = LoadFromCache(info)) {
    Track(cached);
    return cached;
  }

  // Only from here on, so that an asset in memory is served without touching the disk.
  if (!downloadOnly && !LoadingProcess->IsCachedLocally(info)) Stats->AddLoadedGraphic(info);
  if (info.IsEmpty()) {
    auto empty = std::make_shared<AssetHandle>(_logger, info, _holder);
    empty->SetResource(EmptyResource::Instance(), AssetSource::Unknown);
    empty->Release();
    return empty;
  }
  auto handle = LoadingProcess->AddAssetRequest(info, _holder, downloadOnly);
  if (!downloadOnly && handle->Id() != 0) Track(handle);
  return handle;
}

std::shared_ptr<AssetHandle> AssetsLoader::LoadFromCache(const AssetInfo& info) const {
  for (const auto& cache : AssetCaches) {
    if (auto handle = cache->GetAssetHandle(info)) {
      handle->SetParent(_holder);
      return handle;
    }
  }
  return nullptr;
}

void AssetsLoader::Track(const std::shared_ptr<AssetHandle>& handle) {
  _handles[handle->Id()] = handle;
  handle->OnCacheUpdate([loader = Ref(this)](AssetHandle& updatedHandle) {
    if (loader) loader->UpdateCaches(updatedHandle);
  });
}

void AssetsLoader::UpdateCaches(AssetHandle& updatedHandle) const {
  _logger->Info(Format("updating resource in cache: {0}", updatedHandle.Id()));
  for (const auto& cache : AssetCaches) {
    if (cache->UpdateCache(updatedHandle)) return;
  }
}

// --- Fetching files to disk

bool AssetsLoader::PreDownload(std::uint64_t fileId, std::function<void()> onCompleted) {
  return CheckConverter() && PreDownloadFile(_converter->Convert(fileId, true), std::move(onCompleted));
}

bool AssetsLoader::PreDownload(std::string_view shortName, std::function<void()> onCompleted) {
  return CheckConverter() && PreDownloadFile(_converter->Convert(shortName), std::move(onCompleted));
}

bool AssetsLoader::PreDownloadFile(const std::optional<AssetInfo>& info, std::function<void()> onCompleted) {
  if (!info) return false;
  if (LoadingProcess->IsCachedLocally(*info)) {
    if (onCompleted) onCompleted();
    return false;
  }
  // The count is held until the end, so that a view that shares the request cannot cancel it.
  Load(*info, true)->OnCompleted([onCompleted = std::move(onCompleted)](AssetHandle& handle) {
    handle.Release();
    if (onCompleted) onCompleted();
  });
  return true;
}

// Also removes duplicates.
std::vector<std::uint64_t> AssetsLoader::NotYetDownloaded(const std::vector<std::uint64_t>& ids) const {
  std::unordered_set<std::uint64_t> seen;
  std::vector<std::uint64_t> missing;
  for (const std::uint64_t id : ids) {
    if (seen.insert(id).second && !IsDownloaded(id)) missing.push_back(id);
  }
  return missing;
}

Promise<> AssetsLoader::PreDownloadAll(const GraphicFiles& files, Progress progress) {
  Stats->SetTimeLate(false);
  std::vector<std::uint64_t> ids = files.GetAll("in");
  std::ranges::copy(files.GetAll("pre"), std::back_inserter(ids));
  ids = NotYetDownloaded(ids);
  if (ids.empty()) return Promise<>::Resolved();

  const Promise<> done;
  const auto onFileEnded = [done, progress = std::move(progress), total = ids.size(),
                            ended = std::make_shared<std::size_t>(0)] {
    const std::size_t count = ++*ended;
    if (progress) progress(static_cast<float>(count) / static_cast<float>(total));
    if (count == total) done.Resolve();
  };
  for (const std::uint64_t id : ids) {
    if (const auto info = GetAssetInfo(id)) {
      PreDownloadFile(info, onFileEnded);
    } else {
      onFileEnded();
    }
  }
  return done;
}

Promise<> AssetsLoader::DownloadInBackground(const std::vector<std::uint64_t>& ids, Progress progress) {
  ICoroutineRunner* runner = Services::Initialized() ? Services::Core()->CoroutineRunner() : nullptr;
  std::vector<std::uint64_t> missing = NotYetDownloaded(ids);
  if (runner == nullptr || missing.empty()) return Promise<>::Resolved();

  // The rejection may itself start another background download.
  while (_backgroundDownload) StopBackgroundDownload();
  const Promise<> done = _backgroundDownload.emplace();
  _backgroundSequence = runner->Run(DownloadOneByOne(std::move(missing), done, std::move(progress)));
  return done;
}

Sequence AssetsLoader::DownloadOneByOne(std::vector<std::uint64_t> ids, Promise<> done, Progress progress) {
  co_await NextFrame();  // callbacks may stop this sequence, which needs its handle to be stored first
  for (std::size_t index = 0; index < ids.size(); ++index) {
    if (AssetProvider->IsDiskFull()) break;  // the file would be fetched in vain
    const auto info = _converter ? _converter->Convert(ids[index], false) : std::nullopt;
    if (!info) {
      _logger->Info(Format("skipping missing asset: {0}", ids[index]));
      continue;
    }
    const Promise<> downloaded;
    PreDownloadFile(info, [downloaded] { downloaded.Resolve(); });
    co_await downloaded;
    if (progress) progress(static_cast<float>(index + 1) / static_cast<float>(ids.size()));
    if (!done.IsPending()) co_return;
    if (_backgroundDownloadSleepMS > 0) co_await RealSeconds(_backgroundDownloadSleepMS / 1000.0);
  }
  done.Resolve();
}

void AssetsLoader::StopBackgroundDownload() {
  Sequences::Stop(_backgroundSequence);
  if (const auto done = std::exchange(_backgroundDownload, std::nullopt)) done->Reject("download thread stopped");
}

// --- State and maintenance

Sequence AssetsLoader::Install(Progress progress) {
  return _installer->Install(std::move(progress));
}

bool AssetsLoader::IsLoading() const {
  return LoadingProcess->IsLoading();
}

std::int32_t AssetsLoader::LoadingCount() const {
  return LoadingProcess->LoadingCount();
}

bool AssetsLoader::IsCurrentlyLoadingAsset() const {
  return LoadingProcess->IsCurrentlyLoadingAsset();
}

bool AssetsLoader::AllAssetsAreReleased() const {
  return std::ranges::all_of(_handles, [](const auto& entry) { return IsReleasedAndIdle(*entry.second); });
}

std::vector<std::shared_ptr<AssetHandle>> AssetsLoader::GetAllHandles() const {
  std::vector<std::shared_ptr<AssetHandle>> handles;
  for (const auto& [id, handle] : _handles) handles.push_back(handle);
  return handles;
}

std::vector<std::uint64_t> AssetsLoader::GraphicsRequestedInCurrentSession() const {
  return {_requestedIds.begin(), _requestedIds.end()};
}

void AssetsLoader::CleanReleased() {
  std::erase_if(_handles, [](const auto& entry) { return IsReleasedAndIdle(*entry.second); });
}

void AssetsLoader::CleanAll() {
  CleanReleased();
  UnloadUnusedAssets();
}

void AssetsLoader::RemoveAllCurrentHandles() {
  if (_holder) _holder->DestroyChildren();
  _handles.clear();
}

void AssetsLoader::ShutDown() {
  StopBackgroundDownload();  // its current file may share a handle, whose listeners are about to be dropped
  for (const auto& handle : GetAllHandles()) handle->ForceRelease();
}

void AssetsLoader::PauseLoading() {
  _logger->Info("pausing assets loading");
  LoadingProcess->Pause();
}

void AssetsLoader::ResumeLoading() {
  _logger->Info("resuming assets loading");
  LoadingProcess->Resume();
}

void AssetsLoader::UpdateAssetsProvider(const std::shared_ptr<IAssetProvider>&) {
  Services::Log()->Warning("cannot update assets provider in runtime");
}

}  // namespace Halvik

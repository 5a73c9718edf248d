/*
 * Looks up which files are shipped with the app and loads them for requests. The constructor fills
 * the lookup tables from the shipped list and nothing here changes them later, so the queries need
 * no lock. Load prefers an installed copy and otherwise turns to the package, where engine bundles
 * are opened by a sequence and other files are read on a background thread. The content then goes
 * to the loader registered for the asset's type, and a request without such a loader fails.
 */
#include "framework/assets/loaders/StreamingAssetLoader.h"

#include <span>
#include <stdexcept>

#include "engine/app/Application.h"
#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "engine/bundle/Bundle.h"
#include "framework/assets/AssetsConfig.h"
#include "framework/assets/bundles/AssetBundleUnloadHelper.h"
#include "framework/assets/bundles/AssetBundleWrapper.h"
#include "framework/assets/catalogue/IAssetsVerifier.h"
#include "framework/assets/loaders/FileLoadersProvider.h"
#include "framework/assets/loaders/LoaderSteps.h"
#include "framework/core/files/IFileStorage.h"
#include "framework/core/threads/IBackgroundWorker.h"

namespace Halvik {

StreamingAssetLoader::StreamingAssetLoader(const std::shared_ptr<ILogger>& logger,
                                           std::shared_ptr<IDispatcher> dispatcher,
                                           std::shared_ptr<IBackgroundWorker> backgroundWorker,
                                           std::shared_ptr<FileLoadersProvider> fileLoaders,
                                           Ref<AssetBundleUnloadHelper> unloadHelper,
                                           std::shared_ptr<IFileStorage> fileStorage,
                                           std::shared_ptr<IAssetsVerifier> verifier)
    : _logger(logger->GetWrapper("STREAMING_ASSET")),
      _dispatcher(std::move(dispatcher)),
      _backgroundWorker(std::move(backgroundWorker)),
      _fileLoaders(std::move(fileLoaders)),
      _unloadHelper(std::move(unloadHelper)),
      _fileStorage(std::move(fileStorage)),
      _verifier(std::move(verifier)),
      _package(Application::ContentFolder()) {
  const auto shipped = ReadShippedAssets(_package, *_logger);
  // Without a list the tables stay empty and the queries find nothing. Load still works, since it
  // does not consult them.
  if (!shipped) return;
  for (const StreamingAssetInfo& file : *shipped) {
    // Names are kept for files of every quality, so a file that is neither HD nor SD can be found
    // by its exact name but not by its id.
    _fileNames.insert(file.FileName);
    const auto quality = static_cast<DeviceGraphicsQuality>(file.Quality);
    // If an id is listed twice for one quality, emplace keeps the first entry.
    if (quality == DeviceGraphicsQuality::HD) _hdFiles.emplace(file.Id, file);
    if (quality == DeviceGraphicsQuality::SD) _sdFiles.emplace(file.Id, file);
  }
}

bool StreamingAssetLoader::HasExactAsset(const AssetInfo& info) const {
  return _fileNames.contains(info.FileName);
}

bool StreamingAssetLoader::HasAsset(const AssetInfo& info, DeviceGraphicsQuality deviceQuality) const {
  return HasExactAsset(info) || HasAssetWithDifferentQuality(info.ID, deviceQuality);
}

// The file found may be of either quality, and it counts only if the verifier accepts it. Without
// a verifier the answer is false.
bool StreamingAssetLoader::HasAssetWithDifferentQuality(std::uint64_t id, DeviceGraphicsQuality deviceQuality) const {
  const auto file = GetStreamingAssetInfo(id, deviceQuality);
  return file && _verifier && _verifier->IsValidForLowestQuality(file->Id, file->FileName);
}

std::optional<StreamingAssetInfo> StreamingAssetLoader::GetStreamingAssetInfo(
    std::uint64_t id, DeviceGraphicsQuality deviceQuality) const {
  const bool isHd = deviceQuality == DeviceGraphicsQuality::HD;
  if (!isHd && deviceQuality != DeviceGraphicsQuality::SD) return std::nullopt;
  // The table of the requested quality comes first. For an SD device, an id listed only as HD is
  // missed in `_sdFiles` and then found in `_hdFiles`.
  for (const auto* files : {isHd ? &_hdFiles : &_sdFiles, isHd ? &_sdFiles : &_hdFiles}) {
    if (const auto found = files->find(id); found != files->end()) return found->second;
  }
  return std::nullopt;
}

std::string StreamingAssetLoader::GetAssetPath(const AssetRequest& request) {
  return ShippedAssetPath(request.AssetInfo().FileName);
}

void StreamingAssetLoader::Load(const std::shared_ptr<AssetRequest>& request) {
  if (request->DownloadComplete()) return;
  const AssetInfo info = request->AssetInfo();
  const std::string installed = std::string(AssetsConfig::INSTALLED_ASSETS_DIR) + "/" + info.FileName;
  if (!_fileStorage->IsFileEmpty(installed)) {  // a power cut can leave an empty file
    _logger->Info(Format("loading installed asset bundle: {0}", info.ToString()));
    // The path must be set before the loader is called, because a file loader such as
    // PngFileLoader reads it from the handle.
    request->Handle->SetFullPath(_fileStorage->GetAbsolutePath(installed));
    if (const auto loader = _fileLoaders->GetFileLoader(info.Type)) {
      loader->Load(request);
    } else {
      request->Fail();
    }
  } else if (info.IsEngineBundle()) {
    _logger->Info(Format("loading streaming asset bundle: {0}", info.ToString()));
    // The loader is also passed as an argument, so that the sequence's own frame keeps it alive
    // while it is suspended.
    RunRequestSequence(*_dispatcher, _logger, request,
                       [self = shared_from_this(), request] { return self->LoadBundle(self, request); });
  } else {
    _logger->Info(Format("loading streaming asset binary file: {0}", info.ToString()));
    const auto run = _backgroundWorker->TryExecuteOnBackgroundThread(
        [self = shared_from_this(), request](IDispatcher&, IThreadRun&) { self->LoadBinaryFile(request); },
        "StreamingAssetLoader.LoadBinaryFile");
    if (!run) request->Fail();
  }
}

void StreamingAssetLoader::Load(const std::shared_ptr<AssetRequest>& request, AssetFileData) {
  _logger->Error("loading with data is not supported for this type of loader");
  request->Fail();
}

// Each bundle is tracked under its own path, so that one open bundle does not hold up the others in the package.
Sequence StreamingAssetLoader::LoadBundle(std::shared_ptr<StreamingAssetLoader>,
                                          std::shared_ptr<AssetRequest> request) {
  if (request->Handle->IsReleased()) {
    request->Fail();
    co_return;
  }
  const AssetInfo info = request->AssetInfo();
  const std::string path = GetAssetPath(*request);
  const std::filesystem::path file = _package / path;
  // With the error code overload, a path that cannot be examined counts as missing and does not
  // throw.
  if (std::error_code error; !std::filesystem::is_regular_file(file, error)) {
    _logger->Error(Format("cannot get streaming asset info: {0}", info.ToString()), {"asset path: " + path});
    request->Fail();
    co_return;
  }
  // An earlier bundle from this file may still be closing. The wait uses the same path that is
  // given to the wrapper below, so the two must stay equal.
  if (_unloadHelper) co_await _unloadHelper->WaitForBundleToUnload(path);

  request->Handle->StartLoading();
  std::shared_ptr<Bundle> bundle;
  // `bundle` is filled in through a reference. It lives in the sequence's frame and so stays valid
  // while the file is being opened.
  co_await OpenBundleInBackground(*_backgroundWorker, *_logger, file, bundle);
  // The handle is checked again because the request may have been released during the waits above.
  const auto loader = bundle && !request->Handle->IsReleased() ? _fileLoaders->GetFileLoader(info.Type) : nullptr;
  if (!loader) {
    request->Fail();
    // No wrapper owns the bundle yet, so it has to be unloaded here.
    if (bundle) bundle->Unload(true);
    co_return;
  }
  _logger->Info(Format("loading bundle from streaming asset file data: {0}", info.ToString()));
  loader->Load(request, std::make_shared<AssetBundleWrapper>(_unloadHelper, info, std::move(bundle), path));
}

// Runs on a background thread, so failures are passed to the main thread. The loader is looked up
// before the file is read, which spares the read for an unsupported type.
void StreamingAssetLoader::LoadBinaryFile(const std::shared_ptr<AssetRequest>& request) {
  const AssetInfo info = request->AssetInfo();
  const auto loader = _fileLoaders->GetFileLoader(info.Type);
  if (!loader) {
    _logger->Error("binary load not supported for asset type: " + info.Type);
    FailOnMainThread(*_dispatcher, request);
    return;
  }
  const std::string path = GetAssetPath(*request);
  std::optional<std::string> content;
  try {
    content = ReadFile(_package / path);
    // Throwing here sends a missing file through the same logging and failure path as a read
    // error.
    if (!content) throw std::runtime_error("the file is listed but not shipped");
  } catch (const std::exception&) {
    _logger->Exception(std::current_exception(),
                       {Format("cannot get streaming asset info: {0}", info.ToString()), "asset path: " + path});
    FailOnMainThread(*_dispatcher, request);
    return;
  }
  // File loaders expect a vector of bytes and would reject a string, so the content is copied into
  // one.
  const auto bytes = std::as_bytes(std::span(*content));
  // This is still the background thread, so PngFileLoader decodes within the same job.
  loader->Load(request, std::vector<std::byte>(bytes.begin(), bytes.end()));
}

}  // namespace Halvik

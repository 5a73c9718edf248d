/*
 * Takes a file from request to bound instance: Load obtains a handle, OnFileLoaded makes the
 * instance once a fitting asset is there, and RunSetup binds it and raises the event. The typed
 * steps are virtual, so this code sees only whether an instance exists. The stored file id names
 * the last request, even while it is still loading.
 */
#include "framework/assets/views/ObjectLoader.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

TYPE(ObjectLoader, Component) {
  Field("_isLoadingSwitch", &ObjectLoader::_isLoadingSwitch).Optional();
  Event("_onBundleLoaded", &ObjectLoader::_onBundleLoaded);
}

void ObjectLoader::Load(std::uint64_t fileId, ScopedAssetHandle assetHandle) {
  if (fileId == _loadedFileId && HasInstance()) {
    RunSetup();
    return;
  }
  // The callbacks of the running load will bind the newest item, because LoadBundleAsync stores it
  // before it calls Load.
  if (fileId == _loadedFileId && _handle && _handle->IsPending()) return;
  _loadedFileId = fileId;
  SetLoading(true);
  RemoveInstance();
  if (fileId == 0) {
    _handle.Reset();
    Services::Log()->Warning(ClassName() + " will not load bundle with id: 0");
    return;
  }
  if (!assetHandle || assetHandle->Id() != fileId) {
    auto* loader = FindService<AssetsLoader>();
    assetHandle = loader != nullptr ? loader->LoadAssetAsync(fileId) : ScopedAssetHandle();
  }
  _handle = std::move(assetHandle);
  const auto onLoaded = [this](AssetHandle& handle) { OnFileLoaded(handle); };
  _handle.OnUpdated(onLoaded);
  _handle.OnCompleted(onLoaded);
}

void ObjectLoader::OnFileLoaded(AssetHandle& handle) {
  // The handle is kept while the download is awaited, so a later attempt can still arrive here.
  if (Host().IsDestroyed() || handle.AwaitsDownload()) return;
  if (!Accepts(handle)) {
    Services::Log()->Warning(Format("Could not parse asset sent to {0}, FileID: {1}, FileName: {2}", ClassName(),
                                    _loadedFileId, handle.Info().FileName));
    if (handle.IsCompleted()) _handle.Reset();  // the next request tries again
    return;
  }
  // An update of the file comes here again, so the instance made from the earlier copy has to go
  // first.
  RemoveInstance();
  CreateInstance(handle);
  SetLoading(false);
  if (HasInstance()) {
    RunSetup();
    return;
  }
  Services::Log()->Warning(
      Format("Could not initialize downloaded bundle, desired asset was not found {0}", InstanceTypeName()));
  _handle.Reset();
}

void ObjectLoader::RunSetup() {
  BindInstance();
  // Also raised when a kept instance is only bound again.
  _onBundleLoaded.Invoke();
}

void ObjectLoader::Clear() {
  RemoveInstance();
  SetLoading(false);
  ForgetItem();
  _loadedFileId = 0;
  _handle.Reset();
}

void ObjectLoader::SetLoading(bool isLoading) const {
  if (_isLoadingSwitch && _isLoadingSwitch->State() != static_cast<int>(isLoading)) {
    _isLoadingSwitch->SetState(isLoading);
  }
}

void ObjectLoader::LogMissingItem(std::string_view itemType) const {
  Services::Log()->Info(Format("passed {0} to {1} is null", itemType, ClassName()));
}

std::string ObjectLoader::ClassName() const {
  // The dynamic type is used, so the log names the derived loader.
  return std::string(ShortTypeName(typeid(*this)));
}

}  // namespace Halvik

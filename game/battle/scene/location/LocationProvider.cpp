/*
 * Gives a battle line its location, either loaded from the season's bundle or instantiated from a
 * fixed list, with a default to fall back on. Get wraps the derived class's GetInternal, whose
 * callback gets null when there is no location; the wrapper then swaps in the default before it
 * calls the caller back. The bundle variant may call back more than once as its asset handle
 * changes, and each call goes through the same swap.
 */
#include "game/battle/scene/location/LocationProvider.h"

#include "framework/assets/AssetsLoader.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/flow/seasons/SeasonPictures.h"
#include "game/model/league/Season.h"

namespace Zemlo {

ENUM_AS(LocationPickingPolicyNames, LocationsList::LocationPickingPolicy, LocationPerIndex, LocationPerPointsTier);

TYPE(LocationProvider, BattleCollectable) {
  Field("_default", &LocationProvider::_default);
  Event("_onLocationLoaded", &LocationProvider::_onLocationLoaded);
}
TYPE(LocationLoader, ObjectLoader) {}
TYPE(LocationBundleProvider, LocationProvider) {
  Field("_loader", &LocationBundleProvider::_loader);
}
TYPE(LocationsList, LocationProvider) {
  Field("_locationPickingPolicy", &LocationsList::_locationPickingPolicy);
  Field("_locations", &LocationsList::_locations);
}

void LocationProvider::Get(SceneObject* parent, std::int32_t lineIndex, OnLoaded onLoaded) {
  // The callback may run after Get has returned, so it holds the parent by a Ref instead of the
  // raw pointer.
  const Ref<SceneObject> container = parent;
  GetInternal(parent, lineIndex, [this, container, onLoaded](Location* location) {
    const bool isDefault = location == nullptr;
    if (isDefault) {
      RemoveSpawnedLocation();
      if (!_spawnedDefaultLocation) _spawnedDefaultLocation = &ResourceManager::Instantiate(*_default, container.Get());
      location = _spawnedDefaultLocation.Get();
    }
    // Once made, the default is only hidden while another location shows, so a later fallback
    // reuses it.
    if (_spawnedDefaultLocation) _spawnedDefaultLocation->Host().SetActive(isDefault);
    _onLocationLoaded.Invoke(location);
    onLoaded(*location);
  });
}

void LocationProvider::RemoveSpawnedLocation() {
  if (!_spawnedLocation) return;
  _spawnedLocation->Host().SetActive(false);  // destruction is deferred until after the frame is drawn
  ResourceManager::Destroy(std::exchange(_spawnedLocation, nullptr)->Host());
}

// --- The season's location

Ref<Location> LocationLoader::InstantiateInstance(SceneObject* asset) {
  // The template is checked before it is instantiated, so one without a Location leaves no stray
  // object in the scene.
  if (asset->GetComponentInChildren<Location>(true) == nullptr) return nullptr;
  // The Location may sit on a child, so _root keeps the top of the whole copy for DestroyInstance
  // to remove.
  _root = &ResourceManager::Instantiate(*asset, &Host());
  return _root->GetComponentInChildren<Location>(true);
}
void LocationLoader::DestroyInstance(Location&) {
  _root->SetActive(false);  // destruction is deferred until after the frame is drawn
  ResourceManager::Destroy(*_root);
}

std::uint64_t LocationBundleProvider::GetAssetId() {
  return SeasonPicture(&StaticSeasonBackground::BattleLocation);
}

void LocationBundleProvider::GetInternal(SceneObject*, std::int32_t, OnLocation onLoaded) {
  const std::uint64_t fileId = GetAssetId();
  auto* assets = FindService<AssetsLoader>();
  if (fileId == 0 || assets == nullptr) {
    _handle.Reset();
    onLoaded(nullptr);
    return;
  }
  _handle = assets->LoadAssetAsync(fileId);
  // A call that comes before the asset is there reports null, which shows the default until a
  // later call finds the asset.
  const auto show = [this, fileId, onLoaded](AssetHandle&) { ShowLocation(fileId, onLoaded); };
  _handle.OnUpdated(show);
  _handle.OnCompleted(show);
}

void LocationBundleProvider::ShowLocation(std::uint64_t fileId, const OnLocation& onLoaded) {
  if (!_handle->HasAsset<SceneObject>()) {
    onLoaded(nullptr);
    return;
  }
  _loader->LoadBundleAsync(std::make_shared<const LocationData>(LocationData{fileId}), {}, _handle.Share());
  onLoaded(_loader->ItemInstance().Get());
}

// --- A fixed choice of locations

void LocationsList::GetInternal(SceneObject* parent, std::int32_t lineIndex, OnLocation onLoaded) {
  const bool isByPoints = _locationPickingPolicy == LocationPickingPolicy::LocationPerPointsTier;
  // By points, a line worth 1 point takes entry 0 and one worth 3 takes entry 2.
  const std::int32_t index = isByPoints ? PointsForLine(lineIndex) - 1 : lineIndex;
  // The index outlives a removed location, so both are tested before the spawned one is kept.
  if (!_spawnedLocation || _spawnedLocationIndex != index) {
    RemoveSpawnedLocation();
    const bool exists = index >= 0 && index < std::ssize(_locations) && _locations[static_cast<std::size_t>(index)];
    if (!exists) {
      Services::Log()->Warning(Format("Missing location prefab, index {0}", index));
      onLoaded(nullptr);
      return;
    }
    _spawnedLocation = &ResourceManager::Instantiate(*_locations[static_cast<std::size_t>(index)], parent);
    _spawnedLocationIndex = index;
  }
  onLoaded(_spawnedLocation.Get());
}

}  // namespace Zemlo

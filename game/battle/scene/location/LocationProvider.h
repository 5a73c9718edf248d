#pragma once

#include "engine/scene/Event.h"
#include "framework/assets/views/ObjectLoader.h"
#include "game/battle/scene/location/Location.h"
#include "game/home/battles/BattleCollectable.h"

namespace Zemlo {

// Supplies the location of the shown battle, or a default one.
class LocationProvider : public BattleCollectable, public Parts::IBattleLocationProvider {
 public:
  void Get(SceneObject* parent, std::int32_t lineIndex, OnLoaded onLoaded) override;

 protected:
  using OnLocation = std::function<void(Location* location)>;  // null if there is none
  virtual void GetInternal(SceneObject* parent, std::int32_t lineIndex, OnLocation onLoaded) = 0;

  virtual void RemoveSpawnedLocation();

  void Setup(const BattlePtr&, bool) override {}

  Ref<Location> _spawnedLocation;

 private:
  friend struct LocationProviderType;

  Ref<Location> _default;
  Event<Ref<Location>> _onLocationLoaded;
  Ref<Location> _spawnedDefaultLocation;
};

struct LocationData {
  std::uint64_t AssetId = 0;
};

// A bundle may have its location at the root of its template, or use another template that has it, such as
// PitchLocation.
class LocationLoader : public BundleLoader<const LocationData, Location> {
  std::uint64_t GetFileId(const LocationData& data) const override { return data.AssetId; }
  void SetupBundle(const std::shared_ptr<const LocationData>&, Location&) override {}
  Ref<Location> InstantiateInstance(SceneObject* asset) override;
  void DestroyInstance(Location& location) override;

  Ref<SceneObject> _root;
};

// Loads the location of the season.
class LocationBundleProvider : public LocationProvider {
 protected:
  virtual std::uint64_t GetAssetId();  // 0 for the default location

 private:
  friend struct LocationBundleProviderType;

  void GetInternal(SceneObject* parent, std::int32_t lineIndex, OnLocation onLoaded) override;
  void RemoveSpawnedLocation() override { _loader->Clear(); }
  void ShowLocation(std::uint64_t fileId, const OnLocation& onLoaded);

  Ref<LocationLoader> _loader;
  ScopedAssetHandle _handle;
};

// Chooses one of several locations.
class LocationsList : public LocationProvider {
 public:
  enum class LocationPickingPolicy { LocationPerIndex = 0, LocationPerPointsTier = 1 };

 private:
  friend struct LocationsListType;

  void GetInternal(SceneObject* parent, std::int32_t lineIndex, OnLocation onLoaded) override;

  LocationPickingPolicy _locationPickingPolicy = LocationPickingPolicy::LocationPerPointsTier;
  std::vector<Ref<Location>> _locations;
  std::optional<std::int32_t> _spawnedLocationIndex;
};

}  // namespace Zemlo

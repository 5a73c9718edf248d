#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "engine/base/Promise.h"
#include "framework/assets/handles/AssetInfo.h"

namespace Engine {
class Bundle;
}

namespace Halvik {

class AssetBundleUnloadHelper;
class IDispatcher;

// One opened bundle. Create it and load from it on the main thread; the other methods are thread-safe.
class AssetBundleWrapper {
 public:
  using Objects = std::vector<std::shared_ptr<Object>>;

  AssetBundleWrapper(Ref<AssetBundleUnloadHelper> unloadHelper, AssetInfo assetInfo, std::shared_ptr<Bundle> bundle,
                     std::optional<std::string> forcedAssetName = {});

  // Returns the name under which the unload helper tracks the bundle.
  std::string GetBundleName() const;
  bool IsValid() const;

  // Resolves in a later frame, with null if the bundle has no such asset.
  Promise<std::shared_ptr<Object>> LoadAssetAsync(std::string name);
  // Resolves with one element per asset, which is null if the asset is not a T.
  template <class T>
  Promise<std::vector<std::shared_ptr<T>>> LoadAllAssetsAsync() {
    return LoadAll().Then([](const Objects& objects) {
      std::vector<std::shared_ptr<T>> converted;
      for (const auto& object : objects) converted.push_back(std::dynamic_pointer_cast<T>(object));
      return converted;
    });
  }

  // On a background thread, queues the unload for the main thread and returns without waiting.
  void Unload(bool unloadAllLoadedObjects);

 private:
  Promise<Objects> LoadAll();

  const Ref<AssetBundleUnloadHelper> _unloadHelper;
  const std::shared_ptr<Bundle> _assetBundle;
  const AssetInfo _assetInfo;
  const std::optional<std::string> _forcedAssetName;
  const std::shared_ptr<IDispatcher> _dispatcher;
};

}  // namespace Halvik

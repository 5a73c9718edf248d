#pragma once

#include <memory>
#include <optional>

#include "framework/assets/AssetsConfig.h"
#include "framework/assets/loading/AssetRequest.h"
#include "framework/assets/loading/IAssetDelay.h"
#include "framework/core/util/threading/ConcurrentQueue.h"

namespace Halvik {

enum class AssetProviderType { Remote = 0, EditorPrefabs = 1, EditorBundles = 2 };

using AssetRequestQueue = ConcurrentQueue<std::shared_ptr<AssetRequest>>;

// Finds the file for a request and passes it to a file loader. Thread-safe.
class IAssetProvider : public IAssetDelay {
 public:
  // Called on the loading thread. True: the request will end, now or later. False: nothing more will happen to it.
  virtual bool Load(const std::shared_ptr<AssetRequest>& request) = 0;
  // Creates a request and inserts it into the queue. Returns null if the file cannot be served.
  virtual std::shared_ptr<AssetRequest> Enqueue(const AssetInfo& assetInfo, AssetRequestQueue& queue,
                                                Ref<SceneObject> assetParent, bool downloadOnly) = 0;
  // True if the file is available without a download.
  virtual bool IsCachedLocally(const AssetInfo& assetInfo) const = 0;
  // True if a download could not be saved and there is no more space since. Main thread only.
  virtual bool IsDiskFull() const = 0;
  virtual AssetProviderType ProviderType() const = 0;

  // Overrides AssetsConfig::WebRequestApi.
  virtual std::optional<AssetsConfig::WebRequestApiType> ForcedApiType() const = 0;
  virtual void SetForcedApiType(std::optional<AssetsConfig::WebRequestApiType> type) = 0;
};

}  // namespace Halvik

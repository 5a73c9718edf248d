#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/ILogger.h"

namespace Engine {
class Bundle;
}

namespace Halvik {

// Tracks open bundles by name, so that a bundle is neither unloaded while an asset is being loaded from it nor opened
// twice. Empty names are ignored. Main thread only: AssetBundleWrapper forwards unloads from other threads.
class AssetBundleUnloadHelper : public Component {
 public:
  static constexpr std::int32_t FRAMES_DELAY = 2;
  static constexpr std::int32_t MAX_WAIT_SECONDS = 3;

  void MarkIsLoading(const std::string& name);
  // Also performs an unload that was postponed during the load.
  void MarkLoaded(const std::string& name);
  bool IsLoaded(const std::string& name) const;  // also true while loading
  void UnloadBundle(const std::string& name, std::shared_ptr<Bundle> bundle, bool unloadAllLoadedObjects);

  // Ends when the name may be opened again, or after MAX_WAIT_SECONDS.
  Sequence WaitForBundleToUnload(std::string name);

 private:
  struct PendingUnload {
    std::shared_ptr<Engine::Bundle> Bundle;
    bool UnloadAllLoadedObjects = false;
  };

  void Unload(const std::string& name, const PendingUnload& unload);

  std::map<std::string, std::int32_t> _assetUnloadedFrameCount;
  std::set<std::string> _isLoading;
  std::set<std::string> _loaded;
  std::map<std::string, PendingUnload> _bundlesToUnload;
  const std::shared_ptr<ILogger> _logger = LoggerFor("ASSETS")->GetWrapper("UNLOAD");
};

}  // namespace Halvik

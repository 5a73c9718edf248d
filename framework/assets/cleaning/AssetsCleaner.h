#pragma once

#include <memory>
#include <set>
#include <string>

#include "engine/base/Promise.h"
#include "framework/assets/handles/AssetInfo.h"
#include "framework/core/ILogger.h"

namespace Halvik {

// Deletes outdated and damaged files from the folder of downloaded assets.
class AssetsCleaner : public Tracked {
 public:
  explicit AssetsCleaner(const std::shared_ptr<ILogger>& logger) : _logger(logger->GetWrapper("CLEANER")) {}

  // Deletes the files of graphics that are no longer in the catalogue. An empty set means that the catalogue is
  // missing, and deletes nothing.
  void CleanOldAssets(const std::set<std::string>& currentGraphicNames) const;
  // Deletes all other versions of the asset's file.
  void ClearOldAssetVersions(const AssetInfo& assetInfo);
  // Deletes, in the background, every file whose content does not match a digest in its name.
  Promise<> RemoveAssetWithWrongHashes() const;

 private:
  const std::shared_ptr<ILogger> _logger;
};

}  // namespace Halvik

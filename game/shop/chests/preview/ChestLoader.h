#pragma once

#include "framework/assets/views/ObjectLoader.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Zemlo {

// Marks the template of a chest's model.
class Chest : public Component {};

class ChestLoader : public BundleLoader<const StaticChest, Chest> {
 protected:
  std::uint64_t GetFileId(const StaticChest& chest) const override { return chest.ChestPreviewAssetId; }
  void SetupBundle(const std::shared_ptr<const StaticChest>&, Chest&) override {}
};

}  // namespace Zemlo

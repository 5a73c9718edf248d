#pragma once

#include "game/config/rewards/ItemConfigUtils.h"

namespace Zemlo {

// Collects the parts of several rewards to show them as one.
class ItemConfigsComposer {
 public:
  void AddItems(const Configs& configs) { _itemConfigs.insert(_itemConfigs.end(), configs.begin(), configs.end()); }
  void AddItem(std::shared_ptr<Config> config) { _itemConfigs.push_back(std::move(config)); }
  void Clear() { _itemConfigs.clear(); }

  // Merges like items and sums the amounts of each resource.
  Configs Compose() const { return ItemConfigUtils::CombineItems(_itemConfigs); }

 private:
  Configs _itemConfigs;
};

}  // namespace Zemlo

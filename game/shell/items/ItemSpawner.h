#pragma once

#include <memory>
#include <vector>

#include "game/config/rewards/Items.h"

namespace Zemlo {

// Shows one reward or item with the view that is registered for its kind:
//
//   _rewards->RebuildSlots<ItemSpawner>(rewards.size(), [&](ItemSpawner& slot, int at) { slot.Setup(rewards[at]); });
//
// The template RewardSlot is a ready-made spawner, and RewardGrid a list of them.
class ItemSpawner : public Component {
 public:
  // Null, or a config that no view accepts, leaves the spawner empty.
  void Setup(const std::shared_ptr<IItemConfig>& config);
  bool HasLoadedReward() const { return _hasLoadedReward; }

  // Returns the first of the spawner's own extensions that is a T, or null.
  template <class T>
  T* GetExtension() const {
    for (const Ref<ItemExtension>& extension : _itemExtensions) {
      if (T* found = dynamic_cast<T*>(extension.Get())) return found;
    }
    return nullptr;
  }

 private:
  friend struct ItemSpawnerType;

  void Instantiate(const ItemBase& itemTemplate);
  void FitInParent() const;
  void TryDestroyItems();

  std::vector<Ref<ItemExtension>> _itemExtensions;
  Ref<SceneObject> _itemParent;
  bool _fitInParent = false;

  Ref<ItemBase> _instantiatedItem;  // reused while it accepts the next config
  bool _hasLoadedReward = false;
};

}  // namespace Zemlo

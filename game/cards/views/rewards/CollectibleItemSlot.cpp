/*
 * Connects cards to the general display of rewards: a slot that accepts only cards, a component
 * that registers their template and an extension that tracks which cards were seen. The seen ids
 * live in the local data, so they are shared by all slots.
 */
#include <algorithm>

#include "game/config/items/StaticItem.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/shell/items/ItemExtensions.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

// A card among other rewards.
class CollectibleItemSlot : public ItemSlot {
 public:
  bool IsValid(const IItemConfig& config) const override {
    const auto item = FindStaticItem(config);
    // An item without static data is refused as well.
    return item && item->Type == ItemType::Card;
  }
};

TYPE(CollectibleItemSlot, ItemSlot) {}

// Adds the view of cards to those of all rewards.
class CollectibleItemView : public Component {
  friend struct CollectibleItemViewType;

  void Awake() override {
    if (!Services::Initialized()) return;
    Services::Core()->OnServiceCreated<Items>().Then(this, [this](Items* views) { views->Add(*_template); });
  }

  Ref<ItemBase> _template;
};

TYPE(CollectibleItemView, Component) {
  Field("_template", &CollectibleItemView::_template);
}

// Marks a card the first time that a reward shows it.
class CollectibleItemIsNewExtension : public ItemIsNewExtension {
 public:
  // The base class runs while the id is still absent from the seen list. For card 12 the first
  // Setup counts 0 and appends it; the next counts 1 and adds nothing.
  void Setup(IItemConfig& config) override {
    ItemIsNewExtension::Setup(config);
    const auto* item = dynamic_cast<const ItemConfig*>(&config);
    if (item == nullptr || !IsNewItem(*item)) return;
    GameServices::LocalData()->ChestOpeningPanelSeenItems->Modify([&](auto& seen) { seen.push_back(item->Id); });
  }

 protected:
  bool IsNewItem(const ItemConfig& config) const override {
    return std::ranges::count(GameServices::LocalData()->ChestOpeningPanelSeenItems->Get(), config.Id) == 0;
  }
};

TYPE(CollectibleItemIsNewExtension, ItemIsNewExtension) {}

}  // namespace Zemlo

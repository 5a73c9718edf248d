/*
 * Shows inventory items, and predefined items that stand for others. IsValid tells whether a view
 * can show a config, and Setup then fills the view. ItemSlot reads icon and amount from the config
 * and the item's definition. PredefinedItemSlot looks up the picked item in the player's data,
 * requests a pick if there is none, and hands the result to a nested spawner.
 */
#include "game/shell/items/ItemSlot.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/util/StringUtils.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/items/LevelSpan.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Zemlo {

TYPE(ItemSlot, ItemBase) {
  Field("_icon", &ItemSlot::_icon).Optional();
  Field("_amount", &ItemSlot::_amount).Optional();
  Field("_validItemTypes", &ItemSlot::_validItemTypes);
}
TYPE(PredefinedItemSlot, ItemBase) {
  Field("_isLoading", &PredefinedItemSlot::_isLoading);
  Field("_itemSlot", &PredefinedItemSlot::_itemSlot);
}

std::shared_ptr<StaticItem> FindStaticItem(const IItemConfig& config) {
  const auto* item = dynamic_cast<const ItemConfig*>(&config);
  // Configs that are not an ItemConfig have no definition, so callers can pass any kind.
  return item == nullptr ? nullptr : FindStaticItem(item->Id);
}

std::shared_ptr<StaticItem> FindStaticItem(std::uint64_t id) {
  const StaticData* data = GameServices::StaticData();
  return data == nullptr ? nullptr : data->StaticItems->GetItem(id);
}

bool ItemSlot::IsValid(const IItemConfig& config) const {
  if (dynamic_cast<const ItemConfig*>(&config) == nullptr) return false;
  // Without a list of types even an unknown item is accepted, and Setup then hides the slot. With
  // a list it is refused, because its type cannot be checked.
  if (_validItemTypes.empty()) return true;
  const auto item = FindStaticItem(config);
  return item && std::ranges::count(_validItemTypes, item->Type) > 0;
}

void ItemSlot::Setup(IItemConfig& config) {
  const auto item = FindStaticItem(config);
  if (_icon) _icon->Setup(item ? item->GetIconAsset(PlayerGender::Male) : 0);
  if (_amount) _amount->SetText(AmountText(dynamic_cast<const ItemConfig*>(&config), item.get()));
  Host().SetActive(item != nullptr);
  SetupExtensions(config);
}

std::string ItemSlot::AmountText(const ItemConfig* config, const StaticItem* item) {
  // A single item gets no label unless its config asks for one.
  if (config == nullptr || (config->Amount <= 1 && !config->ShowSingleAmount)) return {};
  const bool isPercentage = item != nullptr && item->Type == ItemType::Xp;
  // The amount of an Xp item is a percentage, which is shown as the experience that it is worth.
  const std::int64_t amount = isPercentage ? ExperienceOf(static_cast<double>(config->Amount)) : config->Amount;
  return (config->PlusPrefix ? "+" : "×") + StringUtils::FormatBigNumberWithSymbols(amount);
}

bool PredefinedItemSlot::IsValid(const IItemConfig& config) const {
  const auto item = FindStaticItem(config);
  return item && item->Type == ItemType::PredefinedItem;
}

void PredefinedItemSlot::Setup(IItemConfig& config) {
  // Takes shared ownership, since the config is needed again when the request completes. The
  // config must therefore be held by a shared_ptr already, and be one that IsValid accepts: the
  // result of the cast is used without a check.
  _itemConfig = std::dynamic_pointer_cast<ItemConfig>(config.shared_from_this());
  _isLoading = PickedItem() == 0;
  if (!_isLoading) {
    ShowPickedItem();
    return;
  }
  // The callback receives no result. ShowPickedItem reads the pick from the player's data again,
  // which must have been updated by then.
  GameServices::Game()->PlayerActions->AddPredefinedItem(_itemConfig->Id).Then(this, [this] {
    _isLoading = false;
    ShowPickedItem();
  });
}

std::uint64_t PredefinedItemSlot::PickedItem() const {
  return GetOrDefault(Live().PredefinedItems, _itemConfig->Id);
}

void PredefinedItemSlot::ShowPickedItem() {
  // A new config carries the picked id, so that _itemConfig keeps the predefined one as the key
  // for the lookup. Amount and taken mark are carried over.
  const auto picked = std::make_shared<ItemConfig>(PickedItem(), _itemConfig->Amount);
  picked->IsTaken = _itemConfig->IsTaken;
  // An item that stands for another predefined one, or for itself, would be looked up forever.
  _itemSlot->Setup(IsValid(*picked) ? nullptr : picked);
}

}  // namespace Zemlo

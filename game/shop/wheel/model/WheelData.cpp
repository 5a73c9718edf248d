/*
 * Describes the slots of a wheel by combining its static chest with the player's progress.
 * GetRewards walks the preview items in order, and an item's position is the slot index that the
 * jackpots, qualities, won bits and replacements refer to.
 */
#include "game/shop/wheel/model/WheelData.h"

#include <algorithm>

#include "parts/core/items/ItemConfig.h"

namespace Zemlo {

TYPE(ReplacedItem, Bridge) {
  Member("slot", &ReplacedItem::SlotNumber);
  Member("id", &ReplacedItem::ItemId);
  Member("quan", &ReplacedItem::Amount);
}

namespace {

using ReplacedItems = std::shared_ptr<Array<ReplacedItem>>;

ReplacedItems GetReplacedItems(const IStaticChest& chest) {
  const auto* data = dynamic_cast<const Bridge*>(&chest);
  if (data == nullptr) return nullptr;
  const auto items = data->GetExtensionData<ReplacedItems>("replaced_item");
  // The second name is tried only if the first gives nothing, so the two lists are not merged.
  return items ? items : data->GetExtensionData<ReplacedItems>("replaced_skin");
}

std::shared_ptr<IItemConfig> FindReplacement(const ReplacedItems& items, std::int32_t slot) {
  if (!items) return nullptr;
  // The data counts slots from 1, so slot 0 looks for SlotNumber 1. Empty entries are skipped.
  const auto found =
      std::ranges::find_if(items->Value(), [&](const auto& item) { return item && item->SlotNumber == slot + 1; });
  if (found == items->Value().end()) return nullptr;
  return std::make_shared<Parts::ItemConfig>((*found)->ItemId, (*found)->Amount);
}

void SetCollected(IItemConfig& item, bool isCollected) {
  item.Extensions.SetState<IsCollectedItemConfigExtension>(isCollected);
}

}  // namespace

bool WheelData::IsValid() const {
  // All three parts have to be present and carry the same id, so that parts of different wheels
  // are not mixed.
  return PlayerWheel && SeasonChest && StaticChest && SeasonChest->Id.IsSent() &&
         SeasonChest->Id.Value() == PlayerWheel->Key && StaticChest->Key() == PlayerWheel->Key;
}

std::vector<WheelReward> WheelData::GetRewards() const {
  std::vector<WheelReward> slots;
  if (!StaticChest) return slots;
  const std::vector<std::int32_t> jackpots = StaticChest->JackpotIndexes();
  const std::vector<std::int32_t> qualities = StaticChest->ChestSlotQualities();
  const ReplacedItems replacedItems = GetReplacedItems(*StaticChest);
  for (const auto& preview : StaticChest->ChestPreviewItems()) {
    const auto index = static_cast<std::int32_t>(slots.size());
    const bool isWon = PlayerWheel && PlayerWheel->IsWon(index);
    const auto replacement = FindReplacement(replacedItems, index);
    // The preview belongs to the chest and outlives this call, so the mark is set both ways and an
    // old one is cleared. A won slot counts as collected if it has a replacement or the chest
    // gives its rewards once.
    SetCollected(*preview, isWon && (replacement || StaticChest->IsOneTimeReward()));
    // Slots beyond the end of the quality list get quality 0.
    WheelReward slot{.Index = index,
                     .Reward = preview,
                     .IsJackpot = std::ranges::count(jackpots, index) > 0,
                     .Quality = index < std::ssize(qualities) ? qualities[static_cast<std::size_t>(index)] : 0,
                     .OriginalReward = preview,
                     .ReplacementReward = replacement};
    if (replacement && isWon) {
      // FindReplacement makes a new object, so the mark set here does not reach ReplacementReward.
      slot.Reward = FindReplacement(replacedItems, index);
      SetCollected(*slot.Reward, true);
    }
    slots.push_back(std::move(slot));
  }
  return slots;
}

}  // namespace Zemlo

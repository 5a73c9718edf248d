/*
 * Turns the full inventory after each merge into a diff against the previous one and raises it as
 * a single event. Two snapshots are kept between calls: the raw entries for a cheap comparison and
 * the totals per item for the diff. The first filled inventory is compared with nothing, so all
 * its items are reported as gains.
 */
#include "parts/core/counters/InventoryDataHandler.h"

#include "engine/base/Type.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/counters/InventoryUpdates.h"
#include "parts/core/model/GameplayModel.h"

namespace Parts {

TYPE(InventoryDataHandler, DataHandler) {}

// During a restart the inventory exists but is empty, which must not be reported as a loss.
void InventoryDataHandler::OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) {
  const std::shared_ptr<IPlayerInventory> inventory = model.PlayerInventory();
  const std::shared_ptr<IPlayer> player = model.Player();
  if (!inventory || !player || player->Id.Value() == 0) return;

  // Fast path: most messages do not change the inventory.
  std::vector<std::pair<std::uint64_t, std::int64_t>> entries;
  entries.reserve(_entries.size());
  for (const auto& item : inventory->GetAllItems()) entries.emplace_back(item->StaticItemId(), item->ItemAmount());
  if (entries == _entries) return;
  _entries = std::move(entries);

  // Entries with the same item id are added up here, so an item split into 3 and 2 counts as 5.
  InventoryDiffBuilder amounts;
  for (const auto& [id, amount] : _entries) amounts.AddDiff(id, amount);
  InventoryDiff now = amounts.Build();
  // New minus old: from {7: 5, 9: 2} to {7: 8} gives {7: 3, 9: -2}, so items that disappeared are
  // reported too.
  InventoryDiff diff = now.Merge(InventoryDiff{_currentInventory}.Reversed());
  std::erase_if(diff.ItemDiffs, [](const auto& item) { return item.second == 0; });
  // Must follow the merge above, which still needs the old totals.
  _currentInventory = std::move(now.ItemDiffs);
  // Reached when entries were only reordered or regrouped and the totals stayed the same.
  if (diff.IsEmpty()) return;
  LoggerFor("INVENTORY_DATA")
      ->Info(Format("Inventory has been updated, update number: {0}, diff:\n{1}", updateNumber, diff.ToString()));
  Services::Core()->EventsHub->Rise(std::make_shared<InventoryUpdatedEventData>(std::move(diff), updateNumber));
}

}  // namespace Parts

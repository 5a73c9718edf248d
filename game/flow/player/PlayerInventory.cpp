/*
 * Answers what the player owns and keeps the device's record of which items were seen. Static data
 * and login events add the free items to the seen list. An update of the player's items is
 * compared with the ids stored last time, and an id that was not there stamps NewItemTs. The first
 * update or login state on a device also marks everything owned so far as seen, guarded by
 * SeenItemsCacheValid. Screens then move ids in and out of the seen list through the marking
 * methods.
 */
#include "game/flow/player/PlayerInventory.h"

#include <algorithm>
#include <unordered_set>

#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameStates.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/utils/ServerTime.h"
#include "game/model/player/PlayerItems.h"

namespace Zemlo {

namespace {

using Ids = LocalDataManager::ItemIds;

// Appends the missing ids. Uses a hash set because the lists can be long.
void AppendMissing(const LocalDataManager::Setting<Ids>& setting, const Ids& more) {
  // Works on a copy and stores it in one Set. Adding {2, 3, 3} to {1, 2} gives {1, 2, 3}: order is
  // kept and repeated ids are added once.
  Ids ids = setting->Get();
  std::unordered_set<std::uint64_t> known(ids.begin(), ids.end());
  for (const std::uint64_t id : more) {
    if (known.insert(id).second) ids.push_back(id);
  }
  setting->Set(std::move(ids));
}

}  // namespace

PlayerInventory::PlayerInventory(std::shared_ptr<DataProvider> data, std::shared_ptr<LocalDataManager> localData,
                                 const std::shared_ptr<EventsHub>& eventsHub)
    : _data(std::move(data)), _localData(std::move(localData)) {
  // Without a hub, queries and marking still work, but no update reaches this object.
  if (!eventsHub) return;
  eventsHub->Subscribe<PlayerItems>(this);
  eventsHub->Subscribe<StaticItems>(this);
  eventsHub->Subscribe<Login>(this);
  eventsHub->Subscribe<GameStateEventData>(this);
}

std::vector<std::shared_ptr<Item>> PlayerInventory::GetItems(ItemType type) const {
  const auto& items = _data->Root->PlayerItems;
  return items ? items->GetAll(_data->StaticData->StaticItems.get(), type) : PlayerItems::Items();
}
std::vector<std::shared_ptr<StaticItem>> PlayerInventory::GetStaticItems(ItemType type) const {
  const auto& items = _data->Root->PlayerItems;
  if (!items) return {};
  return items->GetAllStaticItems(_data->StaticData->StaticItems.get(), type);
}

bool PlayerInventory::HasItem(std::uint64_t id) const {
  const auto known = _data->StaticData->StaticItems->GetItem(id);
  // Checked before the player's items, so free items count as owned even while those are not
  // loaded. An id without static data can still be owned through its amount.
  if (known && known->Quality == 0) return true;
  const auto& items = _data->Root->PlayerItems;
  const auto item = items ? items->Get(id) : nullptr;
  return item && item->Amount > 0;
}
std::int32_t PlayerInventory::GetAmountOfItemsPlayerOwn(const std::vector<std::uint64_t>& ids) const {
  // Counts ids, not amounts: an owned item with an amount of 5 adds 1, and an id listed twice adds
  // 2.
  return static_cast<std::int32_t>(std::ranges::count_if(ids, [&](std::uint64_t id) { return HasItem(id); }));
}

bool PlayerInventory::IsItNewItem(std::uint64_t id) const {
  // Id 0 stands for no item here and is never new.
  return id != 0 && std::ranges::count(_localData->SeenItems->Get(), id) == 0;
}
void PlayerInventory::MarkItemAsSeen(std::uint64_t id) {
  if (IsItNewItem(id)) _localData->SeenItems->Modify([&](Ids& seen) { seen.push_back(id); });
}
void PlayerInventory::MarkItemsAsSeen(const std::vector<std::uint64_t>& ids) {
  // Avoids rewriting the stored list when every id is already known.
  if (std::ranges::any_of(ids, [this](std::uint64_t id) { return IsItNewItem(id); })) {
    AppendMissing(_localData->SeenItems, ids);
  }
}
void PlayerInventory::MarkAsNew(std::uint64_t id) {
  // A time of 1 or less leaves the earlier stamp in place, but the id is taken off the seen list
  // regardless.
  if (const std::int64_t now = ServerTime(*_data); now > 1) _localData->NewItemTs->Set(now);
  _localData->SeenItems->Modify([&](Ids& seen) { std::erase(seen, id); });
}

bool PlayerInventory::IsSomethingNew(const Requirements& requirements) const {
  if (!requirements) return false;
  StaticItems& known = *_data->StaticData->StaticItems;
  // Free items are tested first because they need no player data; they can match even before the
  // player's items arrive.
  for (const auto& item : known.GetAllByQuality(0)) {
    if (requirements(item->Key, 0)) return true;
  }
  if (!_data->Root->PlayerItems) return false;
  // Records with an amount below 1 are skipped. For owned items both arguments are the item's own
  // id, which tells them from free items.
  return std::ranges::any_of(_data->Root->PlayerItems->GetAll(&known, PlayerGender::Male),
                             [&](const auto& item) { return item->Amount >= 1 && requirements(item->Id, item->Id); });
}

void PlayerInventory::OnEvent(PlayerItems& items) {
  // An empty list leaves the stored ids as they are and does not set the seen cache flag.
  if (items.Value().empty()) return;
  Ids ids;
  for (const auto& [key, item] : items.Value()) {
    if (item) ids.push_back(item->Id);
  }
  const Ids& before = _localData->PlayerItems->Get();
  const std::unordered_set<std::uint64_t> owned(before.begin(), before.end());
  const std::int64_t now = ServerTime(*_data);
  // Must be computed before the Set below, which replaces the list that `before` refers to. With
  // {3, 5} stored, {3, 5, 9} is new and stamps the time, while {3} only replaces the list.
  const bool hasNew = std::ranges::any_of(ids, [&](std::uint64_t id) { return !owned.contains(id); });
  if (now > 1 && hasNew) _localData->NewItemTs->Set(now);
  if (ids != before) _localData->PlayerItems->Set(std::move(ids));
  BuildSeenSkinsCache();
}

// Items that the player already owns at the first login on this device count as seen.
void PlayerInventory::BuildSeenSkinsCache() {
  // Runs once per stored flag. Later items must not be added here, or they would never show as
  // new.
  if (_localData->SeenItemsCacheValid->Get()) return;
  const StaticItems& known = *_data->StaticData->StaticItems;
  Ids ids;
  Ids groups;
  if (const auto& items = _data->Root->PlayerItems) {
    for (const auto& item : items->GetAll(&known, PlayerGender::Male)) {
      ids.push_back(item->Id);
      groups.push_back(known.GetItem(item->Id)->SkinGroup);
    }
  }
  AppendMissing(_localData->SeenItems, ids);
  AppendMissing(_localData->SeenItemGroups, groups);
  // Set even if the player has no items, so the first item obtained later counts as new.
  _localData->SeenItemsCacheValid->Set(true);
}

void PlayerInventory::OnEvent(StaticItems& items) {
  Ids free;
  for (const auto& item : items.GetAllByQuality(0)) {
    if (item->Key != 0) free.push_back(item->Key);
  }
  AppendMissing(_localData->SeenItems, free);
}

// Static data loads before login, and login may switch to another player's seen list.
void PlayerInventory::OnEvent(Login&) {
  OnEvent(*_data->StaticData->StaticItems);
}

// A player who owns nothing yet has seen nothing.
void PlayerInventory::OnEvent(GameStateEventData& state) {
  // The PlayerItems handler returns early on an empty list, so this call is what sets the flag for
  // a player without items.
  if (state.Is<GameStatePlayerLoggedIn>()) BuildSeenSkinsCache();
}

}  // namespace Zemlo

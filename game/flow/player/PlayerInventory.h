/*
 * Declares the query and marking interface for the player's items, together with the events that
 * keep the device's seen list up to date. Queries read the current data on each call, so nothing
 * here has to be refreshed; only the seen state is written, through LocalDataManager.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "framework/core/EventsHub.h"
#include "game/config/items/ItemType.h"

namespace Halvik {
struct GameStateEventData;
}

namespace Zemlo {

class DataProvider;
class Item;
class LocalDataManager;
class Login;
class PlayerItems;
class StaticItem;
class StaticItems;

// The player's items and which of them are new. The seen state is stored on the device.
class PlayerInventory final : public Tracked,
                              public IEventListener<PlayerItems>,
                              public IEventListener<StaticItems>,
                              public IEventListener<Login>,
                              public IEventListener<GameStateEventData> {
 public:
  // `data` and `localData` are used without a null check and must be set; `eventsHub` may be null.
  PlayerInventory(std::shared_ptr<DataProvider> data, std::shared_ptr<LocalDataManager> localData,
                  const std::shared_ptr<EventsHub>& eventsHub);

  // Empty until the player's items have arrived, as is the list of GetStaticItems.
  std::vector<std::shared_ptr<Item>> GetItems(ItemType type) const;
  std::vector<std::shared_ptr<StaticItem>> GetStaticItems(ItemType type) const;

  bool HasItem(std::uint64_t id) const;  // always true for free items
  std::int32_t GetAmountOfItemsPlayerOwn(const std::vector<std::uint64_t>& ids) const;

  bool IsItNewItem(std::uint64_t id) const;
  void MarkItemAsSeen(std::uint64_t id);
  void MarkItemsAsSeen(const std::vector<std::uint64_t>& ids);  // in one change
  // Also stamps the time of the latest new item.
  void MarkAsNew(std::uint64_t id);

  // An item predicate. `ownedItemId` is 0 for free items.
  using Requirements = std::function<bool(std::uint64_t staticItemId, std::uint64_t ownedItemId)>;
  // True if at least one free or owned item meets the predicate; false if the predicate is empty.
  bool IsSomethingNew(const Requirements& requirements) const;

  void OnEvent(PlayerItems& items) override;
  void OnEvent(StaticItems& items) override;
  void OnEvent(Login& login) override;
  void OnEvent(GameStateEventData& state) override;

 private:
  // Called from both the PlayerItems and the game state event; whichever comes first does the
  // work.
  void BuildSeenSkinsCache();

  const std::shared_ptr<DataProvider> _data;
  const std::shared_ptr<LocalDataManager> _localData;
};

}  // namespace Zemlo

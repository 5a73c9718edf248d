#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventListener.h"
#include "game/flow/EventData.h"
#include "parts/core/counters/InventoryUpdates.h"

namespace Zemlo {

class LevelUpRewards;
class Login;

// Opens the chests that the configuration marks for it, as soon as the player has seen their keys arrive. Each opening
// waits until the previous one was closed. Registered as a service while its object exists.
class AutoOpenChestsService : public Component,
                              public ICustomService,
                              public IEventListener<Login>,
                              public IEventListener<LevelUpRewards>,
                              public IEventListener<RefreshDataEventData> {
 public:
  // A lost connection may have refused an opening.
  void OnEvent(Login&) override { OnInventoryUpdated(); }
  void OnEvent(LevelUpRewards&) override { OnInventoryUpdated(); }  // a new level may unlock a chest
  void OnEvent(RefreshDataEventData&) override { OnInventoryUpdated(); }
  bool IsOpening() const { return _isOpening; }

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  // The ids of the chests that the player has a key for.
  std::vector<std::int64_t> GetPendingChestOpenRequests() const;
  bool HasVisibleKey(std::uint64_t keyId) const;
  void OnInventoryUpdated();
  void TryOpenNext();
  Sequence OpenNext();
  void Open(std::int64_t chestId);
  void OnFinished(std::int64_t chestId, bool isSuccess);

  std::unique_ptr<PlayerInventoryUpdatesProcessor> _inventoryUpdatesProcessor;
  bool _isOpening = false;
  SequenceHandle _next;
  std::set<std::int64_t> _refusedChests;  // until the inventory changes
  std::shared_ptr<ILogger> _logger;
};

}  // namespace Zemlo

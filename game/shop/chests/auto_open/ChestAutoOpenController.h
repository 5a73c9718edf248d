#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <queue>
#include <vector>

#include "framework/core/WeakEvent.h"
#include "parts/core/controller/PartController.h"
#include "parts/core/counters/InventoryUpdates.h"

namespace Parts {

struct ChestOpeningData {
  std::int64_t StaticChestId = 0;
  ServerAnswer Answer;
  std::function<void()> OnOpeningClosed;  // call it when the player has seen the opening
};

// Opens the chests that the configuration marks for it, one key at a time, as soon as the player has seen the key
// arrive. Subscribe to ShowChestOpening to show the openings.
class ChestAutoOpenController : public PartController<GameplayModel, StaticModel> {
 public:
  WeakEvent<ChestOpeningData> ShowChestOpening;

  bool IsOpeningChest() const { return _isOpeningChest; }
  // Goes on with the next chest, for a view that ended without calling OnOpeningClosed.
  void ForceCloseOpening();

 protected:
  void Awake() override;
  void OnEnable() override { TryOpenNext(); }

 private:
  struct OpenChestRequest {
    std::uint64_t KeyId = 0;
    std::int64_t ChestId = 0;
  };

  std::vector<OpenChestRequest> PendingRequests() const;
  std::int64_t ShownKeyAmount(std::uint64_t keyId) const;
  void OnInventoryUpdated(StateUpdate<InventoryDiff> update);
  void RebuildChestOpeningQueue();
  void TryOpenNext();
  Sequence OpenNext();
  void Open(const OpenChestRequest& request);
  void FinishOpening();
  void OnRefused(std::int64_t chestId);
  Sequence RetryLater();

  std::queue<OpenChestRequest> _chestsToOpen;
  std::unique_ptr<PlayerInventoryUpdatesProcessor> _inventoryUpdatesProcessor;
  bool _isOpeningChest = false;
  int _opening = 0;  // counts the openings, so that a view cannot end a later one
  double _retryDelay = 0;
  SequenceHandle _retry;
  SequenceHandle _next;
};

}  // namespace Parts

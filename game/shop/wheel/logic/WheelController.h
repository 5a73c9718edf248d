#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/core/WeakEvent.h"
#include "framework/net/GameState.h"
#include "game/shop/wheel/model/WheelData.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/controller/Events.h"
#include "parts/core/controller/PartController.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/InventoryUpdates.h"

namespace Zemlo {

class Player;
class PlayerItems;
class Season;

// The key that pays for a spin. `PlayerItem` is null if the player has none.
struct WheelKeyData {
  std::shared_ptr<IPlayerItem> PlayerItem;
  std::shared_ptr<IStaticItem> StaticItem;
};

struct WheelAnimationFinishedEventArgs {
  WheelResult Result;
  // The inventory does not show the won items until the given promise has ended.
  std::function<void(Promise<> promise)> SignalInventoryUpdateDelayNeeded;
};

// The wheels that are open now, and their spins. The server decides what a spin wins.
//
// A spin raises OnRollStarted, then OnRollResult, and OnRollAnimationFinished when the screen has shown the result.
// OnRollFailed ends it early: the request was refused, or the game has lost its state.
class WheelController : public PartController<GameplayModel, StaticModel>,
                        public IEventListener<PlayerWheels>,
                        public IEventListener<PlayerItems>,
                        public IEventListener<Player>,
                        public IEventListener<Season>,
                        public IEventListener<GameStateEventData> {
 public:
  static constexpr std::int32_t NoPrice = 2147483647;

  WeakEvent<> OnPlayerWheelsDataUpdated;  // also when the season or the player's items or level have changed
  WeakEvent<> OnRollStarted;
  WeakEvent<WheelResult> OnRollResult;
  WeakEvent<WheelAnimationFinishedEventArgs> OnRollAnimationFinished;
  WeakEvent<> OnRollFailed;
  WeakEvent<NotEnoughResourcesEvent> OnNotEnoughGems;
  WeakEvent<NotEnoughResourcesEvent> OnNotEnoughKeys;
  WeakEvent<NotEnoughResourcesEvent> OnRollLimitReached;

  std::vector<WheelData> GetCurrentWheels() const;  // the earliest first
  WheelData GetNextWheel() const;
  WheelData GetWheel(std::int64_t id) const;
  bool IsAnyWheelAvailable() const { return !GetCurrentWheels().empty(); }
  bool ShowWheelsBadge() const;  // the player has a key for some wheel
  bool ShowWheelBadge(const WheelData& wheel) const { return GetKeysCount(wheel) > 0; }

  std::optional<WheelKeyData> GetKey(const WheelData& wheel) const;
  std::int64_t GetKeysCount(const WheelData& wheel) const;
  bool OpenForKeysOnly(const WheelData& wheel) const;
  bool HasEnoughKeys(const WheelData& wheel, WheelRollAmount amount) const;
  bool HasEnoughGems(const WheelData& wheel, WheelRollAmount amount) const;
  static std::int32_t GetRollAmount(WheelRollAmount amount) { return amount == WheelRollAmount::X10 ? 10 : 1; }
  // In gems, or NoPrice. The original price is the one without a promotion.
  std::int32_t GetPrice(const WheelData& wheel, WheelRollAmount amount) const;
  std::int32_t GetOriginalPrice(const WheelData& wheel, WheelRollAmount amount) const;
  std::shared_ptr<StaticMilestoneReward> GetMilestone(const WheelData& wheel) const;  // null if it has none

  // Spins if the player can pay. A spin costs keys if there are enough, and otherwise gems.
  void Roll(const WheelData& wheel, WheelRollAmount amount);
  // The screen has shown everything that the last spin has won.
  void RollAnimationFinished();
  // The screen was closed before that.
  void AbandonRollAnimation() { _heldItems.Release(); }

  void OnEvent(PlayerWheels&) override { OnPlayerWheelsDataUpdated.Raise(); }
  void OnEvent(PlayerItems&) override { OnPlayerWheelsDataUpdated.Raise(); }
  void OnEvent(Player& player) override;  // a new level may open a wheel
  void OnEvent(Season&) override { OnPlayerWheelsDataUpdated.Raise(); }
  void OnEvent(GameStateEventData& event) override;

  // For countdowns.
  static std::int64_t Now();

 protected:
  void Awake() override;

 private:
  bool CanPay(const WheelData& wheel, WheelRollAmount amount, bool isForKeys);
  void Send(const WheelData& wheel, std::int32_t times, bool isForKeys, std::int32_t gems);
  void OnAnswered(const WheelData& wheel, std::int32_t milestonesBefore, ServerAnswer answer);
  std::optional<WheelMilestoneRewards> CollectMilestoneResult(const WheelData& wheel, std::int32_t before) const;
  Sequence ReleaseItems();

  std::int32_t _level = 0;
  std::optional<WheelResult> _lastResult;
  HeldUpdate<InventoryUpdateDelay, InventoryUpdateExecute> _heldItems;
  std::vector<Promise<>> _itemsLocks;
  SequenceHandle _releasing;
};

}  // namespace Zemlo

#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/lists/slots/Slots.h"
#include "game/events/lottery/model/LotteryEventUpdates.h"
#include "game/events/lottery/model/LotteryEvents.h"
#include "game/events/lottery/model/StaticLotteryEvents.h"
#include "game/events/lottery/panels/LotteryPanelConfigs.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/contracts/ShellUpdateEvents.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/utils/ItemConfigsComposer.h"
#include "parts/core/counters/InventoryUpdates.h"

namespace Zemlo {

class LotteryChestSlot;
class LotteryEventBehaviour;
class LotteryEventBehaviourRankingExtension;
class LotteryEventItemAnimator;
class LotteryEventKeys;
class LotteryRewardsTooltip;
class LotteryTransitionHelper;

// The rewards for completing a stage.
class LotteryEventStageBehaviour : public Component {
 public:
  void Setup(std::uint32_t eventId, std::int32_t stageNo);

 private:
  friend struct LotteryEventStageBehaviourType;

  Ref<Slots> _rewards;
};

// The board of a running lottery event. A key opens a chest, and one chest of each stage leads to the next. The game's
// counters show what the chests contained when the player leaves.
class LotteryEventPanel : public ListeningTo<ConfiguredPanel<LotteryEventPanelConfig>, LotteryEventUpdateData, Season> {
 public:
  void Close() override;
  void RequestRefreshedData() override { FollowEvent(); }

  void OnEvent(LotteryEventUpdateData&) override { FollowEvent(); }
  void OnEvent(Season&) override { FollowEvent(); }

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void OnDisable() override;

 private:
  friend struct LotteryEventPanelType;

  // What an opening has changed, until the counters show it.
  struct HeldOpening {
    HeldOpening(ServerAnswer answer, std::uint64_t keyId);
    void Release(Vector2 from);

    HeldUpdate<InventoryUpdateDelay, InventoryUpdateExecute> Items;
    HeldRewards Stats;
    HeldUpdate<GiftsUpdateDelay, GiftsUpdateExecute> Gifts;
  };
  using HeldOpenings = std::vector<HeldOpening>;

  void Refresh();
  void FollowEvent();
  Sequence RefreshWhenIdle();
  void SetupChests(std::int32_t stageNo, const StaticLotteryEventStage& stage);

  void OpenChest(std::uint16_t index);
  void OpenRandomChest();
  void OnChestOpened(std::uint16_t index, ServerAnswer answer);
  Configs ClaimChestResult();
  void OpenStageRewardsPopup(const Configs& chestResult);
  void OnStageRewardsPopupClosed(bool finalStageFinished);
  void ShowGatheredRewards();

  void SetupCurrentRewards();
  void OpenRankingPanel();

  Ref<Slots> _chests;
  Ref<LotteryEventBehaviour> _header;
  Ref<LotteryEventBehaviourRankingExtension> _points;
  Ref<LotteryEventKeys> _keys;
  Ref<LotteryEventStageBehaviour> _stageRewards;
  Ref<LotteryRewardsTooltip> _gatheredRewards;
  Ref<LotteryEventItemAnimator> _itemAnimator;
  Ref<LotteryTransitionHelper> _stageTransition;
  Event<> _onChestOpened;

  std::vector<Ref<LotteryChestSlot>> _chestSlots;  // by index
  HeldOpenings _held;
  ItemConfigsComposer _gathered;
  std::uint32_t _eventId = 0;
  std::shared_ptr<PlayerLotteryEvent> _playerEvent;
  std::shared_ptr<StaticLotteryEvent> _staticEvent;
  std::shared_ptr<StaticLotteryEventStage> _currentStage;
  std::int32_t _stageNo = 0;
  bool _isOpening = false;  // from the request until the chest or the next stage has been shown
  SequenceHandle _following;
};

}  // namespace Zemlo

#pragma once

#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/grids/LoopGridSlotFollower.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/seasons/rankings/events/RankingSlot.h"

namespace Zemlo {

// Shows any ranking that has an IRankingController. The player's own slot follows the player's place in the list.
class RankingTab : public Component {
 public:
  void Setup(const std::shared_ptr<const IRankingId>& rankingId);
  void Clear();
  void Retry();  // after a failed request

 protected:
  void OnDisable() override;

 private:
  friend struct RankingTabType;

  static constexpr double UPDATE_DELAY = 10;  // seconds between two requests for the same ranking

  void AttachController(const std::shared_ptr<const IRankingId>& rankingId);
  void OnRankingUpdatedEvent() { UpdateSlots(); }
  void UpdateData();
  void UpdateSlots();
  void OnSetupRankingSlot(const InfinityGridElement& element);
  void ShowEmptyList();
  void ShowState();
  RankingSlotConfig MakeConfig(std::int64_t score, std::int32_t place, std::int64_t id) const;

  bool _clearOnDisable = true;
  BoolMultiSwitchProperty _loading;
  Ref<MultiSwitch> _listState;  // takes a ListState
  Ref<LoopGridController> _slots;
  Ref<RankingSlot> _mySlot;
  Ref<LoopGridSlotFollower> _follower;

  std::optional<double> _lastUpdate;  // in seconds since the start
  const IRankingController* _lastRequested = nullptr;
  bool _hasFailed = false;
  IRankingController* _rankingController = nullptr;
  IRanking::Entries _rankingLadderEntries;
  std::int64_t _myId = 0;
};

}  // namespace Zemlo

#pragma once

#include "engine/animation/Tween.h"
#include "engine/controls/ScrollView.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/TimedCall.h"
#include "game/home/battles/BattleSlots.h"
#include "game/home/main/NewSeasonBanner.h"
#include "game/model/league/Season.h"
#include "game/shell/panels/GamePanel.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// The home screen: the battles of the player's guild and the rewards of finished ones.
class MainPanel : public ListeningTo<GamePanel, BattleLog, Gifts, TutorialStoppedEventData, Season> {
 public:
  const BattleSlots& LiveBattles() const { return *_slots; }
  // Scrolls to the first reward of a finished battle, or to the top if there is none.
  void ScrollToRewards();

  void OnEvent(BattleLog& battles) override;
  void OnEvent(Gifts&) override { Refresh(); }
  void OnEvent(TutorialStoppedEventData&) override { Refresh(); }
  void OnEvent(Season& season) override { CheckNewSeason(&season); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct MainPanelType;

  void Refresh();
  void RequestListAt(std::int64_t timestamp);
  void ShowState(bool hasBattles);
  static void CheckNewSeason(const Season* season);

  Ref<BattleSlots> _slots;
  Ref<BattleSlots> _finishedBattles;
  Ref<BattleRewardsSlots> _battleRewards;
  Ref<ScrollView> _scroll;  // contains the lists
  Ref<NewSeasonBanner> _newSeasonBanner;
  Ref<MultiSwitch> _listState;  // takes a ListState

  TimedCall _nextRequest;
  Tween _scrolling;
};

}  // namespace Zemlo

#pragma once

#include "framework/assets/views/ObjectLoader.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/events/boss/model/StaticBossEvents.h"
#include "game/model/battle/Battle.h"
#include "game/shell/binding/BattleProperties.h"

namespace Halvik {
class GenericTimerBehaviour;
}

namespace Zemlo {

class BossEventStreakBehaviour;

// The picture of a boss on the home screen. Its switch takes a BossBattleState.
class BossEventBanner : public Component {
 public:
  void Setup(std::int64_t battleId);

 private:
  friend struct BossEventBannerType;

  Ref<MultiSwitch> _battleStateSwitch;
};

class BossEventBannerLoader : public BundleLoader<StaticBossEvent, BossEventBanner> {
  std::uint64_t GetFileId(const StaticBossEvent& event) const override { return event.HomeBannerAssetId.Value(); }
  void SetupBundle(const std::shared_ptr<StaticBossEvent>&, BossEventBanner&) override {}
};

// A boss event on the home screen: one that has a battle, or one that is still to come.
class BossEventSlot : public Component {
 public:
  // `event` and `battle` may be null. The timer counts down to the battle's end, or to the start of a future event.
  void Setup(const std::shared_ptr<StaticBossEvent>& event, const std::shared_ptr<Battle>& battle,
             std::int64_t timerEnd);
  void UpdateBattleState();

 private:
  friend struct BossEventSlotType;

  void UpdateEndDate(std::int64_t timestamp);
  void EnterBossEvent();
  void OpenRanking();

  Ref<BattleIdProperty> _battleId;
  Ref<MultiSwitch> _battleStateSwitch;  // takes a BossBattleState
  Ref<BossEventBannerLoader> _bannerLoader;
  Ref<GenericTimerBehaviour> _endTimer;
  Ref<BossEventStreakBehaviour> _streak;
  Ref<TextSetter> _rankingText;
  Ref<Label> _endDate;
  Ref<TextSetter> _header;
  Ref<TextSetter> _name;

  std::shared_ptr<Battle> _bossEvent;
};

}  // namespace Zemlo

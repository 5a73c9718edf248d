#pragma once

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/panels/GamePanel.h"
#include "parts/core/items/IItemConfig.h"

namespace Halvik {
class AssetImage;
class FollowTransformWithinRect;
class GenericTimerBehaviour;
class Slots;
}  // namespace Halvik

namespace Zemlo {

class BossEventRankingSlot;
class UserAvatar;

namespace Abstracts {
class GuildBanner;
}

struct BossEventRankingPanelConfig : PanelConfig {
  BossEventRankingPanelConfig() = default;
  explicit BossEventRankingPanelConfig(std::int64_t bossEventId) : BossEventId(bossEventId) {}

  std::int64_t BossEventId = 0;  // of the boss battle
};

// Lists all players of a boss battle with what their places earn.
class BossEventRankingPanel : public ListeningTo<ConfiguredPanel<BossEventRankingPanelConfig>, BattleLog> {
 public:
  void RequestRefreshedData() override;
  void OnEvent(BattleLog& battles) override;

 protected:
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct BossEventRankingPanelType;

  void LoadBattle();
  void Refresh();
  void EnterBattle();

  Ref<Slots> _slots;
  Ref<BossEventRankingSlot> _mySlot;  // follows the own row, and stays in sight
  Ref<FollowTransformWithinRect> _follower;
  Ref<TextSetter> _name;
  Ref<AssetImage> _banner;
  Ref<GenericTimerBehaviour> _timer;

  std::int64_t _battleId = 0;
};

class BossEventRankingSlot : public RefreshedAfter<Component, PlayersInfo, Guilds> {
 public:
  void Setup(std::int32_t place, const std::shared_ptr<FighterLog>& fighter);

  void Refresh() override;  // the guild, which may arrive after the player

 private:
  friend struct BossEventRankingSlotType;

  void SetupRewards(std::int32_t place);
  void OpenTooltip();  // lists the rewards

  Ref<MultiSwitch> _myHero;
  Ref<UserAvatar> _avatar;
  Ref<Label> _name;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<MultiSwitch> _place;  // 1 to 3 for the medals, 4 for other places with a reward, 0 for the rest
  Ref<Label> _placeLabel;
  Ref<TextSetter> _score;
  Ref<SceneObject> _tooltipPlace;
  std::int32_t _lastRewardShownPlace = 10;

  std::shared_ptr<FighterLog> _fighter;
  ItemConfigs _rewards;
  std::int32_t _shownPlace = 0;
};

}  // namespace Zemlo

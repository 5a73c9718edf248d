#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/RefreshedOn.h"
#include "game/seasons/season/pass/SeasonPassTierSlot.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class ScrollView;
}
namespace Halvik {
class AssetImage;
class ScrolledSlots;
}  // namespace Halvik

namespace Zemlo {

class Player;
class Season;
class StaticSeasons;

// The tiers of the season pass, and the ranking of its players.
class SeasonPassPanel : public ListeningTo<GamePanel, Player, Season, StaticSeasons> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void RequestRefreshedData() override;

  void OnEvent(Player&) override { SetupIfChanged(); }
  void OnEvent(Season&) override;
  void OnEvent(StaticSeasons&) override { UpdateSeasonData(); }

 protected:
  void OnEnable() override;

 private:
  friend struct SeasonPassPanelType;

  // What the list of tiers depends on. The player's other data changes all the time.
  struct Shown {
    std::int32_t SeasonNo = 0;
    std::vector<std::int64_t> Pass;
    bool HasPremium = false;

    bool operator==(const Shown&) const = default;
  };
  static Shown CurrentState();

  void SetupTiers();
  void SetupIfChanged();
  void UpdateProgress();
  void UpdateProgressBar();
  void UpdateSpecialTierSlot();
  void UpdateSeasonData();
  Sequence ScrollToUncollectedRewards(Ref<SeasonPassTierSlot> slot);
  bool IsVisibleSlot(const SeasonPassTierSlot& slot) const;
  static std::string GetRewardInfoTag(const Config* reward);

  void OnSpecialTierClick();
  void OnClickBuyPass();
  void OnScrollValueChanged(Vector2 /*position*/) { UpdateSpecialTierSlot(); }

  Ref<ScrolledSlots> _slots;
  Ref<ScrollView> _scroll;
  Ref<TextSetter> _points;
  Ref<TextSetter> _specialTierLabel;
  Ref<ItemSpawner> _specialTierReward;
  Ref<MultiSwitch> _specialTierSwitch;
  Ref<MultiSwitch> _havePremiumPassSwitch;
  Ref<SceneObject> _progressBarBackground;
  Ref<SceneObject> _progressBarForeground;
  Ref<TextSetter> _name;
  Ref<TextSetter> _no;
  Ref<AssetImage> _background;
  Ref<MultiSwitch> _tabs;

  std::vector<Ref<SeasonPassTierSlot>> _tiers;
  int _currentSpecialTierIndex = -1;  // of the next special tier below the visible part of the list; -1 if none
  bool _canScrollToUncollectedRewards = false;
  std::optional<Shown> _shown;
};

}  // namespace Zemlo

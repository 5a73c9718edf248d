/*
 * Shows the new level, the changed stats and the rewards, and reports through the config where the
 * rewards should fly from. OnSetup fills whichever views the panel has: a full list built from a
 * template or, failing that, one gem and one energy view. Collect and Close are the same action,
 * so leaving through either resolves OnLevelUpPanelClose, which PlayerLevelUpManager reads before
 * it releases the held energy and gems.
 */
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/ResourceManager.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/home/levelup/LevelUpPanelConfig.h"
#include "game/home/levelup/LevelUpStatsAdd.h"
#include "game/model/battle/BattleMove.h"
#include "game/shell/items/ItemViews.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "parts/view/widgets/GameViews.h"

namespace Zemlo {

// Celebrates a new level. Closing it collects the rewards.
class LevelUpPanel : public ConfiguredPanel<LevelUpPanelConfig> {
 public:
  void Close() override;

 protected:
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct LevelUpPanelType;
  void Collect() { Close(); }
  void ShowAllRewards(const ItemConfigs& rewards);
  template <class TConfig>
  static void ShowResource(ItemBase& view, const ItemConfigs& rewards);

  Ref<TextSetter> _oldLevel;
  Ref<TextSetter> _level;
  Ref<LevelUpStatsAdd> _stats;

  // The panel shows either all rewards or only these two.
  Ref<SceneObject> _rewardsParent;
  Ref<GenericItemSlot> _rewardTemplate;
  Ref<GemItem> _gemItem;
  Ref<EnergyItem> _energyItem;
  Ref<SceneObject> _energyAnimationStart;

  std::vector<Ref<GenericItemSlot>> _createdRewards;
};

// All the views are optional, so each one has to be tested for null before use.
TYPE(LevelUpPanel, GamePanel) {
  Field("_oldLevel", &LevelUpPanel::_oldLevel).Optional();
  Field("_level", &LevelUpPanel::_level).Optional();
  Field("_stats", &LevelUpPanel::_stats).Optional();
  Field("_rewardsParent", &LevelUpPanel::_rewardsParent).Optional();
  Field("_rewardTemplate", &LevelUpPanel::_rewardTemplate).Optional();
  Field("_gemItem", &LevelUpPanel::_gemItem).Optional();
  Field("_energyItem", &LevelUpPanel::_energyItem).Optional();
  Field("_energyAnimationStart", &LevelUpPanel::_energyAnimationStart).Optional();
  Handler("Collect", &LevelUpPanel::Collect);
}

void LevelUpPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  const auto& player = Live().Player;
  const std::int32_t level = player ? player->Level.Value() : 0;
  SafeSetText(_level, level);
  // The old level is one below the current one, but level 1 has none before it: 7 shows 6, while 1
  // shows 1.
  SafeSetText(_oldLevel, level > 1 ? level - 1 : level);
  if (_stats)
    _stats->Setup(config.AttackValueChange.value_or(StatChange()), config.CritValueChange.value_or(StatChange()));
  // The full list needs both its parent and its template; if either is missing, the pair of gem
  // and energy views is tried.
  if (_rewardsParent && _rewardTemplate) {
    ShowAllRewards(config.Rewards);
  } else if (_gemItem && _energyItem) {
    ShowResource<GemConfig>(*_gemItem, config.Rewards);
    ShowResource<EnergyConfig>(*_energyItem, config.Rewards);
  }
}

void LevelUpPanel::ShowAllRewards(const ItemConfigs& rewards) {
  // Slots from an earlier setup are removed first, or the new rewards would be added behind them.
  // A slot can be gone already, hence the null check.
  for (const Ref<GenericItemSlot>& slot : std::exchange(_createdRewards, {})) {
    if (!slot) continue;
    slot->Host().SetActive(false);
    ResourceManager::Destroy(slot->Host());
  }
  for (const auto& reward : rewards) {
    GenericItemSlot& slot = ResourceManager::Instantiate(*_rewardTemplate, _rewardsParent.Get());
    slot.Setup(reward);
    _createdRewards.emplace_back(&slot);
  }
}

// Finds the reward by its dynamic type and shows the first match only. Without a match the view is
// hidden and not set up.
template <class TConfig>
void LevelUpPanel::ShowResource(ItemBase& view, const ItemConfigs& rewards) {
  const auto isIt = [](const auto& reward) { return dynamic_cast<const TConfig*>(reward.get()) != nullptr; };
  const auto found = std::ranges::find_if(rewards, isIt);
  ChangeActive(&view.Host(), found != rewards.end());
  if (found != rewards.end()) view.Setup(**found);
}

void LevelUpPanel::Close() {
  // The list is preferred as the starting point because the rewards are shown there. With neither
  // object the position is a default Vector2.
  const SceneObject* start = _rewardsParent ? _rewardsParent.Get() : _energyAnimationStart.Get();
  // Has to come before GamePanel::Close: the manager looks at this promise when the panel is done
  // and falls back to a default position if it is still pending.
  CurrentConfig().OnLevelUpPanelClose.Resolve(start == nullptr ? Vector2() : start->Rect().WorldPosition());
  GamePanel::Close();
}

}  // namespace Zemlo

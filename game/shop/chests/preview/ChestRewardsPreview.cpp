/*
 * Fills a panel with the rewards of one chest and the chance of each quality. OnSetup takes the
 * chest from the config, closes the tooltip, then passes each reward list to Fill and each quality
 * index to ShowChance. Fill turns plain numbers into slot configs of the type given by TConfig, so
 * the four lists share one routine. The tooltip is a switch with two states, set by its two
 * handlers and by OnSetup.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shop/chests/model/StaticChests.h"
#include "game/shop/chests/preview/ChestRewardsPreviewConfig.h"

namespace Zemlo {

// Lists what a chest can contain, with the chance of each quality.
class ChestRewardsPreview : public ConfiguredPanel<ChestRewardsPreviewConfig> {
 protected:
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct ChestRewardsPreviewType;

  template <class TConfig>
  static void Fill(ScrolledSlots& slots, const std::vector<std::uint64_t>& amounts);
  static void ShowChance(const StaticChest& chest, std::size_t quality, TextSetter& label, MultiSwitch& isShown);

  void OpenTooltip() { _chancesTooltip->SetState(1); }
  void CloseTooltip() { _chancesTooltip->SetState(0); }

  Ref<ScrolledSlots> _energySlots;
  Ref<ScrolledSlots> _gemSlots;
  Ref<ScrolledSlots> _xpSlots;
  Ref<ScrolledSlots> _skinSlots;
  Ref<MultiSwitch> _chancesTooltip;
  Ref<TextSetter> _artifactChance;
  Ref<TextSetter> _rareChance;
  Ref<TextSetter> _uncommonChance;
  Ref<TextSetter> _commonChance;
  Ref<MultiSwitch> _artifactSwitch;
  Ref<MultiSwitch> _rareSwitch;
  Ref<MultiSwitch> _uncommonSwitch;
  Ref<MultiSwitch> _commonSwitch;
};

TYPE(ChestRewardsPreview, GamePanel) {
  Field("_energySlots", &ChestRewardsPreview::_energySlots).ListOf<ItemBase>();
  Field("_gemSlots", &ChestRewardsPreview::_gemSlots).ListOf<ItemBase>();
  Field("_xpSlots", &ChestRewardsPreview::_xpSlots).ListOf<ItemBase>();
  Field("_skinSlots", &ChestRewardsPreview::_skinSlots).ListOf<ItemBase>();
  Field("_chancesTooltip", &ChestRewardsPreview::_chancesTooltip);
  Field("_artifactChance", &ChestRewardsPreview::_artifactChance);
  Field("_rareChance", &ChestRewardsPreview::_rareChance);
  Field("_uncommonChance", &ChestRewardsPreview::_uncommonChance);
  Field("_commonChance", &ChestRewardsPreview::_commonChance);
  Field("_artifactSwitch", &ChestRewardsPreview::_artifactSwitch);
  Field("_rareSwitch", &ChestRewardsPreview::_rareSwitch);
  Field("_uncommonSwitch", &ChestRewardsPreview::_uncommonSwitch);
  Field("_commonSwitch", &ChestRewardsPreview::_commonSwitch);
  Handler("OpenTooltip", &ChestRewardsPreview::OpenTooltip);
  Handler("CloseTooltip", &ChestRewardsPreview::CloseTooltip);
}

// TConfig must be constructible from a single number, which is an item id for skins and an amount
// for the other lists. An empty list hides its host object, and the rebuild still runs for it.
template <class TConfig>
void ChestRewardsPreview::Fill(ScrolledSlots& slots, const std::vector<std::uint64_t>& amounts) {
  slots.Host().SetActive(!amounts.empty());
  slots.RebuildSlots<ItemBase>(amounts, [&](ItemBase& slot, std::uint64_t amount) {
    TConfig config(amount);
    slot.Setup(config);
  });
}

void ChestRewardsPreview::ShowChance(const StaticChest& chest, std::size_t quality, TextSetter& label,
                                     MultiSwitch& isShown) {
  // A quality beyond the end of Chances counts as zero. With Chances of {70, 25, 5}, index 2 gives
  // 5, while index 3 gives 0 and sets the switch to state 0.
  const float chance = quality < chest.Chances.size() ? chest.Chances[quality] : 0;
  // At zero the label keeps its old text; the switch below is what tells the two cases apart.
  if (chance > 0) label.SetText(chance);
  isShown.SetState(chance > 0);
}

void ChestRewardsPreview::OnSetup(const Config& config, int /*tabIndex*/) {
  // Stands in for a missing chest, so that the calls below need no null checks. It is static, so
  // one object serves every setup.
  static const StaticChest none;
  const StaticChest& chest = config.Chest ? *config.Chest : none;
  // Adapts ItemConfig to the one-number constructor that Fill expects, with a fixed count of 1.
  struct SingleItem : ItemConfig {
    explicit SingleItem(std::uint64_t id) : ItemConfig(id, 1) {}
  };
  // A panel that is set up again would otherwise keep the tooltip as it was left.
  CloseTooltip();
  Fill<SingleItem>(*_skinSlots, chest.ItemRewards);
  Fill<GemConfig>(*_gemSlots, chest.GemRewards);
  Fill<XpConfig>(*_xpSlots, chest.XpRewards);
  Fill<EnergyConfig>(*_energySlots, chest.EnergyRewards);
  // The numbers are positions in Chances, so they must follow the order of the qualities in the
  // chest data.
  ShowChance(chest, 0, *_commonChance, *_commonSwitch);
  ShowChance(chest, 1, *_uncommonChance, *_uncommonSwitch);
  ShowChance(chest, 2, *_rareChance, *_rareSwitch);
  ShowChance(chest, 3, *_artifactChance, *_artifactSwitch);
}

}  // namespace Zemlo

/*
 * Shows how a mini-game ended: the dish, whether anything was won, and one slot for each stage.
 * The panel takes all of it from its config when it is set up, and hands each stage's number and
 * bonus to a slot component, which does not know the rest of the result.
 */
#include "demos/dormant/clicker/ClickerResult.h"

#include <numeric>

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/panels/ConfiguredPanel.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Wavecrest {

// The bonus of one stage.
class DormantClickerStageResult : public Component {
 public:
  // The number is shown as given, so the caller counts from 1. A bonus of 0 is still written out,
  // but switches the star off.
  void Setup(std::int32_t number, std::int32_t bonus) {
    _number->SetText(number);
    _bonus->SetText(bonus);
    _star->SetState(bonus > 0);
  }

 private:
  friend struct DormantClickerStageResultType;

  Ref<TextSetter> _number;
  Ref<TextSetter> _bonus;
  Ref<MultiSwitch> _star;
};

TYPE(DormantClickerStageResult, Component) {
  Field("_number", &DormantClickerStageResult::_number);
  Field("_bonus", &DormantClickerStageResult::_bonus);
  Field("_star", &DormantClickerStageResult::_star);
}

// The result of a mini-game.
class DormantClickerResultPanel
    : public ConfiguredPanel<DormantClickerResultConfig, Halvik::GamePanel<PartsPanelSettings>> {
 protected:
  void OnSetup(const Config& config, int /*tabIndex*/) override {
    const std::vector<std::int32_t>& bonuses = config.Result.Bonuses;
    _dish->LoadAssetAsync(config.DishIconId);
    // The game counts as won if the bonuses add up to more than 0: 0, 10 and 0 give 10 and a win.
    // An empty list adds up to 0 and is not a win.
    _isWon->SetState(std::reduce(bonuses.begin(), bonuses.end()) > 0);
    // There are as many slots as bonuses, and index 0 appears as stage 1.
    _stages->RebuildSlots<DormantClickerStageResult>(static_cast<int>(bonuses.size()),
                                                     [&](DormantClickerStageResult& slot, int index) {
                                                       slot.Setup(index + 1, bonuses[static_cast<std::size_t>(index)]);
                                                     });
  }

 private:
  friend struct DormantClickerResultPanelType;

  Ref<MultiSwitch> _isWon;
  Ref<Slots> _stages;
  Ref<AssetImage> _dish;
};

TYPE(DormantClickerResultPanel, Halvik::GamePanel<PartsPanelSettings>) {
  Field("_isWon", &DormantClickerResultPanel::_isWon);
  Field("_stages", &DormantClickerResultPanel::_stages).ListOf<DormantClickerStageResult>();
  Field("_dish", &DormantClickerResultPanel::_dish);
}

}  // namespace Wavecrest

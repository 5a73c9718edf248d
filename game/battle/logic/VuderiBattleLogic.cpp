/*
 * Puts together the product's battle service, with its own critical attack controller for the
 * bonus bar, and the season module with penalty windows.
 */
#include "game/battle/bonus_bar/CritBar.h"
#include "game/battle/bonus_bar/VuderiCritAttackBonusController.h"
#include "game/battle/logic/BattleLogic.h"
#include "game/battle/logic/PenaltyWindow.h"
#include "game/battle/logic/SeasonBattleLogicModule.h"

namespace Zemlo {

// The battle service of the product.
class VuderiBattleLogic : public BattleLogic {
 public:
  std::shared_ptr<CritBonusBarController> CreateBonusBarController(BonusBarView& view) override {
    return CritBar::Create<VuderiCritAttackBonusController>(view);
  }
};
TYPE(VuderiBattleLogic, BattleLogic) {}

// The template's overrides ask the season module first and then apply the window to its answer.
class VuderiSeasonBattleLogicModule : public WithPenaltyWindow<SeasonBattleLogicModule> {};
TYPE(VuderiSeasonBattleLogicModule, SeasonBattleLogicModule) {}

}  // namespace Zemlo

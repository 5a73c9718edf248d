/*
 * Lists the unfinished lines of the battle the player takes part in. The panel looks for that
 * battle when it is set up, works out the range of lines left and makes one slot for each; the
 * slot then passes battle and line on to its extensions. The battle is read during setup, and
 * nothing here subscribes to later changes.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/battle/BattleActionsBase.h"
#include "parts/view/panels/PartsPanelSettings.h"
#include "parts/view/widgets/GameViews.h"

namespace Wavecrest {

// A line of a battle as far as recipes are concerned.
class DormantBattleLine : public Component {
 public:
  // Lines are counted from 0 in the model and from 1 on screen. The extensions get the model's
  // index.
  void Setup(const std::shared_ptr<Battle>& battle, std::int32_t line) {
    _number->SetText(line + 1);
    for (const Ref<BattleLineSlotExtension>& extension : _extensions) extension->Setup(battle, line);
  }

 private:
  friend struct DormantBattleLineType;

  Ref<TextSetter> _number;
  std::vector<Ref<BattleLineSlotExtension>> _extensions;
};

// The lines that are still to be fought in the player's battle.
class DormantBattleRecipesPanel : public Halvik::GamePanel<PartsPanelSettings> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    const auto battle = MyBattle();
    const std::int32_t first = battle ? battle->FinishedLinesCount.Value() : 0;
    const std::int32_t count = battle ? battle->LinesCount.Value() - first : 0;
    _anyLines->SetState(count > 0);
    _lines->RebuildSlots<DormantBattleLine>(
        count, [&](DormantBattleLine& slot, int index) { slot.Setup(battle, first + index); });
  }

 private:
  friend struct DormantBattleRecipesPanelType;

  // Returns the first battle in the log that is the player's and still has open lines, or null if
  // there is none or the data is not there yet.
  static std::shared_ptr<Battle> MyBattle() {
    const Root* root = GameServices::Data();
    if (root == nullptr || !root->BattleLog) return nullptr;
    for (const auto& battle : root->BattleLog->GetAllBattles()) {
      const bool isOver = battle->FinishedLinesCount.Value() >= battle->LinesCount.Value();
      if (!isOver && battle->Actions() != nullptr && battle->Actions()->IsMyBattle()) return battle;
    }
    return nullptr;
  }

  Ref<Slots> _lines;
  Ref<MultiSwitch> _anyLines;
};

TYPE(DormantBattleLine, Component) {
  Field("_number", &DormantBattleLine::_number);
  Field("_extensions", &DormantBattleLine::_extensions);
}
TYPE(DormantBattleRecipesPanel, Halvik::GamePanel<PartsPanelSettings>) {
  Field("_lines", &DormantBattleRecipesPanel::_lines).ListOf<DormantBattleLine>();
  Field("_anyLines", &DormantBattleRecipesPanel::_anyLines);
}

}  // namespace Wavecrest

/*
 * Rebuilds the line slots of a battle in the order given by the battle logic and publishes the
 * resulting slots through a property. Setup must have set the battle id; if no battle is found for
 * it, the list stays as it was.
 */
#include "game/home/preview/lines/BattleLocationPreview.h"

#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

TYPE(BattleLocationPreview, Component) {
  Field("_slots", &BattleLocationPreview::_slots).ListOf<BattleLineSlot>();
  Field("_championAndTankContainer", &BattleLocationPreview::_championAndTankContainer);
  Field("_battleId", &BattleLocationPreview::_battleId);
  Field("_spawnedSlotsProperty", &BattleLocationPreview::_spawnedSlotsProperty);
  Field("_shouldScrollProperty", &BattleLocationPreview::_shouldScrollProperty);
  Field("_infoVisible", &BattleLocationPreview::_infoVisible);
}

void BattleLocationPreview::RefreshSlots(bool scroll, const BattleLineSlot::Updates& dataUpdates) {
  const std::int64_t battleId = _battleId->Value();
  if (!FindBattle(battleId)) return;
  const std::vector<std::int32_t> lines = GameServices::BattleLogic()->GetLinesOrder(battleId);
  std::vector<Ref<BattleLineSlot>> spawned;
  _slots->RebuildSlots<BattleLineSlot>(lines, [&](BattleLineSlot& slot, std::int32_t line) {
    slot.Setup(BattleLineSlot::Config{battleId, line}, dataUpdates);
    spawned.emplace_back(&slot);
  });
  // Must be set before the slots: BattlePreviewScroll tries to scroll as soon as they change and
  // reads this flag then.
  _shouldScrollProperty->SetValue(scroll);
  _spawnedSlotsProperty->SetValue(std::move(spawned));
}

}  // namespace Zemlo

#include "game/home/preview/lines/BattleLocationPreview.h"

#include "game/flow/GameServices.h"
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
  const Root* root = GameServices::Data();
  const std::int64_t battleId = _battleId->Value();
  if (root == nullptr || !GetOrDefault(root->BattleLog, battleId)) return;
  auto* logic = FindService<IBattleLogic>();
  const std::vector<std::int32_t> order =
      logic == nullptr ? std::vector<std::int32_t>() : logic->GetLinesOrder(battleId);
  std::vector<Ref<BattleLineSlot>> spawned;
  _slots->RebuildSlots<BattleLineSlot>(order, [&](BattleLineSlot& slot, const auto& line) {
    slot.Setup(BattleLineSlot::Config{battleId, line}, dataUpdates);
    spawned.emplace_back(&slot);
  });
  _shouldScrollProperty->SetValue(scroll);
  _spawnedSlotsProperty->SetValue(std::move(spawned));
}

}  // namespace Zemlo

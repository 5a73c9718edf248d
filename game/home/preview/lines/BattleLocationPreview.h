#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/lists/slots/Slots.h"
#include "game/home/preview/lines/BattleLineSlot.h"

namespace Zemlo {

// The root of a battle's location: the list of its lines, and a place for the information on champion and tank.
class BattleLocationPreview : public Component {
 public:
  void Setup(std::int64_t battleId) { _battleId->SetValue(battleId); }
  // `scroll` allows the list to scroll to the line to play. Each line shows its part of the updates.
  void RefreshSlots(bool scroll, const BattleLineSlot::Updates& dataUpdates);
  void NotifyInfoVisible(bool isVisible) { _infoVisible = isVisible; }
  SceneObject* ChampionAndTankContainer() const { return _championAndTankContainer.Get(); }

 private:
  friend struct BattleLocationPreviewType;

  Ref<Slots> _slots;
  Ref<SceneObject> _championAndTankContainer;
  Ref<BattleIdProperty> _battleId;
  Ref<BattlePreviewSlotsProperty> _spawnedSlotsProperty;
  Ref<BattlePreviewShouldScrollProperty> _shouldScrollProperty;
  BoolMultiSwitchProperty _infoVisible;
};

}  // namespace Zemlo

/*
 * Registers the components that number the places of a team. ResetData returns both counters to
 * their configured starts, so it has to run before the first fighter of each team is numbered.
 */
#include "game/battle/scene/location/BattleHeroesIndexProvider.h"

#include "engine/base/Type.h"

namespace Zemlo {

TYPE(BattleHeroesIndexProviderBase, Component) {}
TYPE(BattleHeroesIndexProvider, BattleHeroesIndexProviderBase) {
  Field("_ownerPositionIndex", &BattleHeroesIndexProvider::_ownerPositionIndex);
  Field("_startPositionIndex", &BattleHeroesIndexProvider::_startPositionIndex);
}
TYPE(NoOwnersBattleHeroesIndexProvider, BattleHeroesIndexProviderBase) {}

void BattleHeroesIndexProvider::ResetData() {
  _positionIndex = _startPositionIndex;
  _ownerIndex = _ownerPositionIndex;
}

}  // namespace Zemlo

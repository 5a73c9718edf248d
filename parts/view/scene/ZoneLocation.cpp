/*
 * Shows one hero position for each fighter of a battle line, as far as the positions reach, and
 * hands the location to whoever asked for it. The provider creates the zone and looks for a
 * ZoneLocation in the result. Setup is a separate step that reads the fighters from the battle
 * log, so the positions match a line only after it has run.
 */
#include "parts/view/scene/ZoneLocation.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/realm/ZoneUI.h"
#include "parts/core/contracts/BattleContracts.h"
#include "parts/core/model/ModelAdapter.h"

namespace Parts {

TYPE(ZoneLocation, Component) {
  Field("_team1", &ZoneLocation::_team1);
  Field("_team2", &ZoneLocation::_team2);
}
TYPE(ZoneLocationBundleProvider, Component) {
  Field("_zoneUI", &ZoneLocationBundleProvider::_zoneUI);
}

namespace {

// Each lookup passes null on, so a missing adapter, log, battle or line gives an empty map, and
// Setup then leaves the positions hidden.
std::map<std::int64_t, std::shared_ptr<IFighterLog>> FindFighters(std::int64_t battleId, std::int32_t lineIndex) {
  const auto* adapter = FindService<IModelAdapter>();
  const auto log = adapter == nullptr ? nullptr : adapter->Gameplay().BattleLog();
  const auto battle = log ? log->GetBattleById(battleId) : nullptr;
  const auto lines = battle ? battle->GetBattleLines() : nullptr;
  const auto fighters = lines ? lines->GetFighters(lineIndex) : nullptr;
  if (!fighters) return {};
  return fighters->GetAllFighters();
}

}  // namespace

void ZoneLocation::Setup(std::int64_t battleId, std::int32_t lineIndex) {
  const auto log = Services::Log()->GetWrapper("ZONE_LOCATION");
  log->Info(Format("setup, battle id: {0}, line index: {1}", battleId, lineIndex));
  // Everything is hidden first, so a repeated Setup keeps no position from an earlier line.
  for (const auto* team : {&_team1, &_team2}) {
    for (const Ref<SceneObject>& position : *team) ChangeActive(position, false);
  }
  std::size_t used[2] = {0, 0};
  for (const auto& [id, fighter] : FindFighters(battleId, lineIndex)) {
    // A team number other than 1 counts as the second team.
    const int team = fighter->GetTeamNumber() == 1 ? 0 : 1;
    const std::vector<Ref<SceneObject>>& positions = team == 0 ? _team1 : _team2;
    // With 3 positions and 5 fighters in a team, the 2 fighters with the highest ids get none,
    // because the map is ordered by id.
    if (used[team] == positions.size()) continue;
    log->Info(Format("enabling hero in team {0}: {1}", team + 1, id));
    ChangeActive(positions[used[team]++], true);
  }
}

void ZoneLocationBundleProvider::Get(SceneObject*, std::int32_t, OnLoaded onLoaded) {
  if (!_zoneUI) return;
  _zoneUI->Create([onLoaded = std::move(onLoaded)](SceneObject* root) {
    if (root == nullptr || !onLoaded) return;
    if (auto* location = root->GetComponent<ZoneLocation>()) {
      onLoaded(*location);
      return;
    }
    // Only the root and its direct children are searched. A location nested deeper is not found,
    // and `onLoaded` is not called.
    for (const auto& object : root->Children()) {
      if (auto* location = object->GetComponent<ZoneLocation>()) {
        onLoaded(*location);
        return;
      }
    }
  });
}

}  // namespace Parts

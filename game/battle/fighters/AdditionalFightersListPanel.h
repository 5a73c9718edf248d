#pragma once

#include "framework/ui/lists/slots/Slots.h"
#include "game/battle/scene/location/BattleSceneEvents.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

struct AdditionalFightersListPanelConfig : PanelConfig {
  AdditionalFightersListPanelConfig() = default;
  AdditionalFightersListPanelConfig(BattleData::Fighters team, bool isMyTeam)
      : Team(std::move(team)), IsMyTeam(isMyTeam) {}

  BattleData::Fighters Team;
  bool IsMyTeam = false;  // the team on the left
};

// Lists the fighters of a team who have no hero on the pitch.
class AdditionalFightersListPanel
    : public ListeningTo<ConfiguredPanel<AdditionalFightersListPanelConfig>, BattleHeroesUpdatedEventData> {
 public:
  void OnEvent(BattleHeroesUpdatedEventData& event) override;

 protected:
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct AdditionalFightersListPanelType;

  void Refresh();

  Ref<Slots> _slots;
  BattleData::Fighters _team;
  bool _isMyTeam = false;
};

}  // namespace Zemlo

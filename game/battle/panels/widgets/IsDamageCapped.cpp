/*
 * Switches a sign on when the limits of guild divisions hold the player back. Each player event
 * works it out again from the panel around the object, a setting, the guild's division and the
 * player's level.
 */
#include "engine/scene/SceneObject.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/StaticData.h"
#include "game/config/season/Divisions.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/panels/BattlePanels.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

// On while the player's level is above the one that counts in the guild's division. Tournaments have no such limit.
class IsDamageCapped : public ListeningTo<Component, Player> {
 public:
  void OnEvent(Player& player) override {
    const auto* panel = Host().GetComponentInParent<GamePanelBase>();
    // An object outside of a panel is treated as not in a tournament.
    const bool isTournament = panel != nullptr && panel->Type() == BattlePanels::OfTournaments();
    _switch->SetState(!isTournament && IsCapped(player));
  }

 private:
  friend struct IsDamageCappedType;

  static bool IsCapped(const Player& player) {
    if (!IsSettingOn(&StaticGameSettings::DivisionLimitsEnabled)) return false;
    const auto guild = FindGuild(player.GuildId.Value());
    // A player without a guild gets the cap of division 0.
    const std::int32_t cap = GameServices::StaticData()->DivisionSettings->GetCap(guild ? guild->Division.Value() : 0);
    // A cap of 0 or less means no limit. With a cap of 30, level 30 is off and 31 is on.
    return cap > 0 && player.Level.Value() > cap;
  }

  Ref<MultiSwitch> _switch;
};

TYPE(IsDamageCapped, Component) {
  Field("_switch", &IsDamageCapped::_switch);
}

}  // namespace Zemlo

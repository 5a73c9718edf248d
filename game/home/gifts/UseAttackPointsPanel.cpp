/*
 * Shows the two teams of the battle that attack points would go to, along with the number of
 * points, and runs the action from the panel's config once the player agrees. Setup takes the
 * action and points from the config but looks up the battle itself. Use then runs the action and
 * closes the panel.
 */
#include <functional>
#include <memory>

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/TeamColors.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/contracts/configs/UseAttackPointsPanelConfig.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Asks whether a gift's attack points may go to the battle that would receive them.
class UseAttackPointsPanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    const auto* own = dynamic_cast<const UseAttackPointsPanelConfig*>(config.get());
    // A config of another type leaves no action and 0 points, and Use then merely closes the
    // panel.
    _useGiftAction = own == nullptr ? nullptr : own->UseGiftAction;
    _points->SetText(own == nullptr ? 0 : own->Points);
    // FindReceiver may give null, so TeamsOf has to cope with that and still supply both banners,
    // which are dereferenced below.
    const BattleTeams teams = TeamsOf(FindReceiver());
    _guildBanner->Setup(*teams.Left.Banner);
    _guildBanner2->Setup(*teams.Right.Banner);
    _name->SetText(teams.Left.Name);
    _name2->SetText(teams.Right.Name);
    _flag->Setup(teams.Left.CountryCode);
    _flag2->Setup(teams.Right.CountryCode);
    _colors->Show(teams);
  }

 private:
  friend struct UseAttackPointsPanelType;

  static std::shared_ptr<Battle> FindReceiver() {
    // The id is empty when no battle can take the points.
    const auto id = GameServices::BattleLogic()->GetBattleToUseAttackPoints();
    return id ? FindBattle(*id) : nullptr;
  }

  void Use() {
    // The exchange empties the member before the action runs, so a second tap, or a call from
    // within the action, can't use the gift twice.
    if (const auto use = std::exchange(_useGiftAction, nullptr)) use();
    Close();
  }

  Ref<Abstracts::GuildBanner> _guildBanner, _guildBanner2;
  Ref<Label> _name, _name2;
  Ref<CountryFlag> _flag, _flag2;
  Ref<TeamColors> _colors;
  Ref<TextSetter> _points;
  std::function<void()> _useGiftAction;
};

TYPE(UseAttackPointsPanel, GamePanel) {
  Field("_guildBanner", &UseAttackPointsPanel::_guildBanner);
  Field("_guildBanner2", &UseAttackPointsPanel::_guildBanner2);
  Field("_name", &UseAttackPointsPanel::_name);
  Field("_name2", &UseAttackPointsPanel::_name2);
  Field("_flag", &UseAttackPointsPanel::_flag);
  Field("_flag2", &UseAttackPointsPanel::_flag2);
  Field("_colors", &UseAttackPointsPanel::_colors);
  Field("_points", &UseAttackPointsPanel::_points);
  Handler("Use", &UseAttackPointsPanel::Use);
}

}  // namespace Zemlo

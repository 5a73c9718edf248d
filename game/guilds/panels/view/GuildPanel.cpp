/*
 * Shows the player's own guild on top of what GuildPreviewPanel already does, and opens the panels
 * that search for guilds, edit the guild and handle applications. The base class finds and loads
 * the guild, then calls the virtual UpdateInternal, where this class adds the two switches that
 * depend on the player's rank. Player events come here as well, and a change of level makes the
 * base load the guild again. The rank and the level are read from the live root, and a missing
 * player counts as a player without rank at level 0.
 */
#include <cstdint>
#include <utility>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/guilds/panels/view/GuildPreviewPanel.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/contracts/configs/GuildBannerCreatorPanelConfig.h"
#include "game/shell/contracts/configs/GuildCreatePanelConfig.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/guilds/PredefinedGuildBannerLook.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The player's own guild, with the tools of those who lead it.
class GuildPanel : public ListeningTo<GuildPreviewPanel, Player> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  using GuildPreviewPanel::OnEvent;
  void OnEvent(Player& player) override;

  void OnTapMove();
  void EditDetails();
  void EditBanner();
  void ShowGuildApplications() { PanelsManager::Show(PanelType::GuildApplications); }

 protected:
  void UpdateInternal(const std::shared_ptr<Guild>& guild) override;

 private:
  friend struct GuildPanelType;

  Ref<MultiSwitch> _controlMenuSwitch;         // on for the master and the deputies
  Ref<MultiSwitch> _guildMasterButtonsSwitch;  // on for the master

  std::int32_t _level = 0;  // for which the guild was loaded
};

TYPE(GuildPanel, GuildPreviewPanel) {
  Field("_controlMenuSwitch", &GuildPanel::_controlMenuSwitch);
  Field("_guildMasterButtonsSwitch", &GuildPanel::_guildMasterButtonsSwitch);
  Handler("OnTapMove", &GuildPanel::OnTapMove);
  Handler("EditDetails", &GuildPanel::EditDetails);
  Handler("EditBanner", &GuildPanel::EditBanner);
  Handler("ShowGuildApplications", &GuildPanel::ShowGuildApplications);
}

void GuildPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  const Root& root = Live();
  // Taken before the base starts loading, so that a Player event with this same level does not
  // load the guild a second time.
  _level = root.Player ? root.Player->Level.Value() : 0;
  // Ends up in UpdateInternal below, through the base's Setup() and Refresh().
  GuildPreviewPanel::Setup(config, tabIndex);
}

void GuildPanel::OnEvent(Player& player) {
  const std::int32_t level = player.Level.Value();
  // The exchange stores the new level and returns the old one, so each change loads once. From 7
  // to 8 it compares 7 with 8 and loads; the next event at 8 compares 8 with 8 and does nothing.
  // The call is qualified because the Setup declared in this class hides the base's overload
  // without arguments.
  if (std::exchange(_level, level) != level) GuildPreviewPanel::Setup();
}

void GuildPanel::UpdateInternal(const std::shared_ptr<Guild>& guild) {
  GuildPreviewPanel::UpdateInternal(guild);
  const Root& root = Live();
  const bool isMaster = root.Player && root.Player->AmIGuildMaster(root.Guilds.get());
  // A master need not be a deputy to get the menu. Without a player both switches go off.
  _controlMenuSwitch->SetState(isMaster || (root.Player && root.Player->AmIDeputy(root.Guilds.get())));
  _guildMasterButtonsSwitch->SetState(isMaster);
}

void GuildPanel::OnTapMove() {
  PanelsManager::Show(PanelType::GuildSearch,
                      std::make_shared<GuildSearchPanelConfig>(/*canCreateGuild=*/true, /*showBottom=*/true,
                                                               /*tapToClose=*/true));
}

void GuildPanel::EditDetails() {
  PanelsManager::Show(PanelType::GuildEdit,
                      std::make_shared<GuildCreatePanelConfig>(/*isEditMode=*/true, nullptr, nullptr));
}

void GuildPanel::EditBanner() {
  // The guild may be unknown, and the look is then built from a null banner.
  const auto guild = FindGuild(GuildId()->Value());
  const auto look = std::make_shared<PredefinedGuildBannerLook>(guild ? guild->Banner.get() : nullptr);
  PanelsManager::Show(PanelType::GuildBannerCreator,
                      std::make_shared<GuildBannerCreatorPanelConfig>(/*createGuildMode=*/false, look, nullptr));
}

}  // namespace Zemlo

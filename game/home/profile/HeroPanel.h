/*
 * Declares the profile panel and its variant for other players. The public Setup unpacks the
 * panel's config and hands it to the protected one, which is the place for a derived panel to add
 * its steps. Update events all lead to the same full redraw, so their order does not matter.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/contracts/configs/HeroPanelConfig.h"
#include "game/shell/identity/PlayerUpdatesListener.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class Label;
}

namespace Zemlo {

class Guild;
class UserAvatar;

namespace Abstracts {
class GuildBanner;
}

// The profile of the player or of a guild mate. The template wires further views to the HeroIdProperty.
class HeroPanel : public GamePanel, public PlayerUpdatesListener {
 public:
  using Config = HeroPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void RequestRefreshedData() override;

  // Name and guild are each looked up in several sources, so a change in any of these three can
  // alter what is shown.
  void OnEvent(Player&) override { SetupPlayer(); }
  void OnEvent(PlayersInfo&) override { SetupPlayer(); }
  void OnEvent(Guilds&) override { SetupPlayer(); }
  // Nothing shown here depends on battles.
  void OnEvent(BattleLog&) override {}

 protected:
  // Receives null if the panel was opened with a config of another type. An override should call
  // the base first, since that sets HeroId.
  virtual void Setup(const Config* config);
  void OnEnable() override;
  void OnDisable() override;

  // Not valid before the template's parts are bound, as _heroId is read unchecked.
  std::int64_t HeroId() const { return _heroId->Value(); }

 private:
  friend struct HeroPanelType;

  void SetupPlayer();
  std::shared_ptr<Guild> FindHeroGuild() const;
  std::string FindHeroName(const Guild* guild) const;
  void TogglePlayerId() { _userIdSwitch = !_userIdSwitch; }

  Ref<HeroIdProperty> _heroId;
  Ref<UserAvatar> _avatar;
  Ref<Label> _userName;
  Ref<TextSetter> _userId;
  BoolMultiSwitchProperty _userIdSwitch;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Label> _guildName;
};

// The profile of any other player, which is requested from the server.
class HeroPreview : public HeroPanel {
 public:
  void RequestRefreshedData() override;

 protected:
  void Setup(const Config* config) override;

 private:
  void RequestProfile() const;
};

}  // namespace Zemlo

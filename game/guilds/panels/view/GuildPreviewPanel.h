#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "game/flow/RefreshedOn.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Engine {
class Label;
}

namespace Halvik {
class MultiSwitch;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GuildAchivements;
class GuildCountryFlag;
class GuildIdProperty;
class GuildMemberSlot;
class GuildPanelConfigProperty;
class MembersLayer;
class PlayersInfo;

namespace Abstracts {
class GuildBanner;
}

// Any guild, with its members and its history.
class GuildPreviewPanel : public ListeningTo<GamePanel, Guilds, PlayersInfo> {
 public:
  using Config = GuildPreviewPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void RequestRefreshedData() override { Setup(); }
  void OnClickTab(int index);

  void OnEvent(Guilds&) override { Refresh(); }
  void OnEvent(PlayersInfo&) override { Refresh(); }  // members of other guilds follow it

  // Returns false and the reason if the player may not join the guild, or apply to it. An alert explains the refusal.
  static bool CheckRequirements(std::int64_t guildId, std::int32_t maxGuildSize, bool apply, std::string& failReason);

 protected:
  // Shows the guild, and requests what is missing.
  void Setup();
  virtual void UpdateInternal(const std::shared_ptr<Guild>& guild);  // null while the guild is unknown

  const Ref<GuildIdProperty>& GuildId() const { return _guildId; }

 private:
  friend struct GuildPreviewPanelType;

  void Refresh();
  void SetupLayer(GuildMemberSlot& slot, const GuildMember& member);

  Ref<Slots> _slots;
  Ref<MultiSwitch> _listState;  // takes a ListState
  Ref<TextSetter> _guildPower;
  Ref<Label> _guildName;
  Ref<Label> _guildDescription;
  Ref<TextSetter> _membersCount;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<MultiSwitch> _tabs;
  Ref<GuildAchivements> _achivements;
  Ref<GuildCountryFlag> _countryFlag;
  Ref<MultiSwitch> _guildType;  // takes a GuildType
  std::vector<Ref<MembersLayer>> _layers;
  Ref<GuildIdProperty> _guildId;
  Ref<GuildPanelConfigProperty> _config;

  bool _showCap = true;
  bool _isMissing = false;  // the guild could not be loaded
};

}  // namespace Zemlo

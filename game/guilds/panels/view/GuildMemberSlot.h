#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/contracts/configs/GuildMemberSlotConfig.h"

namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GuildMemberSlotProperty;
class LastOnlineTimeIndicator;
class UserAvatar;

// Raised when a row opens its menu, so that all others close theirs.
struct GuildMemberMenuOpenedEvent : IEventData {
  explicit GuildMemberMenuOpenedEvent(std::int64_t guildMemberId) : GuildMemberId(guildMemberId) {}

  std::int64_t GuildMemberId;
};

// A member in a guild's list, with a menu for those who lead the guild.
class GuildMemberSlot : public ListeningTo<Component, GuildMemberMenuOpenedEvent> {
 public:
  using Config = GuildMemberSlotConfig;
  static constexpr std::size_t MAX_DEPUTIES_IN_GUILD = 2;

  // What the player may do with the member.
  enum class ManagementMenuState { GuildMasterToDeputy, GuildMasterToMember, DeputyToMember, BotMenu, Unavailable };

  void Setup(const Config& config);
  // `guild` and `member` may be null.
  static ManagementMenuState GetManagementMenuState(const Guild* guild, const GuildMember* member, std::int64_t myId);

  void OpenMenu();
  void Kick();
  void MakeGuildMaster();
  void MakeDeputy();
  void DemoteDeputy();
  void ToggleGuildMemberId();

  void OnEvent(GuildMemberMenuOpenedEvent& event) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct GuildMemberSlotType;

  void SetupMenu();
  bool CanMakeAnotherDeputy() const;
  void Confirm(const std::string& question, std::function<void(std::int64_t guildMemberId)> action);
  Sequence UpdateEverySecond();
  void UpdateOnlineIndicator();

  Ref<TextSetter> _name;
  Ref<MultiSwitch> _isGuildMaster;
  Ref<MultiSwitch> _isDeputy;
  Ref<MultiSwitch> _isMySlot;
  Ref<MultiSwitch> _menuOpened;
  Ref<UserAvatar> _userAvatar;
  Ref<LastOnlineTimeIndicator> _lastOnline;
  Ref<MultiSwitch> _managementMenuStateSwitch;  // takes a ManagementMenuState
  Ref<MultiSwitch> _canMakeAnotherDeputySwitch;
  Ref<TextSetter> _idTextSetter;
  Ref<MultiSwitch> _idSwitch;  // on while the id is shown
  Ref<GuildMemberSlotProperty> _configProperty;

  std::shared_ptr<Guild> _guild;
  std::shared_ptr<GuildMember> _guildMember;
  std::int64_t _guildMemberId = 0;
  SequenceHandle _update;
};

}  // namespace Zemlo

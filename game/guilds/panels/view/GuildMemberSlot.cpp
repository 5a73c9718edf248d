/*
 * Fills a member's row in a guild list and runs its management menu. Setup binds the row to a
 * member, and from the roles of the player and the member it derives which menu, if any, is
 * offered. Menu actions go through a common confirmation that keeps the member's id, so a later
 * rebinding of the row does not change whom they affect. Rows close each other's menus through a
 * shared event, and a sequence refreshes the online indicator every second while the row is
 * enabled.
 */
#include "game/guilds/panels/view/GuildMemberSlot.h"

#include "engine/controls/ScrollView.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/layout/Positioning.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/identity/OnlineMarkers.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/overlays/Refusal.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

TYPE(GuildMemberSlot, Component) {
  Field("_name", &GuildMemberSlot::_name);
  Field("_isGuildMaster", &GuildMemberSlot::_isGuildMaster);
  Field("_isDeputy", &GuildMemberSlot::_isDeputy);
  Field("_isMySlot", &GuildMemberSlot::_isMySlot).Optional();
  Field("_menuOpened", &GuildMemberSlot::_menuOpened).Optional();
  Field("_userAvatar", &GuildMemberSlot::_userAvatar);
  Field("_lastOnline", &GuildMemberSlot::_lastOnline).Optional();
  Field("_managementMenuStateSwitch", &GuildMemberSlot::_managementMenuStateSwitch).Optional();
  Field("_canMakeAnotherDeputySwitch", &GuildMemberSlot::_canMakeAnotherDeputySwitch).Optional();
  Field("_idTextSetter", &GuildMemberSlot::_idTextSetter).Optional();
  Field("_idSwitch", &GuildMemberSlot::_idSwitch).Optional();
  Field("_configProperty", &GuildMemberSlot::_configProperty);
  Handler("OpenMenu", &GuildMemberSlot::OpenMenu);
  Handler("Kick", &GuildMemberSlot::Kick);
  Handler("MakeGuildMaster", &GuildMemberSlot::MakeGuildMaster);
  Handler("MakeDeputy", &GuildMemberSlot::MakeDeputy);
  Handler("DemoteDeputy", &GuildMemberSlot::DemoteDeputy);
  Handler("ToggleGuildMemberId", &GuildMemberSlot::ToggleGuildMemberId);
}
// The string repeats the field name registered above, so a rename has to change both.
static const SwitchStates guildMemberSlotManagementMenuStateSwitch(typeid(GuildMemberSlot),
                                                                   "_managementMenuStateSwitch",
                                                                   StatesOf<GuildMemberSlot::ManagementMenuState>());

// Called again for each rebuild of the list, often with the same member. The id is 0 if the config
// has no member.
void GuildMemberSlot::Setup(const Config& config) {
  // Read before the id is overwritten, because the menu is closed on a change of member: 7 to 7
  // leaves it open, 7 to 9 closes it.
  const std::int64_t previousId = _guildMemberId;
  _configProperty->SetValue(config);
  _guild = config.Guild;
  _guildMember = config.GuildMember;
  _guildMemberId = _guildMember ? _guildMember->Id : 0;

  _name->SetText(_guildMember ? PlayerText(_guildMember->Name()) : "");
  _isGuildMaster->SetState(_guildMember && _guildMember->GuildMaster.Value());
  _isDeputy->SetState(_guildMember && _guildMember->Deputy.Value());
  SetStateSafe(_isMySlot, _guildMemberId == MyPlayerId());
  SafeSetText(_idTextSetter, _guildMemberId);
  // The list is rebuilt on every update of the guild, which must not close the menu that the player is using.
  if (_guildMemberId != previousId) SetStateSafe(_menuOpened, false);
  // Needs _guild, _guildMember and _guildMemberId to be set already. It comes after the check
  // above and can still close the menu of an unchanged member.
  SetupMenu();

  UserAvatarConfig avatar(_guildMemberId, /*showLevel=*/true, /*showOnline=*/true, /*showCountryFlag=*/true,
                          config.CheckCap);
  avatar.LimitLevelToDivisionCap = true;
  _userAvatar->Setup(avatar);
  // Shows the new member's state right away instead of up to a second later.
  UpdateOnlineIndicator();
}

void GuildMemberSlot::SetupMenu() {
  // The guild and its members are tested here as well, since CanMakeAnotherDeputy answers true
  // when they are unknown.
  SetStateSafe(_canMakeAnotherDeputySwitch, _guild && _guild->Members && CanMakeAnotherDeputy());
  const ManagementMenuState state = GetManagementMenuState(_guild.get(), _guildMember.get(), MyPlayerId());
  // The player may have lost their role while the menu was open, so it is closed even though the
  // member is the same.
  if (state == ManagementMenuState::Unavailable) SetStateSafe(_menuOpened, false);
  SetStateSafe(_managementMenuStateSwitch, state);
}

// The order of the checks matters. The player's own row and players without a role are ruled out
// first, then negative ids give BotMenu to master and deputy alike. If player 5 is the master,
// deputy 7 gives GuildMasterToDeputy. If player 5 is a deputy, the same row is Unavailable,
// because deputies manage plain members but neither the master nor each other.
GuildMemberSlot::ManagementMenuState GuildMemberSlot::GetManagementMenuState(const Guild* guild,
                                                                             const GuildMember* member,
                                                                             std::int64_t myId) {
  using enum ManagementMenuState;
  if (guild == nullptr || !guild->Members || member == nullptr || member->Id == myId) return Unavailable;
  const auto master = guild->Members->GetGuildMaster();
  const bool isMaster = master && master->Id == myId;
  const bool isDeputy = std::ranges::count(guild->Members->GetDeputies(), myId, &GuildMember::Id) > 0;
  if (!isMaster && !isDeputy) return Unavailable;
  if (member->Id < 0) return BotMenu;
  if (isMaster) return member->Deputy.Value() ? GuildMasterToDeputy : GuildMasterToMember;
  return member->GuildMaster.Value() || member->Deputy.Value() ? Unavailable : DeputyToMember;
}

// With one deputy there is room for another, with two there is not. Unknown members count as room,
// so the player is not refused because of data that has not arrived.
bool GuildMemberSlot::CanMakeAnotherDeputy() const {
  return !_guild || !_guild->Members || _guild->Members->GetDeputies().size() < MAX_DEPUTIES_IN_GUILD;
}

// The sequence below never ends by itself, so it is started here and OnDisable has to stop it.
void GuildMemberSlot::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  _update = StartSequence(UpdateEverySecond());
}

void GuildMemberSlot::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  StopSequence(_update);
}

// Waits before the first update, as Setup has already made one.
Sequence GuildMemberSlot::UpdateEverySecond() {
  while (true) {
    co_await Seconds(1);
    UpdateOnlineIndicator();
  }
}

// The player's own row counts as online without asking the markers. Ids of 0 or below are never
// online and fall back to the member's last timestamp. A time of 0 is passed on as no value, not
// as a date.
void GuildMemberSlot::UpdateOnlineIndicator() {
  if (!_lastOnline) return;
  auto* markers = FindService<OnlineMarkers>();
  const bool isOnline = _guildMemberId > 0 &&
                        (_guildMemberId == MyPlayerId() || (markers != nullptr && markers->IsOnline(_guildMemberId)));
  const std::int64_t lastSeen = isOnline       ? GameServices::GetCurrentTimestamp()
                                : _guildMember ? _guildMember->LastTimestamp()
                                               : 0;
  _lastOnline->Setup(lastSeen > 0 ? std::optional(lastSeen) : std::nullopt);
}

void GuildMemberSlot::OpenMenu() {
  if (!_menuOpened) return;
  // This row may receive its own event too, but OnEvent ignores a matching id, so the menu opened
  // on the next line stays open.
  Services::Core()->EventsHub->Rise(std::make_shared<GuildMemberMenuOpenedEvent>(_guildMemberId));
  _menuOpened->SetState(true);
  Positioning::ScrollIntoView(Host().GetComponentInParent<ScrollView>(), &Host());
}

void GuildMemberSlot::OnEvent(GuildMemberMenuOpenedEvent& event) {
  if (event.GuildMemberId != _guildMemberId) SetStateSafe(_menuOpened, false);
}

// Closes the menu and asks before acting. Just id 0 is turned away, so the negative ids of bots
// pass.
void GuildMemberSlot::Confirm(const std::string& question, std::function<void(std::int64_t guildMemberId)> action) {
  if (_guildMemberId == 0) return;
  SetStateSafe(_menuOpened, false);
  // Captures the id by value and not the row, which may show another member or be gone when the
  // answer comes. The game is tested at that time too, because the actions use it without a check.
  const auto onConfirm = [action = std::move(action), id = _guildMemberId](bool isConfirmed) {
    if (isConfirmed && GameServices::Game() != nullptr) action(id);
  };
  const std::vector<TextParameter> name{PlayerText(_guildMember ? _guildMember->Name() : "")};
  PanelsManager::Show(PanelType::Confirm, std::make_shared<ConfirmPanelConfig>(onConfirm, question, name));
}

void GuildMemberSlot::Kick() {
  Confirm("T_GUILD_KICK_PLAYER_WARNING",
          [](std::int64_t id) { GameServices::Game()->GuildActions->RemoveGuildMember(id, /*kickReasonId=*/0, {}); });
}

void GuildMemberSlot::MakeGuildMaster() {
  Confirm("T_MAKE_GUILD_MASTER_WARNING",
          [](std::int64_t id) { GameServices::Game()->GuildActions->MakeGuildMaster(id); });
}

void GuildMemberSlot::MakeDeputy() {
  // An empty row skips the refusal and goes on to Confirm, which does nothing for id 0. After a
  // refusal the menu stays open, since it is Confirm that closes it.
  if (_guildMemberId != 0 && !CanMakeAnotherDeputy()) {
    ShowRefusal("T_TOO_MANY_DEPUTIES");
    return;
  }
  Confirm("T_MAKE_DEPUTY_WARNING", [](std::int64_t id) { GameServices::Game()->GuildActions->MakeDeputy(id); });
}

void GuildMemberSlot::DemoteDeputy() {
  Confirm("T_DEMOTE_DEPUTY_WARNING", [](std::int64_t id) { GameServices::Game()->GuildActions->DemoteDeputy(id); });
}

void GuildMemberSlot::ToggleGuildMemberId() {
  // A state of 0 or below turns the id on and a positive one turns it off.
  if (_idSwitch) _idSwitch->SetState(_idSwitch->State() <= 0);
}

}  // namespace Zemlo

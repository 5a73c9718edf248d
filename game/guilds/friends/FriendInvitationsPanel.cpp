/*
 * Lists pending friend invitations by direction, received or sent, and lets the player answer
 * them. The panel filters the invitations by the current tab and rebuilds one slot for each. A
 * slot looks up the name and guild in the players cache, and does so again when player data
 * changes. Answers go to FriendsLogic, and the slot itself only holds back taps while an
 * acceptance is under way.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayersCache.h"
#include "game/guilds/friends/FriendsLogic.h"
#include "game/guilds/friends/FriendsPanels.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// An invitation to become friends, sent or received.
class FriendInviteSlot : public ListeningTo<Component, PlayersInfo> {
 public:
  // A slot can be reused for another invitation, so the progress of the former one is cleared
  // here.
  void Setup(const std::shared_ptr<PlayerFriend>& invitation) {
    _invitation = invitation;
    _inProgress = false;
    _myInvitation = invitation->Status.Value() == PlayerFriendInvitationStatus::InvitedByMe;
    _avatar->Setup(UserAvatarConfig(invitation->Key, /*showLevel=*/true, /*showOnline=*/false));
    ShowPlayer();
  }

  void OnEvent(PlayersInfo&) override { ShowPlayer(); }

 private:
  friend struct FriendInviteSlotType;

  void ShowPlayer() {
    // Player data can change before Setup has given the slot an invitation.
    if (!_invitation) return;
    const PlayersCache& players = *GameServices::Game()->PlayersCache;
    _playerName->SetText(players.GetPlayerName(_invitation->Key));
    _guildIdProperty->SetValue(players.GetPlayerGuildId(_invitation->Key));
  }

  void AcceptInvitation() {
    // The status is read again at the tap, since it may have changed after Setup. An invitation
    // sent by the player cannot be accepted here.
    const bool isWaiting =
        _invitation && _invitation->Status.Value() == PlayerFriendInvitationStatus::WaitingForMyApproval;
    if (!isWaiting || _inProgress) return;
    _inProgress = true;
    // The slot may show another invitation by the time the answer comes. If A is accepted, the
    // slot is reused for B and B is accepted too, the answer for A finds A != B and leaves B's
    // progress on.
    FindService<FriendsLogic>()->AcceptInvitation(_invitation->Key).Finally(this, [this, invitation = _invitation] {
      if (invitation == _invitation) _inProgress = false;
    });
  }

  void RejectInvitation() {
    // There is no check of the status, so this serves received and sent invitations alike. It is
    // blocked while an acceptance runs, so that the two answers do not cross.
    if (_invitation && !_inProgress) FindService<FriendsLogic>()->RejectInvitation(_invitation->Key);
  }

  Ref<UserAvatar> _avatar;
  BoolMultiSwitchProperty _myInvitation;
  BoolMultiSwitchProperty _inProgress;
  Ref<Label> _playerName;
  Ref<GuildIdProperty> _guildIdProperty;

  std::shared_ptr<PlayerFriend> _invitation;
};

TYPE(FriendInviteSlot, Component) {
  Field("_avatar", &FriendInviteSlot::_avatar);
  Field("_myInvitation", &FriendInviteSlot::_myInvitation);
  Field("_inProgress", &FriendInviteSlot::_inProgress);
  Field("_playerName", &FriendInviteSlot::_playerName);
  Field("_guildIdProperty", &FriendInviteSlot::_guildIdProperty);
  Handler("AcceptInvitation", &FriendInviteSlot::AcceptInvitation);
  Handler("RejectInvitation", &FriendInviteSlot::RejectInvitation);
}

// The invitations that wait for the player's answer, and those that the player has sent.
class FriendInvitationsPanel : public RefreshedOn<GamePanel, PlayerFriends> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    // The cast gives null both for a missing config and for one of another type; the panel then
    // opens on the received invitations.
    const auto* given = dynamic_cast<const FriendInvitationsPanelConfig*>(config.get());
    ChangeTab(given == nullptr ? PlayerFriendInvitationStatus::WaitingForMyApproval : given->Tab);
  }
  void ChangeTab(PlayerFriendInvitationStatus tab) {
    _currentTab = tab;
    Refresh();
  }

 private:
  friend struct FriendInvitationsPanelType;

  void Refresh() override {
    // Null until the data has arrived, which shows as an empty list.
    const auto friends = FriendsDataProvider::Friends();
    PlayerFriends::List shown = friends ? friends->GetAllInvitations() : PlayerFriends::List();
    // With three received and two sent invitations, the tab InvitedByMe keeps two.
    std::erase_if(shown, [&](const auto& invitation) { return invitation->Status.Value() != _currentTab; });
    _slots->RebuildSlots<FriendInviteSlot>(
        shown, [](FriendInviteSlot& slot, const auto& invitation) { slot.Setup(invitation); });
    // Taken after the filter, so it speaks of the current tab and not of all invitations.
    _anyInvitations = !shown.empty();
    // All tabs get the same value, the chosen status, and not a flag of their own.
    for (const auto& tab : _tabs) SetStateSafe(tab, _currentTab);
  }

  Ref<Slots> _slots;
  BoolMultiSwitchProperty _anyInvitations;
  std::vector<Ref<MultiSwitch>> _tabs;  // take a PlayerFriendInvitationStatus

  // Holds until Setup picks a tab, in case a refresh comes first.
  PlayerFriendInvitationStatus _currentTab = PlayerFriendInvitationStatus::WaitingForMyApproval;
};

TYPE(FriendInvitationsPanel, GamePanel) {
  Field("_slots", &FriendInvitationsPanel::_slots).ListOf<FriendInviteSlot>();
  Field("_anyInvitations", &FriendInvitationsPanel::_anyInvitations);
  Field("_tabs", &FriendInvitationsPanel::_tabs);
  Handler("ChangeTab", &FriendInvitationsPanel::ChangeTab);
}

}  // namespace Zemlo

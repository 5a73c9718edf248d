/*
 * Keeps the badges and buttons around the friends feature in step with the player's data. The
 * badges work out their whole state anew in Refresh, from FriendsDataProvider, the static rewards
 * and the locally stored record of what the player has seen. Clicks go the other way: they open a
 * panel through PanelsManager or send an invitation through FriendsLogic. The invite button also
 * keeps the id of the profile on show, and both its visibility and its pending request are tied to
 * that id.
 */
#include <set>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/config/StaticData.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/friends/FriendsLogic.h"
#include "game/guilds/friends/FriendsPanels.h"
#include "game/guilds/friends/FriendsRewards.h"
#include "game/model/Root.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/panels/PanelsManager.h"

// Badges and buttons that lead to the friends.

namespace Zemlo {

ENUM(PlayerFriendStatus, NotAFriend, InvitationSentByMe, WaitingForMyApproval, Friend);

// On the button of the friends panel: new invitations, or a reward to be collected.
class FriendsPanelBadge : public RefreshedOn<Component, Player, FriendsPanelSeenEventData, FriendsSeenEventData,
                                             FacebookFriends, PlayerFriends> {
  friend struct FriendsPanelBadgeType;

  void Refresh() override {
    const auto& player = Live().Player;
    const LocalDataManager* local = GameServices::LocalData();
    // The player is checked first because HasRewardToClaim takes a reference. Without a player
    // both switches go off, though the count below is still written.
    const bool hasReward = player && HasRewardToClaim(*player, local->SeenFriends->Get());
    _rewardToClaimSwitch->SetState(hasReward);

    const auto friends = FriendsDataProvider::Friends();
    const auto newest =
        friends ? friends->GetTheNewestInvitation(PlayerFriendInvitationStatus::WaitingForMyApproval) : nullptr;
    // Only an invitation later than the stored time counts as new: with 100 stored, one stamped
    // 120 lights the badge and one stamped 100 does not.
    const bool isNew = player && newest && local->SeenFriendsPanelTs->Get() < newest->Timestamp.Value();
    // The reward takes precedence, so the two switches are never on together.
    _newFriendsSwitch->SetState(isNew && !hasReward);
    // This field is optional in the type block below, so a badge may come without a counter.
    if (_newFriendsCount) {
      _newFriendsCount->SetText(
          friends ? friends->GetInvitationsCount(PlayerFriendInvitationStatus::WaitingForMyApproval) : 0);
    }
  }

  // Counts only friends whom the player has seen in the panel.
  static bool HasRewardToClaim(const Player& player, const LocalDataManager::Ids& seen) {
    // A set, so that someone who is both a Facebook friend and a friend in the game counts once.
    std::set<std::int64_t> friends;
    const auto onFacebook = FriendsDataProvider::FacebookFriends();
    if (onFacebook && player.IsConnectedToFacebook()) {
      for (const auto& [id, account] : onFacebook->Value()) friends.insert(id);
    }
    std::ranges::copy(FriendsDataProvider::FriendIds(), std::inserter(friends, friends.end()));
    // With Facebook ids 1 and 2, game friends 2 and 3, and 2 and 3 already seen, the merged set 1,
    // 2, 3 shrinks to 2, 3. That is enough for a required count of 2 but not for 3.
    std::erase_if(friends, [&](std::int64_t id) { return std::ranges::count(seen, id) == 0; });
    const auto next = GameServices::StaticData()->Get<StaticFriendsRewards>().GetNextReward(
        PlayerExtensions::FriendsRewardsTaken(player));
    // An entry with a required count of zero or less never lights the badge, even though it is the
    // next one.
    return next && next->RequiredCount > 0 && std::ssize(friends) >= next->RequiredCount;
  }

  Ref<MultiSwitch> _newFriendsSwitch;
  Ref<MultiSwitch> _rewardToClaimSwitch;
  Ref<TextSetter> _newFriendsCount;
};

TYPE(FriendsPanelBadge, Component) {
  Field("_newFriendsSwitch", &FriendsPanelBadge::_newFriendsSwitch);
  Field("_rewardToClaimSwitch", &FriendsPanelBadge::_rewardToClaimSwitch);
  Field("_newFriendsCount", &FriendsPanelBadge::_newFriendsCount).Optional();
}

// The number of invitations that wait for the player's answer.
class FriendsInvitationsBadge : public RefreshedOn<Component, PlayerFriends> {
  friend struct FriendsInvitationsBadgeType;

  void Refresh() override {
    const auto friends = FriendsDataProvider::Friends();
    const std::int32_t count =
        friends ? friends->GetInvitationsCount(PlayerFriendInvitationStatus::WaitingForMyApproval) : 0;
    _newFriendsSwitch->SetState(count > 0);
    _newFriendsCount->SetText(count);
  }

  Ref<MultiSwitch> _newFriendsSwitch;
  Ref<TextSetter> _newFriendsCount;
};

TYPE(FriendsInvitationsBadge, Component) {
  Field("_newFriendsSwitch", &FriendsInvitationsBadge::_newFriendsSwitch);
  Field("_newFriendsCount", &FriendsInvitationsBadge::_newFriendsCount);
}

// Off during a tutorial.
class FriendsPanelEnabled : public RefreshedOn<Component, TutorialStoppedEventData> {
  friend struct FriendsPanelEnabledType;

  void Refresh() override { _switch->SetState(!IsAnyTutorialActive()); }

  Ref<MultiSwitch> _switch;
};

TYPE(FriendsPanelEnabled, Component) {
  Field("_switch", &FriendsPanelEnabled::_switch);
}

class FriendsBottomMenuButton : public Component {
  friend struct FriendsBottomMenuButtonType;

  void SwitchToPanel() { PanelsManager::Show(FriendsPanelType::Friends); }
};

TYPE(FriendsBottomMenuButton, Component) {
  Handler("SwitchToPanel", &FriendsBottomMenuButton::SwitchToPanel);
}

using PlayerFriendStatusSwitchProperty = MultiSwitchProperty<PlayerFriendStatus>;

// On another player's profile: invites the player, or leads to the invitation or the friends. Wire the profile's
// HeroIdProperty to OnPropertyChanged.
class FriendInviteButton : public RefreshedOn<Collectable, PlayerFriends> {
  friend struct FriendInviteButtonType;

  void OnEnable() override {
    // A flag left over from an earlier use would make Invite return at once.
    _inProgress = false;
    RefreshedOn::OnEnable();
  }

  void OnPropertyChanged(Ref<HeroIdProperty> property) {
    // A missing property gives id 0, which Refresh treats as nobody and hides the button.
    const std::int64_t player = property ? property->Value() : 0;
    // The exchange stores the new id and compares it with the old one. A repeated notification for
    // the same player therefore keeps a pending request blocked, while a move to another profile
    // frees the button.
    if (std::exchange(_playerId, player) != player) _inProgress = false;
    Refresh();
  }

  void Refresh() override {
    _visible = _playerId > 0 && !IsAnyTutorialActive() && _playerId != MyPlayerId();
    const auto friends = FriendsDataProvider::Friends();
    // While the button is hidden the status keeps its last value. This does no harm because Invite
    // checks _visible before it looks at the status. Until friends data is there, the player
    // counts as not a friend.
    if (_visible) _status = friends ? friends->GetStatus(_playerId) : PlayerFriendStatus::NotAFriend;
  }

  void Invite() {
    if (!_visible || _inProgress) return;
    switch (_status.Value()) {
      case PlayerFriendStatus::NotAFriend:
        SendInvitation();
        break;
      case PlayerFriendStatus::InvitationSentByMe:
        ShowInvitations(PlayerFriendInvitationStatus::InvitedByMe);
        break;
      case PlayerFriendStatus::WaitingForMyApproval:
        ShowInvitations(PlayerFriendInvitationStatus::WaitingForMyApproval);
        break;
      case PlayerFriendStatus::Friend:
        // The profile is closed before the friends panel opens; the two invitation cases above
        // leave it open.
        PanelsManager::Close(PanelType::HeroPreview);
        PanelsManager::Show(FriendsPanelType::Friends);
        break;
    }
  }
  void SendInvitation() {
    // Set before the request starts, so that a second click is ignored and a request that finishes
    // at once cannot have its reset overwritten.
    _inProgress = true;
    FindService<FriendsLogic>()->Invite(_playerId).Finally(this, [this, player = _playerId] {
      // The id is captured when the request is sent. If the player invites 7, moves to profile 9
      // and invites 9, the end of the first request compares 7 with 9 and leaves the flag of the
      // second alone.
      if (player == _playerId) _inProgress = false;
    });
  }
  static void ShowInvitations(PlayerFriendInvitationStatus tab) {
    PanelsManager::Show(FriendsPanelType::FriendInvitations, std::make_shared<FriendInvitationsPanelConfig>(tab));
  }

  PlayerFriendStatusSwitchProperty _status;
  BoolMultiSwitchProperty _visible;
  BoolMultiSwitchProperty _inProgress;

  std::int64_t _playerId = 0;
};

TYPE(FriendInviteButton, Collectable) {
  Field("_status", &FriendInviteButton::_status);
  Field("_visible", &FriendInviteButton::_visible);
  Field("_inProgress", &FriendInviteButton::_inProgress);
  Handler("OnPropertyChanged", &FriendInviteButton::OnPropertyChanged);
  Handler("Invite", &FriendInviteButton::Invite);
}

}  // namespace Zemlo

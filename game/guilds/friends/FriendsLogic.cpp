/*
 * Sends the player's requests about friends and confirms them with alerts. After an answer the
 * live status is read again, and the alert appears only if it shows the expected result. Removal
 * also changes the local data before the answer comes. The report of Facebook friends runs apart
 * from this: it remembers whose list was obtained, so that later calls for the same player skip
 * the fetch.
 */
#include "game/guilds/friends/FriendsLogic.h"

#include "framework/net/SendRequest.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/Actions.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayersCache.h"
#include "game/flow/player/SocialActions.h"
#include "game/guilds/friends/Friends.h"
#include "game/model/Root.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"
#include "services/platform/IFacebook.h"

namespace Zemlo {

TYPE(FriendsLogic, Component) {}

namespace {

// The player whose Facebook friends have been sent since the program started. Later reports only ask for an update.
std::int64_t facebookFriendsSentBy = 0;

void ReportFacebookFriends(const std::vector<std::string>& ids, bool force) {
  GameServices::Game()->SocialActions->SendFacebookFriends(ids, force);
}

// Reads the live data at the moment of the call, so in the handlers below it sees the state after
// the answer.
PlayerFriendStatus StatusOf(std::int64_t playerId) {
  const auto friends = FriendsDataProvider::Friends();
  return friends ? friends->GetStatus(playerId) : PlayerFriendStatus::NotAFriend;
}

}  // namespace

void FriendsLogic::Awake() {
  // From here on FindService can find this component.
  Services::Core()->AddSceneService<FriendsLogic>(this);
}

void FriendsLogic::GetFacebookFriends() {
  const auto& player = Live().Player;
  if (!player || !player->IsConnectedToFacebook()) {
    Services::Log()->Info("player not connected to facebook, not getting friends");
    return;
  }
  auto* facebook = FindService<IFacebook>();
  // A missing service passes this test, since the update request below does not need it. The check
  // after that request stops the rest.
  if (facebook != nullptr && !facebook->IsLoggedIn()) {
    Services::Log()->Info("player not logged in to facebook, not getting friends");
    return;
  }
  if (facebookFriendsSentBy == MyPlayerId()) {
    ReportFacebookFriends({}, false);
    return;
  }
  if (facebook == nullptr) return;
  const auto report = [player = MyPlayerId()](bool changed, const std::optional<std::vector<std::string>>& ids) {
    // Another player may have signed in during the wait; the list must not be reported under that
    // account.
    if (player != MyPlayerId()) return;
    // Without a list nothing is remembered, so the next call fetches again.
    if (ids) facebookFriendsSentBy = player;
    // Three ids that changed are sent and forced. Three unchanged ones become an empty list
    // without force. A missing list is sent as empty, but forced.
    ReportFacebookFriends(changed && ids ? *ids : std::vector<std::string>(), changed || !ids || ids->empty());
  };
  facebook->GetFriends(/*forceRefresh=*/false, WhileAlive(this, report));
}

Promise<ServerAnswer> FriendsLogic::Invite(std::int64_t playerId) {
  const auto answer = SendRequest<Messages::FriendsInviteFriendMessage>(playerId, "");
  answer.Then(this, [playerId] {
    if (StatusOf(playerId) == PlayerFriendStatus::InvitationSentByMe) ErrorNotifier::ShowAlert("I_FRIEND_INVITED");
  });
  return answer;
}

Promise<ServerAnswer> FriendsLogic::AcceptInvitation(std::int64_t playerId) {
  // The same message with false rejects, withdraws or removes; see Remove.
  const auto answer = SendRequest<Messages::FriendsHandleInvitationMessage>(playerId, true);
  answer.Then(this, [playerId] {
    if (StatusOf(playerId) == PlayerFriendStatus::Friend) ErrorNotifier::ShowAlert("I_FRIEND_INVITATION_ACCEPTED");
  });
  return answer;
}

void FriendsLogic::RejectInvitation(std::int64_t playerId) {
  Remove(playerId, "I_FRIEND_INVITATION_REJECTED");
}

void FriendsLogic::RemoveFriend(std::int64_t playerId) {
  // A refusal arrives as false and ends here, with nothing sent.
  const auto remove = [this, playerId](bool isConfirmed) {
    if (isConfirmed) Remove(playerId, "I_FRIEND_REMOVED");
  };
  const std::vector<TextParameter> name{PlayerText(GameServices::Game()->PlayersCache->GetPlayerName(playerId))};
  PanelsManager::Show(PanelType::Confirm,
                      std::make_shared<ConfirmPanelConfig>(WhileAlive(this, remove), "T_FRIEND_REMOVE_WARNING", name));
}

// The entry disappears at once and returns if the request fails.
void FriendsLogic::Remove(std::int64_t playerId, std::string_view alert) {
  const auto answer = SendRequest<Messages::FriendsHandleInvitationMessage>(playerId, false);
  // The view is kept until the answer comes, so alert must point to text that lives that long. The
  // callers pass literals.
  answer.Then(this, [playerId, alert] {
    if (StatusOf(playerId) == PlayerFriendStatus::NotAFriend) ErrorNotifier::ShowAlert(alert);
  });
  const auto friends = FriendsDataProvider::Friends();
  // The request is already on its way; without a local entry there is just nothing to hide.
  if (!friends || !friends->Has(playerId)) return;
  // Used twice: handed over for when the entry returns, and called below, after the removal, so
  // that lists redraw without waiting for the server.
  const Done announce = [friends] { Services::Core()->EventsHub->RiseAs(friends); };
  RemoveUntilAnswered(this, answer, friends, playerId, announce);
  announce();
}

Promise<ServerAnswer> FriendsLogic::CollectReward(std::int32_t number) {
  return SendRequest<Messages::FriendsCollectFriendsRewardMessage>(number);
}

}  // namespace Zemlo

/*
 * Keeps track of which private chats the player has pinned and whom the player has banned, and
 * tells the screens about changes through events. Pins are written straight to the local data. A
 * ban changes the live list first and is then sent to the server, which may refuse it, so the
 * change can be undone. While a request is open, the player's id stays in _unanswered and blocks
 * another toggle. Notices that someone has banned this player are passed on to the module that
 * owns the channels.
 */
#include "game/chat/logic/private_chat/PrivateChatLogic.h"

#include "framework/net/SendRequest.h"
#include "game/chat/logic/private_chat/PrivateChatModule.h"
#include "game/chat/logic/private_chat/PrivateChats.h"
#include "game/flow/Actions.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/chat/Chat.h"
#include "game/shell/overlays/ErrorNotifier.h"

namespace Zemlo {

TYPE(PrivateChatLogic, Component) {
  // May be absent from a scene, so it is checked before use.
  Field("_privateChatModule", &PrivateChatLogic::_privateChatModule).Optional();
}

namespace {

void RaiseBansChanged() {
  Services::Core()->EventsHub->Rise(std::make_shared<PlayerBannedEvent>());
}

}  // namespace

void PrivateChatLogic::Awake() {
  Services::Core()->AddSceneService<PrivateChatLogic>(this);
  GameServices::Subscribe<PlayerChatBanList>(this);
  GameServices::Subscribe<PrivateChatBlocked>(this);
}

// Pins.

bool PrivateChatLogic::IsPinnedChat(std::int64_t playerId) const {
  return playerId != 0 && std::ranges::count(GameServices::LocalData()->PinnedPrivateChats->Get(), playerId) > 0;
}

void PrivateChatLogic::TogglePinChat(std::int64_t playerId) {
  if (playerId == 0) return;
  GameServices::LocalData()->PinnedPrivateChats->Modify([&](LocalDataManager::Ids& pinned) {
    // Erasing tells whether the player was pinned: with 5 and 8 pinned, toggling 5 leaves 8, and
    // toggling it again gives 8 and 5.
    if (std::erase(pinned, playerId) == 0) pinned.push_back(playerId);
  });
  Services::Core()->EventsHub->Rise(std::make_shared<ChatPinnedEvent>());
}

// Bans.

bool PrivateChatLogic::IsPlayerBanned(std::int64_t playerId) const {
  const auto bans = PrivateChatDataProvider::BanList();
  return bans && bans->Has(playerId);
}

bool PrivateChatLogic::IsPlayerBannedBy(const PrivateChatConfig& channel) const {
  return channel.BannedTimestamp.has_value();
}

void PrivateChatLogic::ToggleBlockUser(std::int64_t playerId) {
  // The insertion fails if the id is already waiting for an answer. Both requests take it out
  // again in Finally, whether they succeed or not, or the player could never be toggled again.
  if (!_unanswered.insert(playerId).second) return;
  IsPlayerBanned(playerId) ? Unban(playerId) : Ban(playerId);
  // Raised without waiting for the answer, so the screens show the change at once.
  RaiseBansChanged();
}

void PrivateChatLogic::Ban(std::int64_t playerId) {
  const auto bans = PrivateChatDataProvider::BanList();
  if (bans) bans->Add(playerId);
  const auto answer = SendRequest<Messages::ChatBanMessage>(playerId);
  answer.Finally(this, [this, playerId] { _unanswered.erase(playerId); });
  answer.Then(this, [] { ErrorNotifier::ShowAlert("I_PLAYER_BANNED"); });
  // Holds on to the list that was changed, so the entry is taken back from that same list.
  answer.Catch(this, [bans, playerId] {
    if (bans) bans->RemoveKey(playerId);
    RaiseBansChanged();
  });
}

void PrivateChatLogic::Unban(std::int64_t playerId) {
  const auto answer = SendRequest<Messages::ChatUnbanMessage>(playerId);
  answer.Finally(this, [this, playerId] { _unanswered.erase(playerId); });
  answer.Then(this, [] { ErrorNotifier::ShowAlert("I_PLAYER_UNBANNED"); });
  // The helper does for the removal what Ban does by hand: it takes the entry out, restores it if
  // the request fails, and uses the callback to report that.
  RemoveUntilAnswered(this, answer, PrivateChatDataProvider::BanList(), playerId, RaiseBansChanged);
}

void PrivateChatLogic::OnEvent(PlayerChatBanList&) {
  RaiseBansChanged();
}

// The other player has banned this one.
void PrivateChatLogic::OnEvent(PrivateChatBlocked& blocked) {
  // An id below 1 names no player.
  if (blocked.Value() > 0 && _privateChatModule) _privateChatModule->MarkAsBannedBy(blocked.Value());
}

}  // namespace Zemlo

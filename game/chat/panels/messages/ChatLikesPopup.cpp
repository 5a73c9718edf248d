/*
 * Builds the popup that lists who likes a message. The popup reads the ids from the entry, makes
 * one row for each and requests in a single call the profiles that are not known yet. The rows
 * listen for player data themselves, so they can go from loading to a name without a rebuild of
 * the list. Removing a like travels from the row through its callback to the popup, and from there
 * to the action in the config.
 */
#include "game/chat/panels/messages/ChatLikesPopup.h"

#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/chat/ChatEntry.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

TYPE(ChatLikeSlot, Component) {
  Field("_avatar", &ChatLikeSlot::_avatar);
  Field("_name", &ChatLikeSlot::_name);
  Field("_divider", &ChatLikeSlot::_divider).Optional();
  Field("_missingPlayer", &ChatLikeSlot::_missingPlayer);
  Field("_loading", &ChatLikeSlot::_loading);
  Field("_isMyPlayer", &ChatLikeSlot::_isMyPlayer);
  Handler("DeleteLike", &ChatLikeSlot::DeleteLike);
}
TYPE(ChatLikesPopup, GamePanel) {
  Field("_slots", &ChatLikesPopup::_slots).ListOf<ChatLikeSlot>();
  Field("_likesCount", &ChatLikesPopup::_likesCount);
  Field("_listState", &ChatLikesPopup::_listState).Optional();
}
static const SwitchStates chatLikesPopupListState(typeid(ChatLikesPopup), "_listState", StatesOf<ListState>());

void ChatLikesPopup::OnSetup(const Config&, int /*tabIndex*/) {
  Refresh();
}

void ChatLikesPopup::OnEvent(Chat&) {
  // The chat also changes for other reasons, so the rows are rebuilt only if the ids or their
  // order differ.
  if (_ids != FindPlayers()) Refresh();
}

std::vector<std::int64_t> ChatLikesPopup::FindPlayers() const {
  const auto& slot = CurrentConfig().SlotConfig;
  if (!slot || !slot->Entry) return {};
  std::vector<std::int64_t> players = slot->Entry->LikesPlayersList();
  // Stable, so the others keep their order: with the player's id 5, the list 7, 5, 9 becomes 5, 7,
  // 9.
  std::ranges::stable_partition(players, [](std::int64_t id) { return id == MyPlayerId(); });
  return players;
}

void ChatLikesPopup::Refresh() {
  _ids = FindPlayers();
  std::vector<std::int64_t> missing;
  const int count = static_cast<int>(_ids.size());
  _slots->RebuildSlots<ChatLikeSlot>(count, [&](ChatLikeSlot& slot, int index) {
    const std::int64_t id = _ids[static_cast<std::size_t>(index)];
    // Ids of 0 or below are not requested.
    if (id > 0 && !ChatLikeSlot::HasDataAboutPlayer(id)) missing.push_back(id);
    // The last row gets no divider: of three rows, those with index 0 and 1 have one.
    slot.Setup(id, index < count - 1, [this](std::int64_t player) { DeleteLike(player); });
  });
  _likesCount->SetText(count);
  SetStateSafe(_listState, _ids.empty() ? ListState::Empty : ListState::Rows);
  // Sent after the loop, so that one request covers all the missing players.
  if (!missing.empty()) GameServices::Game()->PlayerActions->GetPlayersProfile(missing, {});
}

void ChatLikesPopup::DeleteLike(std::int64_t playerId) {
  // The row passes its own id, and only the player's own like can be withdrawn. The action
  // toggles, so it withdraws the like only while the message still has it.
  if (playerId == MyPlayerId() && CurrentConfig().LikeMessageAction) CurrentConfig().LikeMessageAction();
}

void ChatLikeSlot::Setup(std::int64_t playerId, bool showDivider, DeleteLikeAction deleteLikeAction) {
  _playerId = playerId;
  _deleteLikeAction = std::move(deleteLikeAction);
  SetStateSafe(_divider, showDivider);
  _isMyPlayer->SetState(playerId == MyPlayerId());
  Refresh();
}

bool ChatLikeSlot::HasDataAboutPlayer(std::int64_t id) {
  const Root& root = Live();
  // A name can come from three places, so guild members and the player need no profile request.
  return id == MyPlayerId() || GetOrDefault(root.PlayersInfo, id) || (root.Guilds && root.Guilds->FindGuildMember(id));
}

bool ChatLikeSlot::IsMissing() const {
  const auto info = FindPlayerInfo(_playerId);
  // A profile that has not arrived is not missing: such a row shows as loading instead. Only a
  // profile that is present with an empty name counts.
  return info && info->NameData.Value().empty();
}

void ChatLikeSlot::Refresh() {
  _loading->SetState(!HasDataAboutPlayer(_playerId));
  _missingPlayer->SetState(IsMissing());
  _avatar->Setup(UserAvatarConfig(_playerId, /*showLevel=*/false, /*showOnline=*/false));
  _name->SetText(GameServices::Game()->PlayersCache->GetPlayerName(_playerId));
}

void ChatLikeSlot::DeleteLike() {
  if (_deleteLikeAction) _deleteLikeAction(_playerId);
}

}  // namespace Zemlo

/*
 * Shows the players on the ban list and lets the player lift each ban. The rows take names and
 * guild ids from the players' cache, which may not know everyone, so opening the panel requests
 * the missing profiles. Refresh rebuilds the rows from the current ban list, and the arguments of
 * the panel's base name the event and the data that it follows.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/chat/logic/private_chat/PrivateChatLogic.h"
#include "game/chat/logic/private_chat/PrivateChats.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/platform/Support.h"

namespace Zemlo {

// Serves as the key under which PanelsManager shows the panel.
enum class PrivateChatPanelType { BannedPlayers };
ENUM(PrivateChatPanelType, BannedPlayers);

class BannedPlayerSlot : public Component {
 public:
  void Setup(std::int64_t playerId) {
    _playerId = playerId;
    const PlayersCache& players = *GameServices::Game()->PlayersCache;
    _userAvatar->Setup(UserAvatarConfig(playerId, /*showLevel=*/true, /*showOnline=*/true));
    // The name is empty as long as the cache does not know the player.
    _userName->SetText(players.GetPlayerName(playerId));
    _userId->SetText(playerId);
    _guildIdProperty->SetValue(players.GetPlayerGuildId(playerId));
  }

 private:
  friend struct BannedPlayerSlotType;

  // The call is a toggle. It lifts the ban because a slot here stands for a player who is on the
  // ban list.
  void Unban() { FindService<PrivateChatLogic>()->ToggleBlockUser(_playerId); }

  Ref<UserAvatar> _userAvatar;
  Ref<Label> _userName;
  Ref<TextSetter> _userId;
  Ref<GuildIdProperty> _guildIdProperty;

  std::int64_t _playerId = 0;
};

TYPE(BannedPlayerSlot, Component) {
  Field("_userAvatar", &BannedPlayerSlot::_userAvatar);
  Field("_userName", &BannedPlayerSlot::_userName);
  Field("_userId", &BannedPlayerSlot::_userId);
  Field("_guildIdProperty", &BannedPlayerSlot::_guildIdProperty);
  Handler("Unban", &BannedPlayerSlot::Unban);
}

// The players whose private messages the player does not want.
class BannedPlayersPanel : public RefreshedOn<GamePanel, PlayerBannedEvent, PlayersInfo> {
  friend struct BannedPlayersPanelType;

  void OnEnable() override {
    RefreshedOn::OnEnable();
    // Requested on opening and not in Refresh, so that an answer which refreshes the panel does
    // not send the next request.
    RequestUnknownPlayers();
  }

  // Copies the ids, so that callers can filter them without touching the ban list. Without a ban
  // list the result is empty, and the panel shows its empty state.
  static std::vector<std::int64_t> BannedIds() {
    std::vector<std::int64_t> ids;
    if (const auto bans = PrivateChatDataProvider::BanList()) {
      for (const auto& [id, ban] : bans->Value()) ids.push_back(id);
    }
    return ids;
  }
  static void RequestUnknownPlayers() {
    const Gameplay* game = GameServices::Game();
    std::vector<std::int64_t> ids = BannedIds();
    // Keeps the ids that have no cached name. With 5 and 7 banned and only 7 in the cache, 5 is
    // left to request.
    std::erase_if(ids, [&](std::int64_t id) { return !game->PlayersCache->GetPlayerName(id).empty(); });
    // Nothing waits for the answer here. The names appear when a later Refresh finds them in the
    // cache.
    game->PlayerActions->GetPlayersProfile(ids, {});
  }

  void Refresh() override {
    const std::vector<std::int64_t> ids = BannedIds();
    _slots->RebuildSlots<BannedPlayerSlot>(ids, [](BannedPlayerSlot& slot, std::int64_t id) { slot.Setup(id); });
    // The switch is an optional field, hence the call that accepts an unset one.
    SetStateSafe(_listState, ids.empty() ? ListState::Empty : ListState::Rows);
  }
  void ReportAbuse() { Support::Contact(); }

  Ref<Slots> _slots;
  Ref<MultiSwitch> _listState;  // takes a ListState
};

TYPE(BannedPlayersPanel, GamePanel) {
  Field("_slots", &BannedPlayersPanel::_slots).ListOf<BannedPlayerSlot>();
  Field("_listState", &BannedPlayersPanel::_listState).Optional();
  Handler("ReportAbuse", &BannedPlayersPanel::ReportAbuse);
}
static const SwitchStates bannedPlayersPanelListState(typeid(BannedPlayersPanel), "_listState", StatesOf<ListState>());

// Opens the panel from a button elsewhere, which needs to know nothing but this handler.
class OpenBannedPlayers : public Component {
  friend struct OpenBannedPlayersType;

  void Open() { PanelsManager::Show(PrivateChatPanelType::BannedPlayers); }
};

TYPE(OpenBannedPlayers, Component) {
  Handler("Open", &OpenBannedPlayers::Open);
}

}  // namespace Zemlo

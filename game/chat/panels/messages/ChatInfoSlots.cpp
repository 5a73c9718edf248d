/*
 * Fills the chat rows for guild membership news and for shared players, guilds and battles. Setup
 * first lets the base class take the config, then reads the entry and writes names, pictures and
 * ids into the bound widgets; a row without an entry falls back to the id 0. The guild and battle
 * rows keep their id in a property that the click handlers read later. The player row can also
 * redraw itself between two Setup calls, because its names come from data that may arrive late.
 */
#include "game/chat/panels/messages/ChatInfoSlots.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/overlays/Refusal.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// A field marked Optional may be unbound, so the code tests it or goes through SetStateSafe. The
// others are dereferenced without a test and have to be bound in the layout.
TYPE(ChatInfoSlot, ChatSlotBase) {
  Field("_infoTypeSwitch", &ChatInfoSlot::_infoTypeSwitch).Optional();
  Field("_subjectName", &ChatInfoSlot::_subjectName).Optional();
  Field("_subjectAvatar", &ChatInfoSlot::_subjectAvatar);
  Field("_tooltipEnabledSwitch", &ChatInfoSlot::_tooltipEnabledSwitch).Optional();
  Field("_additionalText", &ChatInfoSlot::_additionalText).Optional();
}
// Refers to the field by the string given to Field above, so a rename has to change both.
static const SwitchStates chatInfoSlotInfoTypeSwitch(typeid(ChatInfoSlot), "_infoTypeSwitch",
                                                     StatesOf<SpecialChatMessageSubtype>());
TYPE(ChatSharedPlayerInfoSlot, ChatSlot) {
  Field("_playerInfoAvatar", &ChatSharedPlayerInfoSlot::_playerInfoAvatar);
  Field("_name", &ChatSharedPlayerInfoSlot::_name);
  Field("_banner", &ChatSharedPlayerInfoSlot::_banner);
  Field("_guildName", &ChatSharedPlayerInfoSlot::_guildName);
}
TYPE(ChatSharedGuildInfoSlot, ChatSlot) {
  Field("_guildId", &ChatSharedGuildInfoSlot::_guildId);
  Handler("ShowGuild", &ChatSharedGuildInfoSlot::ShowGuild);
}
TYPE(ChatSharedBattleInfoSlot, ChatSlot) {
  Field("_battleId", &ChatSharedBattleInfoSlot::_battleId);
  Handler("EnterBattle", &ChatSharedBattleInfoSlot::EnterBattle);
}

namespace {

std::string NameOfSender(const ChatEntry& entry) {
  return IsolatedText(GameServices::Game()->PlayersCache->GetPlayerName(entry.SenderId.Value()));
}

// The server sends most of these messages without a text.
std::string InfoText(const ChatEntry& entry) {
  const std::string text = ClientStringsExt::ReplaceTags(entry.Message.Value());
  if (!text.empty()) return text;
  const char* tag = nullptr;
  switch (entry.InfoType.Value()) {
    case SpecialChatMessageSubtype::Undefined:
      // There is no phrase for this subtype, so the row keeps the text, which is empty at this
      // point.
      return text;
    case SpecialChatMessageSubtype::PlayerJoined:
      tag = "T_PLAYER_JOINED_GUILD";
      break;
    case SpecialChatMessageSubtype::PlayerPromotedToDeputy:
      tag = "T_CHAT_NEW_DEPUTY";
      break;
    case SpecialChatMessageSubtype::PlayerPromotedToGm:
      tag = "T_CHAT_NEW_MASTER";
      break;
    case SpecialChatMessageSubtype::PlayerLeft:
      tag = "T_PLAYER_LEFT_GUILD";
      break;
    // Both kinds of kick share one phrase; only the switch state in Setup tells them apart.
    case SpecialChatMessageSubtype::PlayerKickedManually:
    case SpecialChatMessageSubtype::PlayerKickedForInactivity:
      tag = "T_CHAT_KICKED";
      break;
  }
  // Each case above has either returned or set the tag. The switch has no default, so a new
  // subtype needs its own case or the tag stays null here.
  return ClientStringsExt::Translate(tag, NameOfSender(entry), 0);
}

}  // namespace

void ChatInfoSlot::Setup(const ConfigPtr& config) {
  ChatSlotBase::Setup(config);
  std::string names;
  std::size_t count = 0;
  if (Entry()) {
    count = Entry()->GroupedMessages.size();
    // Joins the senders in the order of the group, without removing repeats: A, B and C give "A,
    // B, C".
    for (const auto& grouped : Entry()->GroupedMessages) names += (names.empty() ? "" : ", ") + NameOfSender(*grouped);
  }
  std::string text = Entry() ? InfoText(*Entry()) : std::string();
  // With two grouped messages the text ends in the two names. With four it ends in the number 4
  // and the tooltip switch goes on instead. A count of 0 adds nothing, not even the full stop.
  if (count > MIN_COUNT_MESSAGES_FOR_TOOLTIP) {
    text += ". " + ClientStringsExt::Translate("T_CHAT_ALSO_OTHERS", static_cast<int>(count));
  } else if (count > 0) {
    text += ". " + ClientStringsExt::Translate("T_CHAT_ALSO", names);
  }
  _message->SetText(FormatText(text));
  SetStateSafe(_tooltipEnabledSwitch, count > MIN_COUNT_MESSAGES_FOR_TOOLTIP);
  if (_additionalText) _additionalText->SetText(FormatText(names));
  if (_subjectName) _subjectName->SetText(Entry() ? NameOfSender(*Entry()) : std::string());
  SetStateSafe(_infoTypeSwitch, Entry() ? Entry()->InfoType.Value() : SpecialChatMessageSubtype::Undefined);
  _subjectAvatar->Setup(UserAvatarConfig(Entry() ? Entry()->SenderId.Value() : 0, false, false));
  UpdateTime();
}

// A shared player.

void ChatSharedPlayerInfoSlot::Setup(const ConfigPtr& config) {
  ChatSlot::Setup(config);
  _playerId = Entry() ? Entry()->GetPlayerInfoMessage() : 0;
  ShowPlayer();
}

// Works from _playerId alone, so that the update events can call it without a config.
void ChatSharedPlayerInfoSlot::ShowPlayer() {
  _playerInfoAvatar->Setup(UserAvatarConfig(_playerId, /*showLevel=*/true, /*showOnline=*/false));
  const PlayersCache& players = *GameServices::Game()->PlayersCache;
  _name->SetText(players.GetPlayerName(_playerId));
  const std::int64_t guildId = players.GetPlayerGuildId(_playerId);
  _banner->Setup(GuildBannerGuildId(guildId));
  // The guild may be unknown, in which case the name is cleared so that a reused row does not keep
  // the previous one.
  const auto guild = FindGuild(guildId);
  _guildName->SetText(guild ? guild->Name.Value() : std::string());
}

// A shared guild.

void ChatSharedGuildInfoSlot::Setup(const ConfigPtr& config) {
  ChatSlot::Setup(config);
  _guildId->SetValue(Entry() ? Entry()->GetGuildInfoMessage() : 0);
}

void ChatSharedGuildInfoSlot::ShowGuild() {
  // Setup stores 0 when the row has no entry, and there is nothing to preview then.
  if (_guildId->Value() == 0) return;
  PanelsManager::Show(PanelType::GuildPreview,
                      std::make_shared<GuildPreviewPanelConfig>(_guildId->Value(), /*joinEnabled=*/true,
                                                                /*showCap=*/true, /*showConfirmationPopup=*/true));
}

// A shared battle.

void ChatSharedBattleInfoSlot::Setup(const ConfigPtr& config) {
  ChatSlot::Setup(config);
  _battleId->SetValue(Entry() ? Entry()->GetBattleInfoMessage() : 0);
}

void ChatSharedBattleInfoSlot::EnterBattle() {
  // Looks the battle up in the live log at each call, so the same function serves before and after
  // the download. The id is captured by value: if the row is given another message while the
  // request runs, the retry still concerns the battle that was tapped.
  const auto show = [id = _battleId->Value()] {
    const auto battle = GetOrDefault(Live().BattleLog, id);
    GameServices::BattleLogic()->ShowBattlePreview(battle);
    return battle != nullptr;
  };
  if (show()) return;
  // Either it is over or it has not been downloaded yet.
  GameServices::Game()->BattleActions->GetBattles({_battleId->Value()}, WhileAlive(this, [this, show] {
                                                    // The order of the tests matters. A row that is no
                                                    // longer visible stops at the first one, so a late
                                                    // answer neither opens a preview nor shows a refusal
                                                    // after the player has moved on.
                                                    if (Host().IsActiveInHierarchy() && !show())
                                                      ShowRefusal("T_BATTLE_OVER");
                                                  }));
}

}  // namespace Zemlo

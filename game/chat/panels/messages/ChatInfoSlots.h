/*
 * Declares the chat rows that show guild news or a shared object instead of a written message. The
 * news row builds on ChatSlotBase alone, while the share rows extend ChatSlot and so keep its
 * sender, avatar and menu handling.
 */
#pragma once

#include "engine/math/Vector2.h"
#include "game/chat/panels/messages/ChatSlot.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/binding/GuildProperties.h"

namespace Zemlo {

class Guilds;
class PlayersInfo;

// Tells that a member has joined, left or been promoted. The model may have grouped several such messages.
class ChatInfoSlot : public ChatSlotBase {
 public:
  void Setup(const ConfigPtr& config) override;
  std::optional<Vector2> GetGmPinButtonPosition() const override { return {}; }
  // ChatSlot::OpenCopyMenu calls this on every sibling row, so a row without a menu has to accept
  // the call.
  void HideMenus() override {}

 private:
  // The TYPE block in the .cpp takes the addresses of private members, which needs this
  // friendship.
  friend struct ChatInfoSlotType;

  static constexpr std::size_t MIN_COUNT_MESSAGES_FOR_TOOLTIP = 3;  // more than this many are only counted

  Ref<MultiSwitch> _infoTypeSwitch;  // takes a SpecialChatMessageSubtype
  Ref<Label> _subjectName;
  Ref<UserAvatar> _subjectAvatar;
  Ref<MultiSwitch> _tooltipEnabledSwitch;
  Ref<Label> _additionalText;  // all grouped players
};

class ChatSharedPlayerInfoSlot : public ListeningTo<ChatSlot, PlayersInfo, Guilds> {
 public:
  void Setup(const ConfigPtr& config) override;

  using ChatSlot::OnEvent;
  void OnEvent(PlayersInfo&) override { ShowPlayer(); }
  void OnEvent(Guilds&) override { ShowPlayer(); }

 private:
  friend struct ChatSharedPlayerInfoSlotType;

  void ShowPlayer();

  Ref<UserAvatar> _playerInfoAvatar;
  Ref<Label> _name;
  Ref<Abstracts::GuildBanner> _banner;
  Ref<Label> _guildName;

  // Kept from the last Setup for redrawing on events; 0 when there is no entry.
  std::int64_t _playerId = 0;
};

class ChatSharedGuildInfoSlot : public ChatSlot {
 public:
  void Setup(const ConfigPtr& config) override;

 private:
  friend struct ChatSharedGuildInfoSlotType;

  void ShowGuild();

  Ref<GuildIdProperty> _guildId;
};

class ChatSharedBattleInfoSlot : public ChatSlot {
 public:
  void Setup(const ConfigPtr& config) override;

 private:
  friend struct ChatSharedBattleInfoSlotType;

  void EnterBattle();

  Ref<BattleIdProperty> _battleId;
};

}  // namespace Zemlo

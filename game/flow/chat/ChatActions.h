#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/flow/Actions.h"
#include "game/flow/chat/IChatController.h"

namespace Zemlo {

namespace Messages {
struct GuildAddChatMessage;
}

// Chat requests. `tab` selects the channel; null means the player's guild.
class ChatActions : public Actions {
 public:
  using Actions::Actions;
  using Tab = IChatTabController*;

  void GetGuildChat();
  Promise<> GetGuildChat(const std::optional<std::string>& messageId, Tab tab);  // starting from `messageId`
  void ReportWriting(Tab tab);
  Promise<ChatMessageStatus> SendGuildChat(const std::string& message, Tab tab,
                                           const std::optional<std::vector<std::int64_t>>& mentionTags = {});
  // Each does nothing while the same action on the same message is under way.
  void TranslateGuildChat(std::uint64_t messageId, Tab tab);
  void LikeChatMessage(std::uint64_t messageId, std::int32_t vote, Tab tab);  // 1 likes the message, -1 withdraws it
  void PinMessage(std::uint64_t messageId, bool pin);
  enum class MessageAction { Translate, Like, Pin };
  bool IsUnderWay(MessageAction action, std::uint64_t messageId) const;

  // Something is shared only when the returned promise resolves with Ok.
  using Shared = Promise<ChatMessageStatus>;
  Shared ShareCritAttack(std::int64_t battleId, std::int64_t otherGuildId, std::int32_t lineNo,
                         const std::optional<std::string>& name, std::int32_t shields, Tab tab);
  Shared ShareBattleLine(std::int64_t battleId, std::int64_t otherGuildId, std::int32_t lineNo, Tab tab);
  Shared SharePlayerInfo(std::int64_t playerId, Tab tab);
  Shared ShareGuildInfo(std::int64_t guildId, Tab tab);
  Shared ShareBattleInfo(std::int64_t battleId, Tab tab);
  Shared ShareDeckInfo(std::uint64_t deckId, Tab tab);

 private:
  template <class TMessage>
  Promise<> SendTo(Tab tab, TMessage message) const;
  Promise<ChatMessageStatus> Post(Tab tab, Messages::GuildAddChatMessage message) const;
  bool ReportIfBlocked() const;

  void TrackAction(MessageAction action, std::uint64_t messageId, const Promise<>& answer);

  std::set<std::pair<MessageAction, std::uint64_t>> _underWay;  // until answered
};

}  // namespace Zemlo

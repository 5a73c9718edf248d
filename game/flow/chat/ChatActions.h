#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/flow/Actions.h"

namespace Zemlo {

class IChatTabController;

enum class ChatMessageStatus {
  None,  // the message was empty
  Ok,
  Blocked,  // the recipient has blocked the sender
};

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
  void TranslateGuildChat(std::uint64_t messageId, Tab tab);
  void LikeChatMessage(std::uint64_t messageId, std::int32_t vote, Tab tab);
  void PinMessage(std::uint64_t messageId, bool pin);

  void ShareCritAttack(std::int64_t battleId, std::int64_t otherGuildId, std::int32_t lineNo,
                       const std::optional<std::string>& name, std::int32_t shields, Tab tab);
  void ShareBattleLine(std::int64_t battleId, std::int64_t otherGuildId, std::int32_t lineNo, Tab tab);
  void SharePlayerInfo(std::int64_t playerId, Tab tab);
  void ShareGuildInfo(std::int64_t guildId, Tab tab);
  void ShareBattleInfo(std::int64_t battleId, Tab tab);
  void ShareDeckInfo(std::uint64_t deckId, Tab tab);

 private:
  template <class TMessage>
  Promise<> SendTo(Tab tab, TMessage message) const;
  bool ReportIfBlocked() const;
};

}  // namespace Zemlo

#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "game/flow/chat/IChatController.h"

namespace Zemlo {

class Chat;
class Player;

struct ChatOutboxEventData : IEventData {};  // a message was added, removed or could not be sent

// A message that the player has written and the server has not confirmed.
struct OutgoingChatMessage {
  std::shared_ptr<ChatEntry> Entry;  // for display, like a message from the server
  bool HasFailed = false;

 private:
  friend class ChatOutbox;
  IChatController::Config _channel;
  std::string _text;
  std::vector<std::int64_t> _mentionTags;
  std::int64_t _guildId = 0;  // the player's guild, if the channel belongs to it
  std::uint64_t _after = 0;   // the server's copy is newer than this
  bool _wasRefused = false;
};

// Sends the player's messages. Each stays listed here until the server's copy is in the chat, so a channel that shows
// both lists shows a message at once, and only once. If a message cannot be sent, it is marked as failed and stays
// until the player sends it again or discards it. If the server refuses it again, or the player moves to another guild,
// it is dropped.
class ChatOutbox : public Component,
                   public ICustomService,
                   public IEventListener<Chat>,
                   public IEventListener<Player>,
                   public IEventListener<GameStateEventData> {
 public:
  using Message = std::shared_ptr<const OutgoingChatMessage>;

  // Ignores a blank text.
  void Send(IChatController::Config channel, std::string_view text, std::vector<std::int64_t> mentionTags = {});
  std::vector<Message> GetMessages(const ChatConfig& channel) const;  // oldest first
  void SendAgain(const Message& message);
  void Discard(const Message& message);

  void OnEvent(Chat& chat) override;
  void OnEvent(Player& player) override;
  void OnEvent(GameStateEventData& state) override;

 protected:
  void Awake() override;

 private:
  using Outgoing = std::shared_ptr<OutgoingChatMessage>;

  void Post(const Outgoing& message);
  void Fail(const Outgoing& message);
  void Remove(const Outgoing& message);
  std::shared_ptr<ChatEntry> FindSent(const OutgoingChatMessage& message) const;

  std::vector<Outgoing> _messages;
};

}  // namespace Zemlo

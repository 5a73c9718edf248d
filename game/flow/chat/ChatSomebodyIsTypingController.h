#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/core/IEventListener.h"
#include "game/flow/chat/IChatController.h"

namespace Zemlo {

class Chat;
class Game;

// Sends the player's typing notifications and tracks those of other players.
class ChatSomebodyIsTypingController final : public Tracked,
                                             public IEventListener<ChatWriting>,
                                             public IEventListener<Chat> {
 public:
  explicit ChatSomebodyIsTypingController(Zemlo::Game& game);

  void SendWritingEvent(IChatTabController* tab);                   // call on each keystroke; throttled
  std::string GetFormattedTypingPlayers(const ChatConfig* config);  // "Ann is typing...", for a rich label

  void OnEvent(ChatWriting& writing) override;
  void OnEvent(Chat& chat) override;

 private:
  using Notices = std::vector<PlayerIsTyping>;
  void RemoveExpired(Notices& notices) const;
  void ScheduleRefresh(const std::string& channel);

  Zemlo::Game& _game;
  std::map<std::string, Notices> _writingByChat;
  std::optional<std::int64_t> _lastEventTime;  // when the last notification was sent
  SequenceHandle _refresh;
};

}  // namespace Zemlo

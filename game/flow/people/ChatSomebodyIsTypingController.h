#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/core/IEventListener.h"
#include "game/flow/people/IChatController.h"

namespace Zemlo {

class Game;

// Tells others that the player is typing, and the player who else is.
class ChatSomebodyIsTypingController final : public Tracked, public IEventListener<ChatWriting> {
 public:
  explicit ChatSomebodyIsTypingController(Zemlo::Game& game);

  void SendWritingEvent(IChatTabController* tab);                   // for each letter; most of them send nothing
  std::string GetFormattedTypingPlayers(const ChatConfig* config);  // "Ann is typing..."

  void OnEvent(ChatWriting& writing) override;

 private:
  using Notices = std::vector<PlayerIsTyping>;
  void ScheduleRefresh(const std::string& channel);

  Zemlo::Game& _game;
  std::map<std::string, Notices> _writingByChat;
  std::optional<std::int64_t> _lastEventTime;  // of the player's own last notice
  SequenceHandle _refresh;
};

}  // namespace Zemlo

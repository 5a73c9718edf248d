#pragma once

#include "server/features/chat/Chats.h"

namespace Server {

// The other players' talk. They type for a moment before they write.
enum class Occasion { Idle, Answer, Praise, Rival, Greeting };

void ScheduleBotMessage(Game& game, const Channel& channel, Int writer, Occasion occasion);
void GenerateChatHistory(Game& game, Int guild);  // what was said before anybody listened
Int RandomBot(Game& game, Int guild);             // 0: the guild has none

}  // namespace Server

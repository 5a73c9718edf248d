#pragma once

#include "server/features/chat/Chats.h"

namespace Server {

// The kind of message that a bot writes. Bots appear to be typing shortly before the message is posted.
enum class Occasion { Idle, Answer, Praise, Rival, Greeting };

void ScheduleBotMessage(Game& game, const Channel& channel, Int writer, Occasion occasion);
void GenerateChatHistory(Game& game, Int guild);  // fills a guild chat with past messages
Int RandomBot(Game& game, Int guild);             // 0 if the guild has no bots

}  // namespace Server

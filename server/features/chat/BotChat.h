#pragma once

#include "server/features/chat/Chats.h"

namespace Server {

// The kind of message that a bot writes. Bots appear to be typing shortly before the message is posted.
enum class Occasion { Idle, Answer, WhichLine, Praise, Rival, Greeting, Hello, Private };

void ScheduleBotMessage(Game& game, const Channel& channel, Int writer, Occasion occasion);
void GenerateChatHistory(Game& game, Int guild);  // fills a guild chat with past messages
void GenerateOlderChat(Game& game, Int guild);    // adds some days before them, once
Int RandomBot(Game& game, Int guild);             // 0 if the guild has no bots

// Adds those who are online among the player's guild mates, friends and opponents, and in the battles that the player
// watches. Clients are told of later changes.
void AddOnlinePlayers(Game& game, const Player& player, Json& answer);

// Lets bots react to a player's message: they answer, always to a greeting and if they are mentioned, and like it.
void ScheduleReactions(Game& game, const Channel& channel, const std::string& key, const std::vector<Int>& mentioned);

}  // namespace Server

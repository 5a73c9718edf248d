#pragma once

#include "server/game/Chats.h"

namespace Server {

// The other players' talk. They type for a moment before they write.
enum class Occasion { Idle, Answer, Praise, Rival, Welcome };

void SpeakLater(Game& game, const Channel& channel, Int writer, Occasion occasion);
void RecallTalk(Game& game, Int guild);  // what was said before anybody listened
Int SomeBot(Game& game, Int guild);      // 0: the guild has none

}  // namespace Server

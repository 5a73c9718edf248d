#pragma once

#include "server/features/chat/BotChat.h"

namespace Server {

struct Remark {
  std::string Text;
  std::string Reply;  // by another member, or empty
};

// Something that is true while the bot writes it, and that nobody has written in the channel on this day. The text is
// empty if there is nothing new to say. Bots repeat themselves rather than leave a player without an answer.
Remark PickPhrase(Game& game, Random& random, const Channel& channel, const Player& writer, Occasion occasion);

// What bots have said to each other long ago, in a new order for each generator.
using PastTalk = std::vector<const char*>;
std::vector<PastTalk> PastTalks(Random& random);

}  // namespace Server

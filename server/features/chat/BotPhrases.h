#pragma once

#include "server/features/chat/BotChat.h"

namespace Server {

// Something that is true while the bot writes it, and that nobody has written in the channel for an hour. Returns an
// empty text if there is nothing new to say. Bots repeat themselves rather than leave a player without an answer.
std::string PickPhrase(Game& game, Random& random, const Channel& channel, const Player& writer, Occasion occasion);

// What bots have said long ago, in a new order for each generator.
std::vector<std::string> PastPhrases(Random& random);

}  // namespace Server

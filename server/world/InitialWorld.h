#pragma once

namespace Server {

class Game;

// Generates bots, guilds and a season in progress. The result depends only on the seed and the current time.
void GenerateInitialWorld(Game& game);

}  // namespace Server

#pragma once

namespace Server {

class Game;

// People, guilds and a season in full swing. The same seed makes the same world.
void GenerateInitialWorld(Game& game);

}  // namespace Server

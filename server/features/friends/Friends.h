#pragma once

#include "server/game/Game.h"

namespace Server {

std::vector<Int> FriendsOf(const Player& player);  // without open invitations

}  // namespace Server

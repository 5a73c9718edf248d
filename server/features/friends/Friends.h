#pragma once

#include "server/game/Game.h"

namespace Server {

std::vector<Int> FriendsOf(const Player& player);                      // without open invitations
std::vector<Int> FacebookFriendsOf(Game& game, const Player& player);  // those who play

}  // namespace Server

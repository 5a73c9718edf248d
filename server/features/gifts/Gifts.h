#pragma once

#include "server/game/Game.h"

namespace Server {

// Puts a gift into the player's box. `gift` holds its "layout" and what it gives: "type", "cnt" (up to three times),
// "items" with "items_amount".
void SendGift(Game& game, Player& player, Json gift, Int daysToLast = 0);
Json& GiftsOf(Player& player);  // by id

Json GiftFrom(const Json& reward);  // a gift with this reward inside

// What a gift gives, as a reward record with "score" for the attack points.
Json RewardOf(const Json& gift);

}  // namespace Server

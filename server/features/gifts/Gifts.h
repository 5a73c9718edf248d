#pragma once

#include "server/game/Game.h"

namespace Server {

// Adds a gift to the player's gift list. `gift` holds its "layout" and its contents: up to three pairs of "type" and
// "cnt", and "items" with "items_amount". Prizes must not expire, because an absence may last for weeks.
void SendGift(Game& game, Player& player, Json gift, Int daysToLast = 0);
void ReturnGiftLater(Game& game, Player& to, const Player& from);  // does nothing unless `from` is a bot
std::map<Int, Json>& GiftsOf(Player& player);                      // by gift id, in the client's format

Json GiftFrom(const Json& reward);  // converts a reward record to a gift

// Adds up rewards that are given together.
class RewardSum {
 public:
  void Add(const Player& player, const Json& reward, Int times = 1);
  // Returns an empty object if there is nothing to give.
  Json Gift() const;

 private:
  std::map<std::string, Int> _amounts;
  std::map<Int, Int> _items;
};

// Converts a gift to a reward record. Attack points are returned as "score".
Json RewardOf(const Json& gift);

}  // namespace Server

#pragma once

#include <vector>

#include "server/game/Game.h"

// What a player has besides the recipes: a restaurant whose elements others can destroy, and the orders of picky
// clients. Elements, orders, targets and cells are numbered from 1.

namespace Server {

struct RestaurantState {
  std::vector<Int> Destroyed;  // 1 for each destroyed element; empty until the first one
  Int RevengeAt = 0;           // when somebody strikes back; 0: nobody will

  SAVED_FIELDS(RestaurantState, Destroyed, RevengeAt)
};

struct PickyOrder {
  Int Recipe = 0;
  Int Expires = 0;
  Int Coins = 0;
  Int Multiplier = 1;

  SAVED_FIELDS(PickyOrder, Recipe, Expires, Coins, Multiplier)
};

struct PickyOrdersState {
  std::vector<PickyOrder> Orders;  // one for each table; an expired order leaves its table free

  SAVED_FIELDS(PickyOrdersState, Orders)
};

void DestroyElement(Player& owner, Int element);  // throws Refusal if there is no such element

// Returns false if all tables are taken or the game has no recipes.
bool AddPickyOrder(Game& game, Player& player, Int multiplier);
const PickyOrder& PickyOrderOf(const Game& game, Player& player, Int number);  // throws Refusal if it is not waiting
void ServePickyClient(Player& player, Int number);

}  // namespace Server

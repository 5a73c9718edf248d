/*
 * Keeps the destroyed elements of a player's restaurant and the picky clients waiting at its
 * tables, and adds both to the player's live data. Positions are numbered from 1 outside and
 * stored from 0. An order is found with PickyOrderOf and closed with ServePickyClient, which only
 * marks its table as free; AddPickyOrder later reuses that table. A tick carries out revenge that
 * has fallen due.
 */
#include "server/features/homeroll/Restaurant.h"

#include <algorithm>
#include <utility>

#include "server/features/cooking/Cooking.h"

namespace Server {

namespace {

constexpr std::size_t RestaurantElements = 3;
constexpr std::size_t RestaurantTables = 4;
constexpr Int PickyPatience = 15 * 60;
constexpr Int PickyCoins = 150;

Json OwnRestaurant(Game&, Player& me) {
  const auto& destroyed = me.State<RestaurantState>().Destroyed;
  return destroyed.empty() ? Json::object() : Json{{"sab", destroyed}};
}

Json OwnPickyOrders(Game&, Player& me) {
  const auto& orders = me.State<PickyOrdersState>().Orders;
  if (orders.empty()) return Json::object();
  // Free tables are sent as well, so a slot's place in the array keeps matching its table.
  Json slots = Json::array();
  for (const auto& order : orders)
    slots.push_back({{"r", order.Recipe}, {"e", order.Expires}, {"rw", order.Coins}, {"mul", order.Multiplier}});
  return {{"picky_slots", std::move(slots)}};
}

// Whoever was sabotaged strikes back.
void TakeRevenge(Game& game) {
  for (Int id : game.OnlinePlayers()) {
    auto& player = *game.FindPlayer(id);
    auto& restaurant = player.State<RestaurantState>();
    // Revenge that falls due while a player is offline waits until the player is online again.
    if (restaurant.RevengeAt == 0 || restaurant.RevengeAt > game.Now()) continue;
    // Clearing the deadline makes it destroy a single element instead of firing again on the next
    // tick.
    restaurant.RevengeAt = 0;
    DestroyElement(player, game.Random.Between(1, RestaurantElements));
    game.MarkChanged(id);
  }
}

void DestroyElementCommand(Call& call, const CommandArguments& arguments) {
  DestroyElement(call.Me, arguments.Number(0, 1));
}

void SetPickyRecipe(Call& call, const CommandArguments& arguments) {
  call.Me.State<PickyOrdersState>().NextRecipe = arguments.Number(0, 0);
}

const FeatureRegistration RestaurantFeature(
    {.Name = "restaurant",
     .Members = {{"player", OwnRestaurant}, {"mini_games", OwnPickyOrders}},
     .Commands = {{"destroyelement", "destroys an element of your restaurant", {"[number]"}, DestroyElementCommand},
                  {"pickyrecipe", "sets what the next picky client orders", {"recipe"}, SetPickyRecipe}},
     .OnTick = TakeRevenge});

}  // namespace

void DestroyElement(Player& owner, Int element) {
  if (element < 1 || element > static_cast<Int>(RestaurantElements)) throw Refusal("There is no such element");
  auto& destroyed = owner.State<RestaurantState>().Destroyed;
  // Growing an empty list fills it with zeros: destroying element 2 first gives 0, 1, 0.
  destroyed.resize(RestaurantElements);
  destroyed[static_cast<std::size_t>(element - 1)] = 1;
}

bool AddPickyOrder(Game& game, Player& player, Int multiplier) {
  const std::vector<Int> recipes = AllRecipes(game);
  auto& orders = player.State<PickyOrdersState>().Orders;
  // New orders have Expires 0, which has already passed, so tables that were never used count as
  // free.
  orders.resize(RestaurantTables);
  auto free = std::ranges::find_if(orders, [&](const PickyOrder& order) { return order.Expires <= game.Now(); });
  if (free == orders.end() || recipes.empty()) return false;
  const Int wanted = std::exchange(player.State<PickyOrdersState>().NextRecipe, 0);
  // A recipe the game does not have gives way to a random one. With multiplier 2 the order pays
  // 300 coins.
  const bool isKnown = std::ranges::find(recipes, wanted) != recipes.end();
  *free = {isKnown ? wanted : game.Random.Pick(recipes), game.Now() + PickyPatience, PickyCoins * multiplier,
           multiplier};
  return true;
}

const PickyOrder& PickyOrderOf(const Game& game, Player& player, Int number) {
  const auto& orders = player.State<PickyOrdersState>().Orders;
  if (number < 1 || number > std::ssize(orders)) throw Refusal("There is no such order");
  const PickyOrder& order = orders[static_cast<std::size_t>(number - 1)];
  if (order.Expires <= game.Now()) throw Refusal("{{SERVER-CLIENT-LEFT}}");
  return order;
}

void ServePickyClient(Player& player, Int number) {
  // A number outside the list makes at() throw; 0 wraps to a huge index and throws too.
  player.State<PickyOrdersState>().Orders.at(static_cast<std::size_t>(number - 1)).Expires = 0;
}

}  // namespace Server

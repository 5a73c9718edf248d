#pragma once

#include <optional>

#include "server/game/Game.h"

// Recipes, the dishes cooked from them, and what they produce while the player is away. The game does not use this: the
// server keeps and sends nothing about it until a client has asked for the starting items.

namespace Server {

inline constexpr Int HomeSlotCount = 5;

struct CookedRecipe {
  Int Level = 1, Score = 0, Stars = 0;  // the best dish so far

  SAVED_FIELDS(CookedRecipe, Level, Score, Stars)
};

// A slot in which a recipe produces one dish after another.
struct ProducingSlot {
  Int Recipe = 0;            // 0: empty
  Int Since = 0, Until = 0;  // the start of the current dish, and the end of the production; 0: none

  SAVED_FIELDS(ProducingSlot, Recipe, Since, Until)
};

// The dish whose mini-games the player is playing.
struct StartedDish {
  Int Recipe = 0;
  Int Score = 0, Reward = 0;  // without the bonus of the stages
  Int PickyNumber = 0;        // the order of a picky client; 0: none

  SAVED_FIELDS(StartedDish, Recipe, Score, Reward, PickyNumber)
};

struct CookingState {
  Int StartedAt = 0;  // 0: the player does not cook
  std::map<Int, CookedRecipe> Recipes;
  std::vector<ProducingSlot> HomeSlots;
  std::map<Int, ProducingSlot> BattleSlots;  // by line
  Int HomeCollectedAt = 0, BattleCollectedAt = 0;
  std::optional<StartedDish> Dish;
  std::map<std::string, Int> Verdict;  // on the last dish, until the next one begins

  SAVED_FIELDS(CookingState, StartedAt, Recipes, HomeSlots, BattleSlots, HomeCollectedAt, BattleCollectedAt, Dish,
               Verdict)
};

// The recipes in the static data, and the costs and levels of each quality. Unknown entries are empty.
inline constexpr Int HighestQuality = 5;
const Json& QualityEntry(const Game& game, Int quality);
std::vector<Int> AllRecipes(const Game& game);
const Json& RecipeEntry(const Game& game, Int recipe);
struct RecipeLevel {
  Int Copies = 0, Coins = 0;  // what it takes to reach the level
  Int Reward = 0;             // what a dish earns
};
std::optional<RecipeLevel> LevelOf(const Game& game, Int recipe, Int level);
Int DishEnergy(const Game& game, Int recipe);
Int DishSeconds(const Game& game, Int recipe);                              // the time between two dishes of a slot
Int DishReward(const Game& game, const CookingState& cooking, Int recipe);  // at its present level

// Refuses if the player does not cook.
CookingState& CookingOf(Player& player);
bool OwnsRecipe(const Game& game, const Player& player, Int recipe);

// What the lines of a battle ask of a recipe: tags, and a number for the lowest quality.
Json LineTags(const Game& game, const Battle& battle);

}  // namespace Server

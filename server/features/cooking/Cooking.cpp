/*
 * Answers questions about recipes from the static data and the player's saved cooking state. A
 * recipe's quality selects a settings entry, cooking_levels_3 for quality 3, which holds the
 * energy, the seconds per dish and the table of levels. Costs, times and rewards are read through
 * that entry, with defaults for missing values. LineTags computes the wishes of a battle's lines
 * anew on each call, so they need not be saved.
 */
#include "server/features/cooking/Cooking.h"

#include <algorithm>
#include <set>

#include "server/game/Rules.h"

namespace Server {

namespace {

const Json& LevelsOf(const Game& game, Int recipe) {
  return QualityEntry(game, ItemQuality(game, recipe));
}

}  // namespace

const Json& QualityEntry(const Game& game, Int quality) {
  return game.StaticData.Entry("static_gamesettings", "cooking_levels_" + std::to_string(quality));
}

std::vector<Int> AllRecipes(const Game& game) {
  std::vector<Int> recipes;
  // The ids are text in the static data; std::stoll throws if a recipe's id does not begin with a
  // number.
  for (const auto& [id, entry] : game.StaticData.Entries("static_items"))
    if (entry.value("t", "") == "CookingRecipe") recipes.push_back(std::stoll(id));
  return recipes;
}

const Json& RecipeEntry(const Game& game, Int recipe) {
  return game.StaticData.Entry("static_items", recipe);
}

// The levels are keyed by text, "2" for level 2. An empty result means that the table has no such
// level, which is how LevelUpRecipe notices that a recipe cannot rise further.
std::optional<RecipeLevel> LevelOf(const Game& game, Int recipe, Int level) {
  const Json levels = LevelsOf(game, recipe).value("levels", Json::object());
  const auto found = levels.find(std::to_string(level));
  if (found == levels.end()) return std::nullopt;
  return RecipeLevel{found->value("dup", Int{0}), found->value("sc", Int{0}), found->value("rwsc", Int{0})};
}

Int DishEnergy(const Game& game, Int recipe) {
  return LevelsOf(game, recipe).value("en", Int{0});
}
Int DishSeconds(const Game& game, Int recipe) {
  // At least 1, because DoneDishes divides by it.
  return std::max<Int>(1, LevelsOf(game, recipe).value("sec", Int{300}));
}
Int DishReward(const Game& game, const CookingState& cooking, Int recipe) {
  // A recipe without a saved entry counts as level 1, the default of CookedRecipe.
  const auto known = cooking.Recipes.find(recipe);
  const auto level = LevelOf(game, recipe, known == cooking.Recipes.end() ? 1 : known->second.Level);
  return level ? level->Reward : 0;
}

CookingState& CookingOf(Player& player) {
  auto& cooking = player.State<CookingState>();
  if (cooking.StartedAt == 0) throw Refusal("Collect your first recipes");
  return cooking;
}

// Levelling up may use the last copy of a recipe, which stays the player's own. A dish cooked for a picky client has an
// entry too, but remains at level 1.
bool OwnsRecipe(const Game& game, const Player& player, Int recipe) {
  const auto& cooked = player.State<CookingState>().Recipes;
  const auto found = cooked.find(recipe);
  return (found != cooked.end() && found->second.Level > 1) ||
         (player.Items.contains(recipe) && ItemType(game, recipe) == "CookingRecipe");
}

Json LineTags(const Game& game, const Battle& battle) {
  std::set<std::string> tags;
  for (Int recipe : AllRecipes(game))
    for (const auto& tag : RecipeEntry(game, recipe).value("btags", Json::array())) tags.insert(tag);
  Json lines = Json::array();
  for (Int line = 0; line < std::ssize(battle.Lines); ++line) {
    Json& wanted = lines.emplace_back(Json::array());
    const Int choice = battle.Id + line;
    if (choice % 3 != 0 || tags.empty()) continue;
    wanted.push_back(*std::next(tags.begin(), choice / 3 % std::ssize(tags)));
    if (choice % 2 == 0) wanted.push_back("2");
  }
  return lines;
}

}  // namespace Server

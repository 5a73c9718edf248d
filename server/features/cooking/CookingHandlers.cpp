/*
 * Runs the player's cooking: slots that earn coins over time, recipes that gain levels, and dishes
 * played as mini-games. Production is not simulated; a slot stores only its times, and the dishes
 * are computed from the clock whenever they are shown or sold. GetStartingItems must come first,
 * since it sets StartedAt: without it CookingOf refuses the requests and the views stay empty.
 * Whatever replaces or ends a slot calls Sell beforehand, so that waiting coins are paid.
 * BeginDish fixes the base score and reward of a dish, and EndDish adds the bonus and pays.
 */
#include <algorithm>
#include <numeric>

#include "server/features/battle/Battles.h"
#include "server/features/cooking/Cooking.h"
#include "server/features/homeroll/Restaurant.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

constexpr Int HomeLimitSeconds = 4 * 3600;
constexpr Int BonusPercent = 10;  // the most that each stage of a dish can add
constexpr Int DishesPerEnergy = 5;

// Returns the recipe it was given, so that the check can stand inside an expression.
Int OwnRecipe(const Call& call, Int recipe) {
  if (!OwnsRecipe(call.Game, call.Me, recipe)) throw Refusal("You do not know this recipe");
  return recipe;
}

// --- Production

Int DoneDishes(const Game& game, const ProducingSlot& slot) {
  // An empty slot may still have an Until, as CollectHome renews it for every home slot, so the
  // recipe decides.
  if (slot.Recipe == 0) return 0;
  // Counts whole dishes up to the end of the production. With Since 1000, 300 seconds per dish and
  // now 2000, 1000 / 300 gives 3. Since may lie after Until or after now, as for a battle that has
  // not started; the maximum turns that into 0.
  return std::max<Int>(0, std::min(game.Now(), slot.Until) - slot.Since) / DishSeconds(game, slot.Recipe);
}

// The reward is that of the recipe's level now, not when the dishes were made. DishReward is
// called for an empty slot too, so it has to cope with recipe 0.
Int WaitingCoins(const Game& game, const CookingState& cooking, const ProducingSlot& slot) {
  return DoneDishes(game, slot) * DishReward(game, cooking, slot.Recipe);
}

Json SlotView(const Game& game, const CookingState& cooking, const ProducingSlot& slot) {
  // The time at which the dish in progress will be done: with Since 1000, 3 dishes done and 300
  // seconds each, 1000 + 4 * 300 = 2200. It is not limited by Until.
  const Int next = slot.Recipe == 0 ? 0 : slot.Since + (DoneDishes(game, slot) + 1) * DishSeconds(game, slot.Recipe);
  return {{"cnt", WaitingCoins(game, cooking, slot)}, {"d_ts", next}};
}

Int UnlockedHomeSlots(const Player& player) {
  // One more slot for every 5 levels: 2 below level 5, 4 at level 12, and all 5 from level 15 on.
  // The upper bound keeps SetIdleRecipe within HomeSlots.
  return std::clamp<Int>(2 + player.Level / 5, 2, HomeSlotCount);
}

Json OwnIdle(Game& game, Player& player) {
  const auto& cooking = player.State<CookingState>();
  if (cooking.StartedAt == 0) return Json::object();
  Json home = Json::array(), battle = Json::array();
  for (const ProducingSlot& slot : cooking.HomeSlots) {
    Json& view = home.emplace_back(SlotView(game, cooking, slot));
    // The new view is already in the list, so the list's size is this slot's number, counted from
    // 1.
    view.update({{"r", slot.Recipe}, {"un", std::ssize(home) <= UnlockedHomeSlots(player)}});
  }
  // BattleSlots has entries only for lines with a recipe, while the client gets one view for each
  // line; the others are shown as an empty slot.
  for (Int line = 0; line < LineCount; ++line) {
    const auto slot = cooking.BattleSlots.find(line);
    battle.push_back(SlotView(game, cooking, slot == cooking.BattleSlots.end() ? ProducingSlot{} : slot->second));
    battle.back().update({{"un", true}, {"exp_ts", slot == cooking.BattleSlots.end() ? 0 : slot->second.Until}});
  }
  return {{"home_slots", std::move(home)},
          {"battle_slots", std::move(battle)},
          {"last_collect_home", cooking.HomeCollectedAt},
          {"last_collect_battle", cooking.BattleCollectedAt},
          {"limit_home", HomeLimitSeconds}};
}

// Sells what the slot has produced. The dish in progress goes on unless the production has ended.
void Sell(Call& call, ProducingSlot& slot) {
  const auto& cooking = CookingOf(call.Me);
  // Must come before Since is moved, as the coins are computed from it.
  call.Me.Coins += WaitingCoins(call.Game, cooking, slot);
  if (slot.Recipe == 0) return;
  // Moves on by whole dishes only, so the time already spent on the next one is kept. With Since
  // 1000, now 2000 and 300 seconds per dish, Since becomes 1900 and 100 seconds remain counted.
  slot.Since += DoneDishes(call.Game, slot) * DishSeconds(call.Game, slot.Recipe);
  // After the end nothing was in progress. Without this, CollectHome's new Until would make the
  // idle time since the end count as production.
  if (slot.Until <= call.Game.Now()) slot.Since = call.Game.Now();
}

void CollectHome(Call& call) {
  auto& cooking = CookingOf(call.Me);
  Json collected = Json::array();
  for (std::size_t at = 0; at < cooking.HomeSlots.size(); ++at) {
    ProducingSlot& slot = cooking.HomeSlots[at];
    // The entry has to be built before Sell, which moves Since and so brings the count down.
    if (const Int dishes = DoneDishes(call.Game, slot); dishes > 0) {
      Json& entry = collected.emplace_back(Json{{"no", at + 1}, {"rec_id", slot.Recipe}, {"cnt", dishes}});
      // Reading Recipes with [] adds an entry at level 1 if there is none, which leaves the reward
      // as it was. A recipe with a best score below 10 counts as 10 points per dish.
      entry["pts"] = dishes * std::max<Int>(10, cooking.Recipes[slot.Recipe].Score);
      // Only the first slot earns energy, 1 for every 5 dishes: 12 dishes give 2, and the
      // remaining 2 are not carried over.
      if (at == 0 && dishes >= DishesPerEnergy) {
        entry["rw"] = {{"en", dishes / DishesPerEnergy}};  // the dish of the day
        GiveReward(call.Game, call.Me, entry["rw"], call.Answer);
      }
      // Added after GiveReward, so that the coins are shown to the client but not paid twice.
      entry["rw"]["softc"] = WaitingCoins(call.Game, cooking, slot);  // given by Sell
    }
    Sell(call, slot);
    // Starts a new period of 4 hours, for empty slots too.
    slot.Until = call.Game.Now() + HomeLimitSeconds;
  }
  cooking.HomeCollectedAt = call.Game.Now();
  call.Answer["idle_collect"]["home"] = std::move(collected);
}

void CollectIdle(Call& call) {
  const std::string what = call.Request.Text("what");
  if (what == "home") {
    CollectHome(call);
  } else if (what == "battle") {
    auto& cooking = CookingOf(call.Me);
    for (auto& [line, slot] : cooking.BattleSlots) Sell(call, slot);
    // Only after the sale, or the last coins of the finished lines would be lost. Slots that still
    // produce stay.
    std::erase_if(cooking.BattleSlots, [&](const auto& slot) { return slot.second.Until <= call.Game.Now(); });
    cooking.BattleCollectedAt = call.Game.Now();
  } else {
    throw Refusal("There is nothing to collect");
  }
}

void SetIdleRecipe(Call& call) {
  auto& cooking = CookingOf(call.Me);
  const Int number = call.Request.Number("slot_no");
  if (number < 1 || number > UnlockedHomeSlots(call.Me)) throw Refusal("This slot is locked");
  const Int recipe = OwnRecipe(call, call.Request.Number("tpl_id"));
  ProducingSlot& slot = cooking.HomeSlots[static_cast<std::size_t>(number - 1)];
  // Has to precede the search below, which would find the recipe in this very slot and refuse.
  if (slot.Recipe == recipe) return;
  if (std::ranges::count(cooking.HomeSlots, recipe, &ProducingSlot::Recipe) > 0)
    throw Refusal("This recipe is in another slot");
  // Pays for the old recipe's dishes before the slot is overwritten; its dish in progress is lost.
  Sell(call, slot);
  // The end depends on the last collection, so changing recipes does not prolong the production.
  // If the 4 hours are over, Until lies before Since and nothing is made until the player
  // collects.
  slot = {.Recipe = recipe, .Since = call.Game.Now(), .Until = cooking.HomeCollectedAt + HomeLimitSeconds};
}

void GetStartingItems(Call& call) {
  auto& cooking = call.Me.State<CookingState>();
  // A repeated request gives nothing more.
  if (cooking.StartedAt != 0) return;
  const Int now = call.Game.Now();
  cooking.StartedAt = cooking.HomeCollectedAt = cooking.BattleCollectedAt = now;
  cooking.HomeSlots.assign(HomeSlotCount, {.Until = now + HomeLimitSeconds});
  std::vector<Int> recipes = AllRecipes(call.Game);
  // The two recipes of the lowest quality are given. The sort is stable, so equal ones keep the
  // order of the static data.
  std::ranges::stable_sort(recipes, {}, [&](Int recipe) { return ItemQuality(call.Game, recipe); });
  recipes.resize(std::min<std::size_t>(recipes.size(), 2));
  if (!recipes.empty()) cooking.HomeSlots[0].Recipe = recipes[0];
  // Since is 0 by default, which would count as production since the beginning of the clock.
  cooking.HomeSlots[0].Since = now;
  Json& reward = call.Answer["starting_rewards"];
  reward = {{"softc", 200}, {"items", recipes}, {"items_amount", std::vector<Int>(recipes.size(), 3)}};
  GiveReward(call.Game, call.Me, reward, call.Answer);
}

// --- Recipes

Json OwnRecipes(Game& game, Player& player) {
  const auto& cooking = player.State<CookingState>();
  Json items = Json::object();
  if (cooking.StartedAt == 0) return items;
  for (Int recipe : AllRecipes(game)) {
    // A recipe above level 1 is listed even with no copies left, so the count below may be 0.
    if (!OwnsRecipe(game, player, recipe)) continue;
    const auto known = cooking.Recipes.find(recipe);
    const CookedRecipe state = known == cooking.Recipes.end() ? CookedRecipe() : known->second;
    const auto held = player.Items.find(recipe);
    items[std::to_string(recipe)] = {{"id", recipe},
                                     {"c", held == player.Items.end() ? 0 : held->second},
                                     {"rl", state.Level},
                                     {"rds", state.Score},
                                     {"ss", state.Stars}};
  }
  return items;
}

// The client reads these tables from the game's setup.
Json CookingSetup(Game& game, Player& player) {
  if (player.State<CookingState>().StartedAt == 0) return Json::object();
  Json energy = Json::object(), levels = Json::object();
  for (Int quality = 1; quality <= HighestQuality; ++quality) {
    const Json& entry = QualityEntry(game, quality);
    energy[std::to_string(quality)] = entry.value("en", Int{0});
    levels[std::to_string(quality)] = entry.value("levels", Json::object());
  }
  return {{"cooking_dish_en_cost", std::move(energy)}, {"cooking_recipes_data", std::move(levels)}};
}

void LevelUpRecipe(Call& call) {
  auto& cooking = CookingOf(call.Me);
  const Int recipe = OwnRecipe(call, call.Request.Number("tpl_id"));
  // A level's entry holds the price of reaching it: a recipe at level 1 pays what is listed under
  // "2".
  const auto next = LevelOf(call.Game, recipe, cooking.Recipes[recipe].Level + 1);
  if (!next) throw Refusal("{{RECIPE_LEVEL_UP_NOT_POSSIBLE}}");
  const auto held = call.Me.Items.find(recipe);
  if ((held == call.Me.Items.end() ? 0 : held->second) < next->Copies)
    throw Refusal("{{RECIPE_LEVEL_UP_NOT_POSSIBLE}}");
  if (call.Me.Coins < next->Coins) throw Refusal("{{RECIPE_LEVEL_UP_NOT_POSSIBLE}}");
  // All checks are done by now, so a refusal takes neither copies nor coins. Using up the last
  // copy is fine, because the level rises above 1 below and OwnsRecipe then no longer needs one.
  if (next->Copies > 0) AddItem(call.Me, recipe, -next->Copies);
  call.Me.Coins -= next->Coins;
  ++cooking.Recipes[recipe].Level;
}

// --- Dishes

Json OwnMiniGames(Game&, Player& player) {
  const auto& cooking = player.State<CookingState>();
  if (cooking.StartedAt == 0) return Json::object();
  // Without a dish all values are 0.
  const StartedDish dish = cooking.Dish.value_or(StartedDish());
  return {{"bonus_pct", BonusPercent},
          {"base_ds", dish.Score},
          {"base_sc", dish.Reward},
          {"current_recipe", dish.Recipe},
          {"current_picky_no", dish.PickyNumber}};
}

void BeginDish(Call& call) {
  auto& cooking = CookingOf(call.Me);
  const Int picky = call.Request.Number("picky_no", 0);  // a picky client's dish needs no recipe of one's own
  const PickyOrder order = picky == 0 ? PickyOrder() : PickyOrderOf(call.Game, call.Me, picky);
  const Int recipe = picky == 0 ? OwnRecipe(call, call.Request.Number("recipe_id")) : order.Recipe;
  // A dish that was started but never finished is free the second time: the answer or the end may have got lost.
  const bool isPaid = cooking.Dish && cooking.Dish->Recipe == recipe && cooking.Dish->PickyNumber == picky;
  const Int energy = isPaid ? 0 : DishEnergy(call.Game, recipe);
  // Checked before anything changes, so a refusal leaves the energy and an earlier dish as they
  // were.
  if (call.Me.Energy < energy) throw Refusal("{{SERVER-DISH-ENERGY}}");
  call.Me.Energy -= energy;
  ReportActivity(call.Game, call.Me, "spend energy", energy);
  // From here on EndDish can no longer repeat the result of the previous dish.
  cooking.Verdict.clear();
  // The values are fixed now, so a level gained before the end does not change them. A recipe of
  // quality 3 at level 2 has a base score of 100 * 3 * 2 = 600. An own dish earns as much as 5
  // dishes of a slot, a picky client's what the order says. The entry made by [] starts at level
  // 1.
  cooking.Dish = {.Recipe = recipe,
                  .Score = 100 * ItemQuality(call.Game, recipe) * cooking.Recipes[recipe].Level,
                  .Reward = picky == 0 ? 5 * DishReward(call.Game, cooking, recipe) : order.Coins,
                  .PickyNumber = picky};
}

void EndDish(Call& call) {
  auto& cooking = CookingOf(call.Me);
  std::vector<Int> ratings = call.Request.List("result_csv");  // one for each stage, in percent
  // Taking the dish out of the state ensures that it is paid only once; a second request finds
  // none and gets the saved verdict.
  const auto dish = std::exchange(cooking.Dish, std::nullopt);
  if (!dish) {  // the client repeats the request if the answer got lost
    if (cooking.Verdict.empty()) throw Refusal("You are not cooking");
    call.Answer["mini_game_result"] = cooking.Verdict;
    return;
  }
  for (Int& rating : ratings) rating = std::clamp<Int>(rating, 0, 100);
  const Int sum = std::accumulate(ratings.begin(), ratings.end(), Int{0});
  // Whole percent, rounded down: 100, 50 and 80 give 230 / 3 = 76. Without ratings it is 0, which
  // also avoids dividing by 0.
  const Int average = ratings.empty() ? 0 : sum / std::ssize(ratings);
  const bool isFailed = call.Request.Flag("failed");
  // A stage rated 100 adds 10 percent of the base. With a base of 600 and ratings that sum to 230,
  // the bonus is 600 * 230 * 10 / 10000 = 138, which makes 738. A failed dish gives 0, not the
  // base.
  const auto withBonus = [&](Int base) { return isFailed ? 0 : base + base * sum * BonusPercent / 10'000; };

  CookedRecipe& recipe = cooking.Recipes[dish->Recipe];
  const Json stars = RecipeEntry(call.Game, dish->Recipe).value("max_stars", Json::array());
  // The list starts with level 1, hence the - 1. Levels beyond its end can earn no stars.
  const Int most = recipe.Level <= std::ssize(stars) ? stars[static_cast<std::size_t>(recipe.Level - 1)].get<Int>() : 0;
  // Rounded to the nearest star: 3 at most and an average of 76 give (228 + 50) / 100 = 2.
  const CookedRecipe cooked{.Score = withBonus(dish->Score), .Stars = isFailed ? 0 : (most * average + 50) / 100};
  // Score and stars are each kept at their best, so they may come from different dishes, and a
  // failed one lowers neither.
  recipe.Score = std::max(recipe.Score, cooked.Score);
  recipe.Stars = std::max(recipe.Stars, cooked.Stars);
  const Int reward = withBonus(dish->Reward);
  // A failed dish leaves the order unserved; its reward is 0 as well.
  if (dish->PickyNumber != 0 && !isFailed) ServePickyClient(call.Me, dish->PickyNumber);
  call.Me.Coins += reward;
  cooking.Verdict = {{"dish_score", recipe.Score},
                     {"dish_score_game", cooked.Score},
                     {"softc", reward},
                     {"stars", recipe.Stars},
                     {"stars_game", cooked.Stars}};
  call.Answer["mini_game_result"] = cooking.Verdict;
}

// --- Battles

void CheckTags(const Call& call, const Json& wanted, Int recipe) {
  const Json own = RecipeEntry(call.Game, recipe).value("btags", Json::array());
  for (const std::string tag : wanted) {
    // A wish that begins with a digit is the lowest quality allowed; any other must be among the
    // recipe's own tags. Every wish of the line has to be met.
    const bool fits = std::isdigit(static_cast<unsigned char>(tag[0])) != 0
                          ? ItemQuality(call.Game, recipe) >= std::stoll(tag)
                          : std::ranges::find(own, Json(tag)) != own.end();
    if (!fits) throw Refusal("This line needs another recipe");
  }
}

void SetBattleRecipe(Call& call) {
  auto& cooking = CookingOf(call.Me);
  Battle& battle = BattleOf(call.Game, call.Request.Number("battle_id"));
  const Int line = call.Request.Number("line"), recipe = call.Request.Number("tpl_id"), now = call.Game.Now();
  if (SideOf(battle, call.Me.Guild) == 0) throw Refusal("Your guild is not in this battle");
  if (line < 0 || line >= std::ssize(battle.Lines)) throw Refusal("There is no such line");
  if (IsLineOver(battle, line, now)) throw Refusal("{{T_LINE_OVER}}");
  // Recipe 0 clears the line and needs neither ownership nor tags.
  if (recipe != 0)
    CheckTags(call, LineTags(call.Game, battle)[static_cast<std::size_t>(line)], OwnRecipe(call, recipe));
  ProducingSlot& slot = cooking.BattleSlots[line];
  // Pays what the line has earned so far, also if the recipe is about to be taken off. A slot just
  // created by [] is empty and earns nothing.
  Sell(call, slot);
  // Nothing is cooked before the battle starts, and the production ends with the line.
  slot = {
      .Recipe = recipe, .Since = std::max(now, battle.Start), .Until = LineStart(battle, line) + battle.LineSeconds};
  // The reference to the slot is invalid from here on.
  if (recipe == 0) cooking.BattleSlots.erase(line);
  Fighter& fighter = FighterOf(battle, line, call.Me);
  fighter.Recipe = recipe;
  PublishFighter(call, battle, line, fighter, Json::object());
  Json& view = call.Answer["battle_log"][std::to_string(battle.Id)]["fighters"][std::to_string(line)];
  // Must follow PublishFighter: back() needs an entry in the line's list.
  view.back()["rcp"] = recipe;  // also if it was taken off
}

// --- Commands

// Moves the start of all production back, as if the time had passed.
void PassCookingHours(Call& call, const CommandArguments& arguments) {
  auto& cooking = CookingOf(call.Me);
  // One hour if no number is given; 0 to 1000 hours are accepted.
  const Int seconds = std::clamp<Int>(arguments.Number(0, 1), 0, 1000) * 3600;
  // Moves with the slots, because SetIdleRecipe computes their end from it.
  cooking.HomeCollectedAt -= seconds;
  for (ProducingSlot& slot : cooking.HomeSlots) {
    slot.Since -= seconds;
    slot.Until -= seconds;
  }
  // Until stays, as it is bound to the end of the line. Home slots move both times, so 5 hours
  // passed right after a collection still yield only 4 hours of dishes.
  for (auto& [line, slot] : cooking.BattleSlots) slot.Since -= seconds;
}

void GiveAllRecipes(Call& call, const CommandArguments& arguments) {
  for (Int recipe : AllRecipes(call.Game)) AddItem(call.Me, recipe, std::clamp<Int>(arguments.Number(0, 1), 1, 1000));
}

const FeatureRegistration CookingFeature(
    {.Name = "cooking",
     .Tasks = {{"cooking/getstartingitems", GetStartingItems},
               {"cooking/getidle", Acknowledge},
               {"cooking/collectidle", CollectIdle},
               {"cooking/setidlerecipe", SetIdleRecipe},
               {"cooking/leveluprecipe", LevelUpRecipe},
               {"cooking/minigamebegin", BeginDish},
               {"cooking/minigameend", EndDish},
               {"battle/setrecipe", SetBattleRecipe}},
     .Members =
         {{"idle", OwnIdle}, {"mini_games", OwnMiniGames}, {"player_items", OwnRecipes}, {"setup", CookingSetup}},
     .Commands = {{"cookinghours", "lets your recipes produce for some hours", {"[hours]"}, PassCookingHours},
                  {"addrecipes", "gives copies of all recipes", {"[count]"}, GiveAllRecipes}}});

}  // namespace

}  // namespace Server

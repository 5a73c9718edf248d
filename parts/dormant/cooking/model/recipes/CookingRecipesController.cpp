/*
 * Joins the static recipes with the player's inventory into RecipeData, where a null Item means
 * not owned, and builds dishes, level-ups and battle lines on that. Requirements are checked here
 * first, so a request that cannot succeed is rejected without reaching the server. GetRecipe and
 * GetOwnedRecipes are the base for the other lookups. Awake connects the controller to the events
 * that its handlers react to, including those for idle production.
 */
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"

#include <algorithm>

#include "framework/core/ServiceLocator.h"
#include "framework/core/util/StringUtils.h"
#include "framework/net/SendRequest.h"
#include "parts/dormant/cooking/model/CookingRequests.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"
#include "parts/dormant/cooking/model/dishes/CookingMiniGamesWrapper.h"

namespace Parts {

TYPE(CookingRecipesController, PartControllerBase) {
  // May stay unset, which is why CanPrepareDishOrOpenShop tests it before use.
  Field("_shopOpener", &CookingRecipesController::_shopOpener).Optional();
}

void CookingRecipesController::Awake() {
  auto& hub = *Services::Core()->EventsHub;
  hub.Subscribe<IPlayerInventory>(this);
  hub.Subscribe<IBattleLog>(this);
  hub.Subscribe<Parts::PlayerIdle>(this);
  // Without this subscription, soft currency held by a home collection would not be released when
  // its view has finished.
  hub.Subscribe<CollectHomeIdlePresented>(this);
  hub.Subscribe<IPlayer>(this);
}

// --- Recipes

std::vector<std::shared_ptr<IStaticItem>> CookingRecipesController::GetRecipesOffers() const {
  auto& items = *StaticModel()->Items();
  std::vector<std::shared_ptr<IStaticItem>> offers;
  // The items are added unchecked, so users of the list must expect null entries, as GetAllRecipes
  // does.
  for (const std::uint64_t id : items.GetCookingRecipes()) offers.push_back(items.GetItem(id));
  return offers;
}

std::vector<RecipeData> CookingRecipesController::GetOwnedRecipes() const {
  const auto inventory = Model()->Gameplay().PlayerInventory();
  if (!inventory) return {};
  std::vector<RecipeData> recipes;
  for (const auto& item : inventory->GetAllItems()) {
    const auto staticItem = StaticModel()->Items()->GetItem(item->StaticItemId());
    // Only items with static data get in, so callers can use StaticItem of an owned recipe without
    // a null test.
    if (staticItem && staticItem->IsCookingRecipe()) recipes.push_back({item, staticItem});
  }
  return recipes;
}

std::vector<RecipeData> CookingRecipesController::GetAllRecipes() const {
  std::vector<RecipeData> recipes = GetOwnedRecipes();
  // Fixed before offers are added, so each offer is compared with the owned recipes only. Owning A
  // and B with offers B and C gives A, B, C, and C has no Item.
  const std::size_t ownedCount = recipes.size();
  for (const auto& offer : GetRecipesOffers()) {
    const auto isOffer = [&](const RecipeData& owned) { return owned.StaticItem->Key == offer->Key; };
    // The null test must come first, because the comparison reads the offer's key. The iterators
    // are taken anew in each pass, since push_back may move the elements.
    if (!offer || std::any_of(recipes.begin(), recipes.begin() + std::ptrdiff_t(ownedCount), isOffer)) continue;
    recipes.push_back({nullptr, offer});
  }
  return recipes;
}

// The same key finds the static item and the player's copy. An unknown recipe gives nothing, while
// a known one that the player lacks comes back with a null Item.
std::optional<RecipeData> CookingRecipesController::GetRecipe(std::uint64_t recipeKey) const {
  auto staticItem = StaticModel()->Items()->GetItem(recipeKey);
  if (!staticItem) return std::nullopt;
  const auto inventory = Model()->Gameplay().PlayerInventory();
  return RecipeData{inventory ? inventory->GetItem(recipeKey) : nullptr, std::move(staticItem)};
}

std::vector<RecipeData> CookingRecipesController::GetPlayerRecipes(std::span<const std::string> tags,
                                                                   std::optional<std::int32_t> quality) const {
  std::vector<RecipeData> recipes = GetOwnedRecipes();
  if (tags.empty()) return recipes;
  std::erase_if(recipes, [&](const RecipeData& recipe) {
    const auto own = StaticItemExtensions::GetBattleTags(recipe.StaticItem.get());
    const auto isMissing = [&](const std::string& tag) { return std::ranges::find(own, tag) == own.end(); };
    // One missing tag is enough to drop a recipe. The quality is a minimum: asking for 3 keeps 3
    // and 4 and drops 2.
    return std::ranges::any_of(tags, isMissing) || (quality && recipe.StaticItem->GetQuality() < *quality);
  });
  return recipes;
}

bool CookingRecipesController::IsRecipeOwned(std::uint64_t recipeTemplateId) const {
  const auto inventory = Model()->Gameplay().PlayerInventory();
  return inventory && inventory->GetItem(recipeTemplateId) != nullptr;
}

Promise<> CookingRecipesController::BuyRecipe(std::uint64_t recipeId) {
  Services::Log()->Warning("CHANGE FOR PROD");
  return ExecuteServerCommand(Format("additem {0} 1", recipeId));
}

// --- Dishes

PrepareDishRequirements CookingRecipesController::GetRequirementsForDish(
    const std::optional<RecipeData>& recipe) const {
  return {Model()->Gameplay(), recipe};
}

bool CookingRecipesController::CanPrepareDish(const std::optional<RecipeData>& recipe) const {
  return GetRequirementsForDish(recipe).HasEnoughEnergy();
}

bool CookingRecipesController::CanPrepareDishOrOpenShop(const std::optional<RecipeData>& recipe) {
  const bool canPrepare = CanPrepareDish(recipe);
  // The result stays false even when the shop opens, so the caller has to ask again after a
  // purchase.
  if (!canPrepare && _shopOpener) _shopOpener->OpenShopEnergy();
  return canPrepare;
}

Promise<CookingMiniGameResult> CookingRecipesController::PrepareDish(std::uint64_t recipeId) {
  // The run has to be owned by a shared pointer, because it calls shared_from_this. The pointer
  // here is temporary; the callbacks of the promise chain keep the run alive from then on. The run
  // also keeps a reference to this controller.
  return std::make_shared<CookingMiniGamesWrapper>(*this, GameplayModel(), recipeId)->PrepareDish();
}

// --- Levels

RecipeLevelUpRequirements CookingRecipesController::GetLevelUpRequirements(
    const std::optional<RecipeData>& recipe) const {
  const std::int32_t level = recipe ? PlayerItemExtensions::RecipeLevel(recipe->Item.get()) : 0;
  // The requirements are those of the next level: a recipe at level 4 asks for level 5, and no
  // recipe counts as level 0 and asks for level 1.
  return GetLevelUpRequirementsForLevel(recipe, level + 1);
}

RecipeLevelUpRequirements CookingRecipesController::GetLevelUpRequirementsForLevel(
    const std::optional<RecipeData>& recipe, std::int32_t level) const {
  return {Model()->Gameplay(), *StaticModel(), recipe, level};
}

Promise<> CookingRecipesController::LevelUpRecipe(const std::optional<RecipeData>& recipe) {
  const RecipeLevelUpRequirements requirements = GetLevelUpRequirements(recipe);
  // Tested first, so that a recipe without a further level gets its own reason instead of the one
  // for unmet requirements.
  if (!requirements.IsLevelUpAvailable) return Promise<>::Rejected("no requirements for recipe");
  if (!requirements.FulfillAllRequirements()) return Promise<>::Rejected("recipe level up requirements not met");
  return SendRequest<CookingLevelUpRecipeMessage>(recipe->TemplateId());
}

// --- Battle lines

RequiredTagsAndQuality CookingRecipesController::GetTagsForLineIndex(const IBattle* battle,
                                                                     std::int32_t lineIndex) const {
  if (battle == nullptr) return {};
  return GetRequiredTagsAndQuality(battle->GetBattleTags(lineIndex));
}

namespace {

// Tells a quality from an ordinary tag: text that cannot be read as a number gives nothing, and so
// does blank text. Surrounding spaces and one plus sign are dropped, so " +3 " becomes "3".
std::optional<std::int32_t> ParseQuality(std::string_view text) {
  constexpr std::string_view spaces = " \t\r\n\v\f";
  const std::size_t start = text.find_first_not_of(spaces);
  if (start == text.npos) return std::nullopt;
  text = text.substr(start, text.find_last_not_of(spaces) - start + 1);
  // The second test keeps "+-3" whole; without it, the text would be passed on as "-3".
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  std::int32_t quality = 0;
  return ReadTextForm(text, quality) ? std::optional(quality) : std::nullopt;
}

}  // namespace

// Splits a battle's tags into plain tags and one quality. The first number wins: {"spicy", "3",
// "4"} gives the tag "spicy" and quality 3, while 4 is dropped and a warning lists the whole
// input.
RequiredTagsAndQuality CookingRecipesController::GetRequiredTagsAndQuality(std::span<const std::string> battleTags) {
  RequiredTagsAndQuality required;
  bool hasSeveralQualities = false;
  for (const std::string& tag : battleTags) {
    const auto quality = ParseQuality(tag);
    if (!quality) {
      required.Tags.push_back(tag);
    } else if (required.Quality) {
      hasSeveralQualities = true;
    } else {
      required.Quality = quality;
    }
  }
  if (hasSeveralQualities) {
    std::string all;
    for (const std::string& tag : battleTags) all += (all.empty() ? "" : ", ") + tag;
    Services::Log()->Warning("only one quality is supported, tags: " + all);
  }
  return required;
}

// Finds the recipe that the player has equipped on a battle line, together with the line's idle
// slot. Gives nothing if the battle, the line's fighters or the player's fighter is missing, or if
// no owned cooking recipe is equipped.
std::optional<BattleSlotData> CookingRecipesController::GetBattleRecipe(const IBattle* battle,
                                                                        std::int32_t lineIndex) const {
  const auto lines = battle == nullptr ? nullptr : battle->GetBattleLines();
  const auto fighters = lines ? lines->GetFighters(lineIndex) : nullptr;
  const auto player = Model()->Gameplay().Player();
  if (!fighters) return std::nullopt;
  const auto all = fighters->GetAllFighters();
  // Without player data the search uses id 0. The iterator points into the local map, which
  // therefore has to live until the fighter has been read.
  const auto fighter = all.find(player ? player->Id.Value() : 0);
  if (fighter == all.end()) return std::nullopt;
  const std::uint64_t equipped = FighterLogExtensions::RecipeEquipped(fighter->second.get());
  const auto recipe = equipped == 0 ? std::nullopt : GetRecipe(equipped);
  if (!recipe || !recipe->IsOwned() || !recipe->StaticItem->IsCookingRecipe()) return std::nullopt;
  const auto idle = Idle();
  // The line index is used as it is, unlike home slot numbers, which start at 1. The slot may be
  // null even though the recipe is valid.
  return BattleSlotData{idle ? GetOrDefault(idle->BattleSlots, lineIndex) : nullptr, *recipe};
}

Promise<> CookingRecipesController::SetSelectedRecipe(const IBattle& battle, std::int32_t lineIndex,
                                                      const std::optional<RecipeData>& recipe) {
  const auto current = GetBattleRecipe(&battle, lineIndex);
  const std::uint64_t currentId = current ? current->Recipe.TemplateId() : 0;
  const std::uint64_t newId = RecipeData::TemplateIdOf(recipe);
  // Choosing the recipe that is already equipped succeeds without a request. No recipe counts as
  // id 0 in this comparison.
  if (currentId == newId) return Promise<>::Resolved();
  return SendRequest<BattleSetRecipeMessage>(newId, lineIndex, battle.GetId());
}

}  // namespace Parts

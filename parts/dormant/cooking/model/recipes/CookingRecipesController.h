#pragma once

#include <optional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/core/WeakEvent.h"
#include "parts/core/contracts/BattleContracts.h"
#include "parts/core/controller/GameBridges.h"
#include "parts/core/controller/PartController.h"
#include "parts/dormant/cooking/model/data/CookingContracts.h"
#include "parts/dormant/cooking/model/idle/IdleData.h"
#include "parts/dormant/cooking/model/recipes/RecipeRequirements.h"

namespace Parts {

struct CookingMiniGameResult;

// The recipes that a battle line accepts.
struct RequiredTagsAndQuality {
  std::vector<std::string> Tags;
  std::optional<std::int32_t> Quality;  // the lowest one
};

// The player's recipes: their levels, the dishes cooked from them, and what they produce at home and in battles.
//
// Queries read the live data at the time of the call and return snapshots. A view repeats them when one of the events
// below is raised.
class CookingRecipesController final : public PartController<ICookingRecipesGameplayModel, StaticModel>,
                                       public IEventListener<IPlayerInventory>,
                                       public IEventListener<IBattleLog>,
                                       public IEventListener<PlayerIdle>,
                                       public IEventListener<CollectHomeIdlePresented>,
                                       public IEventListener<IPlayer> {
 public:
  // The recipe that a view last picked for cooking. The controller only stores it.
  std::optional<RecipeData> LastPickedPrepareDishRecipe;

  IWeakObservable<>& OnPlayerRecipesChanged() { return _onPlayerRecipesChanged; }
  IWeakObservable<>& OnBattleRecipeChanged() { return _onBattleRecipeChanged; }
  IWeakObservable<>& OnIdleChanged() { return _onIdleChanged; }
  IWeakObservable<>& OnPlayerDataChanged() { return _onPlayerDataChanged; }
  // Resolves when the server sends the player's data the next time, which it does at each login.
  const Promise<>& PlayerDataArrived() const { return _playerDataArrived; }
  IWeakObservable<const ItemConfigs>& OnShowRewards() { return _onShowRewards; }  // the starting items

  // --- Recipes
  std::vector<std::shared_ptr<IStaticItem>> GetRecipesOffers() const;
  std::vector<RecipeData> GetAllRecipes() const;  // the player's own ones first
  std::optional<RecipeData> GetRecipe(std::uint64_t recipeKey) const;
  // The player's recipes that have all tags and at least the quality. Without tags, all of them.
  std::vector<RecipeData> GetPlayerRecipes(std::span<const std::string> tags = {},
                                           std::optional<std::int32_t> quality = {}) const;
  bool IsRecipeOwned(std::uint64_t recipeTemplateId) const;
  // Developer servers only: gives the player the recipe.
  Promise<> BuyRecipe(std::uint64_t recipeId);

  // --- Dishes
  PrepareDishRequirements GetRequirementsForDish(const std::optional<RecipeData>& recipe) const;
  bool CanPrepareDish(const std::optional<RecipeData>& recipe) const;
  bool CanPrepareDishOrOpenShop(const std::optional<RecipeData>& recipe);
  // Plays the recipe's mini-games. Resolves when the server has judged the dish.
  Promise<CookingMiniGameResult> PrepareDish(std::uint64_t recipeId);

  // --- Levels
  RecipeLevelUpRequirements GetLevelUpRequirements(const std::optional<RecipeData>& recipe) const;  // the next level
  RecipeLevelUpRequirements GetLevelUpRequirementsForLevel(const std::optional<RecipeData>& recipe,
                                                           std::int32_t level) const;
  Promise<> LevelUpRecipe(const std::optional<RecipeData>& recipe);

  // --- Battle lines, by index
  RequiredTagsAndQuality GetTagsForLineIndex(const IBattle* battle, std::int32_t lineIndex) const;
  // Battle tags that are whole numbers are qualities.
  static RequiredTagsAndQuality GetRequiredTagsAndQuality(std::span<const std::string> battleTags);
  std::optional<BattleSlotData> GetBattleRecipe(const IBattle* battle, std::int32_t lineIndex) const;
  // Takes the recipe off the line if `recipe` is empty.
  Promise<> SetSelectedRecipe(const IBattle& battle, std::int32_t lineIndex, const std::optional<RecipeData>& recipe);

  // --- Production at home and in battles. Slot numbers start at 1.
  bool HasHomeIdleToCollect() const;
  bool HasBattleIdleToCollect() const;
  std::int64_t GetLastCollectHomeTimestamp() const;
  std::int64_t GetMaxCollectHomeTime() const;  // seconds
  std::int32_t GetHomeIdleFullPercent() const;
  std::optional<HomeSlotData> GetHomeSlot(std::int32_t slotNumber) const;
  std::optional<HomeSlotData> GetHomeDishOfDaySlot() const { return GetHomeSlot(1); }
  std::vector<HomeSlotData> GetAllHomeSlots() const;
  std::vector<HomeSlotData> GetValidSummaryHomeSlots() const;  // unlocked and filled
  bool CanLevelUpHomeSlot(std::int32_t slotNumber) const;

  Promise<> SetIdleRecipe(std::int32_t slotNumber, const std::optional<RecipeData>& recipe);
  // The counters show the collected soft currency at once.
  Promise<> CollectHomeIdleInstant(std::optional<Vector2> currencyAnimationStart = {});
  // The counters show it when the view raises CollectHomeIdlePresented. Resolves with nothing, and holds nothing back,
  // if there is nothing to present.
  Promise<std::optional<IdleClaimSummaryData>> CollectHomeIdleAndReturnSummary();
  void CollectBattleIdle(std::optional<Vector2> currencyAnimationStart = {});
  // Asks for the items that each player receives once. Until then the server keeps no cooking data for the player.
  // Resolves also when the request fails.
  Promise<> GetStartingItems();

  void OnEvent(IPlayerInventory& /*inventory*/) override { _onPlayerRecipesChanged.Raise(); }
  void OnEvent(IBattleLog& /*battles*/) override { _onBattleRecipeChanged.Raise(); }
  void OnEvent(PlayerIdle& idle) override;
  void OnEvent(CollectHomeIdlePresented& presented) override;
  void OnEvent(IPlayer& /*player*/) override {
    _onPlayerDataChanged.Raise();
    std::exchange(_playerDataArrived, {}).Resolve();
  }

 protected:
  void Awake() override;

 private:
  friend struct CookingRecipesControllerType;

  std::vector<RecipeData> GetOwnedRecipes() const;

  std::shared_ptr<Parts::PlayerIdle> Idle() const;
  Promise<> CollectHomeIdle();
  void ClearCollected();
  std::optional<IdleClaimSummaryData> TakeSummary(std::int64_t lastCollected);
  void RefreshIdleSchedule(const Parts::PlayerIdle& idle);
  void HoldSoftCurrency(ServerAnswer answer);
  void ReleaseSoftCurrency(std::optional<Vector2> animationStart);

  Ref<ShopOpenerBase> _shopOpener;

  WeakEvent<> _onPlayerRecipesChanged;
  WeakEvent<> _onBattleRecipeChanged;
  WeakEvent<> _onIdleChanged;
  WeakEvent<> _onPlayerDataChanged;
  Promise<> _playerDataArrived;
  WeakEvent<const ItemConfigs> _onShowRewards;

  SequenceHandle _idleRefresh;
  std::unordered_map<std::int32_t, std::int64_t> _homeSlotsTimestamps;  // the last known end of each home slot
  std::vector<std::int32_t> _delayedUpdates;                            // whose soft currency is held back
};

}  // namespace Parts

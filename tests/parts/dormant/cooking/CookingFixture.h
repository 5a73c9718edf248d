/*
 * In-memory recipes, inventory and models for tests of the cooking controller. A test fills them
 * through SetRecipes and SetOwned, and the controller reads them back through the same interfaces
 * it uses elsewhere. Recipes live in the static model and what the player owns in the player
 * model, so either can be set without the other.
 */
#pragma once

#include "framework/data/Json.h"
#include "framework/data/Map.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"
#include "tests/parts/dormant/ModuleTest.h"

namespace Parts {

struct TestRecipe : IStaticItem {
  std::uint64_t IconAssetId() const override { return 0; }
  bool IsCookingRecipe() const override { return true; }
  std::int32_t GetNameTag() const override { return 0; }
  std::int32_t GetQuality() const override { return Quality; }
  void SetKey(std::uint64_t key) { Key = key; }

  std::int32_t Quality = 0;
};
struct TestPlayerItem : Bridge, IPlayerItem {
  std::uint64_t StaticItemId() const override { return Id; }
  std::int64_t ItemAmount() const override { return Amount; }

  std::uint64_t Id = 0;
  std::int64_t Amount = 0;
};
struct TestInventory : IPlayerInventory {
  std::shared_ptr<IPlayerItem> GetItem(std::uint64_t id) const override {
    // Returns the first match if an id occurs twice, and null if the player does not own the item.
    const auto found = std::ranges::find(Items, id, [](const auto& item) { return item->StaticItemId(); });
    return found == Items.end() ? nullptr : *found;
  }
  std::vector<std::shared_ptr<IPlayerItem>> GetAllItems() const override { return Items; }

  std::vector<std::shared_ptr<IPlayerItem>> Items;
};

struct TestStaticItems : IStaticItems {
  std::vector<std::uint64_t> GetCookingRecipes() override {
    std::vector<std::uint64_t> ids;
    for (const auto& [id, recipe] : Recipes.Value()) ids.push_back(id);
    return ids;
  }
  std::shared_ptr<IStaticItem> FindItem(std::uint64_t id) const override { return Recipes.Get(id); }

  Map<std::uint64_t, TestRecipe> Recipes;
};

// Idle and Collected are null until a test sets them, which is how the tests without data work.
// The getters that return nullptr stand for parts of the model that these tests do not fill.
struct CookingModel : SmallModel, ICookingRecipesGameplayModel {
  std::shared_ptr<Parts::PlayerMiniGames> PlayerMiniGames() const override { return nullptr; }
  std::shared_ptr<Parts::PlayerMiniGameResult> PlayerMiniGameResult() const override { return nullptr; }
  std::shared_ptr<Parts::PlayerIdle> PlayerIdle() const override { return Idle; }
  std::shared_ptr<Parts::StartingRewardsAdded> StartingRewardsAdded() const override { return nullptr; }
  std::shared_ptr<Parts::PlayerIdleCollect> PlayerIdleCollect() const override { return Collected; }

  std::shared_ptr<Parts::PlayerIdle> Idle;
  std::shared_ptr<Parts::PlayerIdleCollect> Collected;
};

struct CookingStaticModel : EmptyStaticModel {
  IStaticItems* Items() const override { return &StaticItems; }

  // Mutable because the const method Items hands out a pointer through which the items can be
  // changed.
  mutable TestStaticItems StaticItems;
};

class CookingModelTest : public ModuleTest<CookingRecipesController, CookingModel, CookingStaticModel> {
 protected:
  // The parsed map is dereferenced unchecked, so the text must be valid JSON.
  void SetRecipes(std::string_view json) {
    Statics->StaticItems.Recipes.Update(*Json::Deserialize<Map<std::uint64_t, TestRecipe>>(json));
  }
  // Replaces the whole inventory instead of adding to it. An empty list still creates an
  // inventory, which differs from never calling this: some tests need the model without one.
  void SetOwned(const std::vector<std::string>& items) {
    auto inventory = std::make_shared<TestInventory>();
    for (const std::string& item : items) inventory->Items.push_back(Json::Deserialize<TestPlayerItem>(item));
    Model->Inventory = std::move(inventory);
  }
  // Keeps the order of the recipes, so a comparison also checks how they are sorted.
  std::vector<std::uint64_t> IdsOf(const std::vector<RecipeData>& recipes) const {
    std::vector<std::uint64_t> ids;
    for (const RecipeData& recipe : recipes) ids.push_back(recipe.TemplateId());
    return ids;
  }
};

}  // namespace Parts

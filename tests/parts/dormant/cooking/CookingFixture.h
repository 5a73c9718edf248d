#pragma once

#include "framework/data/Json.h"
#include "framework/net/INetworkClient.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"
#include "tests/parts/view/SmallGame.h"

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

struct CookingModel : SmallModel, ICookingRecipesGameplayModel {
  std::shared_ptr<Parts::PlayerMiniGames> PlayerMiniGames() const override { return nullptr; }
  std::shared_ptr<Parts::PlayerMiniGameResult> PlayerMiniGameResult() const override { return nullptr; }
  std::shared_ptr<Parts::PlayerIdle> PlayerIdle() const override { return Idle; }
  std::shared_ptr<Parts::StartingRewardsAdded> StartingRewardsAdded() const override { return nullptr; }
  std::shared_ptr<Parts::PlayerIdleCollect> PlayerIdleCollect() const override { return Collected; }

  std::shared_ptr<Parts::PlayerIdle> Idle;
  std::shared_ptr<Parts::PlayerIdleCollect> Collected;
};

struct CookingStaticModel : Parts::StaticModel {
  Halvik::GraphicFiles* GraphicFiles() const override { return nullptr; }
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return &StaticItems; }
  LazyContainer& GameSettings() const override { throw std::logic_error("not needed"); }

  mutable TestStaticItems StaticItems;
};

struct CookingAdapter : ModelAdapter {
  CookingAdapter() : ModelAdapter(std::make_unique<CookingModel>(), std::make_unique<CookingStaticModel>()) {}
  Data::Root& GetDataRoot() const override { return static_cast<CookingModel&>(Gameplay()).Root; }
  std::function<ItemConfigs(const Gift&)> GetGiftRewards() const override { return {}; }
};

// Records requests. A test may answer them.
struct SilentClient : INetworkClient {
  INetworkSettingsProvider& NetworkSettings() override { throw std::logic_error("not needed"); }
  using INetworkClient::Send;
  Promise<ServerAnswer> Send(std::shared_ptr<NetworkMessage> message) override {
    Sent.emplace_back(message->Name());
    return Answers.emplace_back();
  }
  void RecreateClient(const std::string&, std::function<void()>, std::function<void()>,
                      std::function<void()>) override {}
  void StopClient(const std::string&) override {}
  bool KeepAlive() const override { return false; }
  void SetKeepAlive(bool) override {}
  void SetMessageParsingTimeout(std::int32_t) override {}

  std::vector<std::string> Sent;
  std::vector<Promise<ServerAnswer>> Answers;
};

class CookingModelTest : public ViewTest {
 protected:
  CookingModelTest() {
    Core->AddService<INetworkClient>(Client);
    SceneObject& host = SceneObject::Create("features", nullptr, false);
    auto& adapter = host.AddComponent<CookingAdapter>();
    Cooking = &host.AddComponent<CookingRecipesController>();
    host.AddComponent<PartsContainer>().Adapter = &adapter;
    host.SetActive(true);
    Model = &static_cast<CookingModel&>(adapter.Gameplay());
    Statics = &static_cast<CookingStaticModel&>(adapter.StaticData());
  }

  void SetRecipes(std::string_view json) {
    Statics->StaticItems.Recipes.Update(*Json::Deserialize<Map<std::uint64_t, TestRecipe>>(json));
  }
  void SetOwned(const std::vector<std::string>& items) {
    auto inventory = std::make_shared<TestInventory>();
    for (const std::string& item : items) inventory->Items.push_back(Json::Deserialize<TestPlayerItem>(item));
    Model->Inventory = std::move(inventory);
  }
  std::vector<std::uint64_t> IdsOf(const std::vector<RecipeData>& recipes) const {
    std::vector<std::uint64_t> ids;
    for (const RecipeData& recipe : recipes) ids.push_back(recipe.TemplateId());
    return ids;
  }

  const std::shared_ptr<SilentClient> Client = std::make_shared<SilentClient>();
  CookingRecipesController* Cooking = nullptr;
  CookingModel* Model = nullptr;
  CookingStaticModel* Statics = nullptr;
};

}  // namespace Parts

#include "framework/data/Json.h"
#include "framework/net/INetworkClient.h"
#include "parts/core/controller/Events.h"
#include "parts/core/items/ItemConfig.h"
#include "parts/dormant/cooking/model/CookingRequests.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"
#include "parts/dormant/cooking/model/recipes/PlayerRecipePiece.h"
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
TYPE(TestRecipe, Bridge) {
  Member("q", &TestRecipe::Quality);
}

struct TestPlayerItem : Bridge, IPlayerItem {
  std::uint64_t StaticItemId() const override { return Id; }
  std::int64_t ItemAmount() const override { return Amount; }

  std::uint64_t Id = 0;
  std::int64_t Amount = 0;
};
TYPE(TestPlayerItem, Bridge) {
  Member("id", &TestPlayerItem::Id);
  Member("c", &TestPlayerItem::Amount);
}

namespace {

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
  std::shared_ptr<Parts::PlayerIdleCollect> PlayerIdleCollect() const override { return nullptr; }

  std::shared_ptr<Parts::PlayerIdle> Idle;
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

// Records requests and leaves them unanswered.
struct SilentClient : INetworkClient {
  INetworkSettingsProvider& NetworkSettings() override { throw std::logic_error("not needed"); }
  using INetworkClient::Send;
  Promise<ServerAnswer> Send(std::shared_ptr<NetworkMessage> message) override {
    Sent.emplace_back(message->Name());
    return {};
  }
  void RecreateClient(const std::string&, std::function<void()>, std::function<void()>,
                      std::function<void()>) override {}
  void StopClient(const std::string&) override {}
  bool KeepAlive() const override { return false; }
  void SetKeepAlive(bool) override {}
  void SetMessageParsingTimeout(std::int32_t) override {}

  std::vector<std::string> Sent;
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

using Ids = std::vector<std::uint64_t>;
using Tags = std::vector<std::string>;

TEST_F(CookingModelTest, OwnRecipesComeFirstAndAreFilteredByTags) {
  SetRecipes(
      R"({"1": {"q": 1, "btags": ["fish", "hot"]}, "2": {"q": 3, "btags": ["fish"]}, "3": {"q": 2}, "4": {"q": 4}})");
  EXPECT_TRUE(Cooking->GetPlayerRecipes().empty()) << "there is no inventory yet";
  SetOwned({R"({"id": 3, "c": 1})", R"({"id": 99, "c": 7})", R"({"id": 2, "c": 2})", R"({"id": 1, "c": 1})"});
  EXPECT_EQ(IdsOf(Cooking->GetAllRecipes()), (Ids{3, 2, 1, 4}));

  struct Case {
    Tags Wanted;
    std::optional<std::int32_t> Quality;
    Ids Found;
  };
  const Case cases[] = {
      {{}, 3, {3, 2, 1}}, {{"fish"}, {}, {2, 1}}, {{"fish"}, 2, {2}}, {{"fish", "hot"}, {}, {1}}, {{"Fish"}, {}, {}}};
  for (const Case& each : cases) {
    EXPECT_EQ(IdsOf(Cooking->GetPlayerRecipes(each.Wanted, each.Quality)), each.Found) << ToJson(each.Wanted);
  }
}

TEST_F(CookingModelTest, ALineTakesItsFirstNumberAsQuality) {
  struct Case {
    Tags All;
    Tags Wanted;
    std::optional<std::int32_t> Quality;
  };
  const Case cases[] = {{{"fish", "3", "4"}, {"fish"}, 3},
                        {{" +2 ", "hot"}, {"hot"}, 2},
                        {{"-1"}, {}, -1},
                        {{"2.5", "3x", "", "99999999999"}, {"2.5", "3x", "", "99999999999"}, {}},
                        {{}, {}, {}}};
  for (const Case& each : cases) {
    const auto required = CookingRecipesController::GetRequiredTagsAndQuality(each.All);
    EXPECT_EQ(required.Tags, each.Wanted) << ToJson(each.All);
    EXPECT_EQ(required.Quality, each.Quality) << ToJson(each.All);
  }
}

TEST_F(CookingModelTest, StarsAreListedByLevel) {
  SetRecipes(R"({"1": {"max_stars": [2, 3]}, "2": {}})");
  const auto recipe = Statics->StaticItems.GetItem(1);
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(recipe.get(), 1), 2);
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(recipe.get(), 2), 3);
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(recipe.get(), 0), 0);
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(recipe.get(), 3), 0);
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(Statics->StaticItems.GetItem(2).get(), 1), 0);
}

TEST_F(CookingModelTest, TheNextDishIsAskedForOnce) {
  const std::int64_t now = PartsContainer::GetCurrentTimestamp();
  const auto receive = [&](std::int64_t first, std::int64_t second) {
    Model->Idle = Json::Deserialize<PlayerIdle>(Format(
        R"({{"last_collect_home": {0}, "limit_home": 1000, "home_slots": [{{"un": true, "r": 1, "d_ts": {1}}},
            {{"un": true, "r": 2, "d_ts": {2}}}, {{"un": false, "r": 3, "d_ts": {3}}}, {{"un": true, "d_ts": {3}}}]}})",
        now, first, second, now + 1));
    Core->EventsHub->RiseAs<PlayerIdle>(Model->Idle);
    Core->Tick();
  };
  const auto pass = [&](int seconds) {
    for (; seconds > 0; --seconds) {
      Clock->Step(1);
      Core->Tick();
      FrameLoop::Step(1);
    }
    return Client->Sent.size();
  };
  receive(now + 20, now + 10);
  EXPECT_EQ(pass(8), 0);
  receive(now + 20, now + 10);  // an update that changes nothing keeps the plan
  EXPECT_EQ(pass(4), 1);
  receive(now + 20, now + 10);  // the server is late: only the other slot is left to ask for
  EXPECT_EQ(pass(5), 1);
  EXPECT_EQ(pass(6), 2);
  receive(now + 20, now + 10);
  EXPECT_EQ(pass(30), 2);
  EXPECT_EQ(Client->Sent.front(), "cooking/getidle");
}

TEST_F(CookingModelTest, MissingDataIsAnsweredWithNothing) {
  EXPECT_EQ(Cooking->GetHomeIdleFullPercent(), 0);
  EXPECT_FALSE(Cooking->GetHomeSlot(0));
  EXPECT_FALSE(Cooking->GetBattleRecipe(nullptr, 0));
  EXPECT_TRUE(Cooking->GetTagsForLineIndex(nullptr, 0).Tags.empty());
  EXPECT_FALSE(Cooking->CanLevelUpHomeSlot(1));
  EXPECT_EQ(Cooking->GetRequirementsForDish(std::nullopt).EnergyCost, 0);
  EXPECT_FALSE(Cooking->GetLevelUpRequirements(std::nullopt).MaxLevelReached());
  EXPECT_TRUE(Cooking->SetIdleRecipe(1, RecipeData{}).IsRejected());
  EXPECT_TRUE(Cooking->CollectHomeIdleInstant().IsRejected());
  EXPECT_TRUE(Client->Sent.empty());

  Model->Idle = Json::Deserialize<PlayerIdle>(R"({"home_slots": [{"cnt": 3}]})");
  EXPECT_EQ(Cooking->GetHomeIdleFullPercent(), 100) << "a home without a time limit is always full";
}

TEST_F(CookingModelTest, WithTooLittleEnergyTheShopOpens) {
  struct Shop : ShopOpenerBase {
    void OpenShopEnergy() override { ++Openings; }
    int Openings = 0;
  };
  SetRecipes(R"({"1": {"q": 1}})");
  EXPECT_FALSE(Cooking->CanPrepareDishOrOpenShop(Cooking->GetRecipe(1))) << "there is no inventory";
  auto& shop = Cooking->Host().AddComponent<Shop>();
  Refer(*Cooking, "_shopOpener", shop);
  EXPECT_FALSE(Cooking->CanPrepareDishOrOpenShop(Cooking->GetRecipe(1)));
  EXPECT_EQ(shop.Openings, 1);
  SetOwned({});
  EXPECT_TRUE(Cooking->CanPrepareDishOrOpenShop(Cooking->GetRecipe(1)));
  EXPECT_EQ(shop.Openings, 1);
}

TEST(CookingDataTest, ACollectionIsSummedUp) {
  const auto collect = Json::Deserialize<PlayerIdleCollect>(
      R"({"home": [{"no": 1, "rec_id": 7, "cnt": 2, "pts": 30}, {"rec_id": 0, "cnt": 4, "pts": 5}, {"rec_id": 8, "pts": 1}]})");
  EXPECT_EQ(collect->GetHomeTotalPoints(), 36);
  EXPECT_EQ(collect->GetHomeTotalDishCollected(), 6);
  const ItemConfigs dishes = collect->GetHomeDishCollected();
  ASSERT_EQ(dishes.size(), 1);
  EXPECT_EQ(std::dynamic_pointer_cast<ItemConfig>(dishes[0])->Id, 7);
  EXPECT_EQ(PlayerIdleCollect().GetHomeTotalPoints(), 0);
}

TEST(CookingDataTest, ResultsAreSentAsAList) {
  const auto json = [](const NetworkMessage& message) { return message.Get().Bytes; };
  EXPECT_NE(json(CookingMiniGameEndMessage(false, {100, 50, 0})).find(R"("result_csv":"100,50,0","failed":0)"),
            std::string::npos);
  EXPECT_NE(json(CookingMiniGameEndMessage(true, {})).find(R"("result_csv":"","failed":1)"), std::string::npos);
  EXPECT_TRUE(BattleSetRecipeMessage(0, 2, 5).IsBlocking);
  EXPECT_FALSE(CookingGetIdleMessage().IsBlocking);
}

}  // namespace

}  // namespace Parts

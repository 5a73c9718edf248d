/*
 * Tests the cooking controller against an in-memory model, and the cooking data and messages on
 * their own. The controller tests put recipes, inventory or idle data into the model and then
 * check the answers and the requests that the client has sent. The request for the next dish
 * depends on time, so that test advances the clock, the core and the frame loop together, second
 * by second.
 */
#include "parts/core/controller/Events.h"
#include "parts/core/items/ItemConfig.h"
#include "parts/dormant/cooking/model/CookingRequests.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/dormant/cooking/model/recipes/PlayerRecipePiece.h"
#include "tests/parts/dormant/cooking/CookingFixture.h"

namespace Parts {
namespace {

using Ids = std::vector<std::uint64_t>;
using Tags = std::vector<std::string>;

TEST_F(CookingModelTest, OwnRecipesComeFirstAndAreFilteredByTags) {
  SetRecipes(
      R"({"1": {"q": 1, "btags": ["fish", "hot"]}, "2": {"q": 3, "btags": ["fish"]}, "3": {"q": 2}, "4": {"q": 4}})");
  EXPECT_TRUE(Controller->GetPlayerRecipes().empty()) << "there is no inventory yet";
  // The id 99 is no recipe and must not show up. Recipe 4 is not owned and comes last in the full
  // list despite having the highest quality.
  SetOwned({R"({"id": 3, "c": 1})", R"({"id": 99, "c": 7})", R"({"id": 2, "c": 2})", R"({"id": 1, "c": 1})"});
  EXPECT_EQ(IdsOf(Controller->GetAllRecipes()), (Ids{3, 2, 1, 4}));

  struct Case {
    Tags Wanted;
    std::optional<std::int32_t> Quality;
    Ids Found;
  };
  // Quality is a minimum, but it counts only together with tags: without tags a wanted 3 still
  // returns recipes of quality 2 and 1, while "fish" with 2 drops recipe 1, whose quality is 1. A
  // recipe must carry all the wanted tags, and upper and lower case differ.
  const Case cases[] = {
      {{}, 3, {3, 2, 1}}, {{"fish"}, {}, {2, 1}}, {{"fish"}, 2, {2}}, {{"fish", "hot"}, {}, {1}}, {{"Fish"}, {}, {}}};
  for (const Case& each : cases) {
    EXPECT_EQ(IdsOf(Controller->GetPlayerRecipes(each.Wanted, each.Quality)), each.Found) << ToJson(each.Wanted);
  }
}

TEST_F(CookingModelTest, ALineTakesItsFirstNumberAsQuality) {
  struct Case {
    Tags All;
    Tags Wanted;
    std::optional<std::int32_t> Quality;
  };
  // Whole numbers leave the tag list, and the first one becomes the quality: "3" is used and "4"
  // is dropped. Spaces around a number, a plus and a minus are accepted. A fraction, a number with
  // letters, an empty text and a number too large for 32 bits stay ordinary tags.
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
  // Levels count from 1, so level 1 reads the first entry, 2. Level 0, a level past the end of the
  // list and a recipe without a list give 0.
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(recipe.get(), 1), 2);
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(recipe.get(), 2), 3);
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(recipe.get(), 0), 0);
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(recipe.get(), 3), 0);
  EXPECT_EQ(StaticItemExtensions::GetMaxStars(Statics->StaticItems.GetItem(2).get(), 1), 0);
}

TEST_F(CookingModelTest, TheNextDishIsAskedForOnce) {
  const std::int64_t now = PartsContainer::GetCurrentTimestamp();
  const auto receive = [&](std::int64_t first, std::int64_t second) {
    // The first two slots are due at the given times. The third is locked and the fourth has no
    // recipe; both are due after one second and must not cause a request.
    Model->Idle = Json::Deserialize<PlayerIdle>(Format(
        R"({{"last_collect_home": {0}, "limit_home": 1000, "home_slots": [{{"un": true, "r": 1, "d_ts": {1}}},
            {{"un": true, "r": 2, "d_ts": {2}}}, {{"un": false, "r": 3, "d_ts": {3}}}, {{"un": true, "d_ts": {3}}}]}})",
        now, first, second, now + 1));
    Core->EventsHub->RiseAs<PlayerIdle>(Model->Idle);
    Core->Tick();
  };
  const auto pass = [&](int seconds) {
    // Steps one second at a time so that a timer cannot be jumped over. The result is the number
    // of requests since the start of the test, not of this call.
    for (; seconds > 0; --seconds) {
      Clock->Step(1);
      Core->Tick();
      FrameLoop::Step(1);
    }
    return Client->Sent.size();
  };
  // The second slot is due first, at 10 seconds, and the first at 20. The checks fall at 8, 12, 17
  // and 23 seconds: none, one, still one, then two requests.
  receive(now + 20, now + 10);
  EXPECT_EQ(pass(8), 0);
  receive(now + 20, now + 10);  // an update that changes nothing keeps the plan
  EXPECT_EQ(pass(4), 1);
  receive(now + 20, now + 10);  // the server is late: only the other slot is left to ask for
  EXPECT_EQ(pass(5), 1);
  EXPECT_EQ(pass(6), 2);
  // Both dishes have been asked for by now, so the same data again brings no third request even
  // after 30 more seconds.
  receive(now + 20, now + 10);
  EXPECT_EQ(pass(30), 2);
  EXPECT_NE(Client->Sent.front().find("cooking/getidle"), std::string::npos);
}

TEST_F(CookingModelTest, MissingDataIsAnsweredWithNothing) {
  EXPECT_EQ(Controller->GetHomeIdleFullPercent(), 0);
  EXPECT_FALSE(Controller->GetHomeSlot(0));
  EXPECT_FALSE(Controller->GetBattleRecipe(nullptr, 0));
  EXPECT_TRUE(Controller->GetTagsForLineIndex(nullptr, 0).Tags.empty());
  EXPECT_FALSE(Controller->CanLevelUpHomeSlot(1));
  EXPECT_EQ(Controller->GetRequirementsForDish(std::nullopt).EnergyCost, 0);
  EXPECT_FALSE(Controller->GetLevelUpRequirements(std::nullopt).MaxLevelReached());
  // Without idle data the calls are rejected at once, and the check below makes sure that nothing
  // went to the server.
  EXPECT_TRUE(Controller->SetIdleRecipe(1, RecipeData{}).IsRejected());
  EXPECT_TRUE(Controller->CollectHomeIdleInstant().IsRejected());
  EXPECT_TRUE(Client->Sent.empty());

  Model->Idle = Json::Deserialize<PlayerIdle>(R"({"home_slots": [{"cnt": 3}]})");
  EXPECT_EQ(Controller->GetHomeIdleFullPercent(), 100) << "a home without a time limit is always full";
}

TEST_F(CookingModelTest, WithTooLittleEnergyTheShopOpens) {
  struct Shop : ShopOpenerBase {
    void OpenShopEnergy() override { ++Openings; }
    int Openings = 0;
  };
  SetRecipes(R"({"1": {"q": 1}})");
  // No shop opener is connected yet, so this also covers the refusal without one.
  EXPECT_FALSE(Controller->CanPrepareDishOrOpenShop(Controller->GetRecipe(1))) << "there is no inventory";
  auto& shop = Controller->Host().AddComponent<Shop>();
  // Sets the controller's field by name, in place of a reference made in a scene.
  Refer(*Controller, "_shopOpener", shop);
  EXPECT_FALSE(Controller->CanPrepareDishOrOpenShop(Controller->GetRecipe(1)));
  EXPECT_EQ(shop.Openings, 1);
  // An empty inventory is enough, because the recipe names no cost. The shop must not open a
  // second time on success.
  SetOwned({});
  EXPECT_TRUE(Controller->CanPrepareDishOrOpenShop(Controller->GetRecipe(1)));
  EXPECT_EQ(shop.Openings, 1);
}

TEST(CookingDataTest, ACollectionIsSummedUp) {
  const auto collect = Json::Deserialize<PlayerIdleCollect>(
      R"({"home": [{"no": 1, "rec_id": 7, "cnt": 2, "pts": 30}, {"rec_id": 0, "cnt": 4, "pts": 5}, {"rec_id": 8, "pts": 1}]})");
  // Points add up over all entries, 30 + 5 + 1. An entry without a count adds no dishes, so their
  // total is 2 + 4.
  EXPECT_EQ(collect->GetHomeTotalPoints(), 36);
  EXPECT_EQ(collect->GetHomeTotalDishCollected(), 6);
  const ItemConfigs dishes = collect->GetHomeDishCollected();
  // The entry with the recipe id 0 and the one without a count are left out of the dish list,
  // although the first of them is part of the total of 6.
  ASSERT_EQ(dishes.size(), 1);
  EXPECT_EQ(std::dynamic_pointer_cast<ItemConfig>(dishes[0])->Id, 7);
  EXPECT_EQ(PlayerIdleCollect().GetHomeTotalPoints(), 0);
}

TEST(CookingDataTest, ResultsAreSentAsAList) {
  // Reads the encoded body of a message, so the checks cover the field names and their order as
  // sent.
  const auto json = [](const NetworkMessage& message) { return message.Get().Bytes; };
  EXPECT_NE(json(CookingMiniGameEndMessage(false, {100, 50, 0})).find(R"("result_csv":"100,50,0","failed":0)"),
            std::string::npos);
  // An empty list still sends its field, as an empty text, and the failure flag is written as a
  // number.
  EXPECT_NE(json(CookingMiniGameEndMessage(true, {})).find(R"("result_csv":"","failed":1)"), std::string::npos);
  EXPECT_TRUE(BattleSetRecipeMessage(0, 2, 5).IsBlocking);
  EXPECT_FALSE(CookingGetIdleMessage().IsBlocking);
}

}  // namespace

}  // namespace Parts

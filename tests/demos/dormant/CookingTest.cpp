/*
 * Runs the recipes controller inside the whole game against a test server, so that an assertion
 * covers the request, the server's work and the client's model together. StartCooking comes first
 * in each test: it logs in, builds the module's objects and takes the starting items. After that
 * the tests move time on, change the server's world directly or make a named request fail. Coins
 * reads the client's balance, while ShownCoins subtracts what the counter still holds back, so the
 * two are equal when nothing waits to be presented.
 */
#include "demos/dormant/clicker/ClickerModel.h"
#include "demos/dormant/cooking/CookingModel.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/rewards/Items.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/boot/FerrowModelAdapter.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/controller/PlayerConsoleMessage.h"
#include "parts/core/counters/PlayerDataHandler.h"
#include "parts/core/items/ItemConfig.h"
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"
#include "parts/dormant/cooking/model/data/RecipeExtensions.h"
#include "parts/dormant/cooking/model/dishes/CookingMiniGamesWrapper.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"
#include "server/game/World.h"
#include "tests/game/flow/GameFixture.h"
#include "tests/parts/dormant/ModuleTest.h"

namespace Wavecrest {

using namespace Parts::ClickerMiniGames;

namespace {

class CookingGameModel : public CookingGameplay<ZemloGameplayModel> {
 public:
  std::shared_ptr<IChestResult> ChestResult() const override { return nullptr; }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return Live().PlayerItems; }
};
class CookingStatics : public ZemloStaticModel {
 public:
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return Configuration().StaticItems.get(); }
};
class CookingAdapter : public FerrowModelAdapter<CookingGameModel, ClickerStatic<CookingStatics>> {};

// Ends the mini-games at once, as the test says.
struct ScriptedClickerPanel : Parts::RecordingPanels {
  // Calls the finish callback before it returns, so the games are over while the caller is still
  // opening the panel. The config is kept in Played for the test to look at.
  bool ShowPanel(const Halvik::PanelType& type, PanelConfigPtr config, int, std::optional<int>) override {
    EXPECT_EQ(type.Name(), "ClickerMiniGames");
    Played = std::dynamic_pointer_cast<const MiniGamePanelConfig>(config);
    Played->OnFinishAllStages(Next);
    return true;
  }

  // Set this before PrepareDish, because it is read as soon as the panel is shown. It stays in
  // force for later dishes until it is changed.
  MiniGamesResult Next;
  std::shared_ptr<const MiniGamePanelConfig> Played;
};

constexpr std::uint64_t Soup = 431, Dumplings = 432, Roast = 435;

// Accepts every item and shows nothing, so that rewards of any kind find a view in Items.
struct AnyItemView : ItemBase {
  void Setup(IItemConfig&) override {}
  bool IsValid(const IItemConfig&) const override { return true; }
};

// Keeps the size of each reward list it is shown, empty lists included, so that a repeated answer
// can be told from a missing one.
struct RewardsListener : Tracked {
  void Show(const ItemConfigs& items) { Counts.push_back(items.size()); }
  std::vector<std::size_t> Counts;
};

class CookingTest : public GameTest {
 protected:
  // Returns void because the ASSERT macros leave the function with a plain return.
  void StartCooking() {
    LogIn();
    // Created inactive, so that the components do not start while the services, the container and
    // its adapter are still being put in place. SetActive below starts them together.
    SceneObject& features = SceneObject::Create("Features", nullptr, false);
    auto& adapter = features.AddComponent<CookingAdapter>();
    features.AddComponent<PlayerDataHandler>().AddUpdate(std::make_shared<PlayerSoftCurrencyUpdate>());
    features.AddComponent<ClickerMiniGamesController>();
    Services::Core()->AddService<IPanelsManager>(Games);
    Cooking = &features.AddComponent<CookingRecipesController>();
    features.AddComponent<PartsContainer>().Adapter = &adapter;
    features.SetActive(true);
    SceneObject& views = SceneObject::Create("Views");
    views.AddComponent<Items>().Add(views.AddComponent<AnyItemView>());
    // Subscribed before the starting items are requested, or their reward list would be missed.
    Cooking->OnShowRewards().Subscribe(&Rewards, &RewardsListener::Show);
    Counter = std::make_unique<PlayerSoftCurrencyUpdateProcessor>(Services::Log());
    ASSERT_EQ(Live().Get<PlayerIdle>(), nullptr) << "the server sends nothing to players who do not cook";
    ASSERT_TRUE(IsAnswered(Cooking->GetStartingItems()));
    Settle();
  }
  std::int64_t Coins() const { return Live().Player->SoftCurrency.Value(); }
  std::int64_t ShownCoins() const { return Coins() - Counter->GetDelayedValue(); }
  // Buys the copies one by one and waits for each answer. A count of zero or less buys nothing.
  void Give(std::uint64_t recipe, std::int64_t count) {
    for (; count > 0; --count) ASSERT_TRUE(IsAnswered(Cooking->BuyRecipe(recipe)));
  }
  // Changes the server's world only. The tests follow it with UpdatePlayerData to bring the new
  // balance to the client.
  void SetCoins(std::int64_t coins) {
    Server->WithWorld([&](Server::World& world) { world.Players[MyId()].Coins = coins; });
  }
  // Waits for the answer and turns a rejection into its message, which Get throws. A promise that
  // resolves gives an empty string, so comparing with "" tells success from failure.
  template <class T>
  std::string ErrorOf(const Promise<T>& answer) {
    EXPECT_TRUE(FramesUntil([&] { return !answer.IsPending(); }));
    try {
      answer.Get();
    } catch (const std::exception& error) {
      return error.what();
    }
    return "";
  }

  RewardsListener Rewards;
  CookingRecipesController* Cooking = nullptr;
  const std::shared_ptr<ScriptedClickerPanel> Games = std::make_shared<ScriptedClickerPanel>();
  std::unique_ptr<PlayerSoftCurrencyUpdateProcessor> Counter;
};

TEST_F(CookingTest, StartingItemsComeOnce) {
  StartCooking();
  const auto owned = Cooking->GetPlayerRecipes();
  ASSERT_EQ(owned.size(), 2);
  EXPECT_EQ(owned[0].TemplateId(), Soup);
  EXPECT_EQ(owned[0].Item->ItemAmount(), 3);
  EXPECT_EQ(PlayerItemExtensions::RecipeLevel(owned[0].Item.get()), 1);
  EXPECT_EQ(Cooking->GetHomeDishOfDaySlot()->Recipe->TemplateId(), Soup);
  EXPECT_EQ(Cooking->GetAllHomeSlots().size(), 5);
  EXPECT_EQ(Cooking->GetValidSummaryHomeSlots().size(), 1);
  EXPECT_EQ(Cooking->GetRequirementsForDish(Cooking->GetRecipe(Dumplings)).EnergyCost, 2);

  const std::int64_t coins = Coins();
  // The repeated request still succeeds, but it brings an empty reward list and no coins.
  ASSERT_TRUE(IsAnswered(Cooking->GetStartingItems()));
  EXPECT_EQ(Rewards.Counts, (std::vector<std::size_t>{3, 0})) << "the first answer is not shown again";
  EXPECT_EQ(Coins(), coins);
}

TEST_F(CookingTest, DishesAreDoneInTimeAndTheirCoinsAreHeldBackUntilPresented) {
  StartCooking();
  EXPECT_EQ(ErrorOf(Cooking->CollectHomeIdleAndReturnSummary()), "HOME_IDLE_NOTHING_TO_COLLECT");
  ASSERT_TRUE(IsAnswered(Cooking->SetIdleRecipe(2, Cooking->GetRecipe(Dumplings))));
  Settle();
  const std::int64_t coins = Coins();

  // A soup takes 240 seconds, since 30 of them fit into two hours, so 241 is just past the first
  // one. Dumplings take 360 seconds, which is why slot 2 has no reward yet.
  Pass(241);  // the client asks by itself when the soup is done
  ASSERT_TRUE(FramesUntil([&] { return Cooking->HasHomeIdleToCollect(); }));
  EXPECT_EQ(Cooking->GetHomeSlot(1)->RewardCount(), 5);
  EXPECT_EQ(Cooking->GetHomeSlot(2)->RewardCount(), 0);
  // 241 + 122 = 363, three seconds past the first dumplings.
  Pass(122);
  ASSERT_TRUE(FramesUntil([&] { return Cooking->GetHomeSlot(2)->RewardCount() == 9; })) << "the other slot's turn";
  // Takes off the 363 seconds that have already passed, so the total is two hours. That is half of
  // the four hours after which the slots stop, hence 50 percent.
  Skip(2 * 3600 - 363);
  EXPECT_EQ(Cooking->GetHomeIdleFullPercent(), 50);

  const auto answer = Cooking->CollectHomeIdleAndReturnSummary();
  ASSERT_TRUE(FramesUntil([&] { return answer.IsResolved(); }));
  Settle();
  const auto& summary = answer.Get();
  ASSERT_TRUE(summary);
  // 7200 / 240 = 30 soups at 5 coins and 7200 / 360 = 20 dumplings at 9 coins, which makes 330
  // coins in all.
  EXPECT_EQ(summary->TotalDishCollected, 30 + 20);
  EXPECT_EQ(summary->DishCollected.size(), 2);
  EXPECT_EQ(summary->RewardItems.size(), 2) << "the coins, and the energy of the dish of the day";
  EXPECT_EQ(Coins(), coins + 30 * 5 + 20 * 9);
  // The 330 coins are in the balance already, but the counter holds them back until the collection
  // is presented.
  EXPECT_EQ(ShownCoins(), coins);
  EXPECT_EQ(Cooking->GetHomeIdleFullPercent(), 0);

  // This event releases the held coins. The test raises it itself, because no summary panel is
  // open here to do so.
  Services::Core()->EventsHub->Rise(std::make_shared<CollectHomeIdlePresented>());
  Frame();
  EXPECT_TRUE(FramesUntil([&] { return ShownCoins() == Coins(); }));

  Skip(10 * 3600);  // the slots stop after four hours
  ASSERT_TRUE(IsAnswered(Cooking->SetIdleRecipe(2, Cooking->GetRecipe(Dumplings))));
  // Four hours of soup are 14400 / 240 = 60 dishes at 5 coins, although ten hours went by.
  EXPECT_EQ(Cooking->GetHomeSlot(1)->RewardCount(), 60 * 5);
  // The instant collection needs no presentation: its coins are shown without the event being
  // raised.
  ASSERT_TRUE(IsAnswered(Cooking->CollectHomeIdleInstant()));
  Settle();
  EXPECT_TRUE(FramesUntil([&] { return ShownCoins() == Coins(); }));

  // The slots began anew with the last collection, so 241 seconds give one soup and no dumplings.
  Pass(241);
  ASSERT_TRUE(FramesUntil([&] { return Cooking->HasHomeIdleToCollect(); }));
  const auto next = Cooking->CollectHomeIdleAndReturnSummary();
  ASSERT_TRUE(FramesUntil([&] { return next.IsResolved(); }));
  EXPECT_EQ(next.Get()->TotalDishCollected, 1);
  EXPECT_EQ(next.Get()->RewardItems.size(), 1)
      << "only its coins: nothing is left of the collection that was not presented";
}

TEST_F(CookingTest, ARefusedCollectionHoldsNothingBack) {
  StartCooking();
  // An hour of cooking gives 3600 / 240 = 15 soups at 5 coins each.
  Phone->Game.Client->Send(PlayerConsoleMessage("cookinghours 1"));
  ASSERT_TRUE(FramesUntil([&] { return Cooking->GetHomeSlot(1)->RewardCount() == 15 * 5; }));
  Server->Faults.Refuse("cooking/collectidle", "The kitchen is closed");
  const auto answer = Cooking->CollectHomeIdleAndReturnSummary();
  ASSERT_TRUE(FramesUntil([&] { return answer.IsRejected(); }));
  // After a refusal no coins may be held back, and the dishes must still be ready so that they can
  // be collected again.
  Settle();
  EXPECT_TRUE(FramesUntil([&] { return ShownCoins() == Coins(); }));
  EXPECT_TRUE(Cooking->HasHomeIdleToCollect());
}

TEST_F(CookingTest, ALostAnswerLeavesTheCountersRight) {
  StartCooking();
  Pass(241);
  ASSERT_TRUE(FramesUntil([&] { return Cooking->HasHomeIdleToCollect(); }));
  const std::int64_t coins = Coins();
  // The request takes effect on the server but its answer never comes. The wait below therefore
  // reads the coins from the server's world and not from the client.
  Server->Faults.NeverAnswer("logged/cooking/collectidle");
  const auto answer = Cooking->CollectHomeIdleAndReturnSummary();
  ASSERT_TRUE(FramesUntil([&] {
    std::int64_t collected = 0;
    Server->WithWorld([&](Server::World& world) { collected = world.Players[MyId()].Coins - coins; });
    return collected == 5;
  }));
  // Cut only once the server has paid the 5 coins. An earlier cut could lose the request itself,
  // which would be a different case.
  Server->Faults.CutConnections();
  ASSERT_TRUE(FramesUntil([&] { return answer.IsRejected() && Coins() == coins + 5; })) << "the game resynchronizes";
  Settle();
  EXPECT_TRUE(FramesUntil([&] { return ShownCoins() == Coins(); }));
  EXPECT_FALSE(Cooking->HasHomeIdleToCollect());
  EXPECT_EQ(Cooking->GetHomeDishOfDaySlot()->Recipe->TemplateId(), Soup);
}

TEST_F(CookingTest, LevelsCostCopiesAndCoinsUntilTheLastOne) {
  StartCooking();
  // One coin less than the 50 that level 2 costs. The three starting soups cover its two copies,
  // so the soup is refused for the coin alone.
  SetCoins(49);
  Phone->Game.UpdatePlayerData();
  Settle();
  EXPECT_EQ(ErrorOf(Cooking->LevelUpRecipe(Cooking->GetRecipe(Soup))), "recipe level up requirements not met");
  EXPECT_EQ(ErrorOf(Cooking->LevelUpRecipe(Cooking->GetRecipe(Roast))), "recipe level up requirements not met");
  SetCoins(5000);
  // Levels 2 to 5 use up 2, 4, 8 and 12 copies, 26 in all. Three are owned from the start, so 23
  // more leave none over at the end.
  Give(Soup, 2 + 4 + 8 + 12 - 3);
  Settle();
  for (int level = 2; level <= 5; ++level) {
    EXPECT_TRUE(IsAnswered(Cooking->LevelUpRecipe(Cooking->GetRecipe(Soup)))) << level;
    Settle();
    EXPECT_EQ(PlayerItemExtensions::RecipeLevel(Cooking->GetRecipe(Soup)->Item.get()), level);
  }
  // The four levels cost 1170 coins together, which leaves 3830. The copies bought above cost no
  // coins, or the sum would not come out.
  EXPECT_EQ(Coins(), 5000 - 50 - 120 - 300 - 700);
  ASSERT_TRUE(Cooking->IsRecipeOwned(Soup)) << "the last copy was used up, but the recipe is known";
  EXPECT_EQ(Cooking->GetRecipe(Soup)->Item->ItemAmount(), 0);
  EXPECT_TRUE(Cooking->GetLevelUpRequirements(Cooking->GetRecipe(Soup)).MaxLevelReached());
  EXPECT_EQ(ErrorOf(Cooking->LevelUpRecipe(Cooking->GetRecipe(Soup))), "no requirements for recipe");
}

TEST_F(CookingTest, ADishIsJudgedByItsStages) {
  StartCooking();
  const std::int64_t energy = Live().Player->Energy.Value(), coins = Coins();
  Games->Next.Bonuses = {100, 50, 0};
  const auto good = Cooking->PrepareDish(Dumplings);
  ASSERT_TRUE(FramesUntil([&] { return good.IsResolved(); }));
  Settle();
  const CookingMiniGameResult& dish = good.Get();
  EXPECT_EQ(Games->Played->EndScore, 200);
  EXPECT_EQ(Games->Played->BonusMaxPercent, 10);
  // Each stage adds its bonus as a share of the 10 percent maximum: 100 gives 10, 50 gives 5 and 0
  // gives nothing, together 15. The score is the 200 of the full game plus 15 percent, 230.
  EXPECT_FLOAT_EQ(dish.BonusPercent, 15);
  EXPECT_EQ(dish.Result->ScoreGame, 230);
  EXPECT_TRUE(dish.IsScoreGreaterThanPrevious());
  EXPECT_EQ(Live().Player->Energy.Value(), energy - 2);
  EXPECT_EQ(Coins(), coins + dish.Result->SoftCurrencyReward);
  EXPECT_EQ(PlayerItemExtensions::RecipeDishScore(Cooking->GetRecipe(Dumplings)->Item.get()), 230);

  Games->Next = {.GameResult = StageGameEndResult::Interrupted, .Bonuses = {}};
  const auto burnt = Cooking->PrepareDish(Dumplings);
  ASSERT_TRUE(FramesUntil([&] { return burnt.IsResolved(); }));
  // An interrupted game resolves the promise with Failed set and does not reject it. The dish
  // scores 0, while the best score of the recipe stays at 230.
  EXPECT_TRUE(burnt.Get().Failed);
  EXPECT_EQ(burnt.Get().PreviousDishScore, 230);
  EXPECT_EQ(burnt.Get().Result->ScoreGame, 0);
  EXPECT_EQ(burnt.Get().Result->MaxScoreRecipe, 230);
  EXPECT_EQ(dish.Result->ScoreGame, 230) << "a result does not change with the next dish";

  // One less than the 2 energy that the dumplings cost.
  Server->WithWorld([&](Server::World& world) { world.Players[MyId()].Energy = 1; });
  Phone->Game.UpdatePlayerData();
  ASSERT_TRUE(FramesUntil([&] { return Live().Player->Energy.Value() == 1; }));
  // Both errors below must be found on the client, before anything is sent, so this count may not
  // grow.
  const std::size_t requests = Phone->Game.Requests.size();
  EXPECT_EQ(ErrorOf(Cooking->PrepareDish(Dumplings)), "not enough energy for dish");
  EXPECT_EQ(ErrorOf(Cooking->PrepareDish(99)), "Play Mini Games not found recipe data for id:99");
  EXPECT_EQ(Phone->Game.Requests.size(), requests);
}

TEST_F(CookingTest, ADishWhoseEndIsRefusedClosesTheGamesAndIsPaidOnce) {
  StartCooking();
  const std::int64_t energy = Live().Player->Energy.Value();
  Games->Next.Bonuses = {100};
  Server->Faults.Refuse("cooking/minigameend", "The oven is locked");
  EXPECT_NE(ErrorOf(Cooking->PrepareDish(Dumplings)), "") << "no result is shown";
  EXPECT_EQ(Games->Closed, std::vector<std::string>{"ClickerMiniGames"});
  // Without this the end of the second attempt would be refused as well.
  Server->Faults.Clear();

  ASSERT_TRUE(IsAnswered(Cooking->PrepareDish(Dumplings)));
  Settle();
  // PrepareDish ran twice, yet only one dish's 2 energy is gone.
  EXPECT_EQ(Live().Player->Energy.Value(), energy - 2);
}

TEST_F(CookingTest, ADishOutlastsALostConnectionAndIsPaidOnce) {
  StartCooking();
  Games->Next.Bonuses = {100};
  const std::int64_t coins = Coins();
  Server->Faults.NeverAnswer("logged/cooking/minigameend");
  const auto dish = Cooking->PrepareDish(Dumplings);
  // Reads the server's own coins, since the client has no answer yet from which to update its
  // balance.
  const auto earned = [&] {
    std::int64_t now = 0;
    Server->WithWorld([&](Server::World& world) { now = world.Players[MyId()].Coins; });
    return now - coins;
  };
  ASSERT_TRUE(FramesUntil([&] { return earned() > 0; }));
  // Taken before the connection is cut, so that a second payment afterwards would show as a larger
  // sum.
  const std::int64_t reward = earned();
  Server->Faults.CutConnections();
  ASSERT_TRUE(FramesUntil([&] { return dish.IsResolved(); }));
  EXPECT_EQ(dish.Get().Result->SoftCurrencyReward, reward);
  EXPECT_EQ(earned(), reward);
}

TEST_F(CookingTest, ARecipeOnABattleLineEarnsCoins) {
  StartCooking();
  const auto battle = MyBattle();
  ASSERT_NE(battle, nullptr);
  // Starts at the first line that is not finished and goes on to one without tags, so that the
  // soup's own tags do not matter there.
  std::int32_t line = battle->FinishedLinesCount.Value();
  while (!battle->GetBattleTags(line).empty()) ++line;
  EXPECT_FALSE(Cooking->GetBattleRecipe(battle.get(), line));
  ASSERT_TRUE(IsAnswered(Cooking->SetSelectedRecipe(*battle, line, Cooking->GetRecipe(Soup))));
  Settle();
  auto equipped = Cooking->GetBattleRecipe(battle.get(), line);
  ASSERT_TRUE(equipped);
  EXPECT_EQ(equipped->Recipe.TemplateId(), Soup);
  const std::size_t requests = Phone->Game.Requests.size();
  // Choosing the recipe that is already on the line resolves at once and sends no request.
  EXPECT_TRUE(Cooking->SetSelectedRecipe(*battle, line, Cooking->GetRecipe(Soup)).IsResolved());
  EXPECT_EQ(Phone->Game.Requests.size(), requests);

  const std::int64_t coins = Coins();
  // Long enough for one soup of 240 seconds but not for two, hence the 5 coins.
  Pass(245);
  ASSERT_TRUE(FramesUntil([&] { return Cooking->HasBattleIdleToCollect(); }));
  Cooking->CollectBattleIdle();
  Settle();
  EXPECT_EQ(Coins(), coins + 5);
  EXPECT_TRUE(FramesUntil([&] { return ShownCoins() == Coins(); }));

  // An empty optional takes the recipe off the line.
  ASSERT_TRUE(IsAnswered(Cooking->SetSelectedRecipe(*battle, line, std::nullopt)));
  Settle();
  EXPECT_FALSE(Cooking->GetBattleRecipe(battle.get(), line));

  // Tells whether the soup is among the owned recipes that meet the line's tags and quality. The
  // loop below uses it to go on to the first line that the soup does not fit.
  const auto acceptsSoup = [&](std::int32_t index) {
    const auto wanted = Cooking->GetTagsForLineIndex(battle.get(), index);
    return std::ranges::any_of(Cooking->GetPlayerRecipes(wanted.Tags, wanted.Quality),
                               [](const RecipeData& recipe) { return recipe.TemplateId() == Soup; });
  };
  while (line < battle->LinesCount.Value() && acceptsSoup(line)) ++line;
  // If the soup fitted every remaining line, there would be no line left on which to see the
  // refusal.
  ASSERT_LT(line, battle->LinesCount.Value());
  EXPECT_EQ(ErrorOf(Cooking->SetSelectedRecipe(*battle, line, Cooking->GetRecipe(Soup))), "failed request");
}

}  // namespace
}  // namespace Wavecrest

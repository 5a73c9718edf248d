/*
 * Plays the game against a test server and checks chests from the offer to the reward: which are
 * on sale, what an opening costs, when winnings reach the counters, and how a refusal or a lost
 * answer ends. A typical test logs in, opens a chest's preview, taps a button, then calls
 * WatchOpening and CloseOpening in that order. Server->Faults shapes the answers, so it is set
 * before the tap that sends the request, while Push hands the client new data unasked. The last
 * two tests need no game and read JSON straight into the models.
 */
#include <chrono>

#include "engine/driver/OnScreen.h"
#include "framework/core/FindService.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/league/Season.h"
#include "game/model/player/PlayerItems.h"
#include "game/shop/chests/ChestsPanelType.h"
#include "game/shop/chests/auto_open/ChestAutoOpenController.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/model/StaticChests.h"
#include "game/shop/chests/preview/ChestPreviewPanelConfig.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/counters/PlayerStats.h"
#include "parts/core/items/ItemConfig.h"
#include "server/game/World.h"
#include "tests/game/shop/ChestsFixture.h"

namespace Zemlo {
namespace {

constexpr std::int64_t Wooden = 1, Silver = 2, Golden = 3, Festive = 4;
// WoodenKey pays for Wooden, SilverKey for Silver and SeasonKey for Festive. SmallCardPack acts as
// a key too, for a chest that opens without a tap. The JSON below repeats some of these numbers as
// text, so a change here must be made there as well.
constexpr std::uint64_t WoodenKey = 101, SilverKey = 102, SeasonKey = 104, SmallCardPack = 107;

TEST_F(ChestsTest, OffersTheChestsOfTheSeasonAndThenThoseOfOthers) {
  LogInWith({}, 100, 4);
  EXPECT_EQ(Available(), "1 11 2 ");
  EXPECT_EQ(Available(true), "1 11 12 2 3 31 32 4 ");
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // Chest 1 starts in 50 seconds, chest 2 ends in 3, chest 3 is above level 4 and 77 has no static
  // data, so only 2 is left. Doubled braces are literal ones for Format.
  Push(Format(R"({{"season":{{"no":1,"chests":[{{"id":1,"s":{0}}},{{"id":2,"e":{1}}},{{"id":3}},{{"id":77}}]}}}})",
              now + 50, now + 3));
  EXPECT_EQ(Available(), "2 ") << "one is announced, one needs a higher level, one does not exist";

  struct OneMore : IAdditionalChests {
    // The null entry checks that a source may return gaps: the list below shows 11 behind the
    // season's chests and nothing for the null.
    std::vector<std::shared_ptr<SeasonChest>> Get() override { return {Chest, nullptr}; }
    std::shared_ptr<SeasonChest> Chest = std::make_shared<SeasonChest>();
  };
  const auto more = std::make_shared<OneMore>();
  more->Chest->Id.Update(11);
  FindService<ChestsLogic>()->AdditionalChests = more;
  EXPECT_EQ(Available(), "2 11 ");
  // Chest 2 ends at now + 3. After this skip the clock stands exactly on that second and the chest
  // is still offered; one second more removes it.
  Skip(3);
  EXPECT_EQ(Available(), "2 11 ") << "the last second counts";
  Skip(1);
  EXPECT_EQ(Available(), "11 ");
}

TEST_F(ChestsTest, ANewSeasonBringsItsChestsWithoutALogin) {
  LogInWith({});
  const std::int64_t end = Live().Season->EndTimestamp.Value();
  // Goes one second past the end of the season. The new season is recognised by its later end, and
  // the single player/init request is the one from the login.
  Skip(static_cast<double>(end - GameServices::GetCurrentTimestamp() + 1));
  ASSERT_TRUE(FramesUntil([&] { return Live().Season->EndTimestamp.Value() > end; }));
  EXPECT_EQ(Available(), "1 11 12 2 3 31 4 ");
  EXPECT_EQ(CountRequests("player/init"), 1);
}

TEST_F(ChestsTest, AChestIsNewUntilItWasSeenAndAgainWhenItReturns) {
  LogInWith({});
  EXPECT_FALSE(Logic().IsSomethingNew(0));
  EXPECT_TRUE(Logic().IsSomethingNew(1));
  ChestsLogic::MarkAsSeen(Wooden);
  // Marking the same chest twice must leave one entry in the stored ids.
  ChestsLogic::MarkAsSeen(Wooden);
  ChestsLogic::MarkAsSeen(Golden);
  EXPECT_EQ(GameServices::LocalData()->SeenChests->Get(), (LocalDataManager::Ids{Wooden, Golden}));
  Push(R"({"season":{"no":1,"chests":[{"id":1}]}})");
  EXPECT_FALSE(Logic().IsSomethingNew(1));
  // Golden is no longer in the season, so its id is dropped from the seen chests and it would
  // count as new on its return. Wooden is still offered and stays seen.
  Logic().UpdateSeenNewChests();
  EXPECT_EQ(GameServices::LocalData()->SeenChests->Get(), LocalDataManager::Ids{Wooden});
}

TEST_F(ChestsTest, OneChestIsOpenedPerTapAndItsItemsCountWhenItCloses) {
  LogInWith({});
  Server->Faults.AnswerWith(
      "player/openchest",
      Server::Json::parse(
          R"({"chest_result":[{"items":[1031],"items_amount":[1]}],"player_items":{"1031":{"id":1031,"c":1}}})"));
  Preview(Golden);
  Press("ChestPreviewPanel/open1");
  // The second tap comes while the first opening is under way and must not send another request.
  Press("ChestPreviewPanel/open1");
  WatchOpening();
  EXPECT_EQ(CountRequests("player/openchest"), 1);

  const auto result = ChestsDataProvider::ChestResult();
  ASSERT_EQ(result->Value().size(), 1u);
  EXPECT_TRUE(result->Consumed);
  const auto items = result->Value()[0]->GetItems();
  // The amount that the counter still holds back for the won item: 1 while the rewards are on
  // screen, 0 once they are closed. The check for an empty list keeps items[0] from being read
  // when there is none.
  const auto delayed = [&] { return items.empty() ? 0 : Items->GetDelayedAmount(items[0]); };
  EXPECT_EQ(delayed(), items.empty() ? 0 : 1);
  CloseOpening();
  EXPECT_EQ(delayed(), 0);
  Press("ChestPreviewPanel/open1");
  Settle();
  EXPECT_EQ(CountRequests("player/openchest"), 2) << "the next one can be opened";
}

TEST_F(ChestsTest, ThePriceIsPaidAtOnceAndOnlyTheWinningsArriveLater) {
  LogInWith({}, 1000);
  PlayerGemsUpdatesProcessor counter(Services::Log());
  const auto gems = [&] { return Live().Player->Gems.Value(); };
  Preview(Wooden);
  Server->Faults.Refuse("player/openchest", "closed");
  // The delay leaves time to see the price taken off before the refusal arrives: 1000 - 20 = 980,
  // and then 1000 again.
  Server->Faults.DelayFrames(std::chrono::seconds(1));
  Press("ChestPreviewPanel/open1");
  EXPECT_EQ(gems(), 980);
  Settle();
  EXPECT_EQ(gems(), 1000) << "the chest was refused";

  Server->Faults.Clear();
  // 983 is 1000 - 20 for the chest + 3 won. The counter must hold back just the 3, not the total
  // change of -17.
  Server->Faults.AnswerWith("player/openchest",
                            Server::Json::parse(R"({"chest_result":[{"gems":3}],"player":{"gems":983}})"));
  Press("ChestPreviewPanel/open1");
  WaitForPanel(ChestsPanelType::ChestOpeningPanel);
  EXPECT_EQ(counter.GetDelayedValue(), 3) << "without the price";
  WatchOpening();
  CloseOpening();
  EXPECT_EQ(counter.GetDelayedValue(), 0);
  EXPECT_EQ(gems(), 983);
}

TEST_F(ChestsTest, TheSameContentsTwiceAreShownTwice) {
  LogInWith({});
  // Both rounds get an identical answer, so an opening must be triggered by the arrival of a
  // result and not by a difference from the last one.
  Server->Faults.AnswerWith("player/openchest",
                            Server::Json::parse(R"({"chest_result":[{"en":7,"dupen":7},{"gems":3}]})"));
  Preview(Silver);
  for (int time = 0; time < 2; ++time) {
    Press("ChestPreviewPanel/open10");
    WatchOpening();
    // A reward may be shown in either of two places, so both are counted: one for the energy and
    // one for the gems.
    EXPECT_EQ(OnScreen::Find("ChestRewardSlot").size() + OnScreen::Find("ChestOpeningPanel/rewards/item").size(), 2u);
    EXPECT_TRUE(IsShown("ChestOpeningPanel/duplicates"));
    CloseOpening();
  }
}

TEST_F(ChestsTest, AnotherResultLeavesTheOpeningOnScreenAsItIs) {
  LogInWith({});
  Server->Faults.AnswerWith("player/openchest", Server::Json::parse(R"({"chest_result":[{"en":7},{"gems":3}]})"));
  Preview(Silver);
  Press("ChestPreviewPanel/open10");
  WaitForPanel(ChestsPanelType::ChestOpeningPanel);
  // This result has one reward. Two must still be on screen afterwards, which shows that the
  // opening keeps the result it began with.
  Push(R"({"chest_result":[{"gems":1}]})");
  WatchOpening();
  EXPECT_EQ(OnScreen::Find("ChestRewardSlot").size() + OnScreen::Find("ChestOpeningPanel/rewards/item").size(), 2u);
}

TEST_F(ChestsTest, TheBackKeyShowsTheRewardsOfAChestThatIsStillLoading) {
  LogInWith({});
  Server->Faults.AnswerWith("player/openchest", Server::Json::parse(R"({"chest_result":[{"gems":3}]})"));
  Preview(Wooden);
  Press("ChestPreviewPanel/open1");
  WaitForPanel(ChestsPanelType::ChestOpeningPanel);
  EXPECT_FALSE(IsShown("ChestOpeningPanel/over"));
  // The first back key skips to the rewards and leaves the panel open; the second one closes it.
  PressBack();
  Pass(2);
  EXPECT_EQ(Stack(), "Main ChestPreviewPanel ChestOpeningPanel");
  EXPECT_TRUE(IsShown("ChestOpeningPanel/over"));
  PressBack();
  EXPECT_EQ(Stack(), "Main ChestPreviewPanel");
}

TEST_F(ChestsTest, AForcedEndReleasesTheCounters) {
  LogInWith({{SeasonKey, 1}});
  Preview(Festive);
  Press("ChestPreviewPanel/open1");
  WaitForPanel(ChestsPanelType::ChestOpeningPanel);
  // The spent key is held back as -1 until the opening is over. Closing the preview takes the
  // opening with it, and the -1 must still be released or the key counter would stay wrong.
  EXPECT_EQ(Items->GetDelayedAmount(SeasonKey), -1);
  PanelsManager::Close(ChestsPanelType::ChestPreviewPanel);
  EXPECT_EQ(Stack(), "Main");
  FinishAnimations();
  Pass(2);
  EXPECT_EQ(Items->GetDelayedAmount(SeasonKey), 0);
}

TEST_F(ChestsTest, ALostAnswerLosesNothing) {
  LogInWith({{SeasonKey, 2}});
  Preview(Festive);
  Server->Faults.NeverAnswer("logged/player/openchest");
  Press("ChestPreviewPanel/open1");
  RunOutOfTime();
  Server->Faults.Clear();
  WaitForState("PlayerLoggedIn");
  // One of the two keys has paid for the opening whose answer was lost. After the new login
  // nothing may stay held back, and the other key must still open a chest.
  ASSERT_TRUE(FramesUntil([&] { return Held(SeasonKey) == 1; }));
  Pass(3);
  EXPECT_EQ(Items->GetDelayedAmount(SeasonKey), 0);
  Preview(Festive);
  Press("ChestPreviewPanel/open1");
  WatchOpening();
  EXPECT_EQ(Held(SeasonKey), 0);
}

TEST_F(ChestsTest, EachChestHasItsPrices) {
  LogInWith({{WoodenKey, 9}, {SilverKey, 1}}, 59);
  Open(PanelType::Shop);
  EXPECT_EQ(TextAt("ChestCard[0]/price/amount"), "1") << "a key";
  PressBack();
  Preview(Wooden);
  // Two texts read as one: 180 for ten chests, beside the normal price of 10 * 20 = 200.
  EXPECT_EQ(TextAt("open10/price/amount") + TextAt("normalPrice"), "180200");
  EXPECT_EQ(TextAt("purse/count"), "9");
  EXPECT_TRUE(IsShown("key1") && !IsShown("open1")) << "keys pay first";
  // Nine keys are one short of a tenfold opening. The push below brings the tenth, and then key10
  // replaces open10.
  EXPECT_FALSE(IsShown("key10"));
  Push(R"({"player_items":{"101":{"id":101,"c":10}}})");
  EXPECT_TRUE(IsShown("key10") && !IsShown("open10"));
  Push(R"({"player_items":{"101":{"del":1}}})");
  EXPECT_EQ(TextAt("open1/price/amount"), "20");
  PressBack();

  Preview(Silver);
  EXPECT_EQ(TextAt("purse/count"), "1") << "the other keys do not fit";
  Press("open10");
  EXPECT_EQ(Alert(), Translated("I_NOT_ENOUGH_GEMS"));
  PressBack();

  Preview(Festive);
  // Again two texts in one, 1 and 10. Festive is paid in keys without a discount for ten, so no
  // normal price is shown.
  EXPECT_EQ(TextAt("open1/price/amount") + TextAt("open10/price/amount"), "110");
  EXPECT_FALSE(IsShown("normalPrice"));
  Press("open1");
  EXPECT_EQ(Alert(), Translated("I_NOT_ENOUGH_CHEST_KEYS"));
  EXPECT_EQ(CountRequests("player/openchest"), 0);
}

TEST_F(ChestsTest, ThePreviewClosesWhenTheChestEnds) {
  LogInWith({});
  Push(Format(R"({{"season":{{"no":1,"chests":[{{"id":1,"e":{0}}}]}}}})", GameServices::GetCurrentTimestamp() + 3));
  Preview(Wooden);
  Press("ChestPreviewPanel/open1");
  WatchOpening();
  EXPECT_EQ(Stack(), "Main ChestPreviewPanel ChestOpeningPanel") << "the player sees the opening to its end";
  CloseOpening();
  FinishAnimations();
  // Nobody closed the preview here. It goes by itself when its chest has ended, but not before the
  // opening on top of it is closed.
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(ChestsTest, ARefusedOpeningCanBeTriedAgain) {
  LogInWith({{WoodenKey, 1}});
  Preview(Wooden);
  Server->Faults.Refuse("player/openchest", "Not now");
  Press("key1");
  Settle();
  EXPECT_EQ(Stack(), "Main ChestPreviewPanel");
  Server->Faults.Clear();
  // The same key has to be there for the second try, so the refusal must not have used it up.
  Press("key1");
  WatchOpening();
  CloseOpening();
  EXPECT_EQ(Held(WoodenKey), 0);
}

TEST_F(ChestsTest, AKeyIsNewsUntilItsChestIsOpen) {
  LogInWith({});
  EXPECT_FALSE(Logic().HasKeyForAnyChest());
  Receive(WoodenKey, 1);
  EXPECT_TRUE(Logic().HasKeyForAnyChest());
  Preview(Wooden);
  Press("key1");
  WatchOpening();
  CloseOpening();
  EXPECT_FALSE(Logic().HasKeyForAnyChest());
}

TEST_F(ChestsTest, TheShopListsTheChestsThatAreOnSale) {
  LogInWith({{SilverKey, 1}});
  Open(PanelType::Shop);
  EXPECT_EQ(OnScreen::Find("ChestCard").size(), 4u);
  const auto hasBadge = [](int card) { return IsShown(Format("ChestCard[{0}]/badge/attention", card)); };
  // Looking at the first two chests takes away their news, and only a key can then still give them
  // a badge.
  for (int card : {0, 1}) {
    Press(Format("ChestCard[{0}]", card));
    PressBack();
  }
  EXPECT_FALSE(hasBadge(0));
  EXPECT_TRUE(hasBadge(1)) << "the player has its key";
  EXPECT_TRUE(hasBadge(2)) << "it has not been looked at";
  const std::int64_t end = GameServices::GetCurrentTimestamp() + 5;
  Push(Format(R"({{"season":{{"no":1,"chests":[{{"id":1,"e":{0}}},{{"id":2}}]}}}})", end));
  EXPECT_EQ(OnScreen::Find("ChestCard").size(), 2u);
  Pass(8);
  EXPECT_EQ(OnScreen::Find("ChestCard").size(), 1u);
  Push(R"({"season":{"no":1,"chests":[]}})");
  EXPECT_FALSE(IsShown("chests/section"));
}

TEST_F(ChestsTest, OpensTheKeysOfMarkedChestsOneByOne) {
  LogInWith({});
  const Ref<ChestAutoOpenController> controller = PartsContainer::Get<ChestAutoOpenController>();
  controller->Host().SetActive(true);
  Receive(SilverKey, 1);
  // Gives the controller time to act on the silver key, so that the zero below means it chose not
  // to.
  Pass(1);
  EXPECT_EQ(CountRequests("player/openchest"), 0) << "this chest waits for the player";

  Receive(SmallCardPack, 2);
  for (int opened = 1; opened <= 2; ++opened) {
    WatchOpening();
    EXPECT_EQ(CountRequests("player/openchest"), opened);
    EXPECT_EQ(Held(SmallCardPack), 2 - opened);
    // The next opening waits for this one to close. With two packs the count of requests goes 1, 2
    // and the packs held go 1, 0.
    CloseOpening();
  }
  Pass(2);
  EXPECT_FALSE(controller->IsOpeningChest());
  EXPECT_EQ(CountRequests("player/openchest"), 2);

  Server->Faults.Refuse("player/openchest", "Not now");
  // The refusal is set up first because the arrival of the pack is enough to send the request.
  // Nothing taps a button here, so the later opening is the controller's own retry.
  Receive(SmallCardPack, 1);
  Pass(2);
  EXPECT_EQ(CountRequests("player/openchest"), 3) << "a refusal is not repeated at once";
  Server->Faults.Clear();
  Pass(5);
  WatchOpening();
  EXPECT_EQ(Held(SmallCardPack), 0);
}

TEST(ChestResultTest, IsNewAfterEachUpdateWithContents) {
  ChestResult result;
  EXPECT_TRUE(result.Consumed);
  result.Update(*Json::Deserialize<ChestResult>(R"([{"gems":1,"dupen":5},{"gems":2},{"idx":4,"dupen":3}])"));
  EXPECT_FALSE(result.Consumed);
  // Adds up the duplicates of the whole result, 5 + 3, where the second reward has none. The third
  // reward reports its own idx, 4, and not its position.
  EXPECT_EQ(result.GetEnergyFromDuplicates(), 8u);
  EXPECT_EQ(result.GetAllRewards()[2]->Index(), 4);
  result.Update(*Json::Deserialize<ChestResult>("[]"));
  EXPECT_TRUE(result.Consumed);
}

TEST(StaticChestTest, GivesAmountsToItsItemsAndReadsUnknownKindsAsChests) {
  const auto chest =
      Json::Deserialize<StaticChest>(R"({"t":"Sack","prv_skins":[5,6,7],"prv_quan":[2],"lvl":5,"ao":"1"})");
  EXPECT_EQ(chest->Type, ChestType::Chest);
  EXPECT_TRUE(chest->IsAutoOpen());
  std::string items;
  for (const auto& item : chest->ChestPreviewItems())
    items += std::to_string(dynamic_cast<const Parts::ItemConfig&>(*item).Amount) + " ";
  // prv_quan is shorter than prv_skins: the first item gets 2 and those without an entry get 0.
  EXPECT_EQ(items, "2 0 0 ");
  EXPECT_FALSE(chest->IsLevelRequirementMet(3, false));
  EXPECT_TRUE(chest->IsLevelRequirementMet(3, true));
}

}  // namespace
}  // namespace Zemlo

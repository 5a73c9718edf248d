/*
 * Tests which card sets can be traded or are locked, when event gifts are revealed and how many
 * trades a player has left. The fixture loads a small configuration and a first message that sets
 * the clock and the player. Tests then receive further messages and ask the model again, so the
 * order of the messages within a test matters. TradingLimitsTest adds its own CollectibleRequests,
 * which it refreshes from trades given by their age.
 */
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/locks/CollectibleSetLocks.h"
#include "game/cards/core/logic/CollectibleRequests.h"
#include "game/cards/core/model/CardTrades.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/core/model/ExchangeEvents.h"
#include "game/config/items/StaticItems.h"
#include "parts/core/gifts/Gift.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {
namespace {

// Must equal the "ts" of the message in the fixture's constructor, since event times and the ages
// of trades are measured against it.
constexpr std::int64_t Now = 1'000'000;
constexpr std::int64_t Day = 86400;

// Campaign sets 1 and 2, and the event sets 6 and 7, which belong to the card events 1 and 2.
class CardRulesTest : public ModelTest {
 protected:
  CardRulesTest() {
    // Card 12 is in two sets on purpose, and set 9 has no type, so it falls under DeckType::None.
    Add<StaticCollectibleDecks>({R"(1,{"t":"Campaign","lvl":3,"c1":11,"c2":12,"l2":4})",
                                 R"(2,{"t":"Campaign","c1":21,"c2":12})", R"(6,{"t":"Event","c1":61})",
                                 R"(7,{"t":"Event","c1":71})", R"(9,{"c1":91})"});
    // Event 2 names set 7 before set 6, and a test below expects that order to be kept.
    Add<StaticCollectibleEvents>({R"(1,{"d":[6]})", R"(2,{"d":[7,6]})"});
    Add<StaticExchangeEvents>({R"(1,{"t":"Golden"})", R"(3,{"t":"GoldenEvent"})", R"(4,{"t":"DiamondEvent","ce":2})"});
    for (const char* item : {R"(11,{"t":"Card","q":1,"gc":true})", R"(12,{"t":"Card","q":1})",
                             R"(61,{"t":"Card","q":1,"gc":true})", R"(71,{"t":"Card","q":1,"gc":true,"dc":true})"}) {
      Data->StaticItems->ProcessLine(item);
    }
    // The player's id 5 is also the key under which the tests send the lists of campaign sets.
    Receive(R"({"ts":1000000,"player":{"id":5,"lvl":3}})");
  }

  template <class TGroup>
  void Add(std::initializer_list<const char*> lines) {
    for (const char* line : lines) Data->Get<TGroup>().ProcessLine(line);
  }
  const StaticCollectibleDecks& Sets() { return Data->Get<StaticCollectibleDecks>(); }
  void ReceiveEvents(const std::string& events) { Receive(R"({"season":{"card_events":)" + events + "}}"); }

  // Puts a space after each key, the last one included, so expected strings end with a space.
  static std::string Keys(const StaticCollectibleDecks::Decks& sets) {
    std::string keys;
    for (const auto& set : sets) keys += std::to_string(set->Key) + " ";
    return keys;
  }
};

using Ids = std::vector<std::uint64_t>;

TEST_F(CardRulesTest, FindsTheSetsOfCards) {
  EXPECT_EQ(Keys(Sets().GetAllCollectibleSets()), "1 2 6 7 ");
  EXPECT_EQ(Keys(Sets().GetGroups(DeckType::None)), "9 ");
  EXPECT_EQ(Keys(Sets().GetGroupsContainingItem(12)), "1 2 ");
  EXPECT_EQ(Sets().GetGroupContainingItem(13), nullptr);

  // A set that changes while the game runs.
  Add<StaticCollectibleDecks>({R"(1,{"t":"Event","c1":5,"c2":0,"c3":7,"l2":8,"l3":9})"});
  // The new line replaces set 1 and its type, so the set has to leave the campaign group as well.
  EXPECT_EQ(Keys(Sets().GetGroups(DeckType::Campaign)), "2 ");
  // The zero in c2 is an empty place and is left out.
  EXPECT_EQ(Sets().GetOrDefault(1)->GetItemIds(), (Ids{5, 7}));
  // With the empty place gone, card 7 is the second item of the set. Its level is therefore the 8
  // of l2, not the 9 of l3.
  EXPECT_EQ(Sets().GetOrDefault(1)->GetRequiredLevelForItem(7), 8);
  // Card 12 left the set with the new line, and an unknown card needs level 0.
  EXPECT_EQ(Sets().GetOrDefault(1)->GetRequiredLevelForItem(12), 0);
}

TEST_F(CardRulesTest, KnowsWhichSetsAnExchangeTrades) {
  Receive(R"({"campaign_deck_ids":{"5":[{"id":2,"a":true},{"id":1,"a":false}]}})");
  ReceiveEvents(R"([{"id":1,"s":900000,"e":1100000},{"id":2,"s":1100000,"e":1200000}])");
  const auto traded = [](std::uint64_t event) {
    return StaticCollectibleDecks::GetActiveCollectibleSetsForExchangeEvent(event, Now);
  };
  EXPECT_EQ(traded(1), (Ids{2, 1}));  // also inactive sets
  // Exchange 3 names no card event, so it takes the sets of the one running now: event 1, from
  // 900000 to 1100000, with set 6.
  EXPECT_EQ(traded(3), Ids{6});
  EXPECT_EQ(traded(4), (Ids{7, 6}));  // of an event that has not started
  // An unknown exchange gives an empty list.
  EXPECT_EQ(traded(8), Ids{});

  EXPECT_EQ(ExchangeEvents::GetExchangeEventType(11), ExchangeEventType::Golden);
  EXPECT_EQ(ExchangeEvents::GetExchangeEventType(12), std::nullopt);
  EXPECT_EQ(ExchangeEvents::GetExchangeEventType(61), ExchangeEventType::GoldenEvent);
  EXPECT_EQ(ExchangeEvents::GetExchangeEventType(71), ExchangeEventType::DiamondEvent);  // golden and diamond
}

TEST_F(CardRulesTest, LocksSets) {
  using Kind = std::string;
  // Names the locks in a fixed order, so one string comparison also shows that no other of the
  // three is present. Without a player, the lists of campaign sets play no part.
  const auto locks = [](std::uint64_t set, std::optional<std::int64_t> player) {
    const CollectibleSetLocks found = CollectibleSetLockFactory(player).GetCollectibleSetLocks(set);
    Kind kinds;
    if (found.Contains<UnlockTimeCollectibleSetLock>()) kinds += "time ";
    if (found.Contains<ExpiredEventCollectibleSetLock>()) kinds += "expired ";
    if (found.Contains<InactiveCollectibleSetLock>()) kinds += "inactive ";
    return kinds;
  };
  EXPECT_EQ(locks(6, {}), "");  // the events have not arrived
  ReceiveEvents(R"([{"id":1,"s":900000,"e":1100000,"decks":[{"id":6,"unlock_ts":1000001}]}])");
  // The set unlocks at 1000001, one second from now.
  EXPECT_EQ(locks(6, {}), "time ");
  // Set 7 belongs to event 2 alone, which is not among the events received.
  EXPECT_EQ(locks(7, {}), "expired ");
  ReceiveEvents(
      R"([{"id":1,"s":900000,"e":1000000,"decks":[{"id":6,"unlock_ts":900000}]},{"id":2,"s":1000001,"e":0}])");
  EXPECT_EQ(locks(6, {}), "");  // its event is over, but the next one has it too
  EXPECT_EQ(locks(1, 5), "");   // no list of campaign sets
  Receive(R"({"campaign_deck_ids":{"5":[{"id":1,"a":true}]}})");
  EXPECT_EQ(locks(1, 5), "");
  Receive(R"({"campaign_deck_ids":{"5":[{"id":1,"a":false}]}})");
  EXPECT_EQ(locks(1, 5), "inactive ");
  // Set 2 is absent from the player's list, which counts the same as being listed as inactive.
  EXPECT_EQ(locks(2, 5), "inactive ");
  EXPECT_EQ(locks(1, {}), "");
}

TEST_F(CardRulesTest, RevealsEventRewardsAfterTheEvent) {
  ReceiveEvents(R"([{"id":1,"s":900000,"e":1100000,"decks":[]}])");
  CollectibleEventTimedGiftsTimestampsProvider provider;
  const auto revealedAt = [&](const char* json) {
    return provider.GetTimedGiftTimestamp(*Json::Deserialize<Gift>(json));
  };
  // The gift's time lies within the event, from 900000 to 1100000, so it stays hidden until the
  // end.
  EXPECT_EQ(revealedAt(R"({"ce_id":1,"ts":950000})"), 1100000);
  EXPECT_EQ(revealedAt(R"({"ce_id":1,"ts":800000})"), 0) << "the gift of an earlier run is not hidden again";
  EXPECT_EQ(revealedAt(R"({"ce_id":2})"), 0);  // at once
  // A gift that names no event gets the greatest possible time and not 0, which would mean at
  // once.
  EXPECT_EQ(revealedAt("{}"), std::numeric_limits<std::int64_t>::max());

  ReceiveEvents(R"([{"id":1,"s":7,"e":9,"decks":[{"id":6,"unlock_ts":8},{"id":7,"unlock_ts":7}]}])");
  // The start and one unlock both fall on 7. The list is ascending and holds that time once.
  EXPECT_EQ(CollectiblesDataProvider::CollectibleEvents()->Get(1)->GetUpdateTimestamps(),
            (std::vector<std::int64_t>{7, 8, 9}));
}

class TradingLimitsTest : public CardRulesTest, public Tracked, public IEventListener<CollectibleRequestsDataChanged> {
 protected:
  void OnEvent(CollectibleRequestsDataChanged&) override { ++Changes; }

  // Each trade is a type, its time before now and its further members.
  struct Trade {
    const char* Type;
    std::int64_t Age;
    // Goes into the JSON right after the time, so it is either empty or begins with a comma.
    const char* More;
  };
  // Builds the trades as a JSON object and hands them to Limits. The length of the text so far
  // serves as the key: it grows with each trade, so no two keys are equal. Changes is cleared
  // before the tick, so the count covers what arrives during the tick.
  void Refresh(std::initializer_list<Trade> trades) {
    std::string json;
    for (const Trade& trade : trades) {
      json += (json.empty() ? "\"" : ",\"") + std::to_string(json.size() + 1) + "\":{\"t\":\"" + trade.Type +
              "\",\"d\":" + std::to_string(Now - trade.Age) + trade.More + "}";
    }
    Limits.Refresh(*Json::Deserialize<PlayerItemExchangeActions>("{" + json + "}"));
    Changes = 0;
    Core->Tick();
  }

  CollectibleRequests Limits{Core->Logger, Core->EventsHub};
  int Changes = 0;
};

TEST_F(TradingLimitsTest, CountsTheTradesOfTheLastDay) {
  EXPECT_EQ(Limits.RemainingSendItemActions(), 5);
  Core->EventsHub->Subscribe<CollectibleRequestsDataChanged>(this);
  Refresh({{"Send", 0, R"(,"sc":2)"}});
  EXPECT_EQ(Limits.RemainingSendItemActions(), 0);  // until the server has sent the allowance
  Receive(R"({"setup":{"basic_skin_sends_per_day":5}})");

  // A trade that is exactly a day old still counts and one a second older does not, so 5 - 1 - 2 =
  // 2 are left.
  Refresh({{"Send", Day, R"(,"sc":1)"}, {"Send", 5, R"(,"sc":2)"}, {"Send", Day + 1, R"(,"sc":9)"}});
  EXPECT_EQ(Limits.RemainingSendItemActions(), 2);
  // Each counted trade is given back a day after it was made: Now - Day + Day = Now, and Now - 5 +
  // Day.
  EXPECT_EQ(Limits.NormalSendItemRefreshTimestamps(), (std::vector{Now, Now + Day - 5}));
  EXPECT_GT(Changes, 0);
  Refresh({{"Send", Day, R"(,"sc":1)"}, {"Send", 5, R"(,"sc":2)"}});
  // Dropping the trade that had already expired changes no result, so no event is sent.
  EXPECT_EQ(Changes, 0);
  Refresh({{"Send", 3, R"(,"sc":2)"}, {"Send", 2, R"(,"sc":4)"}});
  // Six sent copies exceed the allowance of 5, and the remainder stops at 0 instead of going to
  // -1.
  EXPECT_EQ(Limits.RemainingSendItemActions(), 0);

  EXPECT_TRUE(Limits.CanRequestItem());
  EXPECT_EQ(Limits.NextItemRequestTimestamp(), 0);
  Refresh({{"Request", Day, ""}, {"Request", 3 * Day, ""}});
  EXPECT_FALSE(Limits.CanRequestItem());
  // The newest request decides: made a day ago, it blocks up to and including this second. One
  // second later the player may ask again.
  EXPECT_EQ(Limits.NextItemRequestTimestamp(), Now);
  Refresh({{"Request", Day + 1, ""}});
  EXPECT_TRUE(Limits.CanRequestItem());
  // This age puts the trade at INT64_MAX, where adding a day would overflow. The result must still
  // lie in the future.
  Refresh({{"Request", Now - INT64_MAX, ""}});
  EXPECT_GT(Limits.NextItemRequestTimestamp(), Now);
}

TEST_F(TradingLimitsTest, AllowsOneTradeInEachExchangeEvent) {
  // The request is nine days old and still blocks its event: the limit is one trade per event, not
  // per day.
  Refresh({{"RequestGolden", 9 * Day, R"(,"ex_id":3,"id":11)"}, {"SendGolden", 0, R"(,"ex_id":4,"id":12,"p":77)"}});
  EXPECT_FALSE(Limits.CanRequestExchangeEventItem(0) || Limits.CanSendExchangeEventItem(0));
  EXPECT_FALSE(Limits.CanRequestExchangeEventItem(3) || Limits.CanSendExchangeEventItem(4));
  // Requests and sent cards are counted apart, so event 3 still allows sending and event 4 still
  // allows a request.
  EXPECT_TRUE(Limits.CanRequestExchangeEventItem(4) && Limits.CanSendExchangeEventItem(3));
  EXPECT_EQ(Limits.GetExchangeEventRequestedCollectible(3), 11u);
  EXPECT_EQ(Limits.GetExchangeEventSentCollectible(4), 12u);
  EXPECT_EQ(Limits.GetExchangeEventSentCollectibleReceiver(4), 77);
  EXPECT_EQ(Limits.GetExchangeEventSentCollectible(3), std::nullopt);
}

}  // namespace
}  // namespace Zemlo

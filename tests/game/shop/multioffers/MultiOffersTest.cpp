/*
 * Checks which groups of offers are running, when they end and whether they are bought. The Offers
 * object exists before any data, so it has to follow the updates that Play delivers.
 */
#include "game/shop/multioffers/MultiOffers.h"
#include "tests/game/flow/EconomyFixture.h"

namespace Zemlo {
namespace {

class MultiOffersTest : public EconomyTest {
 protected:
  static std::string Ids(const std::vector<MultiOffers::Group>& groups) {
    std::string ids;
    for (const auto& group : groups) ids += (ids.empty() ? "" : " ") + std::to_string(group->Id());
    return ids;
  }
  MultiOffers Offers{Provider, Local, Core->EventsHub};
};

TEST_F(MultiOffersTest, AGroupRunsAsLongAsItsFirstOffer) {
  EXPECT_EQ(Ids(Offers.GetGroups(true)), "");
  EXPECT_FALSE(Offers.IsGroupBought(1));
  // Group 3 is listed only when asked for with true, because of its type. Group 4 has an offer
  // without an end, group 5 one of another type and group 6 none, so they are not listed.
  Play(R"({"ts":1000,
      "offers":{"1":{"typ":"MultiOffer","mo":1,"exp":1010,"lim":1,"cnt":1},
                "2":{"typ":"MultiOffer","mo":1,"exp":2000,"lim":1,"cnt":0,"mo_blocked":1},
                "3":{"typ":"MultiOffer","mo":2,"exp":1500,"lim":1,"cnt":1},
                "4":{"typ":"MultiOffer","mo":3,"exp":1500,"lim":1,"cnt":0}, "5":{"typ":"Chain","exp":1500,"lim":0},
                "6":{"typ":"MultiOffer","mo":4,"exp":0,"lim":0}},
      "multioffer_groups":{"1":{"offers":[{"offer_id":1},{"offer_id":2}]}, "2":{"offers":[{"offer_id":3}]},
                           "3":{"typ":"LotteryKey","offers":[{"offer_id":4}]}, "4":{"offers":[{"offer_id":6}]},
                           "5":{"offers":[{"offer_id":5}]}, "6":{}}})");
  Frame();
  EXPECT_EQ(Ids(Offers.GetGroups(true)), "1 2 3");
  EXPECT_EQ(Ids(Offers.GetGroups(false)), "1 2");
  EXPECT_EQ(Offers.GetGroupEndTs(1), 1010);
  EXPECT_EQ(Offers.GetGroupEndTs(4), 0);
  EXPECT_FALSE(Offers.IsGroupBought(1)) << "its second offer is only locked";
  EXPECT_TRUE(Offers.IsGroupBought(2));
  std::vector<std::int32_t> home;
  for (const auto& offer : Offers.GetHomeOffers()) home.push_back(offer->Id());
  EXPECT_EQ(home, (std::vector<std::int32_t>{1, 3, 6}));

  // Eleven seconds lead from 1000 to 1011, past the first offer's end at 1010. Group 1 goes
  // although its second offer would run until 2000.
  for (int second = 0; second < 11; ++second) Frame(1);
  EXPECT_EQ(Ids(Offers.GetGroups(true)), "2 3");
}

}  // namespace
}  // namespace Zemlo

/*
 * Tests the shop of a real server that runs inside the test, mostly through requests of a client
 * over its port. The fixture creates one newcomer, raises her level and keeps her token, so later
 * logins reach the same player. Time is whatever Now holds: a test moves it by days, asks again
 * and compares the JSON answers. World state that no request can set up quickly is written
 * directly through WithWorld.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "server/GameServer.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/Rules.h"
#include "tests/server/ClientFixture.h"

namespace Server::Tests {
namespace {

using namespace std::string_literals;

// Members are destroyed in reverse order, so Phone goes before the server it talks to, and Server
// before Now, which its clock reads.
class ShopTest : public testing::Test {
 protected:
  ShopTest() {
    Options options{.Content = Engine::Application::InstallFolder() / "content", .Developer = true};
    // Now counts seconds but the clock must return nanoseconds. Being atomic, Now can be moved by
    // a test while another thread reads the clock.
    options.Clock = [this] { return Now.load() * NanosecondsPerSecond; };
    Server = std::make_unique<GameServer>(options);
    Client newcomer(Server->Port());
    newcomer.Login();
    _token = newcomer.Token;
    Id = newcomer.Id;
    newcomer.Ask("logged/player/console", {{"param", "levelup 14"}});
  }

  // Opens a new connection with the saved token and returns the answer to init. Phone is null
  // until the first call, so a test must log in before it uses Phone, SpinWith or TakeFreeOffer.
  Json Login(const Json& parameters = Json::object()) {
    Phone = std::make_unique<Client>(Server->Port());
    Phone->Token = _token;
    return Phone->Ask("logged/player/init", parameters);
  }
  Json StartApp() { return Login({{"applaunch", "normal"}}); }
  // Returns false if the gems do not suffice.
  bool SpinWith(Int gems, const std::string& wheel, int times) {
    // The balance is set, not raised, so the outcome tells whether the price is at most this
    // number of gems.
    Server->WithWorld([&](World& world) { world.Players.at(Id).Gems = gems; });
    return !Phone->Ask("logged/player/openwheel", {{"chest_id", std::stoi(wheel)}, {"for_key", 0}, {"ntimes", times}})
                .contains("ymsg");
  }
  void TakeFreeOffer(Int id) { Phone->Ask("logged/offer/freeverify", {{"offer_id", id}}); }

  // This is midnight UTC (20'261 * 86'400), so adding whole days always lands on the start of a
  // day.
  static constexpr Int Sunday = 1'750'550'400;  // 22 June 2025, with an offer
  std::atomic<Int> Now = Sunday;
  std::unique_ptr<GameServer> Server;

  Int Id = 0;
  std::unique_ptr<Client> Phone;

 private:
  std::string _token;
};

// The server may have been restarted since a client heard of the groups.
TEST_F(ShopTest, GroupsOfOffersThatAreOverAreRemoved) {
  // at() throws if the group is missing, so each login must name it, even when it is over; only
  // the del mark tells the two apart.
  const auto isSold = [&] { return !Login()["multioffer_groups"].at("1").contains("del"); };
  std::string sold;
  // Builds a picture of 14 days, such as "--x-x---------", which is printed if the number of sold
  // days is not 2.
  for (int day = 0; day < 14; ++day, Now += SecondsPerDay) sold += isSold() ? 'x' : '-';
  EXPECT_EQ(std::ranges::count(sold, 'x'), 2) << sold;
}

TEST_F(ShopTest, NewcomersHaveTimeToUseAWildCard) {
  constexpr Int WildCard = 401;
  // Level 9 is the last with 30 days for the card; from level 10 on, the test expects 7.
  for (const auto& [level, days] : {std::pair(9, 30), std::pair(10, 7)}) {
    Server->WithWorld([&, level = level](World& world) {
      world.Players.at(Id).Level = level;
      // Replaces all gifts by a single one with id 1 and no end time, so the gift that is left
      // after collecting must be the card with its new "expts".
      GiftsOf(world.Players.at(Id)) = {{1, {{"layout", "Gift"}, {"items", {WildCard}}, {"items_amount", {1}}}}};
    });
    Login();
    Phone->Ask("logged/player/collectgift", {{"gift_id", 1}});
    Server->WithWorld([&, days = days](World& world) {
      const auto& gifts = GiftsOf(world.Players.at(Id));
      // Leaves only the lambda on failure, but that is enough to keep begin() below from being
      // read on an empty container.
      ASSERT_EQ(gifts.size(), 1);
      EXPECT_EQ(gifts.begin()->second["expts"], Now + days * SecondsPerDay);
    });
  }
}

TEST_F(ShopTest, AnOfferOpensItsPopupAtTheFirstStartOfItsDay) {
  const auto isPromoted = [](const Json& login) { return login["offers"]["120"]["prm"] == 1; };
  EXPECT_TRUE(isPromoted(StartApp()));
  EXPECT_FALSE(isPromoted(StartApp()));
  Now += SecondsPerDay;
  EXPECT_FALSE(isPromoted(StartApp()));
  // Counted from Sunday, not from the current Now, so this is the same weekday two weeks later,
  // when the offer is promoted again.
  Now = Sunday + 14 * SecondsPerDay;
  EXPECT_TRUE(isPromoted(StartApp()));
}

TEST_F(ShopTest, BetweenSalesTheUsualOfferIsSold) {
  for (const auto& [offer, product, days] : {std::tuple(115, "gems_chest", 4), {120, "flash_weekend", 3}}) {
    int sold = 0;
    // Now is not set back between the offers: the first is checked on days 0 to 13, the second on
    // days 14 to 27.
    for (int day = 0; day < 14; ++day, Now += SecondsPerDay) {
      // An offer that is missing from the answer yields null, which compares below every number
      // and so counts as not sold.
      const bool isSold = Login()["offers"][std::to_string(offer)]["exp"] > Now.load();
      const Json order = Phone->Ask("logged/offer/addpending", {{"product_id", product}, {"sub_id", offer}});
      // Display and order must agree on each day: an order is accepted exactly while the offer is
      // shown as running.
      EXPECT_EQ(order.contains("add_pending_payment"), isSold) << order;
      sold += isSold;
    }
    EXPECT_EQ(sold, days) << product;
  }
}

TEST_F(ShopTest, AGroupOfOffersIsSoldUntilItsDayEnds) {
  constexpr Int NextDay = Sunday + 4 * SecondsPerDay;
  // Noon of the last day, twelve hours before the group ends.
  Now = NextDay - 12 * SecondsPerHour;
  const auto isSold = [](const Json& login) {
    return login["multioffer_groups"].contains("1") && login["offers"]["131"]["i2"] != 0;
  };
  EXPECT_TRUE(isSold(StartApp()));
  TakeFreeOffer(131);
  EXPECT_TRUE(isSold(StartApp())) << "the next offer costs money";
  Phone->Ask("logged/player/console", {{"param", "buyoffer 132"}});
  EXPECT_TRUE(isSold(StartApp())) << "and the one after that is part of what was paid";

  Now = NextDay;
  // The client stays connected and asks for something unrelated; the end of the group has to reach
  // it without a new login.
  const Json news = Phone->Ask("logged/quests/getquests");
  EXPECT_EQ(news["multioffer_groups"]["1"]["del"], 1);
  EXPECT_EQ(news["offers"]["131"]["i2"], 0) << "a client keeps an icon that is only left out";
}

TEST_F(ShopTest, AWebPurchaseOfAnEndedOfferDoesNotKeepTheNextOneBack) {
  constexpr Int Ended = 999, Locked = 143;
  Server->WithWorld([&](World& world) {
    // Three purchases wait, the ended one in front. Only two are counted below, and they are
    // handed out one per request in their stored order: 143, then 102.
    world.Players.at(Id).States.Load({{"ShopState", {{"WebPurchases", {Ended, Locked, 102}}}}});
  });
  EXPECT_EQ(Login()["external_shop"]["offer_cnt"], 2);
  for (const Int offer : {Locked, Int{102}}) {
    const Json answer = Phone->Ask("logged/player/collectstorepurchase");
    EXPECT_EQ(answer["external_shop_offer"]["id"], offer);
    EXPECT_TRUE(answer["offer_rewards"].contains(std::to_string(offer)));
  }
}

TEST_F(ShopTest, ALatePaymentDoesNotUseUpTheOffersOfTheNextPeriod) {
  const auto buy = [&](const char* id) { Phone->Ask("logged/player/console", {{"param", "buyoffer "s + id}}); };
  const auto countOfLast = [&] { return Phone->Ask("logged/offer/getoffers")["offers"]["143"]["cnt"]; };
  Login();
  buy("141");
  buy("142");
  // The order is placed in the first period, but its receipt arrives four days later, in the next
  // one.
  Phone->Ask("logged/offer/addpending", {{"product_id", "chain_final"}, {"sub_id", 143}});
  Now += 4 * SecondsPerDay;
  // The receipt names the product with a prefix, "game.chain_final", while the order used
  // "chain_final". It is sent as a JSON text inside the JSON request.
  const Json receipt = {{"orderId", "1"}, {"productId", "game.chain_final"}};
  EXPECT_EQ(
      Phone->Ask("logged/offer/androidverify", {{"transaction_data", receipt.dump()}})["payment_status"]["status"],
      "Ok");
  buy("141");
  buy("142");
  // The late payment was accepted, yet the count of the new period is still 0; only the purchase
  // below raises it to 1.
  EXPECT_EQ(countOfLast(), 0);
  buy("143");
  EXPECT_EQ(countOfLast(), 1);
}

TEST_F(ShopTest, AWebPurchaseThatWaitsIsNotSoldAgain) {
  // Returns true if the order is refused. The first order is accepted and stays unpaid; the web
  // purchase, not yet collected, makes the second one fail.
  const auto order = [&] {
    return Phone->Ask("logged/offer/addpending", {{"product_id", "season_pass"}, {"sub_id", 140}}).contains("ymsg");
  };
  Login();
  EXPECT_FALSE(order());
  Phone->Ask("logged/player/console", {{"param", "buyonweb 140"}});
  EXPECT_TRUE(order());
}

TEST_F(ShopTest, AWheelCostsWhatItShows) {
  // The single spin comes again at the end to check its price after eleven spins.
  for (const auto& [price, times] : {std::pair("next_p1", 1), std::pair("next_p10", 10), std::pair("next_p1", 1)}) {
    const Int shown = Login()["player_wheels"]["31"][price];
    // One gem too few must fail and the exact amount must suffice, which together pin down the
    // price.
    EXPECT_FALSE(SpinWith(shown - 1, "31", times));
    EXPECT_TRUE(SpinWith(shown, "31", times)) << price;
  }
}

TEST_F(ShopTest, AChestBringsTheEnergyThatItShows) {
  Login();
  Server->WithWorld([&](World& world) {
    Player& player = world.Players.at(Id);
    player.Gems = 10'000;
    // She owns 99 skins beforehand, so that chests bring duplicates, which are replaced by energy
    // ("dupen").
    for (Int skin = 1001; skin < 1100; ++skin) player.Items[skin] = 1;
  });
  Int energy = Login()["player"]["en"], duplicates = 0;
  for (int times = 0; times < 5; ++times) {
    const Json answer = Phone->Ask("logged/player/openchest", {{"chest_id", 1}, {"ntimes", 10}});
    for (const Json& reward : answer["chest_result"]) {
      const Int instead = reward.value("dupen", Int{0});
      energy += reward.value("en", Int{0}) + instead;
      duplicates += instead > 0;
    }
    // The total is compared after each request of ten chests, so energy that is shown but not
    // credited, or the reverse, is noticed at once.
    EXPECT_EQ(answer["player"]["en"], energy);
  }
  // Without a duplicate the sum above would not have tested the replacement.
  EXPECT_GT(duplicates, 0);
}

TEST_F(ShopTest, TheFirstPrizeIsTheBestOne) {
  const StaticData staticData(Engine::Application::InstallFolder() / "content");
  std::map<std::string, std::map<Int, Int>> gems;  // by list and place
  // The key joins name and season number, so "Continental" with sno 2 becomes the list
  // "Continental2".
  for (const auto& [id, row] : staticData.Entries("static_tournamentrewards"))
    gems[row["m"].get<std::string>() + row["sno"].dump()][row["no"]] = row["reward"].value("gems", Int{0});
  for (const char* group : {"static_hitthreeeventrewards", "static_lotteryeventrewards"})
    for (const auto& [id, row] : staticData.Entries(group)) {
      // Rows without a ranking of gems give an empty array and add no list. In the others the
      // index is the place, starting at 0.
      const Json column = row.value(Json::json_pointer("/reward_ranking/gems"), Json::array());
      for (std::size_t at = 0; at < column.size(); ++at) gems[group + id][static_cast<Int>(at)] = column[at];
    }
  // Guards against tables that were not found, with which the loop below would pass without
  // checking anything.
  EXPECT_GT(gems.size(), 4u);
  for (const auto& [list, places] : gems)
    for (auto next = std::next(places.begin()); next != places.end(); ++next)
      EXPECT_LE(next->second, std::prev(next)->second) << list << ", place " << next->first;
}

}  // namespace
}  // namespace Server::Tests

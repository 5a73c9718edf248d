/*
 * Pushes offers and shop promotions as server JSON and checks the lists that PlayerOffers derives
 * from them. Each kind of offer has its own cache, which selects by type, end time and
 * replacement, and PlayerOffers combines the caches for the shop and home screens. Time matters
 * throughout: "ts" sets the server's clock, frames or the clock's own step advance it, and an
 * offer vanishes once its end is reached. The later tests cover seen marks, energy promotions, an
 * added offer kind, shop images and the throttler behind the update event.
 */
#include "game/config/shop/StaticShops.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/shop/Offers.h"
#include "tests/game/flow/EconomyFixture.h"

namespace Zemlo {
namespace {

class OffersTest : public EconomyTest {
 protected:
  static std::string Ids(const PlayerOffers::List& offers) {
    std::string ids;
    // The separator goes before each id except the first, so the text has no trailing space,
    // unlike the texts built in the tests below.
    for (const auto& offer : offers) ids += (ids.empty() ? "" : " ") + std::to_string(offer->Id());
    return ids;
  }
  PlayerOffers Offers{Provider, Local, Core->EventsHub};
};

TEST_F(OffersTest, EachCacheSelectsItsOwnOffers) {
  EXPECT_EQ(Ids(Offers.GetSpecialOffers(true)), "");
  // The clock stands at 1000, so offer 11 with its end at 900 is over, while an end of 0 means no
  // end. Offers 2 and 12 name the offer they replace in "repl". Offer 7 also carries an id of its
  // own, 70.
  Play(R"({"ts":1000,"offers":{
      "1":{"typ":"Gem","exp":0,"lim":0,"pr":5}, "2":{"typ":"PromoRandomOne","repl":1,"exp":0,"lim":0,"i2":7},
      "3":{"typ":"DailyFree","exp":0,"lim":1,"cnt":1}, "4":{"typ":"GemFirstBuy","repl":0,"exp":0,"lim":0},
      "5":{"typ":"FlashSale","exp":0,"lim":0,"pr":9,"featured":1}, "6":{"typ":"flash","exp":0,"lim":0},
      "7":{"typ":"PromoSeasonAll","repl":0,"exp":0,"lim":0,"pr":3,"id":70}, "8":{"typ":"PromoSeasonAll","exp":0,"lim":0},
      "9":{"typ":"Chain","exp":0,"lim":0,"pr":2}, "10":{"typ":"Chain","exp":0,"lim":0,"pr":1},
      "11":{"typ":"Gem","exp":900,"lim":0}, "12":{"typ":"PromoSeasonAll","repl":11,"exp":0,"lim":0,"i2":7,"pr":0},
      "13":{"typ":"SeasonPass"}}})");
  // Offer 1 is missing because 2 takes its place. Offer 12 is listed although the offer it
  // replaces, 11, has expired, and it can still reach that offer through ReplacedOffer.
  EXPECT_EQ(Ids(Offers.GemOffers.Get()), "2 12");
  EXPECT_EQ(Offers.GemOffers.GetOffer(2)->ReplacedOffer->Id, 1);
  EXPECT_EQ(Offers.GemOffers.GetOffer(12)->ReplacedOffer->Id, 11);
  EXPECT_TRUE(Offers.GemOffers.IsPromoOfferAvailable());
  // Offer 3 has used 1 of its limit of 1. It stays in the list but does not count as new.
  EXPECT_EQ(Ids(Offers.GemOffers.GetFreeOffers()), "3");
  EXPECT_FALSE(Offers.GemOffers.IsSomethingNewInFreeOffers());
  // The type is case-sensitive: offer 6 with the type "flash" is left out.
  EXPECT_EQ(Ids(Offers.FlashOffers.Get()), "5");
  EXPECT_EQ(Ids(Offers.PromoOffers.Get()), "70");
  // The flag decides whether flash offers are included, here offer 5. The two chain offers come in
  // ascending order of "pr", so 10 with 1 precedes 9 with 2.
  EXPECT_EQ(Ids(Offers.GetSpecialOffers(true)), "70 5 10 9");
  EXPECT_EQ(Ids(Offers.GetSpecialOffers(false)), "70 10 9");
  EXPECT_EQ(Ids(Offers.GetFeaturedOffers()), "5");
  EXPECT_EQ(Ids(Offers.GetHomeOffers()), "2 12");
  // Lookup goes by the key in the server's table, 7, although the offer reports 70 as its id.
  EXPECT_EQ(Offers.GetOffer(7)->Price(), 3);
  EXPECT_TRUE(Offers.GetOffer(12)->IsFree());
  EXPECT_EQ(Offers.GetOffer(4), nullptr);
  EXPECT_EQ(Offers.GetSeasonPassOffer()->Id(), 13);
}

TEST_F(OffersTest, RemovesAnExpiredOfferAndNotifiesOnce) {
  Play(R"({"ts":1000,"offers":{"1":{"typ":"Flash","exp":1010,"lim":0},"2":{"typ":"Flash","exp":0,"lim":0}}})");
  // This frame runs before the counter exists, so a notification caused by the push itself is not
  // counted.
  Frame();
  Counter<UpdateOffersEventData> updates;
  EXPECT_EQ(Ids(Offers.FlashOffers.Get()), "1 2");
  // Nine frames of one second bring the clock from 1000 to 1009, one short of the end of offer 1.
  // The next frame reaches 1010, where the offer is already over; the further frames show that no
  // second notification follows.
  for (int second = 0; second < 9; ++second) Frame(1);
  EXPECT_EQ(Ids(Offers.FlashOffers.Get()), "1 2");
  Frame(1);
  Frame(1);
  Frame();
  EXPECT_EQ(updates.Take(), 1);
  EXPECT_EQ(Ids(Offers.FlashOffers.Get()), "2");

  // Five changes between two frames are merged into a single notification.
  for (int change = 0; change < 5; ++change) Offers.FlashOffers.ClearCache();
  Frame();
  Frame();
  EXPECT_EQ(updates.Take(), 1);
}

TEST_F(OffersTest, OffersAreNewUntilSeen) {
  Play(R"({"ts":1000,"offers":{"1":{"typ":"Gem","exp":0,"lim":0},"2":{"typ":"Chain","exp":0,"lim":0}}})");
  EXPECT_TRUE(Offers.IsSomethingNew());
  EXPECT_EQ(Offers.ChainOffers.GetNewChainOffer()->Id(), 2);
  Offers.MarkAsSeenAll();
  EXPECT_FALSE(Offers.IsSomethingNew());
  EXPECT_EQ(Offers.ChainOffers.GetNewChainOffer(), nullptr);
  // Removing offer 2 has to drop its seen mark too, or the next push could not make it new again.
  // Offer 3, a plain Gem offer, does not count as new.
  Play(R"({"offers":{"2":{"del":1},"3":{"typ":"Gem","exp":0,"lim":0}}})");
  EXPECT_FALSE(Offers.IsSomethingNew());
  Play(R"({"offers":{"2":{"typ":"Chain","exp":0,"lim":0}}})");
  EXPECT_TRUE(Offers.IsSomethingNew()) << "an offer that came back counts as seen";

  Offers.MarkAsSeenAll();
  Play(R"({"player":{"id":1,"nj_ts":500}})");
  EXPECT_EQ(Local->SeenGemOffers->Get().size(), 0u) << "the daily reload resets seen offers";
}

TEST_F(OffersTest, ActivePromotionReplacesItsProduct) {
  Data->StaticShops->ProcessLine(R"(1,{"id":1,"pr":10})");
  Data->StaticShops->ProcessLine(R"(2,{"id":2,"pr":20})");
  // Product 3 is a promotion for product 1. It stays out of the list until the server names it in
  // "shop_promo" together with its end time.
  Data->StaticShops->ProcessLine(R"(3,{"id":3,"pr":5,"is_promo":true,"repl":1})");
  const auto products = [&] {
    std::string text;
    for (const auto& product : Offers.EnergyOffers.Get()) text += std::to_string(product->Product->Id.Value()) + " ";
    return text;
  };
  Play(R"({"ts":1000})");
  EXPECT_EQ(products(), "1 2 ");
  EXPECT_FALSE(Offers.EnergyOffers.IsSomethingNew());
  Play(R"({"shop_promo":{"3":1010}})");
  // The promotion takes the position of product 1 instead of being appended, hence "3 2" and not
  // "2 3".
  EXPECT_EQ(products(), "3 2 ");
  EXPECT_TRUE(Offers.EnergyOffers.IsSomethingNew());
  EXPECT_EQ(Offers.EnergyOffers.GetPromoOffer()->ReplacedProduct->Product->Id.Value(), 1);
  const auto promotions = Local->ShopPromotions->Get();
  Play(R"({"login":{"id":2,"token":"t"}})");
  EXPECT_EQ(products(), "1 2 ") << "promotions are per player";
  // Writes the first player's promotions back by hand. The product list is cached, so it is
  // cleared before the next read.
  Local->ShopPromotions->Set(promotions);
  Offers.EnergyOffers.ClearCache();
  EXPECT_EQ(products(), "3 2 ");
  // Twelve seconds lead past the end at 1010. The stored entry remains, as the size of 1 below
  // shows: the end time hides a promotion, not its removal from the local data.
  for (int second = 0; second < 12; ++second) Frame(1);
  EXPECT_EQ(products(), "1 2 ");
  EXPECT_EQ(Offers.EnergyOffers.GetPromoOffer(), nullptr);
  EXPECT_EQ(Local->ShopPromotions->Get().size(), 1u);
}

TEST_F(OffersTest, ShowsTheFirstPromotionInServerOrder) {
  Data->StaticShops->ProcessLine(R"(3,{"id":3,"is_promo":true})");
  Data->StaticShops->ProcessLine(R"(9,{"id":9,"is_promo":true})");
  // Promotion 9 comes first in the JSON although it has the larger id and the earlier end, so
  // neither of these may decide the order.
  Play(R"({"ts":1000,"shop_promo":{"9":1010,"3":1020}})");
  EXPECT_EQ(Offers.EnergyOffers.GetPromoOffer()->Product->Id.Value(), 9);
}

// Refills its cache on every read.
struct KeyOffers : LiveOffers {
  using LiveOffers::LiveOffers;
  bool ShowSpecialOffersInShop() const override { return true; }
  void PreloadCache() override {
    // The flag is set before the base method runs, so that each call finds it raised. This lets an
    // offer disappear by the clock alone, with no event or frame to clear the cache.
    ShouldPreloadCache = true;
    LiveOffers::PreloadCache();
  }
  void Fill(Table& offers, std::int64_t now) override {
    // Passes on just the offers still running at the given time; the cache then keeps those of the
    // type "Key" under their server ids.
    ForEachActive(now, [&](std::int64_t id, const auto& offer) {
      if (offer->Type.Value() == "Key") offers.Set(id, std::make_shared<Logic::Offer>(offer));
    });
  }
};

TEST_F(OffersTest, FeatureCanAddAnOfferKind) {
  const auto keys = std::make_shared<KeyOffers>(Provider, Local, Core->EventsHub);
  // The added kind is found again by its C++ type. ChainOffers yields null because the lookup
  // covers the kinds passed in here, not the built-in ones.
  PlayerOffers all(Provider, Local, Core->EventsHub, {keys});
  EXPECT_EQ(all.GetAdditionalOffers<KeyOffers>(), keys.get());
  EXPECT_EQ(all.GetAdditionalOffers<ChainOffers>(), nullptr);
  EXPECT_EQ(keys->GetOfferToReplace(1), nullptr) << "there are no offers yet";

  Play(R"({"ts":1000,"offers":{"1":{"typ":"Key","exp":1010,"i2":7},"2":{"typ":"Flash","exp":1020,"lim":0,"i2":7}}})");
  EXPECT_EQ(all.GetOffer(1)->Type(), "Key");
  EXPECT_EQ(Ids(all.GetHomeOffers()), "1 2");
  EXPECT_EQ(all.GetSpecialOffersCount(true, false), 1);
  EXPECT_EQ(all.GetSpecialOffersCount(true, true), 2);
  EXPECT_FALSE(keys->IsSomethingNew()) << "seen offers are not tracked";
  // Moves the clock to 1010, the end of offer 1, without running a frame.
  Clock->Step(10);
  EXPECT_EQ(all.GetOffer(1), nullptr);

  // Two caches of the same type could not be told apart by GetAdditionalOffers, so the constructor
  // throws.
  EXPECT_THROW(PlayerOffers(Provider, Local, nullptr, {keys, keys}), std::invalid_argument);
}

TEST_F(OffersTest, ShopImageDependsOnOffersPerRow) {
  Play(R"({"offers":{"1":{"as":1,"am":2,"ab":3,"am2":0}}})");
  const Logic::Offer offer(Live->Offers->Get(1));
  const auto images = [&] {
    std::string text;
    for (int amount : {1, 2, 3}) text += std::to_string(offer.GetShopImage(amount, Data->GameSettings.get())) + " ";
    return text;
  };
  // With one offer per row the image comes from "ab" (3), with two from "am" (2) and with three
  // from "as" (1).
  EXPECT_EQ(images(), "3 2 1 ");
  // The setting makes two per row read "am2", which is 0 here; the other amounts keep their
  // images. Without settings, as in the last check, "am" applies again.
  Set("use_offer_assets_no,2");
  EXPECT_EQ(images(), "3 0 1 ");
  EXPECT_EQ(offer.GetShopImage(2, nullptr), 2u);
}

TEST_F(OffersTest, ThrottlerRunsOnlyTheLastActionInTheNextFrame) {
  std::string ran;
  // The inner lambda copies the name, because it runs in a later frame, when the parameter of the
  // outer one is gone.
  const auto reaction = [&](const char* name) { return [&ran, name] { ran += name; }; };
  struct Owner : Tracked {};
  Owner first, second;
  auto gone = std::make_unique<Owner>();
  // Same event and same owner, so each call replaces the one before and "c" remains. A different
  // event ("d") or a different owner ("e") has its own entry, and "f" is dropped with its owner.
  // This gives "cde".
  for (const char* name : {"a", "b", "c"}) {
    EventThrottler::OncePerFrame<UpdateOffersEventData>(reaction(name), &first);
  }
  EventThrottler::OncePerFrame<RefreshDataEventData>(reaction("d"), &first);
  EventThrottler::OncePerFrame<UpdateOffersEventData>(reaction("e"), &second);
  EventThrottler::OncePerFrame<UpdateOffersEventData>(reaction("f"), gone.get());
  gone.reset();
  EXPECT_EQ(ran, "");
  Frame();
  EXPECT_EQ(ran, "cde");
  Frame();
  EXPECT_EQ(ran, "cde");
}

}  // namespace
}  // namespace Zemlo

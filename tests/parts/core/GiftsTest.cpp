/*
 * Feeds gifts, item lists and rewards from JSON and checks the lists and decisions derived from
 * them. The gift list tests merge JSON into one live collection, the way successive updates
 * arrive, and compare the resulting ids in order. Time is passed in as plain numbers, so the
 * limits can be tested to the second. The providers of timestamps for timed gifts are shared
 * between tests and are cleared after each test of the fixture.
 */
#include "framework/data/Json.h"
#include "parts/core/gifts/GiftSelect.h"
#include "parts/core/gifts/Gifts.h"
#include "parts/core/items/ItemConfig.h"
#include "parts/core/items/ItemsUtils.h"
#include "parts/core/rewards/CoreReward.h"
#include "tests/framework/core/CoreFixture.h"

namespace Parts {
namespace {

// Keeps the order of the list and puts a space after each id, which is why the expected texts end
// in a space.
std::string IdsOf(const Gifts::List& gifts) {
  std::string ids;
  for (const auto& gift : gifts) ids += std::to_string(gift->Id) + " ";
  return ids;
}

std::shared_ptr<Gift> ReadGift(std::string_view json) {
  return Json::Deserialize<Gift>(json);
}

struct GiftsTest : CoreTest {
  // The providers live in a static map, so one that stayed registered would change the visibility
  // of gifts in later tests.
  ~GiftsTest() override { Gifts::TimedGiftsTimestampProviders.clear(); }

  // Merges into what is already there: gifts that the JSON does not mention stay as they are.
  void Merge(std::string_view json) { Live.Update(*Json::Deserialize<Gifts>(json)); }

  Gifts Live;
};

TEST_F(GiftsTest, GroupDeterminesVisibilityAndClaimability) {
  struct Case {
    std::string_view Json;
    GiftGroup Group;
    bool IsVisible, IsToClaim;
  };
  // Visibility and claimability are independent: a lost shield is shown with nothing to claim,
  // while a league gift is hidden but can be claimed. The type may override the layout, as with
  // XpLost in a Normal layout. An unknown layout counts like a missing one.
  const Case cases[] = {
      {R"({"layout":"Normal"})", GiftGroup::Normal, true, true},
      {R"({"layout":"Normal","type":"XpLost"})", GiftGroup::XpLost, true, false},
      {R"({"layout":"Normal","type":"ShLost"})", GiftGroup::ShieldLost, true, false},
      {R"({"type":"ScLost"})", GiftGroup::ScLost, true, true},
      {R"({"layout":"SkinSent"})", GiftGroup::ItemSent, true, true},
      {R"({"layout":"Hit3Global"})", GiftGroup::HitThreeEventGlobal, false, true},
      {R"({"layout":"League","type":"Gems"})", GiftGroup::League, false, true},
      {R"({"layout":"SeasonWrapped"})", GiftGroup::SeasonWrapped, false, true},
      {R"({"layout":"FromTheFuture"})", GiftGroup::None, true, false},
      {"{}", GiftGroup::None, true, false},
  };
  for (const Case& c : cases) {
    const auto gift = ReadGift(c.Json);
    EXPECT_EQ(gift->GetGroup(), c.Group) << c.Json;
    EXPECT_EQ(gift->IsVisible(), c.IsVisible) << c.Json;
    EXPECT_EQ(gift->HasRewardToClaim(), c.IsToClaim) << c.Json;
  }
}

TEST_F(GiftsTest, ListsAreSortedAndReflectUpdates) {
  Merge(R"({"3":{"ts":100,"layout":"Normal"},"7":{"ts":100,"layout":"League"},"8":{"ts":300,"layout":"Battle"},
            "9":{"ts":200,"layout":"JokerCard","expts":1000},"0":{"ts":900,"layout":"Normal"}})");
  // Newest first, and for equal timestamps the higher id first, so 7 stands before 3. Battle gift
  // 8 has a list of its own, and id 0 appears nowhere although it has the latest timestamp.
  EXPECT_EQ(IdsOf(Live.GetGifts({}, false, {})), "9 7 3 ");
  EXPECT_EQ(IdsOf(Live.GetVisibleGifts(0)), "9 3 ");
  EXPECT_EQ(IdsOf(Live.GetGifts(GiftGroup::League)), "7 ");
  EXPECT_EQ(IdsOf(Live.GetGifts(GiftGroup::Battle)), "");
  EXPECT_EQ(IdsOf(Live.GetBattleGifts()), "8 ");
  // The comparison is strict: gift 3 has exactly the timestamp 100 and is not new.
  EXPECT_EQ(IdsOf(Live.GetNewVisibleGifts(100, 0)), "9 ");
  EXPECT_EQ(Live.GetVisibleGiftsToClaimCount(0), 2);

  // Holding the pointer keeps the gift alive after its removal, so the test can see what other
  // holders are left with.
  const auto deleted = Live.Get(9);
  Merge(R"({"9":{"del":1},"3":{"ts":400,"layout":"Normal"}})");
  EXPECT_EQ(IdsOf(Live.GetGifts({}, false, {})), "3 7 ");
  EXPECT_EQ(deleted->Timestamp, 0);  // a retained gift is cleared
  EXPECT_EQ(deleted->GetRewardConfigs().size(), 0u);
}

TEST_F(GiftsTest, OnlyGiftsWithAnExpiryTimeExpire) {
  Merge(R"({"1":{"ts":1,"layout":"Normal"},"2":{"ts":2,"layout":"Normal","expts":1002},
            "3":{"ts":3,"layout":"Normal","expts":90000}})");
  // The usable time ends 2 seconds before the expiry time that was sent: 1002 becomes 1000, and
  // 90000 becomes 89998.
  EXPECT_EQ(Live.Get(2)->EndTimestamp(), 1000);
  EXPECT_EQ(Live.GetVisibleGiftsSoonToExpireCount(0), 1);
  // Soon means less than 86400 seconds ahead. At 3598 gift 3 has exactly 86400 left and is not
  // counted; one second later it is. Gift 2 ended long before but still counts, because nothing
  // has removed it yet.
  EXPECT_EQ(Live.GetVisibleGiftsSoonToExpireCount(89998 - 86400), 1);
  EXPECT_EQ(Live.GetVisibleGiftsSoonToExpireCount(89998 - 86399), 2);
  // The end itself already counts as expired, so 999 removes nothing and 1000 removes gift 2. The
  // result tells whether anything was removed.
  EXPECT_FALSE(Live.RemoveExpired(999));
  EXPECT_TRUE(Live.RemoveExpired(1000));
  EXPECT_EQ(IdsOf(Live.GetVisibleGifts(1000)), "3 1 ");
  EXPECT_TRUE(Live.RemoveExpired(1'800'000'000));
  EXPECT_EQ(IdsOf(Live.GetVisibleGifts(1'800'000'000)), "1 ");
}

// Gives a fixed time to gifts whose JSON carries no timestamp of their own.
struct At500 : ITimedGiftsTimestampsProvider {
  GiftGroup Type() const override { return GiftGroup::CardEvent; }
  std::int64_t GetTimedGiftTimestamp(const Gift&) override { return 500; }
};

TEST_F(GiftsTest, TimedGiftsBecomeVisibleAfterTheirTimestamp) {
  Gifts::TimedGiftsTimestampProviders[GiftGroup::CardEvent] = std::make_shared<At500>();
  Merge(R"({"1":{"layout":"CardEvent","th":20}})");
  // At the timestamp itself the gift is still hidden; it appears one second later.
  EXPECT_EQ(IdsOf(Live.GetVisibleGifts(500)), "");
  EXPECT_EQ(IdsOf(Live.GetVisibleGifts(501)), "1 ");
  EXPECT_EQ(Live.GetCollectibleEventMilestoneGift(20)->Id, 1);
  EXPECT_EQ(Live.GetCollectibleEventMilestoneGift(21), nullptr);
}

TEST(GiftOfABattle, UsesThePlayersPerspective) {
  const auto guilds = ReadGift(R"({"g1":5,"g2":9,"r1":1,"r2":3})");
  // Player guild 9 was sent second, so the sides are swapped for it: it becomes guild 1, on the
  // right, with its own score of 3 against 1. For guild 5 the same battle is lost.
  EXPECT_EQ(guilds->GetGuild1(9), 9);
  EXPECT_EQ(guilds->GetGuild1Side(9), BattleGuildSide::Right);
  EXPECT_EQ(guilds->GetGuild2(9), 5);
  EXPECT_EQ(guilds->GetScore1(9), 3);
  EXPECT_EQ(guilds->GetBattleResult(9), BattleResult::Won);
  EXPECT_EQ(guilds->GetBattleResult(5), BattleResult::Lost);
  EXPECT_EQ(ReadGift(R"({"g1":5,"g2":9,"r1":3,"r2":3})")->GetBattleResult(5), BattleResult::Draw);

  const auto countries = ReadGift(R"({"cc1":"PL","cc2":"DE","r1":3,"r2":1})");
  // A country becomes the sum of its character codes: P is 80 and L is 76, which makes 156. Id 1
  // belongs to neither side, so the order stays as sent.
  EXPECT_EQ(countries->GetGuild1(1), 156);
  EXPECT_EQ(countries->GetScore1(1), 3);

  // BE and CD map to the same number.
  const auto twins = ReadGift(R"({"cc1":"BE","cc2":"CD","cc":"CD","r1":3,"r2":1})");
  EXPECT_EQ(twins->GetGuild1(135), twins->GetGuild2(135));
  // The number 135 fits both sides, so the player's own country code decides. It names CD, the
  // second side, whose 1 loses against 3.
  EXPECT_EQ(twins->GetBattleResult(135), BattleResult::Lost);
}

TEST(GiftRewards, ListsRewardsAndDetails) {
  const auto gift = ReadGift(R"({"type":"Gems","cnt":50,"uncap_cnt":50,"type2":"Xp","cnt2":10,"uncap_cnt2":80,
                                 "type3":"Energy","cnt3":0,"skins":[4,0,6],"skins_amount":[2,1]})");
  const auto configs = gift->GetRewardConfigs();
  // Energy is dropped because its amount is 0. The uncapped amount is reported only where it
  // differs from the granted one: 50 and 50 give none, 10 and 80 give 80.
  ASSERT_EQ(configs.size(), 2u);
  EXPECT_EQ(configs[0].UncappedAmount, std::nullopt);
  EXPECT_EQ(configs[1].UncappedAmount, 80);
  // Skins and amounts are matched by position. Skin 4 gets 2, the entry 0 is no item, and 6 has no
  // amount at its position, so one reward remains.
  ASSERT_EQ(gift->GetItemRewards().size(), 1u);
  EXPECT_EQ(gift->GetItemRewards()[0]->Amount, 2);

  const auto details = Json::Deserialize<GiftDetails>(R"({"Battle":{"xp":5},"Division":{}})");
  const auto all = details->GetAll(GiftDetails::ScoringMode::Default);
  // The scoring mode decides how many lines there are. The plain list keeps a null for a line
  // without details, so positions stay stable, while the other call fills such gaps with objects
  // that carry no rewards.
  ASSERT_EQ(all.size(), 7u);
  EXPECT_TRUE(all[1]->HasAnyRewards());
  EXPECT_EQ(all[2], nullptr);
  const auto full = details->GetAllOrDefaults(GiftDetails::ScoringMode::EachLineGrantsPoints);
  ASSERT_EQ(full.size(), 4u);
  EXPECT_EQ(full[2]->TypeTag(), "T_CHARGER");
  EXPECT_FALSE(full[2]->HasAnyRewards());

  const auto select = Json::Deserialize<GiftSelect>(R"([{"t":"Energy","v":3,"pl":7},{"t":"Xp"}])");
  EXPECT_EQ(select->GetSelection(0)->PlayerId.Value(), 7);
  // The index comes from the position in the array. Positions outside it, on either end, give
  // null.
  EXPECT_EQ(select->GetSelection(1)->Index, 1);
  EXPECT_EQ(select->GetSelection(2), nullptr);
  EXPECT_EQ(select->GetSelection(-1), nullptr);
}

TEST(ItemEntries, CombinesEqualEntries) {
  ItemConfigs items;
  // All four entries have the same id, but only those with equal amounts are merged: 2 + 2 + 2 =
  // 6, while 3 stays separate. The order of first appearance is kept.
  for (std::int64_t amount : {2, 2, 3, 2}) items.push_back(std::make_shared<ItemConfig>(5, amount));
  const ItemConfigs combined = ItemsUtils::CombineItems(items);
  ASSERT_EQ(combined.size(), 2u);
  EXPECT_EQ(std::static_pointer_cast<ItemConfig>(combined[0])->Amount, 6);
  EXPECT_EQ(std::static_pointer_cast<ItemConfig>(combined[1])->Amount, 3);
}

TEST(ItemEntries, FlagExtensionsAreNotDuplicated) {
  ItemExtensionsCollection marks;
  marks.SetState<IsCollectedItemConfigExtension>(true);
  marks.SetState<IsCollectedItemConfigExtension>(true);
  // Adding a flag that is already set is ignored just like setting it twice, so a single reset is
  // enough to empty the collection.
  marks.Add(std::make_shared<IsCollectedItemConfigExtension>());
  EXPECT_EQ(marks.Get().size(), 1u);
  EXPECT_FALSE(marks.GetState<IsSelectedItemConfigExtension>());
  marks.SetState<IsCollectedItemConfigExtension>(false);
  EXPECT_TRUE(marks.Get().empty());

  struct Note : ItemConfigExtension {};
  marks.Add(std::make_shared<Note>());
  marks.Add(std::make_shared<Note>());
  EXPECT_EQ(marks.Get().size(), 2u) << "only flags are deduplicated";
  // Setting replaces all extensions of the type, so the two notes become one.
  marks.SetState(std::make_shared<Note>());
  EXPECT_EQ(marks.Get().size(), 1u);
}

TEST(CoreReward, UnlocksFeatures) {
  const auto featuresOf = [](std::string_view json) {
    return Json::Deserialize<CoreReward>(json)->GetUnlockedFeatures();
  };
  using Features = std::vector<std::string>;
  // The single feature is only a fallback for an empty or missing list. A filled list wins, and
  // "chat" is then ignored.
  EXPECT_EQ(featuresOf(R"({"features":[],"feature":"chat"})"), Features{"chat"});
  EXPECT_EQ(featuresOf(R"({"features":["a","b"],"feature":"chat"})"), (Features{"a", "b"}));
  EXPECT_EQ(featuresOf("{}"), Features{});
}

}  // namespace
}  // namespace Parts

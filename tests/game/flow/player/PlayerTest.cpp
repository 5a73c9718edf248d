/*
 * Checks what a player owns, has seen and can claim, by feeding static config rows and then server
 * messages into the model and asking PlayerInventory and PlayerSeasonPass. What counts as new or
 * seen is kept in Local, so the tests read its fields to follow the result and set them to steer
 * it. Season events and list helpers are checked on plain values.
 */
#include "game/config/items/StaticItems.h"
#include "game/config/season/StaticSeasonPass.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/flow/seasons/PlayerSeasonPass.h"
#include "game/flow/utils/ListExtensions.h"
#include "game/model/league/SeasonEvents.h"
#include "tests/game/flow/EconomyFixture.h"

namespace Zemlo {
namespace {

using PlayerTest = EconomyTest;

TEST_F(PlayerTest, ItemsAreNewUntilSeen) {
  PlayerInventory inventory(Provider, Local, Core->EventsHub);
  for (const char* line : {"|2|4", R"(1,0,Skin,{"t":"Skin"})", R"(7,1,Skin,{"t":"Skin","q":1,"sg":70})",
                           R"(8,1,Card,{"t":"Card","q":1})", R"(9,1,Skin,{"t":"Skin","q":1})"}) {
    Data->StaticItems->ProcessLine(line);
  }
  Core->EventsHub->Rise(Data->StaticItems);
  Play(R"({"ts":1000,"player_items":{"1":{"id":7,"c":2},"2":{"id":8,"c":0}}})");
  EXPECT_TRUE(inventory.HasItem(1)) << "free item";
  EXPECT_TRUE(inventory.HasItem(7));
  // Counts distinct items, not amounts: 1 is free and 7 is owned, while 8 has amount 0 and 9 has
  // no entry. The amount 2 of item 7 counts once.
  EXPECT_EQ(inventory.GetAmountOfItemsPlayerOwn({1, 7, 8, 9}), 2);
  EXPECT_EQ(inventory.GetItems(ItemType::Skin).size(), 1u);
  // What the first inventory message brings is not treated as new, and 0, an id without a config
  // row, gives false too.
  for (std::uint64_t id : {0, 1, 7, 8}) EXPECT_FALSE(inventory.IsItNewItem(id)) << id;
  EXPECT_EQ(Local->SeenItemGroups->Get(), (LocalDataManager::ItemIds{70, 0}));

  Clock->Step(50);
  Play(R"({"player_items":{"3":{"id":9,"c":1}}})");
  EXPECT_TRUE(inventory.IsItNewItem(9));
  EXPECT_EQ(Local->NewItemTs->Get(), 1050);
  const auto isNew = [&](std::uint64_t, std::uint64_t owned) { return inventory.IsItNewItem(owned); };
  EXPECT_TRUE(inventory.IsSomethingNew(isNew));
  inventory.MarkItemAsSeen(9);
  EXPECT_FALSE(inventory.IsSomethingNew(isNew));
  inventory.MarkAsNew(9);
  EXPECT_TRUE(inventory.IsSomethingNew(isNew));

  Play(R"({"login":{"id":2,"token":"t"}})");
  EXPECT_FALSE(inventory.IsItNewItem(1)) << "free items are never new";
}

class SeasonPassTest : public EconomyTest {
 protected:
  SeasonPassTest() {
    for (const char* line :
         {"|1|3",
          R"(1,4,{"no":1,"pts":100,"normal":{"gems":1},"premium":{"gems":10,"en":5,"items":[7],"items_amount":[2]}})",
          R"(2,4,{"no":2,"pts":300,"normal":{"gems":2},"premium":{"gems":5,"items":[7]}})",
          R"(3,4,{"no":3,"pts":1000,"final":1,"repeat_pts":200,"normal":{"gems":3},"premium":{"gems":4}})"}) {
      Data->StaticSeasonPass->ProcessLine(line);
    }
    Play(R"({"ts":1000,"season":{"no":4},"player":{"id":1,"spass":{"pts":50,"tkn_n":0,"tkn_p":0,"ex":2000}}})");
  }
  static int NoOf(const PlayerSeasonPass::Tier& tier) { return tier ? tier->No : 0; }
  // Writes rewards in list order, so the expected strings also fix that order. Gems appear as "10
  // ", items as "7x2 " and energy as "5en ".
  static std::string Gems(const Configs& configs) {
    std::string text;
    for (const auto& config : configs) {
      if (const auto* gems = dynamic_cast<GemConfig*>(config.get())) text += Format("{0} ", gems->Amount);
      if (const auto* item = dynamic_cast<ItemConfig*>(config.get()))
        text += Format("{0}x{1} ", item->Id, item->Amount);
      if (const auto* energy = dynamic_cast<EnergyConfig*>(config.get())) text += Format("{0}en ", energy->Amount);
    }
    return text;
  }

  PlayerSeasonPass Pass{Provider, Local, Core->EventsHub};
};

TEST_F(SeasonPassTest, ReportsClaimableRewards) {
  EXPECT_FALSE(Pass.AnyTierCanBeClaimed());
  EXPECT_EQ(NoOf(Pass.GetFirstToReach()), 1);
  // 350 points reach tiers 1 and 2 but not 3, which needs 1000. Fields left out of the message
  // keep their values, so tkn_p is still 0 and tier 1 has only its normal reward claimed.
  Play(R"({"player":{"spass":{"pts":350,"tkn_n":1}}})");
  const auto tiers = Data->StaticSeasonPass->Get(4);
  EXPECT_FALSE(Pass.CanBeClaimed(tiers[0], false));
  EXPECT_TRUE(Pass.CanBeClaimed(tiers[0], true));
  EXPECT_TRUE(Pass.IsClaimed(tiers[0], false));
  EXPECT_EQ(NoOf(Pass.GetFirstToClaim(false)), 2);
  EXPECT_EQ(NoOf(Pass.GetFirstToClaim(true)), 1);
  EXPECT_EQ(NoOf(Pass.GetLastClaimed(false)), 1);
  EXPECT_EQ(NoOf(Pass.GetFirstToReach()), 3);
  // Tier 1 gives only its premium part, as its normal gem is claimed. Tier 2 gives its 2 normal
  // gems, then one of item 7, since items_amount is absent, and 5 gems.
  EXPECT_EQ(Gems(Pass.GetAllUncollectedRewards(1000, 4)), "7x2 10 5en 2 7x1 5 ");
  EXPECT_EQ(Gems(Pass.GetAllUncollectedRewards(1000, 4, false)), "2 ");
  EXPECT_EQ(Gems(Pass.SumPremiumRewards(4, true)), "5en 15 7x3 ");
  EXPECT_EQ(Pass.GetReachedPremiumTiersWithEnergyCount(), 1);

  // The clock reaches 2000, which equals ex, and the pass already counts as over.
  Clock->Step(1000);
  EXPECT_FALSE(Pass.CanBeClaimed(tiers[0], true)) << "the pass is over";
  // The final tier pays at 1000 points and again every 200, so 1450 points give three payments, at
  // 1000, 1200 and 1400. One is taken, which leaves two of 3 gems. Premium rewards are no longer
  // listed once the pass is over.
  Play(R"({"player":{"spass":{"pts":1450,"tkn_n":3,"final_cnt_free":1}}})");
  EXPECT_EQ(Gems(Pass.GetAllUncollectedRewards(2000, 4)), "3 3 ");
}

TEST_F(SeasonPassTest, PointChangeUpdatesTimestampAndPassOffer) {
  Play(R"({"player":{"gems":5}})");
  EXPECT_EQ(Local->SeasonPointsChangedTs->Get(), 0) << "the initial points are not a change";
  Local->SeasonPassNoEnergyPopupCooldownTs->Set(5000);
  Play(R"({"player":{"spass":{"pts":120}}})");
  EXPECT_EQ(Local->SeasonPointsChangedTs->Get(), 1000);
  EXPECT_EQ(Local->SeasonPassNoEnergyForceChance->Get(), 100);
  EXPECT_EQ(Local->SeasonPassNoEnergyPopupCooldownTs->Get(), 0);
  EXPECT_TRUE(Pass.ShouldShowBadge());
  Local->SeasonPassPanelSeenTs->Set(1000);
  EXPECT_FALSE(Pass.ShouldShowBadge());

  Local->SeasonPassLastReachedMilestoneNo->Set(1);
  // Points falling from 120 to 20 are taken as a sign of another season, so the stored milestone
  // is reset.
  Play(R"({"player":{"spass":{"pts":20}}})");
  EXPECT_EQ(Local->SeasonPassLastReachedMilestoneNo->Get(), 0) << "another season";
}

TEST(SeasonEventsTest, ReturnsTheFirstActiveEvent) {
  const auto events =
      Json::Deserialize<SeasonEvents<SeasonEvent>>(R"([{"id":1,"s":100,"e":150},{"id":2,"s":200,"e":300}])");
  const auto activeAt = [&](std::int64_t now) {
    const auto event = events->GetActive(now);
    return event ? event->Id.Value() : 0;
  };
  // The start second belongs to an event and the end second does not: 100 and 200 are active, 300
  // is not.
  EXPECT_EQ(activeAt(100), 1u);
  EXPECT_EQ(activeAt(160), 0u);
  EXPECT_EQ(activeAt(200), 2u);
  EXPECT_EQ(activeAt(300), 0u);
  EXPECT_EQ(events->GetTimedEvents().size(), 2u);
}

TEST(ListExtensionsTest, ShuffleKeepsElementsAndPopRemovesTheLast) {
  std::vector<int> list{1, 2, 3, 4, 5};
  ListExtensions::Shuffle(list);
  // Only the elements are checked, because a shuffle may happen to leave the order unchanged.
  EXPECT_EQ(std::set<int>(list.begin(), list.end()).size(), 5u);
  const int last = list.back();
  EXPECT_EQ(ListExtensions::Pop(list), last);
  EXPECT_EQ(list.size(), 4u);
  list.clear();
  EXPECT_THROW(ListExtensions::Pop(list), std::out_of_range);
}

}  // namespace
}  // namespace Zemlo

/*
 * Checks how rewards and season pass tiers are read from JSON, patched, filtered, combined and
 * claimed. Configs parsed by a Reward pass through the item views registered in the scene, and a
 * helper turns the resulting list into a short text, so that content and order are compared in one
 * step. The fixture therefore registers a view before a test calls Get, and destroys the scene
 * afterwards.
 */
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"
#include "game/config/rewards/ItemConfigUtils.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/Reward.h"
#include "game/config/season/Divisions.h"
#include "game/config/season/StaticSeasonPass.h"
#include "tests/framework/core/CoreFixture.h"

namespace Zemlo {

// Accepts every config except feature rewards.
struct AnyItemView : ItemBase {
  void Setup(IItemConfig&) override {}
  bool IsValid(const IItemConfig& config) const override {
    return dynamic_cast<const FeatureRewardConfig*>(&config) == nullptr;
  }
};

class RewardTest : public CoreTest {
 protected:
  RewardTest() {
    SceneObject& host = SceneObject::Create("Items");
    host.AddComponent<Items>().Add(host.AddComponent<AnyItemView>());
  }
  ~RewardTest() override { SceneTree::DestroyAll(); }

  // Tokens follow the order of the list and each ends with a space, hence the trailing spaces in
  // the expected texts. An empty list gives an empty text.
  static std::string Describe(const Configs& configs) {
    std::string text;
    for (const auto& config : configs) {
      if (auto* item = dynamic_cast<ItemConfig*>(config.get())) text += Format("{0}x{1} ", item->Id, item->Amount);
      if (auto* gems = dynamic_cast<GemConfig*>(config.get())) text += Format("{0}gems ", gems->Amount);
      if (auto* xp = dynamic_cast<XpConfig*>(config.get())) text += Format("{0}xp ", xp->Amount);
      if (auto* percent = dynamic_cast<XpPercentConfig*>(config.get())) text += Format("{0}% ", percent->Percent());
      if (dynamic_cast<MountOverlayConfig*>(config.get()) != nullptr) text += "overlay ";
      if (dynamic_cast<SeasonPointsConfig*>(config.get()) != nullptr) text += "season ";
    }
    return text;
  }
  static std::shared_ptr<Reward> Read(std::string_view json) { return Json::Deserialize<Reward>(json); }
};

TEST_F(RewardTest, IncludesOnlyConfigsThatHaveAView) {
  // Item id 0 and the zero xp are dropped. Item 5 takes the amount 2, while 7 has no amount of its
  // own and counts as 1.
  auto reward = Read(R"({"items":[5,0,7],"items_amount":[2],"gems":3,"xp":0,"xp_pct":12.5,"feature":"chat",
                         "mgt":"fire","mgtdays":3,"spass_pts":4})");
  EXPECT_EQ(Describe(reward->Get()), "overlay 5x2 7x1 3gems 12.5% season ");
  // 12.5% of the 400 xp between 100 and 500 is 50.
  EXPECT_EQ(reward->GetExactXpFromXpPercent(100, 500), 50);
  // Fields absent from the update keep their values.
  reward->Update(*Read(R"({"gems":9})"));
  EXPECT_EQ(Describe(reward->Get()), "overlay 5x2 7x1 9gems 12.5% season ");

  SceneTree::DestroyAll();
  EXPECT_EQ(Describe(Read(R"({"gems":3})")->Get()), "");
}

TEST_F(RewardTest, ReflectsAPatchThatEmptiesTheReward) {
  auto rewards = std::make_shared<DivisionBattleRewards>("static_divisionbattlerewards");
  rewards->ProcessLine(R"(1,{"rewards":{"gems":3}})");
  const auto reward = rewards->GetReward(1);
  EXPECT_EQ(Describe(reward->Get()), "3gems ");
  // The key is the same, so the Reward obtained earlier changes in place.
  rewards->ProcessLine(R"(1,{"rewards":{}})");
  EXPECT_EQ(Describe(reward->Get()), "");
}

TEST_F(RewardTest, CombinesAmounts) {
  const Configs configs = Read(R"({"items":[5,6,5],"items_amount":[1,1,2],"gems":10,"spass_pts":4})")->Get();
  Configs twice = configs;
  twice.insert(twice.end(), configs.begin(), configs.end());
  // Item 5 occurs twice in each copy, so (1 + 2) * 2 = 6. The season points are left out of the
  // result.
  EXPECT_EQ(Describe(ItemConfigUtils::CombineItems(twice)), "5x6 6x2 20gems ");
  // Mapped items are replaced where they stand and nothing is merged.
  EXPECT_EQ(Describe(ItemConfigUtils::UnwrapResources(configs, {{5, ItemType::Xp}, {6, ItemType::Gems}}, false)),
            "1xp 1gems 2xp 10gems season ");

  auto capped = std::make_shared<XpConfig>(10, 15)->Add(std::make_shared<XpConfig>(20).get());
  EXPECT_EQ(std::static_pointer_cast<XpConfig>(capped)->UncappedAmount, 35);
  const IconConfig icon(1, 1);
  EXPECT_TRUE(icon.IsSameAs(IconConfig(2, 1)));
  EXPECT_EQ(std::make_shared<IconConfig>(2, 1)->Add(&icon), nullptr);
  EXPECT_EQ(std::make_shared<GemConfig>(1)->Add(nullptr), nullptr);
}

TEST_F(RewardTest, SeasonPassTiersCanBeClaimedOnce) {
  auto pass = std::make_shared<StaticSeasonPass>("static_seasonpasses");
  // Announces one column between key and JSON, the season, so it precedes the lines.
  pass->ProcessLine("|1|3");
  pass->ProcessLine(R"(1,7,{"no":1,"pts":300,"normal":{"gems":1},"premium":{"gems":2,"is_special":1}})");
  pass->ProcessLine(R"(2,7,{"no":2,"pts":100,"normal":{"gems":1}})");
  pass->ProcessLine(R"(3,7,{"no":3,"pts":1000,"final":1,"repeat_pts":200,"normal":{"gems":1}})");
  // Tier n owns bit n - 1 of tkn_n, so 2 marks tier 2 as taken.
  auto player = Json::Deserialize<PlayerSeasonPassData>(R"({"pts":350,"tkn_n":2,"ex":500,"final_cnt_free":1})");
  EXPECT_EQ(pass->GetFirst(player.get(), 7)->No, 3);
  EXPECT_EQ(pass->GetFirst(nullptr, 7)->No, 3);
  // Tiers are sorted by points, not by number: 100, 300, 1000 gives 2, 1, 3.
  EXPECT_EQ(pass->Get(7).front()->No, 2);
  EXPECT_EQ(pass->GetLast(8), nullptr);

  const auto tiers = pass->Get(7);
  const auto first = tiers[1], second = tiers[0], last = tiers[2];
  EXPECT_TRUE(first->IsSpecial());
  EXPECT_TRUE(first->CanRewardBeClaimed(player.get(), false));
  EXPECT_FALSE(second->CanRewardBeClaimed(player.get(), false)) << "taken";
  EXPECT_FALSE(last->CanRewardBeClaimed(player.get(), false)) << "not reached";
  player->SetAsTaken(1, false);
  EXPECT_TRUE(first->CanAnyRewardCanBeClaimed(player.get(), 499));
  EXPECT_FALSE(first->CanAnyRewardCanBeClaimed(player.get(), 500)) << "the pass is over";

  player->Points.Update(1450);
  // (1450 - 1000) / 200 gives 2 repeats. The first claim makes 3, less the 1 already claimed.
  EXPECT_EQ(last->FinalFreeRewardsToClaim(player.get()), 2);
  EXPECT_EQ(first->FinalFreeRewardsToClaim(player.get()), 0);
  player->SetAsTaken(32, true);
  EXPECT_EQ(player->GetMaxTakenNo(true), 32);
  EXPECT_EQ(player->GetMaxTakenNo(false), 2);
}

}  // namespace Zemlo

/*
 * Checks the arithmetic of milestones: which threshold comes next for given points, how many
 * milestones count and what each one yields. The first two tests read a set straight from JSON
 * through Read(). The third loads it as a line of the static table, because there a later line can
 * delete it while a caller still holds it.
 */
#include "game/config/StaticData.h"
#include "game/config/rewards/Milestones.h"
#include "tests/framework/core/CoreFixture.h"

namespace Zemlo {
namespace {

struct MilestonesTest : CoreTest {
  static std::shared_ptr<StaticMilestoneReward> Read(std::string_view json) {
    return Json::Deserialize<StaticMilestoneReward>(json);
  }
};

TEST_F(MilestonesTest, FindsNextAndLastThresholdForPoints) {
  const auto set = Read(R"({"ths":[10,20,30]})");
  struct Case {
    std::uint64_t Points;
    std::optional<std::uint64_t> Next;
    std::optional<std::int32_t> NextIndex;
    std::uint64_t Last;
  };
  // Reaching a threshold exactly counts: 10 points give 20 as next, index 1, and 10 as last. At 30
  // nothing follows, and below 10 the last one is 0.
  for (const Case& c : {Case{9, 10, 0, 0}, Case{10, 20, 1, 10}, Case{15, 20, 1, 10}, Case{30, {}, {}, 30}}) {
    EXPECT_EQ(set->NextThresholdPoints(c.Points), c.Next) << c.Points;
    EXPECT_EQ(set->NextThresholdIndex(c.Points), c.NextIndex) << c.Points;
    EXPECT_EQ(set->LastReachedThresholdPoints(c.Points), c.Last) << c.Points;
    EXPECT_EQ(set->GetLastReachedThreshold(c.Points), c.Last) << c.Points;
  }
  EXPECT_EQ(Read("{}")->MaxPoints(), 0u);
  EXPECT_EQ(Read("{}")->NextThresholdIndex(0), std::nullopt);
}

TEST_F(MilestonesTest, CountsOnlyMilestonesWithRewards) {
  const auto count = [&](std::string_view json) {
    // Discards what earlier readings have logged, so the search below sees only this one.
    Logged();
    const std::int32_t steps = Read(json)->GetMilestonesCount();
    return std::pair(steps, Logged().find("Invalid data in static_milestonerewards") != std::string::npos);
  };
  EXPECT_EQ(
      count(R"({"ths":[10,20,30],"reward":{"items":[[1],[2],[3]],"items_amount":[[1],[1],[1]],"assets":[1,2,3]}})"),
      std::pair(3, false));
  EXPECT_EQ(count(R"({"ths":[10,20,30],"reward":{"items":[[1],[2]],"items_amount":[[1],[1]],"assets":[1,2]}})"),
            std::pair(2, true));
  // The count ends at the zero threshold: 30 comes after it and is not counted either, and nothing
  // is logged.
  EXPECT_EQ(count(R"({"ths":[10,0,30],"reward":{"items":[[1],[2],[3]]}})"), std::pair(1, false));
  EXPECT_EQ(count("{}"), std::pair(0, false));
}

TEST_F(MilestonesTest, BuildsRewardsForEachMilestone) {
  StaticData data;
  data.Get<StaticMilestoneRewards>().ProcessLine(
      R"(5,{"ths":[10,20],"reward":{"items":[[7,0,8],[9]],"items_amount":[[3]],"gems":[0,4],"energy":[2],"xp_pct":[1.5]}})");
  const auto set = data.Get<StaticMilestoneRewards>().GetById(5);
  ASSERT_NE(set, nullptr);
  const Configs first = set->GetMilestoneReward(0);
  // Items 7 and 8, energy and xp_pct make four; item id 0 and zero gems yield nothing. Item 8 has
  // no amount of its own and falls back to 1.
  ASSERT_EQ(first.size(), 4u);
  EXPECT_EQ(std::static_pointer_cast<ItemConfig>(first[0])->Amount, 3);
  EXPECT_EQ(std::static_pointer_cast<ItemConfig>(first[1])->Id, 8u);
  EXPECT_EQ(std::static_pointer_cast<ItemConfig>(first[1])->Amount, 1);
  // GetRewards counts from 1, so 2 means item 9 and 4 gems, and 0 has nothing. GetMilestoneReward
  // and GetMilestone count from 0.
  EXPECT_EQ(set->Reward->GetRewards(2).size(), 2u);
  EXPECT_EQ(set->Reward->GetRewards(0).size(), 0u);
  EXPECT_EQ(set->GetMilestone(1)->Threshold, 20u);
  EXPECT_EQ(set->GetMilestoneReward(9).size(), 0u);

  data.Get<StaticMilestoneRewards>().ProcessLine("5,del");
  EXPECT_EQ(set->GetMilestoneReward(0).size() + set->Reward->GetRewards(2).size(), 0u)
      << "retained objects are cleared";
}

}  // namespace
}  // namespace Zemlo

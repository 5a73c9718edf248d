/*
 * Feeds six reward rows into the level unlock controller and checks their order, the icon found
 * for a feature and the level at which a reward opens. The fixture's constructor loads the rows,
 * and the expectations rest on their keys, rlvl and a1 values.
 */
#include "parts/dormant/levelunlock/LevelUnlockController.h"
#include "tests/parts/dormant/ModuleTest.h"

namespace Parts {
namespace {

struct UnlockStaticModel : EmptyStaticModel, ILevelUnlockStaticModel {
  const Parts::FeatureRewards& FeatureRewards() const override { return Rewards; }

  Parts::FeatureRewards Rewards{"rewards"};
};

class LevelUnlockTest : public ModuleTest<LevelUnlockController, SmallModel, UnlockStaticModel> {
 protected:
  LevelUnlockTest() {
    for (const char* line :
         {R"(1,{"rlvl": 5, "a1": 71, "reward": {"feature": "cards"}})",
          R"(2,{"rlvl": 2, "a1": 72, "reward": {"features": ["chat"]}})",
          R"(3,{"rlvl": 5, "reward": {"feature": "wheel"}})", R"(4,null)",
          R"(5,{"rlvl": 3, "a1": 75, "reward": {"feature": "cards"}})", R"(6,{"rlvl": 1, "a1": 76})"}) {
      Statics->Rewards.ProcessLine(line);
    }
  }
};

TEST_F(LevelUnlockTest, RewardsAreListedByLevel) {
  std::vector<std::int32_t> keys;
  for (const auto& reward : Controller->GetAllRewards()) keys.push_back(reward->Key);
  // Sorted by rlvl; rows 1 and 3 share level 5 and stay in key order. Row 4 is null and yields no
  // reward.
  EXPECT_EQ(keys, (std::vector<std::int32_t>{6, 2, 5, 1, 3}));
}

TEST_F(LevelUnlockTest, AFeatureHasTheIconOfTheFirstRewardThatNamesIt) {
  const auto* icons = PartsContainer::Get<IFeatureIcons>();
  ASSERT_NE(icons, nullptr);
  // Rows 1 and 5 both name cards. Row 1 wins although row 5 opens at a lower level, so the sorted
  // order does not decide.
  EXPECT_EQ(icons->GetFeatureIconId("cards"), 71u);
  for (const char* name : {"wheel", "chat", "Cards", ""}) EXPECT_EQ(icons->GetFeatureIconId(name), 0u) << name;
  EXPECT_EQ(Controller->GetAllRewards()[0]->GetFeatureIconId(), 0u) << "an icon without a feature";
}

TEST_F(LevelUnlockTest, ARewardOpensAtItsLevel) {
  const auto reward = Controller->GetAllRewards().back();  // level 5
  Model->ThePlayer->Level.Update(4);
  EXPECT_FALSE(Controller->IsRewardUnlocked(reward.get()));
  Model->ThePlayer->Level.Update(5);
  EXPECT_TRUE(Controller->IsRewardUnlocked(reward.get()));
  EXPECT_FALSE(Controller->IsRewardUnlocked(nullptr));
  // Without a player there is no level to compare, and the reward counts as locked.
  Model->ThePlayer = nullptr;
  EXPECT_FALSE(Controller->IsRewardUnlocked(reward.get()));
}

}  // namespace
}  // namespace Parts

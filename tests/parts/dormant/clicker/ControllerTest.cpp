/*
 * Starts cooking mini games through the controller and follows the promise that it returns until
 * it succeeds, fails or is interrupted. The static data offers one recipe with three stages, and
 * the panel recorder stands in for the player's screen. A test ends a game either by calling the
 * config's callback or by letting go of the config.
 */
#include "parts/core/contracts/StaticContracts.h"
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"
#include "parts/dormant/clicker/model/stage/CollectionOfStages.h"
#include "tests/parts/dormant/ModuleTest.h"

namespace Parts::ClickerMiniGames {

namespace {

struct ClickerItem : IStaticItem {
  std::uint64_t IconAssetId() const override { return 0; }
  bool IsCookingRecipe() const override { return true; }
  std::int32_t GetNameTag() const override { return 0; }
  std::int32_t GetQuality() const override { return 1; }
};

// Item 7 has three stages, of which the configuration of the second is missing.
struct ClickerItems : IStaticItems {
  ClickerItems() {
    Item->SetExtensionData("games",
                           *Json::Deserialize<ClickerMiniGamesData>(
                               R"([{"cfg": 1, "vis": "Slicing"}, {"cfg": 9}, {"cfg": 2, "vis": "PanCooking"}])"));
  }
  std::vector<std::uint64_t> GetCookingRecipes() override { return {7}; }
  // Any id other than 7 gives null, which leads to the error about missing data for recipe 8.
  std::shared_ptr<IStaticItem> FindItem(std::uint64_t id) const override { return id == 7 ? Item : nullptr; }

  const std::shared_ptr<ClickerItem> Item = std::make_shared<ClickerItem>();
};

struct ClickerTestStatic : EmptyStaticModel, IClickerMiniGamesStaticModel {
  ClickerTestStatic() {
    // Begins with the quote that closes the StageType value, so it fits only directly behind the
    // type name. Ids 1 and 2 get a config, and 9 is left out on purpose.
    const std::string rest =
        R"(", "TapAddAmount": 1, "ProgressBarActionConfig": {"Elements": [{"Size": 1, "RatingValue": 1}]}})";
    for (const auto& [id, type] : std::map<int, std::string>{{1, "RepeatingClick"}, {2, "StageOneClickZones"}}) {
      Configs.ProcessLine(std::to_string(id) + "," + ToJson(R"({"StageType": ")" + type + rest));
    }
  }
  IStaticItems* Items() const override { return &TheItems; }
  const StaticClickerMiniGameConfigs* ClickerMiniGameConfigs() const override { return &Configs; }

  // Mutable because the const accessor has to hand out a non-const pointer.
  mutable ClickerItems TheItems;
  StaticClickerMiniGameConfigs Configs{"clicker"};
};

}  // namespace

class ClickerController : public ModuleTest<ClickerMiniGamesController, SmallModel, ClickerTestStatic> {
 protected:
  // Returns the outcome of the promise, or an empty text while it is pending.
  std::string Play(std::uint64_t recipeId) {
    // The outcome is a member because the callbacks may run long after this method has returned.
    // It is cleared first, so an earlier game cannot be mistaken for this one. If the promise is
    // settled at once, the text is already there on return.
    Outcome.clear();
    Controller->PlayMiniGames(1, recipeId, 100, 50)
        .Then([this](const MiniGamesResult& result) {
          Outcome = result.GameResult == StageGameEndResult::Success ? "success" : "interrupted";
        })
        .Catch([this](std::exception_ptr error) { Outcome = DescribeException(error); });
    return Outcome;
  }

  std::shared_ptr<const MiniGamePanelConfig> Shown() const {
    // Looking up a panel that was not shown adds a null entry to the map, and the result is null.
    // Tests that need an empty map therefore have to check it before calling this.
    return std::dynamic_pointer_cast<const MiniGamePanelConfig>(Panels->Shown["ClickerMiniGames"]);
  }

  std::string Outcome;
};

TEST_F(ClickerController, PlaysTheStagesOfTheRecipeThatAreConfigured) {
  EXPECT_EQ(Play(7), "");
  ASSERT_NE(Shown(), nullptr);
  const CollectionOfStages& stages = *Shown()->CollectionOfStages;
  // Of the configs 1, 9 and 2, the missing 9 is skipped rather than ending the game. The stages
  // close up, so index 1 holds config 2 together with its own look, PanCooking.
  ASSERT_EQ(stages.StagesCount(), 2);
  EXPECT_EQ(stages.GetStage(0)->StageType(), StageType::RepeatingClick);
  EXPECT_EQ(stages.GetStage(1)->StageType(), StageType::StageOneClickZones);
  EXPECT_EQ(stages.GetStage(1)->Config().VisualizationType(), VisualizationType::PanCooking);
  Shown()->OnFinishAllStages({.GameResult = StageGameEndResult::Success, .Bonuses = {100, 0}});
  EXPECT_EQ(Outcome, "success");
}

TEST_F(ClickerController, EndsEvenIfNothingCanBePlayed) {
  EXPECT_EQ(Play(8), "std.runtime_error: Cant find mini games data for itemId:8");
  EXPECT_TRUE(Panels->Shown.empty());
  EXPECT_EQ(Play(7), "");
  // Destroys the only config kept by the recorder, without calling its callback. The promise must
  // still be settled, or whoever waits for the game would wait forever.
  Panels->Shown.clear();
  EXPECT_EQ(Outcome, "interrupted") << "the panel was queued, but not shown";
  // A refused panel ends the same way: its config is dropped inside ShowPanel, so the outcome is
  // known before Play returns.
  Panels->Accepts = false;
  EXPECT_EQ(Play(7), "interrupted");
}

}  // namespace Parts::ClickerMiniGames

#include "framework/data/Json.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/contracts/StaticContracts.h"
#include "parts/dormant/clicker/model/controller/ClickerMiniGamesController.h"
#include "parts/dormant/clicker/model/stage/CollectionOfStages.h"
#include "tests/parts/view/SmallGame.h"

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
  std::shared_ptr<IStaticItem> FindItem(std::uint64_t id) const override { return id == 7 ? Item : nullptr; }

  const std::shared_ptr<ClickerItem> Item = std::make_shared<ClickerItem>();
};

struct ClickerTestStatic : StaticModel, IClickerMiniGamesStaticModel {
  ClickerTestStatic() {
    const std::string rest =
        R"(", "TapAddAmount": 1, "ProgressBarActionConfig": {"Elements": [{"Size": 1, "RatingValue": 1}]}})";
    for (const auto& [id, type] : std::map<int, std::string>{{1, "RepeatingClick"}, {2, "StageOneClickZones"}}) {
      Configs.ProcessLine(std::to_string(id) + "," + ToJson(R"({"StageType": ")" + type + rest));
    }
  }
  Halvik::GraphicFiles* GraphicFiles() const override { return nullptr; }
  IStaticChests* Chests() const override { return nullptr; }
  LazyContainer& GameSettings() const override { throw std::logic_error("not used"); }
  IStaticItems* Items() const override { return &TheItems; }
  const StaticClickerMiniGameConfigs* ClickerMiniGameConfigs() const override { return &Configs; }

  mutable ClickerItems TheItems;
  StaticClickerMiniGameConfigs Configs{"clicker"};
};

struct ClickerTestAdapter : ModelAdapter {
  ClickerTestAdapter() : ModelAdapter(std::make_unique<SmallModel>(), std::make_unique<ClickerTestStatic>()) {}
  Data::Root& GetDataRoot() const override { return static_cast<SmallModel&>(Gameplay()).Root; }
  std::function<ItemConfigs(const Gift&)> GetGiftRewards() const override { return {}; }
};

struct ClickerTestPanels : IPanelsManager {
  GamePanelBase* GetCurrentPanel() const override { return nullptr; }
  bool ShowPanel(const PanelType& type, PanelConfigPtr config, int, std::optional<int>) override {
    Shown = type.Name();
    if (IsWilling) Config = std::dynamic_pointer_cast<const MiniGamePanelConfig>(config);
    return IsWilling;
  }
  void ClosePanel(const PanelType&, bool) override {}
  IWeakObservable<GamePanelBase>& PanelOpenedEvent() override { return Event; }
  IWeakObservable<GamePanelBase>& PanelClosedEvent() override { return Event; }

  bool IsWilling = true;
  std::string Shown;
  std::shared_ptr<const MiniGamePanelConfig> Config;
  WeakEvent<GamePanelBase> Event;
};

}  // namespace

class ClickerController : public ViewTest {
 protected:
  ClickerController() { Core->AddService<IPanelsManager>(Panels); }

  // Returns the outcome of the promise, or an empty text while it is pending.
  std::string Play(std::uint64_t recipeId) {
    Outcome.clear();
    Controller.PlayMiniGames(1, recipeId, 100, 50)
        .Then([this](const MiniGamesResult& result) {
          Outcome = result.GameResult == StageGameEndResult::Success ? "success" : "interrupted";
        })
        .Catch([this](std::exception_ptr error) { Outcome = Describe(error); });
    return Outcome;
  }

  const std::shared_ptr<ClickerTestPanels> Panels = std::make_shared<ClickerTestPanels>();
  ClickerTestAdapter& Adapter = Add<ClickerTestAdapter>("adapter");
  ClickerMiniGamesController& Controller = Add<ClickerMiniGamesController>("controller");
  std::string Outcome;
};

TEST_F(ClickerController, PlaysTheStagesOfTheRecipeThatAreConfigured) {
  Controller.Setup(Adapter);
  EXPECT_EQ(Play(7), "");
  EXPECT_EQ(Panels->Shown, "ClickerMiniGames");
  ASSERT_NE(Panels->Config, nullptr);
  const CollectionOfStages& stages = *Panels->Config->CollectionOfStages;
  ASSERT_EQ(stages.StagesCount(), 2);
  EXPECT_EQ(stages.GetStage(0)->StageType(), StageType::RepeatingClick);
  EXPECT_EQ(stages.GetStage(1)->StageType(), StageType::StageOneClickZones);
  EXPECT_EQ(stages.GetStage(1)->Config().VisualizationType(), VisualizationType::PanCooking);
  Panels->Config->OnFinishAllStages({.GameResult = StageGameEndResult::Success, .Bonuses = {100, 0}});
  EXPECT_EQ(Outcome, "success");
}

TEST_F(ClickerController, EndsEvenIfNothingCanBePlayed) {
  Controller.Setup(Adapter);
  EXPECT_EQ(Play(8), "std.runtime_error: Cant find mini games data for itemId:8");
  EXPECT_EQ(Panels->Shown, "");
  EXPECT_EQ(Play(7), "");
  Panels->Config = nullptr;
  EXPECT_EQ(Outcome, "interrupted") << "the panel was queued, but not shown";
  Panels->IsWilling = false;
  EXPECT_EQ(Play(7), "interrupted");
}

}  // namespace Parts::ClickerMiniGames

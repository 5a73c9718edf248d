/*
 * Checks how the product's panels manager gives way to the initial tutorial and which battle
 * screens it preloads. The fixture puts scripted services in place while the scene is created,
 * before the manager needs them, and the tests steer those through the shared Tutorials object.
 */
#include "engine/scene/SceneObject.h"
#include "product/panels/PanelsManager.h"
#include "tests/game/model/NeutralBattleLogic.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

struct ScriptedTutorial : IInitialTutorial {
  Halvik::PanelType BattlePanelType() const override { return PanelType::CritAttack; }
  bool IsCompleted() const override { return IsDone; }
  bool AfterJoinedGuild() override { return TakesJoin; }

  bool IsDone = false;
  bool TakesJoin = true;
};

// One object plays both service roles, so the manager and the tutorial state cannot disagree about
// IsActive.
struct ScriptedTutorials : ITutorialManager, ITutorialState {
  bool IsAnyTutorialActive() const override { return IsActive; }
  std::shared_ptr<IInitialTutorial> CreateInitialTutorial(bool) override {
    ++Created;
    return Tutorial;
  }
  bool StartInitialTutorial(std::shared_ptr<IInitialTutorial> tutorial) override {
    // The assigned value is also the answer: a completed tutorial leaves IsActive false and is
    // reported as not started.
    return IsActive = !tutorial->IsCompleted();
  }

  const std::shared_ptr<ScriptedTutorial> Tutorial = std::make_shared<ScriptedTutorial>();
  bool IsActive = false;
  int Created = 0;
};

// Keeps Confirm, which the server's lists do not name, and asks for one more panel that nothing keeps.
struct EventScreens : NeutralBattleLogic {
  std::vector<Halvik::PanelType> GetPanelsToPreload() override { return {PanelType::Confirm, PanelType::BanPanel}; }
  bool ShouldKeepScreen(const Halvik::PanelType& type) override { return type == PanelType::Confirm; }
};

class ProductPanelsManagerTest : public ShellTest {
 protected:
  PanelsManager& AddPanelsManager(SceneObject& object) override {
    return object.AddComponent<KeepingBlankPanels<Wavecrest::PanelsManager>>();
  }
  void OnSceneCreated(SceneObject&) override {
    // The shell fixture's own tutorial state and battle logic are removed first, so that the
    // scripted ones replace them.
    Phone->Core->RemoveService<ITutorialState>();
    Phone->Core->AddService<ITutorialState>(Tutorials);
    Phone->Core->AddService<ITutorialManager>(Tutorials);
    Phone->Core->RemoveService<IBattleLogic>();
    Phone->Core->AddService<IBattleLogic>(std::make_shared<EventScreens>());
  }

  const std::shared_ptr<ScriptedTutorials> Tutorials = std::make_shared<ScriptedTutorials>();
};

TEST_F(ProductPanelsManagerTest, TheTutorialTakesThePlaceOfTheFirstScreen) {
  StartGame();
  ASSERT_TRUE(FramesUntil([&] { return Tutorials->IsActive; }));
  Settle();
  Panels().AfterJoinedGuild();
  EXPECT_EQ(Stack(), "Loading");

  // While the tutorial took the join, the stack stayed at Loading. Once it declines, the manager
  // opens Main itself, without creating a second tutorial.
  Tutorials->Tutorial->TakesJoin = false;
  Panels().AfterJoinedGuild();
  EXPECT_EQ(Stack(), "Main");
  EXPECT_EQ(Tutorials->Created, 1);
}

TEST_F(ProductPanelsManagerTest, PreloadsOnlyTheBattleScreensThatAreKept) {
  // Has to be set before the login, or the tutorial would take the place of the first screen.
  Tutorials->Tutorial->IsDone = true;
  LogIn();
  // Both panels were asked for, but only Confirm passes ShouldKeepScreen. It exists after the
  // preload without being shown.
  EXPECT_NE(Panels().FindCurrentPanel(PanelType::Confirm), nullptr);
  EXPECT_FALSE(PanelsManager::IsPanelShowed(PanelType::Confirm));
  EXPECT_EQ(Panels().FindCurrentPanel(PanelType::BanPanel), nullptr);
}

}  // namespace
}  // namespace Zemlo

/*
 * Checks how the counters on the home screen follow the model. A server command changes the
 * player, the model takes the new value at once, and the counter counts up to it unless a listener
 * holds the update back; a released update first lets the currency fly to the counter. The tests
 * read the displayed texts, so they depend on the frames they run in between. The HUD comes from a
 * template in the tests' own content folder.
 */
#include "engine/app/Application.h"
#include "engine/template/Templates.h"
#include "framework/ui/progress/ProgressBar.h"
#include "game/flow/GameServices.h"
#include "game/model/player/Levels.h"
#include "game/shell/boot/FerrowModelAdapter.h"
#include "parts/core/controller/PartController.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"
#include "parts/view/counters/CurrencyAnimator.h"
#include "server/game/World.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Supplies null for the parts that the counters do not need, so that the model can be created
// without chests or an inventory.
struct PlainGameplayModel : ZemloGameplayModel {
  std::shared_ptr<IChestResult> ChestResult() const override { return nullptr; }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return nullptr; }
};
struct PlainStaticModel : ZemloStaticModel {
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return nullptr; }
};
class PlainModelAdapter : public FerrowModelAdapter<PlainGameplayModel, PlainStaticModel> {};
TYPE(PlainModelAdapter, ModelAdapter) {}
class PlainController : public PartControllerBase {};
TYPE(PlainController, PartControllerBase) {}

// Holds back each change of the gems until the test releases it, like a screen that shows a reward.
struct RewardScreen : Tracked, IEventListener<PlayerGemsUpdatedEventData> {
  using Held = HeldUpdate<GemsUpdateDelay, GemsUpdateExecute>;
  // Keeps one held update for each event, so that a test can release the first while the second
  // still waits.
  void OnEvent(PlayerGemsUpdatedEventData& update) override { Gems.emplace_back(update); }
  std::vector<Held> Gems;
};

class PlayerStatsTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    // The folder has to be added and the known templates dropped before HudScene is created.
    Application::AddContentFolder("tests/game/shell/hud/content");
    Templates::Forget();
    Hud = Templates::Create("HudScene", &canvas).Find("hud");
  }
  // The HUD is activated after the login, so its counters begin with the values of a loaded model.
  void ShowHud() {
    LogIn();
    Hud->SetActive(true);
    Frame();
  }
  std::string Gems() const { return TextAt("gems/amount"); }

  Ref<SceneObject> Hud;
};

TEST_F(PlayerStatsTest, ACounterWaitsForItsReward) {
  ShowHud();
  EXPECT_EQ(Gems(), "200");
  RewardScreen screen;
  // Has to subscribe before the command, or the change would reach the counter without being held.
  GameServices::Subscribe<PlayerGemsUpdatedEventData>(&screen);
  ServerCommand("addgems 50");
  Pass(3);
  // The model already has 250 while the counter still shows 200: only the display is held back.
  EXPECT_EQ(Live().Player->Gems.Value(), 250);
  EXPECT_EQ(Gems(), "200");

  ASSERT_EQ(screen.Gems.size(), 1u);
  screen.Gems[0].Release(Vector2{540, 900});
  Frame(0.1);
  Frame(0.1);
  EXPECT_EQ(Gems(), "200") << "the gems are still flying";
  EXPECT_TRUE(FramesUntil([&] {
    Frame(0.1);
    return Gems() == "250";
  }));
}

TEST_F(PlayerStatsTest, APopupWaitsForFlyingRewardsAndANewScreenEndsTheirFlight) {
  UseBlankPanel(PanelType::Settings, {"_isFullScreen"});
  ShowHud();
  RewardScreen screen;
  GameServices::Subscribe<PlayerGemsUpdatedEventData>(&screen);
  ServerCommand("addgems 50");
  ServerCommand("addgems 50");
  // Both changes are held, so the counter still stands at 200 although the player has 300.
  ASSERT_EQ(screen.Gems.size(), 2u);

  screen.Gems[0].Release(Vector2{540, 900});
  Frame();
  PanelsManager::EnqueuePopup(PanelType::UpdateAvailable);
  Frame(0.1);
  Frame(0.1);
  // The popup is due, but the gems released above are still in flight.
  EXPECT_EQ(Stack(), "Main");
  ASSERT_TRUE(FramesUntil([&] {
    Frame(0.1);
    return Stack() == "Main UpdateAvailable";
  }));
  EXPECT_FALSE(CurrencyAnimator::IsAnyFlying());
  PanelsManager::Close(PanelType::UpdateAvailable);

  screen.Gems[1].Release(Vector2{540, 900});
  Frame(0.1);
  EXPECT_TRUE(CurrencyAnimator::IsAnyFlying());
  Open(PanelType::Settings);
  EXPECT_FALSE(CurrencyAnimator::IsAnyFlying());
  // The new screen ends the flight without losing its amount: 200 + 50 + 50, with no further
  // frames to count.
  EXPECT_EQ(Gems(), "300");
}

TEST_F(PlayerStatsTest, ALaterChangeReplacesTheCountInProgress) {
  ShowHud();
  ServerCommand("addgems 100");
  // Long enough for the count towards 300 to begin, not to finish. The second change has to lead
  // on to 307 rather than be overwritten by the first count.
  Frame(0.4);
  ServerCommand("addgems 7");
  for (int frame = 0; frame < 30; ++frame) Frame(0.1);
  EXPECT_EQ(Gems(), "307");
}

TEST_F(PlayerStatsTest, ANewEnergyLimitDoesNotEndTheCount) {
  ShowHud();
  const std::int64_t energy = Live().Player->Energy.Value();
  ServerCommand("addenergy 100");
  Frame(0.4);
  // The limit shares a text with the energy that is still counting. The new limit must appear
  // without freezing the amount at an intermediate value.
  Push(R"({"setup":{"max_en":60}})");
  for (int frame = 0; frame < 30; ++frame) Frame(0.1);
  EXPECT_EQ(TextAt("energy/amount"), Format("{0}/60", energy + 100));
}

TEST_F(PlayerStatsTest, AfterANewLoginTheCountersJumpToTheModel) {
  ShowHud();
  Hud->SetActive(false);
  // Changed directly in the server's world while the HUD is hidden, so the counter learns of it
  // through the new login.
  Server->WithWorld([&](Server::World& world) { world.Players[MyId()].Gems = 77; });
  Phone->Game.Restart();
  WaitForState("PlayerLoggedIn");
  Hud->SetActive(true);
  // No frame runs after the activation, so a counter that counted its way to 77 would fail here.
  EXPECT_EQ(Gems(), "77");
}

TEST_F(PlayerStatsTest, TheLastLevelHasNoProgress) {
  ShowHud();
  std::pair<std::int32_t, std::int64_t> last;
  // Pairs compare by level first, so the maximum is the highest level together with its
  // experience.
  for (const auto& level : Live().Levels->Value()) last = std::max(last, level);
  // With 40 points beyond the last level there is no next one, so the text says "40/0" and the bar
  // must stay at 0 instead of dividing by that zero.
  Push(R"({"player":{"xp":)" + std::to_string(last.second + 40) + "}}");
  Pass(1);
  EXPECT_EQ(TextAt("experience"), "40/0");
  EXPECT_EQ(Hud->Find("safe/experience/track")->GetComponent<ProgressBar>()->Value(), 0);
  EXPECT_EQ(TextAt("avatar/level"), std::to_string(last.first));
}

}  // namespace
}  // namespace Zemlo

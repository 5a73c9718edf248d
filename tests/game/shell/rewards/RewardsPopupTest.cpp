/*
 * Opens the rewards popup after a gems update and checks the order in which the counter is held,
 * the popup closes and the counter is let go. GemsLog and the popup's close callback write into
 * one text, so a single comparison covers both the events and their order.
 */
#include "engine/template/Templates.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Writes down how the gems counter is held back and released.
class GemsLog : public Tracked, public IEventListener<GemsUpdateDelay>, public IEventListener<GemsUpdateExecute> {
 public:
  GemsLog() {
    GameServices::Subscribe<GemsUpdateDelay>(this);
    GameServices::Subscribe<GemsUpdateExecute>(this);
  }
  void OnEvent(GemsUpdateDelay& delay) override { Text += Format("held {0}. ", delay.UpdateNumbers.front()); }
  void OnEvent(GemsUpdateExecute& execute) override {
    // With an AnimationStart the gems fly to the counter; without one the counter is simply let
    // go.
    Text += Format(execute.AnimationStart ? "flown {0}. " : "released {0}. ", execute.UpdateNumbers.front());
  }
  // Empties the log, so each check sees only what happened since the one before.
  std::string Take() { return std::exchange(Text, {}); }

  std::string Text;
};

class RewardsPopupTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override { Templates::Create("ItemViews", &canvas); }
  void LogIn() {
    ShellTest::LogIn();
    // Created after the login, so updates from logging in are not written down.
    Gems = std::make_shared<GemsLog>();
    Push(R"({"player":{"gems":777}})");
    // Has to be read straight after the push, as a later update gets another number.
    Number = std::to_string(Live().Player->UpdateNumber());
  }
  auto Reward(bool holds = true) {
    const ItemConfigs rewards{std::make_shared<GemConfig>(50), std::make_shared<EnergyConfig>(5)};
    // The callback holds its own share of the log, so it can still write when it runs late.
    return std::make_shared<RewardsPopupConfig>(rewards, "Well done", [log = Gems] { log->Text += "closed. "; }, holds);
  }

  std::shared_ptr<GemsLog> Gems;
  std::string Number;  // of the update that brought the gems
};

TEST_F(RewardsPopupTest, TheCountersWaitUntilThePopupCloses) {
  LogIn();
  Open(PanelType::RewardsPopup, Reward());
  EXPECT_EQ(TextAt("RewardsPopup/title"), "Well done");
  EXPECT_EQ(TextAt("RewardsPopup/GemItem"), "50");
  Push(R"({"player":{"gems":778}})");  // belongs to something else
  // Only the update that brought the rewards is held, and the later push does not release it.
  EXPECT_EQ(Gems->Take(), "held " + Number + ". ");
  Pass(4);
  Press("RewardsPopup/collect");
  EXPECT_EQ(Gems->Take(), "closed. flown " + Number + ". ");
}

TEST_F(RewardsPopupTest, TheCountersCatchUpHoweverThePopupEnds) {
  LogIn();
  Open(PanelType::RewardsPopup, Reward());
  Panels().ForceCloseAllPanels();
  Frame();
  // A forced close releases the counter without a flight, and does so before the callback runs.
  EXPECT_EQ(Gems->Take(), "held " + Number + ". released " + Number + ". closed. ");

  Panels().ShowPanel(PanelType::Main);
  Settle();
  Open(PanelType::RewardsPopup, Reward(false));
  EXPECT_FALSE(PanelsManager::Show(PanelType::RewardsPopup, Reward()));  // already shown
  Frame();
  // The first config holds nothing. The rejected second one holds the counter and must let it go
  // at once, since its popup never opens and so never closes.
  EXPECT_EQ(Gems->Take(), "held " + Number + ". released " + Number + ". ");
  PressBack();
  // Only the popup that was really shown reports its closing.
  EXPECT_EQ(Gems->Take(), "closed. ");
}

}  // namespace
}  // namespace Zemlo

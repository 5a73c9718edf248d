/*
 * Spins the wheel of fortune against a test server and checks the price, the order of the popups,
 * the use of tokens and the recovery from a refusal. The wheel's data is that of a chest, so the
 * adapter classes give the wheel's parts access to the chests, the items and the inventory of the
 * game. OpenWheel prepares the player on the server, brings the client up to date and opens the
 * panel. The last test works on the wheel's data alone.
 */
#include <chrono>

#include "engine/app/Application.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "framework/data/Json.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/boot/FerrowModelAdapter.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/StaticChests.h"
#include "game/shop/wheel/logic/WheelController.h"
#include "game/shop/wheel/panel/WheelPanelConfig.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/counters/InventoryDataHandler.h"
#include "parts/core/counters/PlayerDataHandler.h"
#include "parts/core/items/ItemConfig.h"
#include "server/game/World.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

constexpr std::int64_t FortuneWheel = 31;
constexpr Server::Int WheelToken = 106;

class WheelGameplay : public ZemloGameplayModel {
 public:
  std::shared_ptr<IChestResult> ChestResult() const override { return Live().Get<Zemlo::ChestResult>(); }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return Live().PlayerItems; }
};
class WheelStatics : public ZemloStaticModel {
 public:
  IStaticChests* Chests() const override { return &Configuration().Get<StaticChests>(); }
  // The configuration keeps ownership; the wheel's parts get a plain pointer.
  IStaticItems* Items() const override { return Configuration().StaticItems.get(); }
};
class WheelAdapter : public FerrowModelAdapter<WheelGameplay, WheelStatics> {};

class WheelTest : public ShellTest {
 protected:
  WheelTest() { UseBlankPanel(PanelType::RewardsPopup); }

  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("ItemViews", &canvas);
    // Created switched off and turned on as the last step, so that the components do not start
    // before the container has its adapter.
    SceneObject& features = SceneObject::Create("Features", nullptr, false);
    auto& adapter = features.AddComponent<WheelAdapter>();
    features.AddComponent<InventoryDataHandler>();
    features.AddComponent<PlayerDataHandler>();
    features.AddComponent<ChestsLogic>();  // connects the season with its chests
    Templates::Create("WheelServices", &features);
    features.AddComponent<PartsContainer>().Adapter = &adapter;
    features.SetActive(true);
  }

  void OpenWheel(int gems, int tokens) {
    LogIn();
    // The values are changed in the server's world, not in the client, so that prices and tokens
    // agree on both sides when a spin is sent.
    Server->WithWorld([&](Server::World& world) {
      auto& me = world.Players[MyId()];
      me.Gems = gems;
      me.Level = 9;
      me.Items[WheelToken] = tokens;
    });
    Phone->Game.UpdatePlayerData();
    // Level 9 is the sign that the changed player has arrived. A failed ASSERT leaves only this
    // helper, and the test that called it goes on.
    ASSERT_TRUE(FramesUntil([&] { return Live().Player->Level.Value() == 9; }));
    Settle();
    Open(WheelPanelType::WheelOfFortune);
    Pass(1);
  }
  static WheelController& Controller() { return *PartsContainer::Get<WheelController>(); }
  std::int64_t Gems() const { return Live().Player->Gems.Value(); }
  // Counts how often the popup was set up, so the number does not fall when it closes.
  int Popups() { return Blank(PanelType::RewardsPopup).Setups; }
  void CloseRewards() {
    PanelsManager::Close(PanelType::RewardsPopup);
    Settle();
    FinishAnimations();
  }
};

TEST_F(WheelTest, ATenfoldSpinIsShownBeforeItsRewardsAndTheMilestone) {
  OpenWheel(1000, 0);
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the next lines
  Press("gems10");
  // Ten spins cost 225 gems: 1000 - 225 = 775.
  EXPECT_EQ(Gems(), 775) << "the price shows before the server has answered";
  EXPECT_TRUE(IsShown("WheelOfFortune/blocker"));
  ASSERT_TRUE(FramesUntil([&] { return CountRequests("player/openwheel") == 1; }));
  // Longer than the delay of two seconds, so the answer is in and the wheel is still turning. The
  // back key must do nothing, and the rewards must not show yet.
  Pass(3);
  PressBack();
  EXPECT_EQ(Stack(), "Main WheelOfFortune") << "a spin cannot be left";
  EXPECT_EQ(Popups(), 0);
  // Waits up to 30 seconds for the wheel to stop, and ends early once the popup is there.
  for (int second = 0; second < 30 && Popups() == 0; ++second) Pass(1);
  ASSERT_EQ(Popups(), 1);
  CloseRewards();
  EXPECT_EQ(Popups(), 2) << "ten spins are the first milestone";
  CloseRewards();
  EXPECT_FALSE(IsShown("WheelOfFortune/blocker"));
  EXPECT_EQ(Controller().GetWheel(FortuneWheel).PlayerWheel->OpenCnt.Value(), 10);
}

TEST_F(WheelTest, ARefusedSpinCostsNothingAndFreesTheScreen) {
  OpenWheel(1000, 0);
  Server->Faults.Refuse("player/openwheel", "The wheel is stuck");
  Press("gems1");
  ASSERT_TRUE(FramesUntil([&] { return CountRequests("player/openwheel") == 1; }));
  Settle();
  EXPECT_EQ(Gems(), 1000);
  EXPECT_FALSE(IsShown("WheelOfFortune/blocker"));
  PressBack();
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(WheelTest, KeysPayFirstAndTooFewGemsAreReported) {
  OpenWheel(10, 1);
  Press("gems10");
  EXPECT_EQ(Alert(), Translated("I_NOT_ENOUGH_GEMS"));
  // The button for gems spends the token instead. The gems are compared with at least 10 because
  // the prize itself may be gems.
  Press("gems1");
  ASSERT_TRUE(FramesUntil([&] { return Controller().GetKeysCount(Controller().GetNextWheel()) == 0; }));
  EXPECT_GE(Gems(), 10) << "the spin was not paid in gems";
}

TEST_F(WheelTest, TheBadgeShowsThatThePlayerHasAKey) {
  OpenWheel(10, 1);
  Application::AddContentFolder("tests/game/shop/content");
  // Drops the templates already loaded, so that the folder added above is used when the lamp is
  // looked up.
  Templates::Forget();
  Templates::Create("WheelKeyLamp", &Panels().Host());
  EXPECT_TRUE(IsShown("WheelKeyLamp/on"));
  Press("gems1");
  EXPECT_TRUE(FramesUntil([] { return IsShown("WheelKeyLamp/off"); }));
}

TEST(WheelDataTest, AWonSlotShowsItsReplacement) {
  // Slots in replaced_item count from 1, so slot 2 is the reward at index 1. w_qual has two
  // entries for three rewards, and the third gets quality 0.
  const auto chest = Json::Deserialize<StaticChest>(
      R"({"prv_skins":[501,502,503],"prv_quan":[1,1,1],"w_qual":[1,4],"w_jack":[1],
          "replaced_item":[{"slot":2,"id":601,"quan":7}]})");
  const auto progress = std::make_shared<PlayerWheel>();
  const WheelData wheel{progress, nullptr, chest};
  const auto itemAt = [&](std::size_t slot) {
    return std::dynamic_pointer_cast<Parts::ItemConfig>(wheel.GetRewards()[slot].Reward);
  };
  const auto isCollected = [&](std::size_t slot) {
    return itemAt(slot)->Extensions.GetState<IsCollectedItemConfigExtension>();
  };
  EXPECT_EQ(itemAt(1)->Id, 502U);
  EXPECT_FALSE(isCollected(1));
  // One bit for each slot from the lowest up: the first two are won. Index 1 now gives 7 of item
  // 601 and counts as collected, while index 0 has no replacement and can be won again.
  progress->Opened.Update(0b011);
  EXPECT_EQ(itemAt(1)->Id, 601U);
  EXPECT_EQ(itemAt(1)->Amount, 7);
  EXPECT_TRUE(isCollected(1));
  EXPECT_FALSE(isCollected(0)) << "it gives the same again";
  EXPECT_TRUE(wheel.GetRewards()[1].IsJackpot);
  EXPECT_EQ(wheel.GetRewards()[2].Quality, 0);
}

}  // namespace
}  // namespace Zemlo

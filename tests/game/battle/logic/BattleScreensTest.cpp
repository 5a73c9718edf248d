/*
 * Runs the battle logic inside the whole shell and checks which panels it opens, reuses or returns
 * to. Blank panels stand in for the real screens and record their setups and last config, while
 * Stack shows the order in which panels lie on each other. Opening and closing take frames, so a
 * test waits for a panel before it reads its config.
 */
#include "engine/template/Templates.h"
#include "game/battle/logic/BattleLogicModule.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "game/shell/contracts/configs/BattlePreviewPanelConfig.h"
#include "game/shell/contracts/configs/BattleSkirmishRewardPanelConfig.h"
#include "server/game/World.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class BattleScreensTest : public ShellTest {
 protected:
  BattleScreensTest() {
    for (const PanelType type : {PanelType::Battle, PanelType::GuildChat, PanelType::Shop}) {
      UseBlankPanel(type, {"_isFullScreen", "_canBackToThisPanel"});
    }
    for (const PanelType type : {PanelType::BattlePreview, PanelType::BattleSkirmishRewardPanel, PanelType::LevelUp}) {
      UseBlankPanel(type);
    }
  }
  // The service that is already registered has to go first, so that the one from the BattleLogic
  // template is what the tests reach through GameServices.
  void OnSceneCreated(SceneObject&) override {
    Phone->Core->RemoveService<IBattleLogic>();
    Templates::Create("BattleLogic");
  }
  IBattleLogic& Logic() { return *GameServices::BattleLogic(); }
  std::shared_ptr<Battle> AnotherBattle() {
    Push(R"({"battle_log":{"999":{"typ":"battle","guild1":1,"guild2":2,"livets":1000,"linesec":600}}})");
    return Live().BattleLog->GetBattle(999);
  }

  // Valid only after the panel has been set up, since it dereferences the last config. Another
  // config type throws std::bad_cast.
  template <class TConfig>
  static const TConfig& ConfigOf(PanelType type) {
    return dynamic_cast<const TConfig&>(*Blank(type).LastConfig);
  }
  void Frames(int count) {
    for (; count > 0; --count) Frame();
  }
};

TEST_F(BattleScreensTest, AnOpenBattleScreenSwitchesInPlace) {
  LogIn();
  Logic().OpenBattlePanel(MyBattle(), 1);
  WaitForPanel(PanelType::Battle);
  EXPECT_EQ(ConfigOf<BattlePanelConfig>(PanelType::Battle).Line, 1);

  // Asking for the line already shown must not set the panel up again, while another line costs
  // exactly one setup and adds no second Battle to the stack.
  const int setups = Blank(PanelType::Battle).Setups;
  Logic().OpenBattlePanel(MyBattle(), 1);
  EXPECT_EQ(Blank(PanelType::Battle).Setups, setups);
  Logic().OpenBattlePanel(MyBattle(), 2);
  EXPECT_EQ(Blank(PanelType::Battle).Setups, setups + 1);
  EXPECT_EQ(Stack(), "Main Battle");

  // From a link in the chat, and from another screen.
  Open(PanelType::GuildChat);
  Logic().OpenBattlePanel(MyBattle(), 3);
  WaitForPanel(PanelType::Battle);
  EXPECT_EQ(ConfigOf<BattlePanelConfig>(PanelType::Battle).Line, 3);
  EXPECT_EQ(Stack(), "Main Battle");
  Open(PanelType::Shop);
  Logic().OpenBattlePanel(MyBattle(), 4);
  WaitForPanel(PanelType::Battle);
  EXPECT_EQ(ConfigOf<BattlePanelConfig>(PanelType::Battle).Line, 4);
}

TEST_F(BattleScreensTest, TheWayBackFromAnotherBattleLeadsToTheOwnOne) {
  LogIn();
  Logic().OpenBattlePanel(MyBattle(), 1);
  WaitForPanel(PanelType::Battle);
  Blank(PanelType::Battle).Host().AddComponent(*Type::Find("BattlePanelIsFullScreenCondition", Type::Of<Component>()));
  Open(PanelType::GuildChat);
  Logic().OpenBattlePanel(AnotherBattle(), 2);
  WaitForPanel(PanelType::Battle);
  EXPECT_EQ(ConfigOf<BattlePanelConfig>(PanelType::Battle).BattleId, 999);
  // Another battle goes on top and keeps the chat below it, whereas the own battle would have
  // closed the chat and returned to the entry beneath.
  EXPECT_EQ(Stack(), "Main Battle GuildChat Battle");
  PressBack();
  FinishAnimations();
  EXPECT_EQ(Stack(), "Main Battle GuildChat");
  PressBack();
  // The config last held battle 999, so going back must set the panel up again with the own battle
  // and not merely show it.
  WaitForPanel(PanelType::Battle);
  EXPECT_EQ(ConfigOf<BattlePanelConfig>(PanelType::Battle).BattleId, MyBattle()->Id);
  EXPECT_EQ(Stack(), "Main Battle");
}

TEST_F(BattleScreensTest, SkirmishEnergyIsOfferedOnceAndClaimed) {
  LogIn();
  // Starts from zero, so that the later 10 is a real change. It arrives while the shop is open,
  // and the offer has to wait until the main screen is back.
  Push(R"({"player":{"en_skir":0}})");
  FinishAnimations();
  Open(PanelType::Shop);
  Push(R"({"player":{"en_skir":10}})");
  Frames(5);
  EXPECT_EQ(Stack(), "Main Shop");
  Panels().ClosePanel(PanelType::Shop);
  WaitForPanel(PanelType::BattleSkirmishRewardPanel);
  EXPECT_EQ(ConfigOf<BattleSkirmishRewardPanelConfig>(PanelType::BattleSkirmishRewardPanel).BattleId, MyBattle()->Id);

  // Closed without a claim, it returns neither with the next update nor in the battle, but with the next visit.
  PressBack();
  Push(R"({"player":{"xp":5}})");
  Frames(5);
  EXPECT_EQ(Stack(), "Main");
  Logic().OpenBattlePanel(MyBattle(), 0);
  WaitForPanel(PanelType::Battle);
  Frames(10);
  EXPECT_EQ(Stack(), "Main Battle");
  Panels().ClosePanel(PanelType::Battle);
  WaitForPanel(PanelType::BattleSkirmishRewardPanel);

  // The claim is answered by the server, so its world needs the 10 as well. The energy is read
  // before the claim because the answer arrives some frames later.
  Server->WithWorld([&](Server::World& world) { world.Players[MyId()].SkirmishEnergy = 10; });
  const std::int64_t energy = Live().Player->Energy.Value();
  bool isClaimed = false;
  Logic().ClaimSkirmishEnergy([&](ServerAnswer) { isClaimed = true; });
  ASSERT_TRUE(FramesUntil([&] { return isClaimed; }));
  EXPECT_EQ(Live().Player->Energy.Value(), energy + 10);
  EXPECT_EQ(Logic().CanSkirmishEnergyBeCollected(), std::nullopt);
}

}  // namespace
}  // namespace Zemlo

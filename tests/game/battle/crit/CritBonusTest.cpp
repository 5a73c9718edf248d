/*
 * Tests a critical hit with a timing bar on the whole panel, against a real server: what the
 * player is told to have won, and when the counters may show it. The fixture rolls the hit, opens
 * the panel and aims, and then stops the cursor inside the winning field. HeldWinnings listens on
 * the same event hub as the game and keeps track of what is still held back, so an empty set means
 * that all XP has been released.
 */
#include <set>

#include "engine/controls/Pointer.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "game/battle/bonus_bar/BonusBarView.h"
#include "game/flow/GameServices.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "parts/core/counters/PlayerStats.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// What the counters and the battle screen still hold back.
struct HeldWinnings : Tracked,
                      IEventListener<XpUpdateDelay>,
                      IEventListener<XpUpdateExecute>,
                      IEventListener<BattleActionEventData> {
  explicit HeldWinnings(EventsHub& hub) {
    hub.Subscribe<XpUpdateDelay>(this);
    hub.Subscribe<XpUpdateExecute>(this);
    hub.Subscribe<BattleActionEventData>(this);
  }
  // Held XP is identified by update number. A number that is announced twice is kept once, and
  // releasing one that is not held changes nothing.
  void OnEvent(XpUpdateDelay& xp) override { Xp.insert(xp.UpdateNumbers.begin(), xp.UpdateNumbers.end()); }
  void OnEvent(XpUpdateExecute& xp) override {
    for (const std::int32_t number : xp.UpdateNumbers) Xp.erase(number);
  }
  // An event with ForceUpdate releases the score, and one without it holds it back.
  void OnEvent(BattleActionEventData& action) override { IsScoreHeld = !action.ForceUpdate; }

  std::set<std::int32_t> Xp;
  bool IsScoreHeld = false;
};

// A critical hit with a timing bar, against the real server.
class CritBonusTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    // The service of the battle logic is replaced before any panel asks for it.
    Phone->Core->RemoveService<IBattleLogic>();
    Templates::Create("BattleLogic");
    Templates::Create("ItemViews", &canvas);
    Templates::Create("IdentityServices", &canvas);
  }

  // Rolls the hit and aims.
  void StartBar() {
    LogIn();
    // Has to listen before the panel opens, or it would miss the XP that the panel holds back.
    Held = std::make_unique<HeldWinnings>(*Phone->Core->EventsHub);
    constexpr std::int32_t Line = 9;
    const std::int64_t battle = MyBattle()->Id;
    Play().BattleActions->ListenToBattle(battle, Line);
    // Stays 0 until the server has answered. The panel needs the number to release the matching XP
    // later.
    std::int32_t update = 0;
    Play().BattleActions->BattleRollDices(
        {.Line = Line, .BattleId = battle, .ForcedMove = RollSlotType::Crit},
        [&](ServerAnswer answer) { update = answer.UpdateNumber(); }, [] { FAIL() << "refused"; });
    ASSERT_TRUE(FramesUntil([&] { return update > 0; }));
    Open(PanelType::CritAttack,
         std::make_shared<CritAttackConfig>(Live().BattleMove->CritResult, false, update, battle, Line,
                                            [this](std::int64_t wonScore) { WonScore = wonScore; }));
    Press("aim/leftTarget");
  }
  // Stops it inside the winning field.
  void WinBar() {
    const RectTransform& field = OnScreen::Get("CritBarField").Rect();
    const RectTransform& cursor = OnScreen::Get("bar/cursor").Rect();
    // Waits until the cursor is within a quarter of the field's height from its middle: for a
    // height of 40, at most 10 away. That leaves a margin on both sides, so a small difference
    // between client and server does not turn the win into a loss.
    const auto distance = [&] { return std::abs(cursor.LocalPosition().Y - field.LocalPosition().Y); };
    while (distance() > field.Height() / 4) Frame(0.02);
    Pointer pointer;
    // Goes straight to the view, so the place of the pointer does not matter.
    OnScreen::Get("CritAttack/bar").GetComponent<BonusBarView>()->OnPointerDown(pointer);
  }

  std::unique_ptr<HeldWinnings> Held;
  std::int64_t WonScore = 0;
};

TEST_F(CritBonusTest, TheWonScoreIncludesTheBonus) {
  StartBar();
  WinBar();
  Settle();
  // Makes sure that there is a bonus, since the sum below would also hold without one.
  ASSERT_GT(Live().CritGame->Score, 0);
  // The panel needs this time before its collect button can be pressed.
  Pass(4);
  Press("CritAttack/collect");
  EXPECT_EQ(WonScore, Live().BattleMove->CritResult->Score + Live().CritGame->Score);
  Frame();
  EXPECT_TRUE(Held->Xp.empty());
}

TEST_F(CritBonusTest, ABonusThatArrivesAfterThePanelHasClosedShowsAtOnce) {
  StartBar();
  // Holds back the answer for 200 milliseconds, so that the panel is closed before the bonus
  // arrives.
  Server->Faults.DelayFrames(std::chrono::milliseconds(200));
  WinBar();
  PressBack();
  EXPECT_EQ(Stack(), "Main");
  // Set by hand, so that it can only be false at the end if an event with ForceUpdate has come
  // after the closing.
  Held->IsScoreHeld = true;
  Settle();
  ASSERT_GT(Live().CritGame->Score, 0);
  EXPECT_TRUE(Held->Xp.empty());
  EXPECT_FALSE(Held->IsScoreHeld);
}

}  // namespace
}  // namespace Zemlo

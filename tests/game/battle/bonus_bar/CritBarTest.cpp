/*
 * Tests the timing bar of a critical hit together with a real server, which decides whether a
 * press has won. A test logs in, forces the result of a roll, starts a bar for the current battle
 * and presses when the cursor is in or out of the winning range. The bar's callbacks append words
 * to Events, so one comparison checks both which of them ran and in what order.
 */
#include "engine/controls/Pointer.h"
#include "engine/template/Templates.h"
#include "framework/core/InputBlock.h"
#include "game/battle/bonus_bar/CritBonusBarController.h"
#include "game/flow/GameServices.h"
#include "game/flow/battle/BattleActions.h"
#include "game/model/battle/Crit.h"
#include "game/model/battle/IBattleLogic.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// A player who has rolled a critical hit against the real server.
class CritBarTest : public ShellTest {
 protected:
  // The template has to supply the battle logic before a test calls StartBar, which gets its
  // controller from there.
  void OnSceneCreated(SceneObject& canvas) override {
    Phone->Core->RemoveService<IBattleLogic>();
    Templates::Create("BattleLogic");
    View = &Templates::Create<BonusBarView>("CritBar", &canvas);
  }

  // Forces the result of the roll and runs frames until the answer has arrived, because the bar is
  // built from the data in that answer.
  void Roll(RollSlotType result) {
    bool isRolled = false;
    Play().BattleActions->BattleRollDices(
        {.Line = 9, .BattleId = MyBattle()->Id, .ForcedMove = result}, [&](ServerAnswer) { isRolled = true; },
        [] { FAIL() << "refused"; });
    ASSERT_TRUE(FramesUntil([&] { return isRolled; }));
  }
  std::shared_ptr<CritBonusBarController> StartBar() {
    auto bar = GameServices::BattleLogic()->CreateBonusBarController(*View);
    // There is no bar unless the roll was a critical hit.
    if (!bar) return nullptr;
    bar->Setup(MyBattle()->Id,
               {.OnFinish = [this] { Events += "finished "; },
                .DelayAction = [this](std::int32_t id) { Events += id > 0 ? "sent " : "? "; },
                .OnRequestFinished = [this](RequestOutcome outcome) { Events += outcome ? "answered " : "failed "; }});
    return bar;
  }
  // Lets time pass until the cursor is inside the winning range, or outside.
  void PressWhen(const CritBonusBarController& bar, bool isWin) {
    while (Live().BattleMove->CritgameInit->IsWin(bar.CurrentRatio(), true) != isWin) Frame(0.02);
    // The loop above has stopped at the first frame on the wanted side. The press comes twice, but
    // only one request may follow.
    Pointer pointer;
    View->OnPointerDown(pointer);
    View->OnPointerDown(pointer);
    EXPECT_TRUE(InputBlock::IsAnyActive()) << "until the answer";
    Settle();
    // Leaves time for the pause between the answer and the end of the bar.
    Pass(2);
  }
  int Shown() const { return View->Host().GetComponent<MultiSwitch>()->State(); }

  Ref<BonusBarView> View;
  std::string Events;
};

TEST_F(CritBarTest, TheServerJudgesThePress) {
  LogIn();
  Roll(RollSlotType::Attack);
  EXPECT_EQ(StartBar(), nullptr);
  for (const bool isWin : {true, false}) {
    Roll(RollSlotType::Crit);
    const auto bar = StartBar();
    ASSERT_NE(bar, nullptr);
    // In the second round the bar before this one has won points, which must not carry over.
    EXPECT_EQ(bar->BonusAttackPoints(), 0) << "the previous bar's";
    Events.clear();
    PressWhen(*bar, isWin);
    EXPECT_EQ(Events, "sent answered finished ");
    EXPECT_EQ(Shown(), isWin ? 1 : 0);
    EXPECT_EQ(bar->BonusAttackPoints() > 0, isWin);
    EXPECT_EQ(bar->BonusXp() > 0, isWin);
  }
  // One request for each bar, although each was pressed twice.
  EXPECT_EQ(CountRequests("battle/critgame"), 2);
}

TEST_F(CritBarTest, OnlyARealCorrectionOfTheClockMovesTheCursor) {
  LogIn();
  Roll(RollSlotType::Crit);
  const auto bar = StartBar();
  const std::int64_t now = Live().ServerTimestamp.GetCurrentTimestamp();
  const float before = bar->CurrentRatio();
  Frame(0.375);  // a quarter of the period
  // Subtracting the floor wraps the ratio: 0.9 + 0.25 becomes 0.15.
  const float expected = before + 0.25f - std::floor(before + 0.25f);
  // Repeats the time that the client had before the frame. That is not news, so the cursor must go
  // on as if nothing had arrived.
  Push(R"({"ts":)" + std::to_string(now) + "}");
  EXPECT_NEAR(bar->CurrentRatio(), expected, 1e-3);

  // A quarter of the period is 0.375 seconds, so the period is 1.5. A jump of 100 seconds is 66
  // and two thirds periods, which visibly moves the cursor. A multiple of 1.5 would leave it in
  // place and prove nothing.
  Server->Faults.Push(R"({"ts":)" + std::to_string(now + 100) + "}");
  ASSERT_TRUE(FramesUntil([&] { return Live().ServerTimestamp.Value() == now + 100; }));
  EXPECT_GT(std::abs(bar->CurrentRatio() - expected), 0.05f);
}

TEST_F(CritBarTest, AFailedRequestLosesTheBarButFinishesIt) {
  LogIn();
  Roll(RollSlotType::Crit);
  auto bar = StartBar();
  PressWhen(*bar, true);
  // Wins once first, so that there are old points which the failed bar could wrongly show.
  ASSERT_GT(bar->BonusAttackPoints(), 0);
  Roll(RollSlotType::Crit);
  bar = StartBar();
  Events.clear();
  Server->Faults.Refuse("battle/critgame", "no");
  PressWhen(*bar, true);
  EXPECT_EQ(Events, "sent failed finished ");
  EXPECT_EQ(Shown(), 0);
  EXPECT_EQ(bar->BonusAttackPoints(), 0);
}

}  // namespace
}  // namespace Zemlo

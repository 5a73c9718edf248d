/*
 * Checks a countdown label against a clock that the tests move by hand. The clock and the frames
 * advance separately, so a test can let time pass before the timer notices it. The text shows the
 * remaining time, and Trace records how often the end action ran.
 */
#include <set>

#include "framework/ui/switches/MultiSwitchSceneObjectActive.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {

class GenericTimerTest : public ViewTest {
 protected:
  GenericTimerTest() {
    Refer(Timer, "_timerText", Shown);
    Write(Timer, "_timerType", "Stopwatch");
  }

  void SetTimer(std::int64_t seconds) {
    Timer.SetTimer([this] { return Clock->GetUnixTimeSeconds(); }, Clock->GetUnixTimeSeconds() + seconds,
                   [this] { Trace += "end "; });
  }
  void Pass(int seconds) {
    // The clock jumps first, and the frames after it give the timer time to update without moving
    // the clock.
    Clock->Step(seconds);
    for (int frame = 0; frame < 4; ++frame) FrameLoop::Step(0.5);
  }

  Label& Shown = Add<Label>();
  GenericTimerBehaviour& Timer = Add<GenericTimerBehaviour>();
};

TEST_F(GenericTimerTest, CountsDownAndEndsOnce) {
  SetTimer(5);
  EXPECT_EQ(Shown.Text(), "00:05");
  Pass(2);
  EXPECT_EQ(Shown.Text(), "00:03");
  Pass(9);
  EXPECT_EQ(Shown.Text(), "");
  Pass(2);
  EXPECT_EQ(Trace, "end ");
  // An end that has already passed does not run the action, unless negative time is allowed.
  SetTimer(-1);
  EXPECT_EQ(Trace, "end ");
}

TEST_F(GenericTimerTest, ShowsEverySecondAtAnyFrameRate) {
  constexpr int seconds = 60;
  // Does not divide a second evenly, so an update that drifts would skip a text.
  constexpr double frame = 0.043;
  SetTimer(seconds);
  std::set<std::string> shown;
  for (double time = 0; time < seconds - 1; time += frame) {
    shown.insert(Shown.Text());
    Clock->Step(frame);
    FrameLoop::Step(frame);
  }
  EXPECT_GE(std::ssize(shown), seconds - 1);
}

TEST_F(GenericTimerTest, CountsBelowZeroIfAllowed) {
  Write(Timer, "_canBeNegative", "true");
  SetTimer(1);
  Pass(3);  // skips 0
  EXPECT_EQ(Trace, "end ");
  EXPECT_EQ(Shown.Text(), "-00:02");
  SetTimer(-60);
  EXPECT_EQ(Trace, "end end ");
  EXPECT_EQ(Shown.Text(), "-01:00");
}

TEST_F(GenericTimerTest, TheEndActionCanRestartTheTimer) {
  const auto now = [this] { return Clock->GetUnixTimeSeconds(); };
  // The action sets the timer while it is ending, and the new ten seconds must not be cleared
  // afterwards.
  Timer.SetTimer(now, now() + 1, [this] { SetTimer(10); });
  Pass(1);
  EXPECT_EQ(Shown.Text(), "00:10");
  Pass(4);
  EXPECT_EQ(Shown.Text(), "00:06");
}

TEST_F(GenericTimerTest, EndsAlthoughItIsSetAgainAtTheLastMoment) {
  SetTimer(2);
  // The end is reached, but no frame has seen it when the timer is set again. The action must
  // still run, and just once.
  Clock->Step(2);
  SetTimer(0);
  Pass(1);
  EXPECT_EQ(Trace, "end ");
  EXPECT_EQ(Shown.Text(), "");
}

TEST_F(GenericTimerTest, TheEndActionCanHideTheTimer) {
  Write(Timer, "_canBeNegative", "true");
  const auto now = [this] { return Clock->GetUnixTimeSeconds(); };
  Timer.SetTimer(now, now() + 1, [this] { Timer.StopAndHideTimer(); });
  // Goes a second past the end, where -00:01 would appear if hiding did not stop the timer.
  Pass(2);
  EXPECT_EQ(Shown.Text(), "");
}

TEST_F(GenericTimerTest, LimitsSetTimerCallsPerFrame) {
  // The eleventh and twelfth calls are ignored, so ten seconds remain until a new frame lifts the
  // limit.
  for (int count = 1; count <= 12; ++count) SetTimer(count);
  EXPECT_EQ(Shown.Text(), "00:10");
  FrameLoop::Step();
  SetTimer(20);
  EXPECT_EQ(Shown.Text(), "00:20");
}

}  // namespace Halvik

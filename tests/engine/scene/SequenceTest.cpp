/*
 * Drives coroutine sequences owned by a component through the frame loop and compares the text
 * they leave behind. The worker's sequences append to one trace string at points that reveal when
 * they were resumed, and the fixture steps frames of a chosen length between the checks.
 * Exceptions that leave a sequence arrive in the console text captured by the base fixture. Since
 * starting a sequence runs it up to its first wait, the tests read the trace once before stepping
 * and again afterwards.
 */
#include "tests/engine/scene/SceneTest.h"

namespace Engine {
namespace {

class Worker : public Component {
 public:
  std::string Trace;
  SequenceHandle Running;
  Promise<int> Answer;
  bool IsReady = false;

  // Writes the frame number before each wait, so Count(2) leaves "1" at the start, "12" after one
  // step and "12!" after two.
  Sequence Count(int frames) {
    for (int frame = 1; frame <= frames; ++frame) {
      Trace += std::to_string(frame);
      co_await NextFrame();
    }
    Trace += "!";
  }
  Sequence Nested() {
    Trace += "(";
    co_await Count(2);
    Trace += ")";
    try {
      co_await Fail();
    } catch (const std::exception& error) {
      Trace += error.what();
    }
  }
  Sequence Fail() {
    co_await NextFrame();
    throw std::runtime_error("broke");
  }
  Sequence WaitForAnswer() {
    const int answer = co_await Answer;
    Trace += std::to_string(answer);
  }
  // The stop request does not cut the running code short: the text after it is still written, and
  // the sequence ends at the following wait.
  Sequence StopItself() {
    co_await NextFrame();
    StopSequence(Running);
    Trace += "to its next wait";
    co_await NextFrame();
    Trace += ", not further";
  }
  Sequence WaitUntilReady() {
    co_await Until([this] { return IsReady; });
    Trace += "ready";
  }
  Sequence WaitUntilBroken() {
    int asked = 0;
    // A throw expression takes the type of the other operand, so the lambda still returns bool.
    // The first check gives false and the second throws.
    co_await Until([&] { return ++asked < 2 ? false : throw std::runtime_error("no condition"); });
  }
  Sequence StopInCondition() {
    const std::string text = "a variable of the sequence is there while its condition runs";
    co_await Until([&] {
      if (IsReady) StopSequence(Running);
      Trace += text.substr(0, 1);
      return IsReady;
    });
    Trace += "never";
  }
  // The parameter lives in the coroutine frame, so the use count of the pointer tells whether that
  // frame still exists.
  Sequence Hold(std::shared_ptr<int> held) {
    co_await Seconds(1000);
    ++*held;
  }
  // Takes a function that makes the wait, so the wait is created inside the running sequence and
  // not by the caller.
  template <class F>
  Sequence After(F wait, std::string text) {
    co_await wait();
    Trace += text;
  }
};

}  // namespace

class SequenceTest : public SceneTest {
 protected:
  void Steps(int count, double seconds = 1.0 / 64) {
    for (int step = 0; step < count; ++step) FrameLoop::Step(seconds);
  }
  // Owner is initialized from Object, so these two members must stay in this order.
  SceneObject& Object = SceneObject::Create("owner");
  Worker& Owner = Object.AddComponent<Worker>();
};

TEST_F(SequenceTest, StartsImmediatelyAndResumesInLaterFrames) {
  SequenceHandle handle = Owner.StartSequence(Owner.Count(2));
  EXPECT_EQ(Owner.Trace, "1");
  Steps(1);
  EXPECT_EQ(Owner.Trace, "12");
  EXPECT_TRUE(handle.IsRunning());
  Steps(1);
  EXPECT_EQ(Owner.Trace, "12!");
  EXPECT_FALSE(handle.IsRunning());
  // A finished sequence can still be stopped once through its handle; that call empties the
  // handle, so the next one returns false.
  EXPECT_TRUE(Owner.StopSequence(handle)) << "the handle was non-empty";
  EXPECT_FALSE(Owner.StopSequence(handle));
}

TEST_F(SequenceTest, AwaitsNestedSequencesAndCatchesTheirExceptions) {
  Owner.StartSequence(Owner.Nested());
  EXPECT_EQ(Owner.Trace, "(1");
  // Two frames are for Count(2) and the third is for Fail, which starts as soon as the count has
  // ended.
  Steps(3);
  EXPECT_EQ(Owner.Trace, "(12!)broke");
  EXPECT_EQ(Sequences::Count(), 0u);
}

TEST_F(SequenceTest, TimedWaitsFollowTheirOwnClock) {
  const auto wait = [&](auto wait, std::string text) { Owner.StartSequence(Owner.After(wait, text)); };
  wait([] { return WaitForFrames(0); }, "at once ");
  wait([] { return Seconds(1); }, "game ");
  wait([] { return RealSeconds(1); }, "real ");
  wait([] { return Seconds(0); }, "next frame ");
  wait([] { return WaitForFrames(3); }, "third frame ");
  Time::SetTimeScale(0.5f);
  // Frames are added up from row to row. Real time reaches one second at 64 frames of 1/64 s (1 +
  // 1 + 1 + 60 + 1), and game time at half speed needs 128, that is 63 + 1 more.
  const struct {
    int Frames;
    const char* Trace;
  } steps[] = {{0, "at once "}, {1, "next frame "}, {1, ""},  {1, "third frame "},
               {60, ""},        {1, "real "},       {63, ""}, {1, "game "}};
  for (const auto& step : steps) {
    Steps(step.Frames);
    EXPECT_EQ(std::exchange(Owner.Trace, {}), step.Trace);
  }
}

// 30 steps of 1/60 s make half a second. Repeating this 50 times from ever later start times shows
// that rounding in the accumulated clock does not move the end by a frame.
TEST_F(SequenceTest, WaitLengthIsIndependentOfItsStartTime) {
  for (int round = 0; round < 50; ++round) {
    Owner.StartSequence(Owner.After([] { return Seconds(0.5); }, "over"));
    Steps(29, 1.0 / 60);
    ASSERT_EQ(Owner.Trace, "") << round;
    Steps(1, 1.0 / 60);
    ASSERT_EQ(std::exchange(Owner.Trace, {}), "over") << round;
  }
}

TEST_F(SequenceTest, EndOfFrameResumesAfterDrawing) {
  FrameHook draw(FramePhase::Draw, [&] { Owner.Trace += "drawn "; });
  Owner.StartSequence(Owner.After([] { return EndOfFrame(); }, "end"));
  Steps(1);
  EXPECT_EQ(Owner.Trace, "drawn end");
}

TEST_F(SequenceTest, AwaitingAPromiseResumesOnSettlementOrThrows) {
  Owner.StartSequence(Owner.WaitForAnswer());
  Owner.Answer.Resolve(7);
  EXPECT_EQ(Owner.Trace, "7");
  Owner.Answer = Promise<int>::Rejected("no answer");
  Owner.StartSequence(Owner.WaitForAnswer());
  EXPECT_EQ(Written, "sequence: std.runtime_error: no answer [owner]\n");
}

TEST_F(SequenceTest, ConditionsAreCheckedOncePerFrame) {
  Owner.StartSequence(Owner.WaitUntilReady());
  Owner.StartSequence(Owner.WaitUntilBroken());
  Steps(2);
  EXPECT_EQ(Written, "sequence: std.runtime_error: no condition [owner]\n");
  Owner.IsReady = true;
  EXPECT_EQ(Owner.Trace, "");
  Steps(1);
  EXPECT_EQ(Owner.Trace, "ready");
}

TEST_F(SequenceTest, MayStopItselfInAStepOrInACondition) {
  Owner.Running = Owner.StartSequence(Owner.StopItself());
  Steps(3);
  EXPECT_EQ(Owner.Trace, "to its next wait");
  Owner.Trace.clear();
  // Running is assigned after StartSequence returns, so the first check of the condition comes
  // before that. IsReady must still be false then, or the condition would stop the wrong handle.
  Owner.Running = Owner.StartSequence(Owner.StopInCondition());
  Owner.IsReady = true;
  Steps(3);
  // One letter comes from the check at the start and one from the check that stops the sequence,
  // which still reads its local text after the stop.
  EXPECT_EQ(Owner.Trace, "aa");
  EXPECT_EQ(Sequences::Count(), 0u);
}

TEST_F(SequenceTest, StopsWithItsOwnerAndReleasesItsLocals) {
  auto held = std::make_shared<int>(0);
  Owner.StartSequence(Owner.Hold(held));
  EXPECT_EQ(held.use_count(), 2);
  Object.SetActive(false);
  EXPECT_EQ(held.use_count(), 1);
  EXPECT_FALSE(Owner.StartSequence(Owner.Hold(held))) << "an inactive owner starts nothing";
  Object.SetActive(true);
  Owner.StartSequence(Owner.Hold(held));
  Owner.SetEnabled(false);
  // The count of 2 also shows that the sequence refused above released its copy.
  EXPECT_EQ(held.use_count(), 2) << "disabling the component does not stop it";
  Object.Destroy();
  Steps(1);
  EXPECT_EQ(held.use_count(), 1);
}

}  // namespace Engine

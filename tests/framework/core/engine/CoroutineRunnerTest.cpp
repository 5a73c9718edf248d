/*
 * Checks sequences that wait for frames, seconds, timestamps, conditions or promises, and the
 * delayed calls built on the runner. Time moves only through FrameLoop::Step(), half a second at a
 * time, so every delay can be stated as a number of frames. Most tests count calls in _calls and
 * let FramesUntilCall() find the frame in which one happened. Calls delayed from another thread
 * also need Core->Tick() to reach the runner.
 */
#include <thread>

#include "framework/core/engine/CallDelayer.h"
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/core/engine/Waits.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {
namespace {

class CoroutineRunnerTest : public SceneCoreTest {
 protected:
  // Returns the number of half-second frames until the next call: 0 if immediate, nullopt if not within ten.
  std::optional<int> FramesUntilCall() {
    for (int frame = 0; frame <= 10; ++frame) {
      // Looks before stepping, so a call made at once gives 0. Resetting the count lets the next
      // case start from zero.
      if (std::exchange(_calls, 0) > 0) return frame;
      FrameLoop::Step(0.5);
    }
    return {};
  }

  CoroutineRunner& _runner = SceneObject::Create("runner").AddComponent<CoroutineRunner>();
  int _calls = 0;
  ICoroutineRunner::Action _count = [this] { ++_calls; };
};

TEST_F(CoroutineRunnerTest, ScheduledActionsRunAfterTheirDelay) {
  // Each half-second frame is now a quarter of a game second: one game second takes 4 frames, one
  // real second still 2. The fixture sets the scale back.
  Time::SetTimeScale(0.5f);
  // The time stands still at 100, so 50 has passed and 101 never comes. A passed moment still
  // takes two frames, as does a missing clock.
  const auto past = [] { return std::int64_t{100}; };
  const struct {
    const char* What;
    std::function<SequenceHandle()> Schedule;
    std::optional<int> Frames;
  } cases[] = {
      {"0 frames", [&] { return _runner.ScheduleWithFrames(0, _count); }, 0},
      {"2 frames", [&] { return _runner.ScheduleWithFrames(2, _count); }, 2},
      {"0 seconds", [&] { return _runner.ScheduleWithSeconds(_count, 0); }, 0},
      {"negative seconds", [&] { return _runner.ScheduleWithSecondsRealtime(_count, -1); }, 0},
      {"1 game second", [&] { return _runner.ScheduleWithSeconds(_count, 1); }, 4},
      {"1 real second", [&] { return _runner.ScheduleWithSecondsRealtime(_count, 1); }, 2},
      {"a moment that has passed", [&] { return _runner.ScheduleWithTimestamp(_count, 50, past); }, 2},
      {"a moment that never comes", [&] { return _runner.ScheduleWithTimestamp(_count, 101, past); }, std::nullopt},
      {"no clock", [&] { return _runner.ScheduleWithTimestamp(_count, 101, {}); }, 2},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.What);
    SequenceHandle handle = one.Schedule();
    EXPECT_TRUE(handle);
    EXPECT_EQ(FramesUntilCall(), one.Frames);
    // Stop() succeeds even after the action has run, and clears the handle, so the second call has
    // nothing to stop. It also ends the sequence that would wait forever.
    EXPECT_TRUE(_runner.Stop(handle));
    EXPECT_FALSE(handle);
    EXPECT_FALSE(_runner.Stop(handle));
  }
  EXPECT_FALSE(_runner.ScheduleWithFrames(1, {}));
}

TEST_F(CoroutineRunnerTest, RepeatRunsOnceMoreAfterTheTargetIsDeactivated) {
  SceneObject& target = SceneObject::Create("target");
  _runner.Repeat(&target, _count, 0.5f);
  for (int frame = 0; frame < 3; ++frame) FrameLoop::Step(0.5);
  EXPECT_EQ(_calls, 3);
  // After three calls in three frames, one more follows the deactivation, and then the repetition
  // ends.
  target.SetActive(false);
  for (int frame = 0; frame < 3; ++frame) FrameLoop::Step(0.5);
  EXPECT_EQ(_calls, 4);
  EXPECT_FALSE(_runner.Repeat(nullptr, _count, 1));
}

TEST_F(CoroutineRunnerTest, StopsASequenceWithItsOwner) {
  auto& owner = SceneObject::Create("owner").AddComponent<CoroutineRunner>();
  // The counter is a parameter, not a capture: parameters are copied into the coroutine, while
  // captures stay in the lambda object, which the sequence may outlive.
  const auto later = [](int* calls) -> Sequence {
    co_await NextFrame();
    ++*calls;
  };
  EXPECT_TRUE(_runner.Run(later(&_calls), &owner));
  owner.Host().SetActive(false);
  EXPECT_EQ(FramesUntilCall(), std::nullopt);
  // An inactive owner and a null one are both refused from the start.
  EXPECT_FALSE(_runner.Run(later(&_calls), &owner));
  EXPECT_FALSE(_runner.Run(later(&_calls), nullptr));
}

TEST_F(CoroutineRunnerTest, WaitsForConditionsTimeoutsAndRejectedPromises) {
  bool isOver = false;
  const auto check = [&isOver] { return isOver; };
  const auto wait = [](std::function<bool()> check, float seconds, int* calls) -> Sequence {
    co_await WaitUntilOrForSeconds(check, seconds);
    ++*calls;
  };
  _runner.Run(wait(check, 1, &_calls));
  // The condition stays false, so the timeout of 1 s ends the wait after two frames. Below, the
  // condition already holds and the sequence goes on at once.
  EXPECT_EQ(FramesUntilCall(), 2);
  isOver = true;
  _runner.Run(wait(check, 1, &_calls));
  EXPECT_EQ(FramesUntilCall(), 0);

  const auto waitForPromise = [](Promise<int> promise, int* calls) -> Sequence {
    co_await WaitForPromise(promise);
    ++*calls;
  };
  Promise<int> promise;
  _runner.Run(waitForPromise(promise, &_calls));
  EXPECT_EQ(FramesUntilCall(), std::nullopt);
  // The sequence holds a copy of the promise, yet sees the rejection, which ends the wait.
  promise.Reject("no");
  EXPECT_EQ(FramesUntilCall(), 1);
}

TEST_F(CoroutineRunnerTest, CallsAreDelayedFromAnyThreadUntilTheApplicationQuits) {
  CallDelayer delayer;
  EXPECT_FALSE(delayer.TryToDelayCall(10, _count)) << "not initialized yet";
  delayer.Initialize(&_runner, Core->MainThreadChecker, Core->Dispatcher, Core->Logger);
  EXPECT_TRUE(delayer.TryToDelayCall(0, _count));
  // Even a delay of 0 waits for the next frame. The 1000 ms below take two frames.
  EXPECT_EQ(FramesUntilCall(), 1);
  EXPECT_TRUE(delayer.TryToDelayCall(1000, _count));
  EXPECT_EQ(FramesUntilCall(), 2);

  Logged();
  EXPECT_FALSE(delayer.TryToDelayCallFrames(0, _count));
  EXPECT_FALSE(delayer.TryToDelayCall(10, {}));
  EXPECT_EQ(Logged(), "[ERROR] frames parameter need to be 1 or grater\n[ERROR] Action to call is null\n");

  const auto onAnotherThread = [&] {
    bool answer = false;
    // Joined at once, so the answer is written before it is returned.
    std::jthread([&] { answer = delayer.TryToDelayCallFrames(1, _count); }).join();
    return answer;
  };
  EXPECT_TRUE(onAnotherThread());
  // The call from the other thread goes through the dispatcher, so a tick has to pass it on before
  // its one-frame delay can begin.
  Core->Tick();
  EXPECT_EQ(FramesUntilCall(), 1);
  Application->Quit();
  EXPECT_FALSE(onAnotherThread());
}

}  // namespace
}  // namespace Halvik

/*
 * Drives an updates processor with raised events and half-second frames, and checks in which frame
 * each numeric diff is shown and how much stays held back. Tests raise Gained, Delay and Execute
 * on the events hub; the number they carry ties a diff to the delay and the execution that concern
 * it. Show collects what the processor releases, Frame hands that text over, and Held sums what is
 * still delayed.
 */
#include "framework/core/engine/CoroutineRunner.h"
#include "framework/data/updates/NumericalDiff.h"
#include "framework/data/updates/UpdatesProcessorBase.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {
namespace {

struct Gained : IDataUpdate<NumericalDiff> {
  Gained(int number, std::int64_t diff) : IDataUpdate({diff}, number) {}
};
struct Delay : IDataDelay<NumericalDiff> {
  explicit Delay(std::vector<int> numbers, std::int64_t substitute = 0, std::optional<float> seconds = {})
      : IDataDelay(std::move(numbers), {substitute}, seconds) {}
};
struct Execute : IDataExecute {
  using IDataExecute::IDataExecute;
};
using Processor = UpdatesProcessorBase<NumericalDiff, Gained, Delay, Execute>;

constexpr Vector2 Chest{3, 4};

// Steps half-second frames and records shown updates as "+100@chest ".
class UpdatesProcessorTest : public SceneCoreTest, public Tracked {
 protected:
  // Members are initialised before this body runs, so the processor already exists when the runner
  // is registered; no test raises an event until both steps are done.
  UpdatesProcessorTest() {
    Core->AddSceneService<ICoroutineRunner>(&_runner);
    _processor.OnStateUpdatedEvent().Subscribe(this, &UpdatesProcessorTest::Show);
  }

  template <class T, class... TArgs>
  void Rise(TArgs&&... args) {
    Core->EventsHub->Rise(std::make_shared<T>(std::forward<TArgs>(args)...));
  }
  // Runs a frame and returns the updates shown in it.
  std::string Frame() {
    Core->Tick();
    FrameLoop::Step(0.5);
    return std::exchange(_shown, {});
  }
  // A gain of 100 held against an already shown substitute of 30 gives 70.
  std::int64_t Held() const {
    NumericalDiff sum;
    for (const NumericalDiff& diff : _processor.DelayedUpdates()) sum = sum.Merge(diff);
    return sum.Value;
  }

 private:
  void Show(StateUpdate<NumericalDiff>& update) {
    // std::to_string writes the minus itself, so only the plus has to be added.
    _shown += (update.Diff.Value < 0 ? "" : "+") + std::to_string(update.Diff.Value);
    if (update.AnimationStart) _shown += update.AnimationStart == Chest ? "@chest" : "@elsewhere";
    _shown += " ";
  }

  CoroutineRunner& _runner = SceneObject::Create("runner").AddComponent<CoroutineRunner>();
  Processor _processor{Core->Logger};
  std::string _shown;
};

TEST_F(UpdatesProcessorTest, AnUndelayedUpdateShowsAfterTwoFrames) {
  Rise<Gained>(1, 100);
  EXPECT_EQ(Frame(), "");
  EXPECT_EQ(Held(), 100);
  EXPECT_EQ(Frame(), "+100 ");
  EXPECT_EQ(Held(), 0);
}

TEST_F(UpdatesProcessorTest, ADelayedUpdateShowsOnExecuteWithItsStartPoint) {
  Rise<Gained>(1, 100);
  Rise<Gained>(2, 5);
  Rise<Delay>(std::vector{1, 2});
  // Without the delay the diffs would show in the second frame, so five empty frames prove that it
  // holds.
  for (int frame = 0; frame < 5; ++frame) EXPECT_EQ(Frame(), "");
  EXPECT_EQ(Held(), 105);
  Rise<Execute>(std::vector{1, 2}, Chest);
  EXPECT_EQ(Frame(), "+105@chest ");
}

TEST_F(UpdatesProcessorTest, ASubstituteShowsAtOnceAndTheRestLater) {
  // The substitute is shown before any gain exists, and its opposite is held. When 100 arrives,
  // -30 + 100 leaves 70 for the execution.
  Rise<Delay>(std::vector{1}, 30);
  EXPECT_EQ(Frame(), "+30 ");
  EXPECT_EQ(Held(), -30);
  Rise<Gained>(1, 100);
  EXPECT_EQ(Frame(), "");
  EXPECT_EQ(Held(), 70);
  Rise<Execute>(std::vector{1}, Chest);
  EXPECT_EQ(Frame(), "+70@chest ");
}

TEST_F(UpdatesProcessorTest, ASubstituteSurvivesFurtherDelaysOfItsUpdate) {
  Rise<Delay>(std::vector{1});
  // Showing -10 leaves +10 owed. The third delay has a substitute of 0 and must not wipe that
  // debt, which the execution then pays back.
  Rise<Delay>(std::vector{1}, -10);
  EXPECT_EQ(Frame(), "-10 ");
  Rise<Delay>(std::vector{1});
  Rise<Execute>(std::vector{1}, Chest);  // the update itself has changed nothing
  EXPECT_EQ(Frame() + Frame(), "+10@chest ");
  EXPECT_EQ(Held(), 0);
}

TEST_F(UpdatesProcessorTest, ADelayTimesOut) {
  Rise<Gained>(1, 100);
  // 1.5 seconds are three frames of 0.5, so the update shows in the third.
  Rise<Delay>(std::vector{1}, 0, 1.5f);
  EXPECT_EQ(Frame() + Frame(), "");
  EXPECT_EQ(Frame(), "+100 ");
}

TEST_F(UpdatesProcessorTest, AnExecutionWaitsTwoFramesForItsUpdate) {
  Rise<Execute>(std::vector{1}, Chest);
  EXPECT_EQ(Frame(), "");
  Rise<Gained>(1, 50);
  EXPECT_EQ(Frame(), "+50@chest ");

  // This execution lapses after two frames. The gain that follows counts as undelayed: it takes
  // two frames and has no start point.
  Rise<Execute>(std::vector{2}, Chest);
  EXPECT_EQ(Frame() + Frame(), "");
  Rise<Gained>(2, 50);
  EXPECT_EQ(Frame(), "");
  EXPECT_EQ(Frame(), "+50 ");
}

TEST_F(UpdatesProcessorTest, DiffsThatCancelOutAreNotShown) {
  Rise<Gained>(1, 5);
  Rise<Gained>(2, -5);
  Rise<Execute>(std::vector{1, 2});
  EXPECT_EQ(Frame() + Frame(), "");
  EXPECT_EQ(Held(), 0);
}

// The delay's timeout expires after its update was shown, when the number may have been reused.
TEST_F(UpdatesProcessorTest, AShownUpdateCancelsItsScheduledCalls) {
  // The timeout of 2 seconds would fall in the fourth frame. Number 1 is shown in the first and
  // then reused, so the eight empty frames below prove that the old timeout does not release the
  // new update.
  Rise<Delay>(std::vector{1}, 0, 2.f);
  Rise<Gained>(1, 10);
  Rise<Execute>(std::vector{1});
  EXPECT_EQ(Frame(), "+10 ");
  Rise<Gained>(1, 20);
  Rise<Delay>(std::vector{1});
  for (int frame = 0; frame < 8; ++frame) EXPECT_EQ(Frame(), "");
  EXPECT_EQ(Held(), 20);
  // An execution without numbers also releases the update held under number 1.
  Rise<Execute>();
  EXPECT_EQ(Frame(), "+20 ");
}

TEST_F(UpdatesProcessorTest, ASubstituteIsRevertedIfItsUpdateNeverArrives) {
  // The substitute counts once per number, so 2 * 3 is shown. Executing number 1 takes back 3, and
  // -3 stays held for number 2.
  Rise<Delay>(std::vector{1, 2}, 3);
  EXPECT_EQ(Frame(), "+6 ");
  Rise<Execute>(std::vector{1}, Chest);
  Rise<Execute>(std::vector{1});
  EXPECT_EQ(Frame(), "");
  EXPECT_EQ(Frame(), "-3@chest ");
  EXPECT_EQ(Held(), -3);
}

TEST_F(UpdatesProcessorTest, ASecondUpdateWithTheSameNumberReplacesTheFirst) {
  Rise<Gained>(1, 10);
  Rise<Gained>(1, 20);
  Rise<Delay>(std::vector{1});
  for (int frame = 0; frame < 4; ++frame) EXPECT_EQ(Frame(), "");
  // The diffs are not merged, which would give 30.
  EXPECT_EQ(Held(), 20);
}

}  // namespace
}  // namespace Halvik

/*
 * Steps tweens, sequences of tweens and the TweenAnimation component through fixed frames and
 * compares values and callback order with results worked out by hand. Most tests animate the
 * fixture's Value with its Count helper and collect callback words in Trace. A tween belongs to an
 * owner object and advances only in FrameLoop steps. Its handle turns false once the tween has
 * ended, unless the tween is kept.
 */
#include <cmath>

#include "engine/animation/Tween.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/base/Type.h"
#include "tests/engine/scene/SceneTest.h"

namespace Engine {

// Counts how often it is told that its fields changed, so a test can see that a field tween
// notifies the component and does not merely write the value.
class Lamp : public Component {
 public:
  Color Light = Colors::Black;
  int Changes = 0;

 protected:
  void OnFieldsChanged() override { ++Changes; }
};
TYPE(Lamp, Component) {
  Field("light", &Lamp::Light);
}

class TweenTest : public SceneTest {
 protected:
  // Tweens end with their owners, but only when a frame runs, hence the step after destroying the
  // scene. A count above zero means that a tween outlived its test and would disturb the next one.
  ~TweenTest() override {
    SceneTree::DestroyAll();
    FrameLoop::Step();
    EXPECT_EQ(Tween::Count(), 0u);
  }

  static void Steps(int count, double seconds = 0.1) {
    for (int step = 0; step < count; ++step) FrameLoop::Step(seconds);
  }
  // Runs Value from whatever it holds when the tween starts up to the given end. Linear easing
  // keeps the expected numbers simple: half the time is half the way.
  Tween Count(float end, float seconds) {
    return Tween::To(
               &Object, [this] { return Value; }, end, seconds, [this](float value) { Value = value; })
        .SetEase(Ease::Linear);
  }
  std::function<void()> Log(std::string word) {
    return [this, word = std::move(word)] { Trace += word + " "; };
  }

  SceneObject& Object = SceneObject::Create("object");
  float Value = 0;
  std::string Trace;
};

TEST_F(TweenTest, ReadsTheStartValueAfterTheDelay) {
  const Tween tween = Count(20, 1).SetDelay(0.5f).OnStart(Log("start")).OnComplete(Log("complete")).OnKill(Log("kill"));
  // The delay counts towards the length: 0.5 + 1.
  EXPECT_FLOAT_EQ(tween.Seconds(), 1.5f);
  Steps(4);
  // Changed while the delay still runs, so the tween must start from 10 and not from the 0 it had
  // on creation. Half way through, it is then at 15.
  Value = 10;
  Steps(1);
  EXPECT_EQ(Trace, "start ");
  Steps(5);
  EXPECT_NEAR(Value, 15, 1e-4);
  Steps(4);
  EXPECT_TRUE(tween.IsPlaying());
  Steps(1);
  EXPECT_EQ(Value, 20);
  EXPECT_FALSE(tween);
  // A tween that completes does not run its kill callback as well.
  EXPECT_EQ(Trace, "start complete ");
}

TEST_F(TweenTest, FinishCompletesOnceAndKillDoesNotComplete) {
  Tween finished = Count(8, 1).OnComplete(Log("complete")).OnKill(Log("kill"));
  finished.Finish();
  // The tween has ended, so a second call must neither complete it again nor fail.
  finished.Finish();
  EXPECT_EQ(Value, 8);
  EXPECT_EQ(Trace, "complete ");

  Trace.clear();
  const Tween killed = Count(0, 1).OnComplete(Log("complete")).OnKill(Log("kill"));
  Steps(5);
  killed.Kill();
  Steps(10);
  // Half way from 8 to 0 is 4, and killing leaves the value there instead of moving it to the end.
  EXPECT_NEAR(Value, 4, 1e-4);
  EXPECT_EQ(Trace, "kill ");
}

TEST_F(TweenTest, SupportsRestartYoyoAndIncrementalRounds) {
  struct Case {
    Rounds Kind;
    float AtHalf, AtOneAndHalf, AtEnd;
  };
  // Two rounds of 1 s from 0 to 10, looked at after 0.5, 1.5 and 2 s. Restart repeats 0 to 10,
  // Yoyo goes back to 0, and Incremental goes on from 10 to 20.
  for (const Case& expected :
       {Case{Rounds::Restart, 5, 5, 10}, Case{Rounds::Yoyo, 5, 5, 0}, Case{Rounds::Incremental, 5, 15, 20}}) {
    // Count reads its start from Value, so the result of the previous case has to be cleared.
    Value = 0;
    Count(10, 1).SetRounds(2, expected.Kind);
    Steps(5);
    EXPECT_NEAR(Value, expected.AtHalf, 1e-4);
    Steps(10);
    EXPECT_NEAR(Value, expected.AtOneAndHalf, 1e-4);
    Steps(5);
    EXPECT_NEAR(Value, expected.AtEnd, 1e-4);
  }
}

TEST_F(TweenTest, UsesGameTimeUnlessUnscaled) {
  float real = 0;
  Count(10, 1);
  Tween::FromTo(&Object, 0.f, 10, 1, [&real](float value) { real = value; }).SetUnscaled().SetEase(Ease::Linear);
  // Stops game time, so only the unscaled tween moves on.
  Time::SetTimeScale(0);
  Steps(5);
  EXPECT_EQ(Value, 0);
  EXPECT_NEAR(real, 5, 1e-4);
}

TEST_F(TweenTest, RunsWhileTheOwnerIsInactiveAndEndsWhenItIsDestroyed) {
  Object.SetActive(false);
  const Tween tween = Count(10, 1).OnComplete(Log("complete")).OnKill(Log("kill"));
  Steps(3);
  EXPECT_NEAR(Value, 3, 1e-4);
  Object.Destroy();
  Steps(10);
  // Destroying does not stop the tween at once. It moves one more step, from 3 to 4, and then goes
  // away without running either callback.
  EXPECT_NEAR(Value, 4, 1e-4);
  EXPECT_FALSE(tween);
  EXPECT_EQ(Trace, "");
}

TEST_F(TweenTest, IgnoresCallsAfterTheOwnerIsDestroyed) {
  SceneObject& gone = SceneObject::Create("gone");
  const Tween tween = Tween::Position(gone, {100, 0}, 1).OnComplete(Log("complete")).OnKill(Log("kill"));
  gone.Destroy();
  Steps(1);
  EXPECT_FALSE(tween);
  // The handle still exists although its tween is gone, so these calls must do nothing.
  tween.Restart();
  tween.Finish();
  tween.Kill();
  EXPECT_EQ(Trace, "");
}

TEST_F(TweenTest, ShortestRotationUsesTheAngleAfterTheDelay) {
  Tween::ShortestRotation(Object, -330, 1).SetDelay(0.5f).SetEase(Ease::Linear);
  // Set after the tween was made but within the delay. From 350, the shortest way to -330, which
  // is the same angle as 30, goes up by 40 to 390. Half way is 370, or 10 after removing the full
  // turn.
  Object.Rect().SetRotation(350);
  Steps(10);
  EXPECT_NEAR(std::remainder(Object.Rect().Rotation(), 360.f), 10, 1e-2);
  Steps(5);
  EXPECT_NEAR(std::remainder(Object.Rect().Rotation(), 360.f), 30, 1e-2);
}

TEST_F(TweenTest, ShakeDecaysAndEndsAtTheStartPosition) {
  const Vector2 place{40, 50};
  Object.Rect().SetAnchoredPosition(place);
  Tween::Shake(Object, {8, 8}, 0.4f);
  Vector2 before;
  // One step is a fifth of the shake, so the swing shrinks by 2 each time and the last step ends
  // at the start position. The first comparison with the previous swing passes by itself, because
  // that vector is still zero.
  for (const float reach : {8.f, 6.f, 4.f, 2.f, 0.f}) {
    Steps(1, 0.08);
    const Vector2 away = Object.Rect().AnchoredPosition() - place;
    EXPECT_NEAR(away.Length(), reach, 1e-2);
    EXPECT_LE(Dot(away, before), 1e-2) << "each swing goes to the other side";
    before = away;
  }
  const Tween cut = Tween::Shake(Object, {8, 8}, 0.4f);
  Steps(1);
  // Cutting the shake short must put the object back where it was, not leave it displaced.
  cut.Finish();
  EXPECT_EQ(Object.Rect().AnchoredPosition(), place);
}

TEST_F(TweenTest, AKeptTweenRestartsWithNewValues) {
  // Reuse one tween to go up and back down, like a bouncing button.
  Tween bump = Tween::FromTo(&Object, 1.f, 2, 0.2f, [this](float value) { Value = value; }).SetKept();
  bump.OnComplete([&] {
    // Replaces the callback from within itself. Otherwise the way back would end here again and
    // restart the tween without end.
    bump.OnComplete(Log("back"));
    EXPECT_TRUE(bump.SetValues(2.f, 1.f));
    // Values of another type than the tween was made with are refused.
    EXPECT_FALSE(bump.SetValues(Vector2{}, Vector2{}));
    bump.Restart();
  });
  Steps(2);
  EXPECT_EQ(Value, 2);
  Steps(2);
  EXPECT_EQ(Value, 1);
  EXPECT_EQ(Trace, "back ");
  EXPECT_TRUE(bump.IsComplete());
  // Goes to the start value, now 2, and stays there: the steps that follow do not move it.
  bump.Rewind();
  EXPECT_EQ(Value, 2);
  Steps(3);
  EXPECT_EQ(Value, 2);
  bump.Kill();
}

TEST_F(TweenTest, AnimatesRectsFieldsAndIntegers) {
  Lamp& lamp = Object.AddComponent<Lamp>();
  std::int64_t gold = 0;
  Object.Rect().SetAnchoredPosition({5, 5});
  Tween::Position(Object, {10, 0}, 1).SetRelative();
  Tween::Scale(Object, {3, 3}, 1).SetEase(Ease::Linear);
  Tween::Rotation(Object, 90, 1);
  Tween::Field(Object, "Lamp.light", "white", 1).SetEase(Ease::Linear);
  // This is 2^53 + 1, which a double cannot hold. Reaching it exactly shows that the end value
  // does not pass through floating point.
  Tween::FromTo(&Object, std::int64_t{0}, 9'007'199'254'740'993, 1, [&](std::int64_t value) { gold = value; });
  // Text that does not parse as a colour is refused when the tween is made, not later while it
  // plays.
  EXPECT_THROW(Tween::Field(Object, "Lamp.light", "bright", 1), std::invalid_argument);
  Steps(5);
  EXPECT_NEAR(Object.Rect().Scale().X, 2, 1e-4);
  EXPECT_NEAR(lamp.Light.R, 0.5f, 1e-4);
  Steps(5);
  EXPECT_EQ(Object.Rect().AnchoredPosition(), (Vector2{15, 5}));
  EXPECT_EQ(Object.Rect().Rotation(), 90);
  EXPECT_EQ(lamp.Light, Colors::White);
  // One notification for each of the ten steps.
  EXPECT_EQ(lamp.Changes, 10);
  EXPECT_EQ(gold, 9'007'199'254'740'993);
}

TEST_F(TweenTest, OnlyAnExceptionInTheSetterEndsTheTween) {
  Count(10, 1).OnStep([] { throw std::runtime_error("step"); });
  Tween::FromTo(&Object, 0.f, 1, 1, [](float) { throw std::runtime_error("setter"); });
  Steps(2);
  EXPECT_NEAR(Value, 2, 1e-4);
  EXPECT_EQ(Tween::Count(), 1u);
  // The failing step callback is logged in both frames and its tween goes on. The failing setter
  // is logged once, because that ends its tween.
  EXPECT_EQ(std::count(Written.begin(), Written.end(), '\n'), 3) << Written;
}

TEST_F(TweenTest, ASequencePlaysInOrderAtAnyStepSize) {
  for (const double step : {0.05, 0.25, 10.0}) {
    Value = 0;
    Trace.clear();
    float other = 0;
    const TweenSequence sequence = TweenSequence::Create(&Object);
    // Timeline: a at 0, the first tween until 1 s, and the joined one beside it until 2 s. Append
    // continues after the longer of the two, so c comes at 2 s, and the last tween runs from 2.5 s
    // to 3.5 s.
    sequence.AppendCall(Log("a"))
        .Append(Count(10, 1).OnComplete(Log("b")))
        .Join(Tween::FromTo(&Object, 0.f, 1, 2, [&](float value) { other = value; }).SetEase(Ease::Linear))
        .AppendCall(Log("c"))
        .AppendInterval(0.5f)
        .Append(Count(0, 1).OnStart(Log("d")))
        .InsertCall(3.5f, Log("e"))
        .OnComplete(Log("f"));
    EXPECT_FLOAT_EQ(sequence.Seconds(), 3.5f);
    // Reaches about 3.4 s at the small steps; the two steps of 0.1 s below carry it past 3.5 s.
    for (double time = 0; time < 3.4; time += step) FrameLoop::Step(step);
    Steps(2);
    EXPECT_EQ(Trace, "a b c d e f ") << step;
    EXPECT_EQ(Value, 0);
    EXPECT_EQ(other, 1);
    EXPECT_FALSE(sequence);
  }
}

TEST_F(TweenTest, FinishingASequenceSkipsInnerCallbacks) {
  const TweenSequence sequence = TweenSequence::Create(&Object);
  sequence.AppendInterval(1).Append(Count(10, 1).OnComplete(Log("inner"))).AppendCall(Log("call"));
  sequence.OnComplete(Log("complete"));
  Steps(1);
  // Value jumps to the end of the inner tween, but of the callbacks only the sequence's own one
  // runs.
  sequence.Finish();
  EXPECT_EQ(Value, 10);
  EXPECT_EQ(Trace, "complete ");
}

TEST_F(TweenTest, ASequenceSupportsYoyoAndRepeatedRounds) {
  const TweenSequence sequence = TweenSequence::Create(&Object);
  sequence.Append(Count(10, 1)).Append(Count(30, 1)).AppendCall(Log("top"));
  sequence.SetRounds(2, Rounds::Yoyo);
  Steps(30);
  // The way up takes 2 s and ends at 30. One second into the way back, the second tween has been
  // undone and Value is at 10 again.
  EXPECT_NEAR(Value, 10, 1e-3);
  Steps(5);
  EXPECT_NEAR(Value, 5, 1e-3);
  Steps(5);
  EXPECT_NEAR(Value, 0, 1e-3);
  // The call sits at the turning point and must run once, not once for each direction.
  EXPECT_EQ(Trace, "top ");

  Trace.clear();
  TweenSequence::Create(&Object).AppendInterval(0.2f).AppendCall(Log("tick")).SetRounds(3);
  Steps(7);
  EXPECT_EQ(Trace, "tick tick tick ");
}

TEST_F(TweenTest, TweenAnimationIsConfiguredByFields) {
  TweenAnimation& animation = Object.AddComponent<TweenAnimation>();
  const Type& type = Type::Of<TweenAnimation>();
  const auto set = [&](std::string_view field, std::string_view text) {
    const MemberInfo& info = *type.FindField(field);
    EXPECT_TRUE(info.Value->Parse(text, info.In(&animation))) << field;
  };
  set("field", "position");
  set("from", "0 -100");
  set("to", "0");
  set("seconds", "1");
  set("delay", "0.5");
  set("ease", "linear");
  animation.Completed.Add(&Object, Log("completed"));
  animation.Play();
  // The start position is applied by Play itself, before the delay of 0.5 s has passed.
  EXPECT_EQ(Object.Rect().AnchoredPosition(), (Vector2{0, -100}));
  Steps(10);
  EXPECT_NEAR(Object.Rect().AnchoredPosition().Y, -50, 1e-3);
  // The new end takes effect in the running tween, which is half way at this point.
  EXPECT_TRUE(animation.SetEnd({0, 20}));
  Steps(5);
  EXPECT_EQ(Object.Rect().AnchoredPosition(), (Vector2{0, 20}));
  EXPECT_EQ(Trace, "completed ");
  Tween::KillAll(&Object);
  animation.Play();
  Steps(15);
  // The second run ends at 20 too, so SetEnd changed the component's setting and not just the
  // tween that was running.
  EXPECT_EQ(Object.Rect().AnchoredPosition(), (Vector2{0, 20}));
  EXPECT_EQ(Trace, "completed completed ");
  set("field", "colour");
  EXPECT_FALSE(animation.Create());
  EXPECT_NE(Written.find("unknown object property \"colour\""), std::string::npos) << Written;
}

// Sequences that wait for a tween, one that is handed in and one that they make themselves.
class Waiter : public Component {
 public:
  std::string Trace;
  Sequence Wait(Tween tween) {
    co_await tween;
    Trace += "over ";
  }
  Sequence CountTo(int end) {
    co_await Tween::To(this, [this] { return Shown; }, end, 0.2f, [this](int value) { Shown = value; });
    Trace += std::to_string(Shown);
  }
  int Shown = 0;
};

TEST_F(TweenTest, AwaitResumesOnCompletionOrKill) {
  Waiter& waiter = SceneObject::Create("waiter").AddComponent<Waiter>();
  waiter.StartSequence(waiter.Wait(Count(1, 0.2f)));
  Steps(1);
  EXPECT_EQ(waiter.Trace, "");
  Steps(1);
  EXPECT_EQ(waiter.Trace, "over ");
  waiter.StartSequence(waiter.Wait(Count(1, 1)));
  Tween::KillAll(&Object);
  // Killing resumes the waiting sequence right away, without another frame.
  EXPECT_EQ(waiter.Trace, "over over ");
  waiter.StartSequence(waiter.CountTo(7));
  Steps(2);
  EXPECT_EQ(waiter.Trace, "over over 7");
}

}  // namespace Engine

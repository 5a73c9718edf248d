/*
 * Checks progress bars through the anchor of one shared piece, whose upper corner shows the filled
 * fraction. A plain bar writes to the piece itself, while an inert bar animates towards its value
 * and drives a plain bar. The tests set values, let time pass with Wait and compare the anchor,
 * the reported values and the events gathered in Trace.
 */
#include "engine/base/Format.h"
#include "framework/ui/progress/DynamicProgressBar.h"
#include "framework/ui/progress/InertProgressBar.h"
#include "framework/ui/progress/LoopingInertProgressBar.h"
#include "tests/engine/controls/ControlTest.h"

namespace Halvik {
namespace {

class ProgressTest : public ControlTest {
 protected:
  template <class T>
  T& AddBar() {
    // The object starts inactive, so a test can fill in fields and set a value before the bar
    // awakes.
    auto& bar = SceneObject::Create("bar", Root, false).AddComponent<T>();
    Refer(bar, "_foregroundTransform", Piece);
    return bar;
  }
  template <class T>
  T& AddInert(ProgressBarBase& driven) {
    auto& bar = SceneObject::Create("inert", Root).AddComponent<T>();
    Refer(bar, "_progressBar", driven);
    return bar;
  }
  std::string Shown() const { return Format("{0:F2} ", Piece.Rect().AnchorMax().X); }

  SceneObject& Piece = Add("piece", *Root, {});
};

TEST_F(ProgressTest, ShowsAClampedValueAndKeepsOneSetBeforeAwake) {
  auto& bar = AddBar<ProgressBar>();
  Set(bar, "_initialValue", "0.3");
  // This value must survive awakening, which would otherwise apply the 0.3 of the field.
  bar.SetValue(0.8f);
  bar.Host().SetActive(true);
  EXPECT_EQ(Piece.Rect().AnchorMax(), (Vector2{0.8f, 1}));
  for (const auto& [set, shown] : {std::pair(-0.2f, 0.f), std::pair(7.f, 1.f), std::pair(0.25f, 0.25f)}) {
    bar.SetValue(set);
    EXPECT_EQ(bar.Value(), shown);
  }
  // A vertical bar fills Y and keeps X at 1; the new orientation shows with the next SetValue.
  Set(bar, "_orientation", "Vertical");
  bar.SetValue(0.5f);
  EXPECT_EQ(Piece.Rect().AnchorMax(), (Vector2{1, 0.5f}));
}

TEST_F(ProgressTest, CrossFadesTwoImages) {
  auto& bar = AddBar<AlphaProgressBar>();
  Image& left = AddBox("left", *Root, {}, Colors::White);
  Image& right = AddBox("right", *Root, {}, Colors::White);
  Refer(bar, "_left", left);
  Refer(bar, "_right", right);
  Set(bar, "_minAlpha", "0.2");
  // The left alpha would be 0.1 and is raised to the minimum of 0.2; the right one gets 1 - 0.1 =
  // 0.9.
  bar.SetValue(0.1f);
  EXPECT_FLOAT_EQ(left.Tint().A, 0.2f);
  EXPECT_FLOAT_EQ(right.Tint().A, 0.9f);
}

TEST_F(ProgressTest, DynamicBarsAnimateAndTrackLevels) {
  auto& bar = AddBar<DynamicProgressBar>();
  int ends = 0;
  const auto end = [&ends] { ++ends; };
  bar.SetupValue(0.2f);
  bar.SetupValue(1, true, {}, end, 0.5f);
  Wait(0.25);
  EXPECT_GT(bar.Value(), 0.3f);
  EXPECT_LT(bar.Value(), 1);
  // Replaces the animation that is still running, whose end callback must then not be called.
  bar.SetupValue(0.5f, true, {}, end, 0.5f);
  Wait(0.6);
  EXPECT_FLOAT_EQ(bar.Value(), 0.5f);
  EXPECT_EQ(ends, 1) << "the first animation was cancelled";
  bar.SetupValue(0.5f, true, {}, end);
  EXPECT_EQ(ends, 2) << "already at the target value";

  auto& levels = AddBar<DynamicProgressBarWithThresholds>();
  // The value is 50 of the threshold at index 2, so 50 / 200 = 0.25. With 1000 the threshold is
  // exceeded, and the bar is empty or full depending on the flag.
  levels.Setup(0, 2, 50, {400, 100, 200}, false, {});
  EXPECT_FLOAT_EQ(levels.Value(), 0.25f);
  levels.Setup(0, 2, 1000, {400, 100, 200}, false, {});
  EXPECT_FLOAT_EQ(levels.Value(), 0);
  Set(levels, "_setBarToFullOnMaxValue", "true");
  levels.Setup(0, 2, 1000, {400, 100, 200}, false, {});
  EXPECT_FLOAT_EQ(levels.Value(), 1);
  levels.Setup(0, 2, 5, {0}, false, {});
  EXPECT_FLOAT_EQ(levels.CurrentProgressValue(), 2);
}

TEST_F(ProgressTest, AnInertBarAnimatesAllButTheFirstValue) {
  auto& inert = AddInert<InertProgressBar>(AddBar<ProgressBar>());
  inert.CompletedEvent.Add(&inert, [this] { Trace += "done "; });
  EXPECT_FALSE(inert.DisplayedValue());
  inert.SetValue(0.2f);
  EXPECT_EQ(Shown(), "0.20 ");
  inert.SetValue(0.6f);
  // Half of the animation has passed, and an ease-in-out curve is then halfway too: 0.2 + 0.4 / 2
  // = 0.4.
  Wait(0.25);
  EXPECT_EQ(Shown(), "0.40 ") << "ease-in-out";
  Wait(0.3);
  EXPECT_EQ(Shown() + Trace, "0.60 done ");
  inert.SetValue(1.4f);
  Wait(0.6);
  EXPECT_EQ(inert.DisplayedValue(), 1);
  EXPECT_EQ(inert.Value(), 1.4f);

  // Disabling now drops the displayed value, so the next one counts as a first value and appears
  // without a Wait.
  Set(inert, "_invalidateOnDisable", "true");
  inert.SetValue(0.5f);
  Wait(0.1);
  inert.SetEnabled(false);
  EXPECT_FALSE(inert.DisplayedValue()) << "even during an animation";
  inert.SetEnabled(true);
  inert.SetValue(0.5f);
  EXPECT_EQ(Shown(), "0.50 ");
}

TEST_F(ProgressTest, ARevertedValueIsNeverShown) {
  auto& driven = AddBar<ProgressBar>();
  InertProgressBarBase* bars[] = {&AddInert<InertProgressBar>(driven), &AddInert<LoopingInertProgressBar>(driven)};
  for (InertProgressBarBase* bar : bars) {
    bar->SetValue(0.2f);
    bar->SetValue(0.6f);
    bar->SetValue(0.2f);
    // An animation towards 0.6 would be visible now, and would have ended by the second check.
    Wait(0.3);
    EXPECT_EQ(Shown(), "0.20 ");
    Wait(1);
    EXPECT_EQ(Shown(), "0.20 ");
  }
}

TEST_F(ProgressTest, ALoopingBarStopsAtEachEnd) {
  auto& looping = AddInert<LoopingInertProgressBar>(AddBar<ProgressBar>());
  looping.EdgeReachedEvent.Add(&looping, [this](int edge) { Trace += std::to_string(edge) + ":" + Shown(); });
  looping.CompletedEvent.Add(&looping, [this] { Trace += "done"; });
  Set(looping, "_animationCurve", "Linear");
  looping.SetValue(0.5f);
  // The way is 1.8 loops and ends between 1.7 and 1.9 seconds, passing the edges 1 and 2.
  looping.SetValue(2.3f);
  Wait(1.7);
  EXPECT_EQ(Trace, "1:1.00 2:1.00 ") << "full while it rises";
  Wait(0.2);
  EXPECT_EQ(Trace, "1:1.00 2:1.00 done");
  EXPECT_NEAR(*looping.DisplayedValue(), 2.3f, 0.0001f);
  Trace.clear();
  looping.SetValue(0.5f);
  Wait(2);
  EXPECT_EQ(Trace, "2:0.00 1:0.00 done") << "empty while it falls";

  // With three loops 3.5 is limited to 3 and shown as full. Without a limit, 3 is the empty start
  // of another loop.
  looping.SetLoopsAmount(3);
  looping.ForceSetValue(3.5f);
  EXPECT_EQ(looping.DisplayedValue(), 3) << "the last loop stays full";
  looping.SetLoopsAmount(-1);
  looping.ForceSetValue(3);
  EXPECT_EQ(Shown(), "0.00 ");
}

}  // namespace
}  // namespace Halvik

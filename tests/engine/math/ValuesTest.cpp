/*
 * Checks colour parsing, easing functions, keyed curves and the random generator. Tables pair an
 * input with its expected value, and the easing tests also run over the whole enumeration to catch
 * jumps and inexact ends. The random test compares two generators with the same seed, which must
 * draw in step.
 */
#include <ostream>
#include <set>

#include <gtest/gtest.h>

#include "engine/math/Color.h"
#include "engine/math/Easing.h"
#include "engine/math/Random.h"

namespace Engine {

// Lets GoogleTest print a colour as its hex text when an expectation fails.
void PrintTo(const Color& c, std::ostream* out) {
  *out << c.ToText();
}

namespace {

TEST(Color, ParsesHexAndNamedColors) {
  // Three digits are doubled, so F80 becomes FF8800, and a missing alpha becomes FF. Names ignore
  // case.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"#F80", "#FF8800FF"},   {"#fff4cc", "#FFF4CCFF"}, {"#03688E80", "#03688E80"},
      {"orange", "#FFA500FF"}, {"Blue", "#0000FFFF"},    {"yellowgreen", "#9ACD32FF"},
  };
  for (auto [text, expected] : cases) {
    const auto color = Color::Parse(text);
    ASSERT_TRUE(color) << text;
    EXPECT_EQ(color->ToText(), expected) << text;
  }
  // Covers wrong digit counts, digits that are not hex, an unknown name, a missing # and a
  // trailing space.
  for (std::string_view wrong : {"", "#", "#12", "#12345", "#GGGGGG", "bluish", "FF0000", "#FF0000 "}) {
    EXPECT_FALSE(Color::Parse(wrong)) << wrong;
  }
}

TEST(Easing, FollowsTheKnownCurves) {
  // The values are rounded to four places, hence the tolerance of 2e-4 below. OutQuad at 0.25, for
  // example, is 1 - 0.75 * 0.75 = 0.4375. The Back and Elastic curves may leave the range from 0
  // to 1.
  struct {
    std::string_view Name;
    float Quarter, Half, Last;  // at 0.25, 0.5 and 0.9
  } cases[] = {
      {"Linear", 0.25f, 0.5f, 0.9f},
      {"InSine", 0.0761f, 0.2929f, 0.8436f},
      {"OutQuad", 0.4375f, 0.75f, 0.99f},
      {"InOutQuad", 0.125f, 0.5f, 0.98f},
      {"InCubic", 0.0156f, 0.125f, 0.729f},
      {"InOutCubic", 0.0625f, 0.5f, 0.996f},
      {"OutQuart", 0.6836f, 0.9375f, 0.9999f},
      {"InQuint", 0.001f, 0.0313f, 0.5905f},
      {"OutExpo", 0.8232f, 0.9688f, 0.998f},
      {"InCirc", 0.0318f, 0.134f, 0.5641f},
      {"OutBack", 0.8174f, 1.0877f, 1.0143f},
      {"InBack", -0.0641f, -0.0877f, 0.5912f},
      {"OutBounce", 0.4727f, 0.7656f, 0.9881f},
      {"InBounce", 0.0273f, 0.2344f, 0.9244f},
      {"OutElastic", 0.9116f, 1.0156f, 0.998f},
  };
  for (const auto& each : cases) {
    const auto easing = Easing::Parse(each.Name);
    ASSERT_TRUE(easing) << each.Name;
    EXPECT_NEAR((*easing)(0.25f), each.Quarter, 2e-4f) << each.Name;
    EXPECT_NEAR((*easing)(0.5f), each.Half, 2e-4f) << each.Name;
    EXPECT_NEAR((*easing)(0.9f), each.Last, 2e-4f) << each.Name;
  }
}

TEST(Easing, IsContinuousFromZeroToOne) {
  // Counts through the enumeration by number, so InOutBounce has to stay its last entry; an ease
  // added after it would not be tested.
  for (int i = 0; i <= static_cast<int>(Ease::InOutBounce); ++i) {
    const Easing ease(static_cast<Ease>(i));
    // The ends are compared exactly, so that an eased value starts and lands on its target without
    // a remainder.
    EXPECT_EQ(ease(0), 0) << i;
    EXPECT_EQ(ease(1), 1) << i;
    for (int step = 0; step < 1000; ++step) {
      // A step of 0.001 in time may move the value by less than 0.05, which leaves room for steep
      // curves but not for a jump between two pieces.
      ASSERT_LT(std::abs(ease((step + 1) / 1000.f) - ease(step / 1000.f)), 0.05f) << i << " at " << step;
    }
  }
}

TEST(Easing, ParsesEverySpelling) {
  // Case and separators make no difference.
  for (std::string_view name : {"OutBack", "outBack", "out-back", "OUT_BACK", "out back"}) {
    ASSERT_TRUE(Easing::Parse(name)) << name;
    EXPECT_FLOAT_EQ((*Easing::Parse(name))(0.5f), Easing(Ease::OutBack)(0.5f)) << name;
  }
  // The whole name has to match: a direction alone, a shape alone or extra letters at the end are
  // refused.
  for (std::string_view name : {"", "in", "back", "outBackwards"}) EXPECT_FALSE(Easing::Parse(name)) << name;
}

TEST(Easing, AppliesOvershootAndCurves) {
  EXPECT_GT(Easing(Ease::OutBack).WithOvershoot(4)(0.5f), Easing(Ease::OutBack)(0.5f));
  // The curve gives 3t² - 2t³, which at 0.25 is 0.1875 - 0.03125 = 0.15625.
  EXPECT_FLOAT_EQ(Easing(Curve::EaseInOut())(0.25f), 0.15625f);
}

TEST(Curve, InterpolatesKeysAndClampsOutside) {
  // The keys are out of order on purpose and must be sorted by time. The infinite slope of the key
  // at 3 acts on the stretch before it, so the value stays at 10 from 2 until 3 and then drops to
  // -10.
  const Curve curve({{2, 10, 0, 0}, {1, 0, 0, 0}, {3, -10, std::numeric_limits<float>::infinity(), 0}});
  EXPECT_EQ(curve.At(0), 0);
  EXPECT_EQ(curve.At(1.5f), 5);
  EXPECT_EQ(curve.At(2.9f), 10) << "an infinite slope holds the value until the next key";
  EXPECT_EQ(curve.At(3), -10);
  EXPECT_EQ(curve.At(9), -10);
  EXPECT_FLOAT_EQ(Curve::Linear(0, 0, 4, 8).At(1), 2);
  // A curve without keys gives 0.
  EXPECT_EQ(Curve().At(1), 0);
}

TEST(Random, IsDeterministicAndStaysInRange) {
  Random one(42);
  Random two(42);
  std::set<int> seen;
  for (int i = 0; i < 1000; ++i) {
    // The upper bound is exclusive, as the set of seen numbers shows: -2 to 2, without 3.
    const int number = one.Integer(-2, 3);
    EXPECT_EQ(number, two.Integer(-2, 3));
    seen.insert(number);
    const float share = one.Float(1, 2);
    EXPECT_EQ(share, two.Float(1, 2));
    EXPECT_TRUE(share >= 1 && share <= 2) << share;
    EXPECT_LE(one.InUnitDisc().Length(), 1);
    // The result is dropped; the call only keeps the second generator in step with the first, or
    // the next comparison would fail.
    two.InUnitDisc();
  }
  EXPECT_EQ(seen, (std::set{-2, -1, 0, 1, 2}));
  // An empty range gives its lower bound.
  EXPECT_EQ(one.Integer(7, 7), 7);
  // The span is 2^32 - 1, more than an int can hold. The result is not checked, only that the call
  // copes with such a range.
  one.Integer(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}

}  // namespace
}  // namespace Engine

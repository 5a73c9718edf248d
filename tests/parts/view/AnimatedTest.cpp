/*
 * Checks how numbers become text, how a label counts towards a new value and how text is typed
 * letter by letter. The pure conversions are tested with tables of cases; the animated parts share
 * one label and a listener that counts finished animations, which tells a natural end from an
 * interruption.
 */
#include "parts/view/animated/AnimateText.h"
#include "parts/view/animated/GenericAnimatedValue.h"
#include "tests/framework/ui/ViewTest.h"

namespace Parts {
namespace {

TEST(DecimalText, KeepsAllDigits) {
  constexpr std::int64_t Lowest = std::numeric_limits<std::int64_t>::min();
  constexpr std::uint64_t Highest = std::numeric_limits<std::uint64_t>::max();
  EXPECT_EQ(Decimal(Lowest).ToText(), "-9223372036854775808");
  EXPECT_EQ(Decimal(Highest).ToFixed(2), "18446744073709551615.00");
  // The distance between these limits does not fit in 64 bits, yet a full step must land exactly
  // on the target.
  EXPECT_EQ(Decimal(Lowest).Towards(Highest, 1), Decimal(Highest));
  EXPECT_EQ(Decimal(0).Towards(3, 0.5f).ToText(), "1.5");

  struct Case {
    double Value;
    int Decimals;
    std::string_view Text;
  };
  // Halves round away from zero, as -0.125 shows. 2.675 is stored slightly below its written value
  // and still has to give 2.68. A huge value such as 1e300 is cut to a limit.
  for (const auto& [value, decimals, text] :
       {Case{2.675, 2, "2.68"}, Case{-0.125, 2, "-0.13"}, Case{0.001, 2, "0.00"}, Case{-3.7, 0, "-4"},
        Case{0.1 + 0.2, 12, "0.300000000000"}, Case{1e300, 0, "100000000000000000000"}, Case{999.995, 2, "1000.00"}}) {
    EXPECT_EQ(Decimal(value).ToFixed(decimals), text) << value;
  }
}

class AnimatedTest : public ViewTest {
 protected:
  struct Listener : Tracked {
    void Count() { ++Ends; }
    int Ends = 0;
  };
  Listener Listen;
  Label& Text = Add<Label>("text");
};

TEST_F(AnimatedTest, NumberAnimatesToItsNewValue) {
  auto& value = Add<GenericAnimatedValue>("value");
  Refer(value, "_valueLabel", Text);
  Write(value, "_formattingType", "Integer");
  Write(value, "_invalidateOnDisable", "true");
  value.AnimationFinishedEvent().Subscribe(&Listen, &Listener::Count);

  // The first value appears without animation and still reports an end. Setting 12.9 again reports
  // nothing, so the count stays at 1 until 1000 is reached.
  value.SetValue(12.9);
  EXPECT_EQ(Text.Text(), "12");
  EXPECT_EQ(Listen.Ends, 1);
  value.SetValue(12.9);
  value.SetValue(1000);
  Wait(0.2);
  const std::string onTheWay = Text.Text();
  EXPECT_NE(onTheWay, "12");
  EXPECT_NE(onTheWay, "1000");
  EXPECT_EQ(Listen.Ends, 1);
  Wait(0.4);
  EXPECT_EQ(Text.Text(), "1000");
  EXPECT_EQ(Listen.Ends, 2);

  value.SetValue(2000);
  // Forcing a value drops the running animation without an end event. Integer format cuts towards
  // zero, so -3.7 reads -3, not -4.
  value.ForceSetValue(-3.7);
  Wait(1);
  EXPECT_EQ(Text.Text(), "-3");
  EXPECT_EQ(Listen.Ends, 2);

  value.Host().SetActive(false);
  EXPECT_EQ(Text.Text(), "0");
  value.Host().SetActive(true);
  value.SetValue(-3.7);
  EXPECT_EQ(Text.Text(), "-3") << "the same value is shown again after invalidation";
}

TEST(PartialText, HidesUnrevealedCharacters) {
  const std::string hidden = "<color=#00000000>";
  struct Case {
    std::string_view Text;
    int Visible;
    std::string Partial;
  };
  // Tags do not count as visible letters, and those in the hidden tail are dropped, since they
  // would override the transparent colour. Counting goes by character, not byte, and an unfinished
  // tag is plain text.
  for (const auto& [text, visible, partial] :
       {Case{"<color=red>AB</color>C", 0, hidden + "ABC</color>"},
        Case{"<color=red>AB</color>C", 1, "<color=red>A" + hidden + "BC</color>"},
        Case{"<color=red>AB</color>C", 2, "<color=red>AB</color>" + hidden + "C</color>"},
        Case{"<color=red>AB</color>C", 3, "<color=red>AB</color>C"},  //
        Case{"<color=red>AB</color>", 2, "<color=red>AB</color>"},    //
        Case{"żó", 1, "ż" + hidden + "ó</color>"},                    //
        Case{"<color=", 1, "<" + hidden + "color=</color>"}, Case{"", 1, ""}}) {
    EXPECT_EQ(AnimateText::PartialText(text, visible), partial);
  }
}

TEST_F(AnimatedTest, TextIsTypedLetterByLetter) {
  for (const char* type : {"ColorTags", "MeshAlpha"}) {
    Listen.Ends = 0;
    SceneObject& object = SceneObject::Create("typed", Root, false);
    auto& typed = object.AddComponent<AnimateText>();
    Refer(typed, "_label", Text);
    Write(typed, "_type", type);
    typed.OnAnimationFinished().Subscribe(&Listen, &Listener::Count);
    typed.SetupTranslated("abcd");
    object.SetActive(true);
    typed.SetDelayAtPosition(1, 1);
    typed.SetSpeedAtPosition(2, 2);  // 0.1 + 1 + 0.1 + 0.5 seconds until the last letter
    Wait(1.6);
    EXPECT_EQ(Listen.Ends, 0) << type;
    Wait(0.8);
    EXPECT_EQ(Listen.Ends, 1) << type;
    EXPECT_EQ(Text.Text(), "abcd");

    Localization->Texts["tag"] = "Hello";
    typed.Setup("tag");
    Wait(0.1);
    // Stopping shows the full text at once but is no finish, so the count stays.
    typed.StopAnimation();
    EXPECT_EQ(Text.Text(), "Hello");
    Wait(3);
    EXPECT_EQ(Listen.Ends, 1) << type;

    typed.SetDefaultSpeed(50);
    // 100 letters at 50 per second take 2 seconds. An error of one millisecond per letter would
    // already add 0.1. The delay and speed set for single positions of the earlier text no longer
    // apply.
    typed.SetupTranslated(std::string(100, 'x'));
    Wait(1.9);
    EXPECT_EQ(Listen.Ends, 1) << type;
    Wait(0.2);
    EXPECT_EQ(Listen.Ends, 2) << "takes two seconds regardless of frame length";

    typed.SetupTranslated("abcd");
    typed.SetEnabled(false);
    Wait(1);
    EXPECT_EQ(Listen.Ends, 2) << "disabling stops the animation";
    // The next round types into the same label, so this object must be out of the way.
    typed.Host().SetActive(false);
  }
}

}  // namespace
}  // namespace Parts

/*
 * Checks how a text component turns parameters into the shown text: number styles, translated and
 * plain formats, and text typed by players. The object starts inactive, so a test can set fields
 * and parameters before Awake and then activate it. Parameters are kept, so a change of language
 * rebuilds the text without a new SetText call.
 */
#include "engine/text/RichText.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/device/ILocale.h"
#include "framework/data/Primitive.h"
#include "framework/ui/base/TextSetter.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {

class TextSetterTest : public ViewTest {
 protected:
  SceneObject& Object = SceneObject::Create("text", Root, false);
  Label& Shown = Object.AddComponent<Label>();
  TextSetter& Setter = Object.AddComponent<TextSetter>();
};

TEST_F(TextSetterTest, FormatsNumbersAsConfigured) {
  // Short numbers keep two decimals: 12345 gives 12.35k, while 9999 is still written in full. The
  // unit is chosen before rounding, so 999998 becomes 1000k and 999999 already 1M. Zero gets a
  // plus sign only in the long signed style.
  const struct {
    std::string_view Formatting;
    FormatArgument Parameter;
    std::string_view Expected;
  } cases[] = {
      {"None", 12345, "12345"},
      {"NumberWithSymbols", 12345, "12.35k"},
      {"NumberWithSymbols", 9999, "9 999"},
      {"NumberWithSymbols", 999998, "1000k"},
      {"NumberWithSymbols", 999999, "1M"},
      {"NumberWithSymbols", "abc", "abc"},
      {"NumberWithSymbolsSigned", 12345, "+12.35k"},
      {"NumberWithSymbolsSigned", 1, "+1"},
      {"NumberWithSymbolsSigned", 0, "0"},
      {"NumberWithSymbolsSigned", -250, "-250"},
      {"LongNumber", 1234567, "1 234 567"},
      {"LongNumberSigned", 0, "+0"},
      {"LongNumberSigned", -5, "-5"},
  };
  Object.SetActive(true);
  for (const auto& row : cases) {
    Write(Setter, "_formatting", row.Formatting);
    Setter.SetParameters({&row.Parameter, 1});
    EXPECT_EQ(Shown.Text(), row.Expected) << row.Formatting;
  }
}

TEST_F(TextSetterTest, WritesShortNumbersWithTheSeparatorOfTheDevice) {
  struct Polish : ILocale {
    std::string CountryCode() const override { return "PL"; }
    std::string LanguageCode() const override { return "pl"; }
    std::string TimeZoneName() const override { return {}; }
  };
  Object.SetActive(true);
  Write(Setter, "_formatting", "NumberWithSymbols");
  // Without this locale the same number reads 12.35k, as in the table above.
  Core->DeviceInfo->SetLocaleProvider(std::make_shared<Polish>());
  Setter.SetText(12345);
  EXPECT_EQ(Shown.Text(), "12,35k");
}

TEST_F(TextSetterTest, KeepsItsParametersWhenTheLanguageChanges) {
  Localization->Texts["LEVEL"] = "Level {0}";
  Write(Setter, "_translationTag", "LEVEL");
  Setter.SetText(5);  // before Awake
  Object.SetActive(true);
  EXPECT_EQ(Shown.Text(), "Level 5");

  Localization->Texts["LEVEL"] = "Poziom {0}";
  // The event carries no parameters; the 5 has to come from the earlier SetText.
  Core->EventsHub->Rise(std::make_shared<LocalizationChangedEvent>("pl"));
  Deliver();
  EXPECT_EQ(Shown.Text(), "Poziom 5");
}

TEST_F(TextSetterTest, KeepsParametersSetBeforeAwake) {
  Localization->Texts["WINNER"] = "{1} has won";
  Write(Setter, "_translationTag", "WINNER");
  Setter.SetText("Ala", "Ola");
  Object.SetActive(true);
  EXPECT_EQ(Shown.Text(), "Ola has won");
}

TEST_F(TextSetterTest, FallsBackWhenTheFormatOrParametersAreMissing) {
  Object.SetActive(true);
  // With neither tag nor format the parameters are joined with spaces.
  Setter.SetText("a", "b", 3);
  EXPECT_EQ(Shown.Text(), "a b 3");
  Setter.Setup("NOBODY_KNOWS", "{0} of {1}");
  // One parameter cannot fill two placeholders, so the format is shown unchanged.
  Setter.SetText(1);
  EXPECT_EQ(Shown.Text(), "{0} of {1}");
  Setter.SetText(1, 2);
  EXPECT_EQ(Shown.Text(), "1 of 2");
}

TEST_F(TextSetterTest, TakesPrimitivesAndEscapesPlayerText) {
  Primitive<std::string> name;
  PrimitiveBuffered<std::int64_t> score;
  name.Update("<size=900>Ala");
  score.Update(7);
  Setter.Setup("", "<b>{0}</b>: {1}");
  Setter.SetText(PlayerText(name), score);
  // The bold tags of the format act as markup and vanish from the plain text, while the tag inside
  // the name survives as ordinary characters.
  EXPECT_EQ(RichText::Parse(Shown.Text()).Plain, "<size=900>Ala: 7");
  Shown.SetText(score);
  EXPECT_EQ(Shown.Text(), "7");
  EXPECT_EQ(PlayerText("Ala"), "Ala");
  // Right-to-left text is wrapped in U+2068 and U+2069, which isolate its direction from the rest
  // of the line. Plain Latin text gets no marks.
  EXPECT_EQ(PlayerText("\u0639\u0645\u0631"), "\u2068\u0639\u0645\u0631\u2069") << "must not turn the line around";
  // Direction marks inside the name are removed. An escape takes exactly four digits, so the A
  // after 202E belongs to the name.
  EXPECT_EQ(PlayerText("\u202EA\u2069\u2067la"), "Ala") << "nor end its isolation";
}

}  // namespace Halvik

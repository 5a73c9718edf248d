/*
 * Checks decoding, encoding, measuring and cutting of UTF-8 on one well-formed string, then the
 * repair of ill-formed bytes. Decoding walks a byte position forward by whole code points, and
 * prefixes end only between them.
 */
#include <gtest/gtest.h>

#include "engine/base/Utf8.h"

namespace Engine {
namespace {

// The characters take 1, 2, 3 and 4 bytes. Only the last needs a surrogate pair, so there are 4
// code points but 5 UTF-16 units.
constexpr std::string_view OneOfEachLength = "aż€🎲";

TEST(Utf8, DecodesAndEncodesEveryLength) {
  std::u32string decoded;
  std::string encoded;
  for (std::size_t at = 0; at < OneOfEachLength.size();) decoded += Utf8::Next(OneOfEachLength, at);
  for (const char32_t codePoint : decoded) Utf8::Append(encoded, codePoint);
  EXPECT_EQ(decoded, U"aż€🎲");
  EXPECT_EQ(encoded, OneOfEachLength);

  // Starting with text already present shows that the call appends and does not overwrite.
  std::u16string units = u">";
  Utf8::AppendAsUtf16(units, OneOfEachLength);
  EXPECT_EQ(units, u">aż€🎲");
}

TEST(Utf8, MeasuresAndCutsAtWholeCodePoints) {
  EXPECT_EQ(Utf8::Length(OneOfEachLength), 4u);
  EXPECT_EQ(Utf8::Utf16Length(OneOfEachLength), 5u);
  EXPECT_EQ(Utf8::Prefix(OneOfEachLength, 0), "");
  EXPECT_EQ(Utf8::Prefix(OneOfEachLength, 2), "aż");
  EXPECT_EQ(Utf8::Prefix(OneOfEachLength, 4), OneOfEachLength);
  EXPECT_EQ(Utf8::Utf16Prefix(OneOfEachLength, 4), "aż€") << "half a surrogate pair does not fit";
  EXPECT_EQ(Utf8::Utf16Prefix(OneOfEachLength, 5), OneOfEachLength);
}

TEST(Utf8, ReplacesWhatIsIllFormed) {
  const std::pair<std::string_view, std::string_view> cases[] = {
      {OneOfEachLength, OneOfEachLength},
      {"\xEF\xBF\xBD", "\xEF\xBF\xBD"},  // the replacement character itself is valid
      {"x\xED\xA0\xBDy", "x?y"},         // surrogate
      {"x\xC0\x80y", "x?y"},             // overlong
      {"x\xF4\x90\x80\x80y", "x?y"},     // beyond Unicode
      {"x\xE2\x82", "x?"},               // cut off
      {"\xFF\xFE", "??"}};
  for (const auto& [text, expected] : cases) EXPECT_EQ(Utf8::ReplaceInvalid(text, U'?'), expected);

  std::size_t at = 0;
  // A cut-off sequence is one error: both bytes are consumed for a single replacement character.
  EXPECT_EQ(Utf8::Next("\xE2\x82", at), Utf8::ReplacementCharacter);
  EXPECT_EQ(at, 2u);
  std::string text;
  Utf8::Append(text, 0xD800);
  EXPECT_EQ(text, "\uFFFD");
}

}  // namespace
}  // namespace Engine

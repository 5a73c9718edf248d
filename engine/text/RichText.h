#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"

namespace Engine {

// A length in a tag: "40", "+4" or "-4" (relative to the base font size), "150%", "1.5em".
struct TextLength {
  float Share = 0;  // multiple of the base font size
  float Fixed = 0;

  static std::optional<TextLength> Parse(std::string_view text);
  constexpr float In(float ownSize) const { return Share * ownSize + Fixed; }
  constexpr bool operator==(const TextLength&) const = default;
};

// The formatting of a span of text.
struct TextRun {
  std::uint32_t Begin = 0;  // byte offset in the plain text; the run extends to the next one
  bool IsBold = false;
  bool IsItalic = false;
  bool IsUnderlined = false;
  bool IsStruck = false;
  bool IsUnbroken = false;
  int Link = -1;
  int Icon = -1;
  float Alpha = 1;
  std::optional<Color> Tint;
  TextLength Size{1, 0};
  std::optional<TextLength> Indent;

  bool operator==(const TextRun&) const = default;
};

// Text parsed into a plain string and formatting runs. Supports <b> <i> <u> <s> <color=#rrggbb|name> <alpha=#80|0.5>
// <size=…> <link="id"> <nobr> <indent=…> with their end tags, <br> and <sprite name="…">. Anything else is literal
// text, as in "i <3 you".
struct RichText {
  std::string Plain;          // valid UTF-8; U+FFFC marks an icon
  std::vector<TextRun> Runs;  // of a parsed text at least one
  std::vector<std::string> Links;
  std::vector<std::string> Icons;

  static RichText Parse(std::string_view text);
  static RichText FromPlain(std::string_view text);

  // Returns markup that shows `text` literally, whatever tags it contains. Use it for everything that players wrote.
  // It puts an invisible character after each "<", so the result also looks right in a label that is not rich.
  static std::string Escape(std::string_view text);
};

}  // namespace Engine

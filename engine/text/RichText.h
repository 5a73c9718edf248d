#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"

namespace Engine {

// A length as tags give it: "40", "+4" or "-4" (added to the text's own size), "150%", "1.5em".
struct TextLength {
  float Share = 0;  // of the text's own size
  float Fixed = 0;

  static std::optional<TextLength> Parse(std::string_view text);
  constexpr float In(float ownSize) const { return Share * ownSize + Fixed; }
  constexpr bool operator==(const TextLength&) const = default;
};

// How a piece of a text differs from the rest.
struct TextRun {
  std::uint32_t Begin = 0;  // in bytes of the plain text; it reaches to the next run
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

// Text with its tags taken out: <b> <i> <u> <s> <color=#rrggbb|name> <alpha=#80|0.5> <size=…> <link="id"> <nobr>
// <indent=…>, each with its end tag, <br> and <sprite name="…">. What is no such tag stays text, as in "i <3 you".
struct RichText {
  std::string Plain;  // valid UTF-8; U+FFFC stands for an icon
  std::vector<TextRun> Runs{TextRun{}};
  std::vector<std::string> Links;
  std::vector<std::string> Icons;

  static RichText Parse(std::string_view text);
  static RichText FromPlain(std::string_view text);
};

}  // namespace Engine

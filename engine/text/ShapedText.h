#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/text/Font.h"
#include "engine/text/RichText.h"

namespace Engine {

// What a reader takes for one character: a letter with its accents, a whole emoji. Lengths are shares of its size.
struct TextCharacter {
  std::uint32_t Byte = 0;  // in the plain text
  std::uint32_t FirstGlyph = 0;
  std::uint16_t GlyphCount = 0;
  std::uint16_t Run = 0;
  std::uint8_t Level = 0;  // odd: right to left
  bool IsBlank = false;
  bool CanBreakAfter = false;
  bool EndsLine = false;
  float Advance = 0;
};

// A text as glyphs, before anybody knows how large it will be and where its lines end.
struct ShapedText {
  std::vector<TextCharacter> Characters;  // as they are read
  std::vector<ShapedGlyph> Glyphs;        // Offset: from their character's left end on the base line
  bool IsRightToLeft = false;             // as a whole

  static ShapedText Shape(const RichText& text, const Font& font, bool isBold, bool isItalic);
};

// The bytes at which characters of a plain text begin.
std::vector<std::uint32_t> CharacterStarts(std::string_view text);

}  // namespace Engine

#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/text/Font.h"
#include "engine/text/RichText.h"

namespace Engine {

// A grapheme cluster, such as a letter with its accents or a whole emoji. Lengths are in em.
struct TextCharacter {
  std::uint32_t Byte = 0;  // offset in the plain text
  std::uint32_t FirstGlyph = 0;
  std::uint16_t GlyphCount = 0;
  std::uint16_t Run = 0;
  std::uint8_t Level = 0;  // bidi level; odd means right-to-left
  bool IsBlank = false;
  bool CanBreakAfter = false;
  bool EndsLine = false;
  float Advance = 0;
};

// Shaped glyphs, independent of font size and line breaks.
struct ShapedText {
  std::vector<TextCharacter> Characters;  // in logical order
  std::vector<ShapedGlyph> Glyphs;        // Offset is relative to the character's left edge on the baseline
  bool IsRightToLeft = false;             // paragraph direction

  static ShapedText Shape(const RichText& text, const Font& font, bool isBold, bool isItalic);
};

// Returns the byte offset of each grapheme cluster.
std::vector<std::uint32_t> CharacterStarts(std::string_view text);

}  // namespace Engine

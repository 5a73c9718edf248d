/*
 * Splits plain text into grapheme clusters, marks blanks and permitted line breaks, and turns
 * words into glyphs with positions in em. Shape works in a fixed order: characters, then their
 * runs, then bidi levels, and last the glyphs, since each step reads what earlier ones stored in
 * the characters. Text that passes IsSimple skips ICU's break iterators and bidi algorithm.
 * CharacterStarts splits in the same way, so its indices match those of a shaped text.
 */
#include "engine/text/ShapedText.h"

#include <unicode/ubidi.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utext.h>
#include <unicode/utf8.h>

#include "engine/base/Console.h"
#include "engine/base/Utf8.h"

namespace Engine {

namespace {

using Characters = std::vector<TextCharacter>;

// True for Latin, Greek and Cyrillic without combining marks, where each code point is a character and lines break at
// spaces and hyphens. This covers most text and is about 20 times faster than the general rules.
bool IsSimple(std::string_view text) {
  return std::ranges::all_of(text, [](char c) {
    const auto byte = static_cast<unsigned char>(c);
    // Lead bytes 0xC3 to 0xCB cover U+00C0 to U+02FF, and 0xCE to 0xD1 cover U+0380 to U+047F. The
    // gap between them leaves out the combining marks from U+0300 on, and 0xC2 is missing because
    // of the no-break space and the soft hyphen.
    const bool isLead = (byte >= 0xC3 && byte <= 0xCB) || (byte >= 0xCE && byte <= 0xD1);
    // A carriage return is excluded because "\r\n" is a single cluster.
    return (byte < 0x80 && byte != '\r') || (byte < 0xC0 && byte >= 0x80) || isLead;
  });
}

void FindSimpleCharacters(std::string_view text, Characters& result) {
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (U8_IS_TRAIL(text[i])) continue;
    TextCharacter character{.Byte = static_cast<std::uint32_t>(i)};
    const char next = i + 1 < text.size() ? text[i + 1] : '\0';
    character.EndsLine = text[i] == '\n';
    character.IsBlank = text[i] == ' ' || text[i] == '\t' || character.EndsLine;
    // Among several spaces only the last allows a break. After a hyphen the next character must be
    // above '9', so "-5" and "3-4" stay whole and "well-known" can split before the k.
    character.CanBreakAfter = character.IsBlank ? next != ' ' : text[i] == '-' && next > '9';
    result.push_back(character);
  }
}

// Owns an ICU break iterator and reuses it for one text after another, since opening one is
// costly. It cannot be copied, because the destructor closes the iterator.
class Boundaries {
 public:
  explicit Boundaries(UBreakIteratorType type) {
    UErrorCode status = U_ZERO_ERROR;
    _iterator = ubrk_open(type, "en", nullptr, 0, &status);
  }
  ~Boundaries() { ubrk_close(_iterator); }
  Boundaries(const Boundaries&) = delete;
  Boundaries& operator=(const Boundaries&) = delete;

  // Calls `boundary` with the byte offset of each boundary after the start, and whether it is a hard line break.
  template <class F>
  void Visit(std::string_view text, F&& boundary) {
    UErrorCode status = U_ZERO_ERROR;
    UText view = UTEXT_INITIALIZER;
    // ICU reports positions in a UText over UTF-8 as byte offsets, so no conversion is needed.
    utext_openUTF8(&view, text.data(), static_cast<std::int64_t>(text.size()), &status);
    ubrk_setUText(_iterator, &view, &status);
    ubrk_first(_iterator);
    for (std::int32_t at = ubrk_next(_iterator); at != UBRK_DONE; at = ubrk_next(_iterator)) {
      boundary(static_cast<std::uint32_t>(at), ubrk_getRuleStatus(_iterator) >= UBRK_LINE_HARD);
    }
    utext_close(&view);
  }

 private:
  UBreakIterator* _iterator = nullptr;
};

void FindCharacters(std::string_view text, Characters& result) {
  // The iterators keep their text and position between calls, so each thread has its own pair.
  static thread_local Boundaries characters(UBRK_CHARACTER);
  static thread_local Boundaries lines(UBRK_LINE);
  std::uint32_t begin = 0;
  characters.Visit(text, [&](std::uint32_t end, bool) {
    std::size_t at = begin;
    const auto first = static_cast<UChar32>(Utf8::Next(text, at));
    result.push_back({.Byte = begin, .IsBlank = u_isUWhiteSpace(first) != 0});
    begin = end;
  });
  std::size_t next = 0;
  lines.Visit(text, [&](std::uint32_t end, bool isForced) {
    while (next < result.size() && result[next].Byte < end) ++next;
    // This is the last character that starts before the boundary. It exists, as boundaries are
    // above 0 and the first character starts at 0.
    TextCharacter& last = result[next - 1];
    last.CanBreakAfter = true;
    last.EndsLine = isForced && last.IsBlank;
  });
}

// Characters that force a direction on what follows. In a player's name they could turn the game's own words around.
// Isolates that take their direction from their content are harmless.
bool IsDirectionOverride(char16_t unit) {
  return (unit >= u'\u202A' && unit <= u'\u202E') || unit == u'\u2066' || unit == u'\u2067';
}

// Computes bidi levels. Links contain player-written text, so each is isolated to keep an Arabic name or a stray
// control character from reordering the words after it.
bool FindLevels(const RichText& text, Characters& characters) {
  std::u16string units;
  std::vector<std::size_t> firstUnits;
  int link = -1;
  for (const TextCharacter& character : characters) {
    if (const int next = text.Runs[character.Run].Link; next != link) {
      // U+2069 closes an isolate and U+2068 opens one that takes its direction from its content.
      // These extra units shift what follows, so firstUnits records where each character starts.
      if (link >= 0) units += u'\u2069';
      if (next >= 0) units += u'\u2068';
      link = next;
    }
    firstUnits.push_back(units.size());
    const std::size_t index = firstUnits.size();
    const std::size_t end = index < characters.size() ? characters[index].Byte : text.Plain.size();
    Utf8::AppendAsUtf16(units, std::string_view(text.Plain).substr(character.Byte, end - character.Byte));
  }

  // One unit replaces one unit, so the offsets in firstUnits stay valid.
  std::ranges::replace_if(units, IsDirectionOverride, u'\u200B');

  UErrorCode status = U_ZERO_ERROR;
  const std::unique_ptr<UBiDi, void (*)(UBiDi*)> order(ubidi_open(), ubidi_close);
  ubidi_setPara(order.get(), units.data(), static_cast<std::int32_t>(units.size()), UBIDI_DEFAULT_LTR, nullptr,
                &status);
  const UBiDiLevel* levels = ubidi_getLevels(order.get(), &status);
  // On failure the levels stay 0 and the text is laid out left to right.
  if (U_FAILURE(status) || levels == nullptr) return false;
  for (std::size_t i = 0; i < characters.size(); ++i) characters[i].Level = levels[firstUnits[i]];
  return (ubidi_getParaLevel(order.get()) & 1) != 0;
}

class Shaper {
 public:
  Shaper(ShapedText& result, const RichText& text, const Font& font) : _result(result), _text(text), _font(font) {}

  void ShapeAll(bool isBold, bool isItalic) {
    Characters& characters = _result.Characters;
    for (std::size_t begin = 0; begin < characters.size();) {
      const TextRun& run = _text.Runs[characters[begin].Run];
      // A word is shaped as a whole while weight, slant, size and direction stay the same. Colour
      // and link may change within it without breaking up a ligature.
      const auto belongs = [&](const TextCharacter& next) {
        const TextRun& other = _text.Runs[next.Run];
        return !next.IsBlank && next.Level == characters[begin].Level && other.IsBold == run.IsBold &&
               other.IsItalic == run.IsItalic && other.Icon < 0 && other.Size == run.Size;
      };
      std::size_t end = begin + 1;
      if (run.Icon >= 0) {
        ShapeIcon(characters[begin], _text.Icons[static_cast<std::size_t>(run.Icon)]);
      } else {
        while (!characters[begin].IsBlank && end < characters.size() && belongs(characters[end])) ++end;
        ShapeWord(begin, end, isBold || run.IsBold, isItalic || run.IsItalic);
      }
      begin = end;
    }
  }

 private:
  void ShapeIcon(TextCharacter& character, const std::string& name) const {
    const auto icon = _font.Icons() == nullptr ? nullptr : _font.Icons()->Find(name);
    if (icon == nullptr) Console::Write(LogType::Error, "unknown sprite in text: " + name);
    // The width in em is the icon's width over its height: 64 by 32 gives 2. An unknown icon takes
    // 1 em.
    character.Advance = icon == nullptr ? 1 : icon->Size().X / icon->Size().Y;
  }

  void ShapeWord(std::size_t begin, std::size_t end, bool isBold, bool isItalic) {
    Characters& characters = _result.Characters;
    if (characters[begin].EndsLine) return;
    const std::uint32_t firstByte = characters[begin].Byte;
    const std::size_t lastByte = end < characters.size() ? characters[end].Byte : _text.Plain.size();
    const std::string_view word = std::string_view(_text.Plain).substr(firstByte, lastByte - firstByte);
    const bool isTab = word == "\t";
    const bool isRightToLeft = characters[begin].Level % 2 != 0;

    // The byte offsets of the glyphs may rise or fall with the direction, so the index moves
    // either way to the last character that starts at or before the glyph.
    std::size_t index = begin;
    for (const ShapedGlyph& glyph : _font.Shape(isTab ? " " : word, isBold, isItalic, isRightToLeft)) {
      while (index > begin && characters[index].Byte - firstByte > glyph.Byte) --index;
      while (index + 1 < end && characters[index + 1].Byte - firstByte <= glyph.Byte) ++index;
      TextCharacter& character = characters[index];
      if (character.GlyphCount++ == 0) character.FirstGlyph = static_cast<std::uint32_t>(_result.Glyphs.size());
      _result.Glyphs.push_back(glyph);
      // A second glyph of the same character is placed after the advance of the first.
      _result.Glyphs.back().Offset.X += character.Advance;
      character.Advance += glyph.Advance;
    }
    if (isTab) characters[begin].Advance *= 4;
    ShareLigatures(begin, end);
  }

  // Splits a ligature's width between its characters so that the caret can be placed between them.
  void ShareLigatures(std::size_t begin, std::size_t end) {
    Characters& characters = _result.Characters;
    for (std::size_t i = begin; i < end;) {
      std::size_t next = i + 1;
      while (next < end && characters[next].GlyphCount == 0) ++next;
      // An "ffi" ligature 0.9 em wide has its glyph on the first character and none on the next
      // two, so each gets 0.3 em.
      const float width = characters[i].Advance / static_cast<float>(next - i);
      if (next - i > 1 && characters[i].Level % 2 != 0) {
        for (std::size_t glyph = 0; glyph < characters[i].GlyphCount; ++glyph) {
          // In right-to-left text the first character is the rightmost, so the glyph must reach
          // left over the others: by 0.3 em if two characters share 0.6 em.
          _result.Glyphs[characters[i].FirstGlyph + glyph].Offset.X -= width * static_cast<float>(next - i - 1);
        }
      }
      for (; i < next; ++i) characters[i].Advance = width;
    }
  }

  ShapedText& _result;
  const RichText& _text;
  const Font& _font;
};

}  // namespace

std::vector<std::uint32_t> CharacterStarts(std::string_view text) {
  Characters characters;
  IsSimple(text) ? FindSimpleCharacters(text, characters) : FindCharacters(text, characters);
  std::vector<std::uint32_t> starts;
  for (const TextCharacter& character : characters) starts.push_back(character.Byte);
  return starts;
}

ShapedText ShapedText::Shape(const RichText& text, const Font& font, bool isBold, bool isItalic) {
  ShapedText result;
  const bool isSimple = IsSimple(text.Plain);
  result.Characters.reserve(text.Plain.size());
  result.Glyphs.reserve(text.Plain.size());
  isSimple ? FindSimpleCharacters(text.Plain, result.Characters) : FindCharacters(text.Plain, result.Characters);

  // Runs and characters are both in byte order, so one pass over both is enough.
  std::uint16_t run = 0;
  for (TextCharacter& character : result.Characters) {
    while (run + 1u < text.Runs.size() && text.Runs[run + 1u].Begin <= character.Byte) ++run;
    character.Run = run;
  }
  if (!isSimple) result.IsRightToLeft = FindLevels(text, result.Characters);
  Shaper(result, text, font).ShapeAll(isBold, isItalic);
  return result;
}

}  // namespace Engine

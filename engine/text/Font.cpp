/*
 * Chooses font files for the characters of a word and shapes the word into positioned glyphs.
 * Shape splits the word into parts that share one face and style, picks a face for each through
 * the family list, and has HarfBuzz shape the parts from left to right. Font files are opened when
 * a lookup first needs them. Opened faces and shaped words are kept in mutable members, so even
 * const calls change shared state.
 */
#include "engine/text/Font.h"

#include <hb.h>
#include <unicode/uchar.h>

#include "engine/base/Utf8.h"
#include "engine/text/FontFace.h"

namespace Engine {

namespace {

constexpr std::size_t MaxCachedWords = 20000;  // per style; the cache is cleared at this size
constexpr char32_t EmojiSelector = 0xFE0F;

// True for characters that must use the same font as the preceding one.
bool JoinsPrevious(char32_t character) {
  // Combining marks start at U+0300, so plain Latin text skips the property lookups.
  if (character < 0x300) return false;
  const auto code = static_cast<UChar32>(character);
  return (U_GET_GC_MASK(code) & U_GC_M_MASK) != 0 || u_hasBinaryProperty(code, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) ||
         u_hasBinaryProperty(code, UCHAR_EMOJI_MODIFIER);
}

bool IsEmoji(char32_t character) {
  return u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_EMOJI_PRESENTATION) != 0;
}

// True for Chinese, Japanese and Korean characters.
bool IsWide(char32_t character) {
  constexpr char32_t First = 0x1100;
  // Many emoji also have the East Asian width "wide", so they are excluded first; otherwise they
  // would be sought in a text font.
  return character >= First && !IsEmoji(character) &&
         u_getIntPropertyValue(static_cast<UChar32>(character), UCHAR_EAST_ASIAN_WIDTH) == U_EA_WIDE;
}

std::u32string WideCharacters(std::string_view word) {
  std::u32string found;
  for (std::size_t at = 0; at < word.size();) {
    if (const char32_t character = Utf8::Next(word, at); IsWide(character)) found += character;
  }
  return found;
}

struct BufferCloser {
  void operator()(hb_buffer_t* buffer) const { hb_buffer_destroy(buffer); }
};

}  // namespace

Font::Font(std::vector<FontFiles> families, std::shared_ptr<SpriteAtlas> icons) : _icons(std::move(icons)) {
  for (FontFiles& files : families) _families.push_back({std::move(files), {}, {}});
}
Font::~Font() = default;

const FontFace* Font::Main() const {
  return _families.empty() ? nullptr : Choose(0, false, false).Face;
}

float Font::Ascent() const {
  return Main() == nullptr ? 0.9f : Main()->Ascent();
}
float Font::Descent() const {
  return Main() == nullptr ? 0.3f : Main()->Descent();
}
float Font::UnderlineY() const {
  return Main() == nullptr ? -0.1f : Main()->UnderlineY();
}
float Font::UnderlineHeight() const {
  return Main() == nullptr ? 0.05f : Main()->UnderlineHeight();
}

// Prefers a real file for the style and reports what must be synthesised. For bold italic with
// only a regular file, the result is that face, slanted, and thickened unless it is bold itself.
// With a bold file, it is the bold face, slanted.
Font::Chosen Font::Choose(std::size_t index, bool isBold, bool isItalic) const {
  Family& family = _families[index];
  const auto open = [&](std::size_t look, const std::string& path) {
    // The slot is marked before opening, so a path that failed is not tried again.
    if (!std::exchange(family.IsOpen[look], true) && !path.empty()) family.Faces[look] = FontFace::Open(path);
    return family.Faces[look].get();
  };
  const FontFiles& files = family.Files;
  const auto thickened = [&](const FontFace* face) { return isBold && face != nullptr && !face->IsBold(); };
  if (isBold && isItalic) {
    if (const FontFace* face = open(3, files.BoldItalic)) return {face};
  }
  if (isBold) {
    if (const FontFace* face = open(1, files.Bold)) return {face, false, isItalic};
  }
  if (isItalic) {
    if (const FontFace* face = open(2, files.Italic)) return {face, thickened(face), false};
  }
  const FontFace* face = open(0, files.Regular);
  return {face, thickened(face), isItalic};
}

// The first family that has the character in the wanted kind, coloured or plain, wins. Otherwise
// the first that has it at all is used, and if none has it, the primary family.
Font::Chosen Font::ChooseFor(char32_t character, bool isEmoji, bool isBold, bool isItalic) const {
  std::optional<Chosen> found;
  for (std::size_t i = 0; i < _families.size(); ++i) {
    const Chosen chosen = Choose(i, isBold, isItalic);
    if (chosen.Face == nullptr || !chosen.Face->Has(character)) continue;
    if (chosen.Face->IsColored() == isEmoji) return chosen;
    if (!found) found = chosen;
  }
  if (found) return *found;
  return _families.empty() ? Chosen{} : Choose(0, isBold, isItalic);
}

std::optional<Font::Chosen> Font::ChooseForWide(std::u32string_view characters, bool isBold, bool isItalic) const {
  // A fallback family is asked for bold when the primary font is heavy even in its regular style,
  // so that the characters match the text around them.
  const bool isHeavy = isBold || (Main() != nullptr && Main()->IsHeavy());
  for (std::size_t i = 0; i < _families.size(); ++i) {
    const Chosen chosen = Choose(i, i == 0 ? isBold : isHeavy, isItalic);
    const auto has = [&](char32_t character) { return chosen.Face->Has(character); };
    if (chosen.Face != nullptr && std::ranges::all_of(characters, has)) return chosen;
  }
  return {};
}

const ShapedWord& Font::Shape(std::string_view word, bool isBold, bool isItalic, bool isRightToLeft) const {
  // The three flags form an index from 0 to 7: bold and right-to-left gives 1 + 4 = 5.
  auto& words = _words[(isBold ? 1 : 0) + (isItalic ? 2 : 0) + (isRightToLeft ? 4 : 0)];
  if (const auto known = words.find(word); known != words.end()) return known->second;

  // Split the word into runs that each use one font file.
  struct Part {
    std::size_t Begin;
    Chosen With;
  };
  std::vector<Part> parts;
  const std::u32string wide = WideCharacters(word);
  // One face is sought for all wide characters of the word, so that they do not mix designs. If
  // there is none, each character is chosen for separately.
  const std::optional<Chosen> withWide = wide.empty() ? std::nullopt : ChooseForWide(wide, isBold, isItalic);
  for (std::size_t at = 0; at < word.size();) {
    const std::size_t begin = at;
    const char32_t character = Utf8::Next(word, at);
    // A mark stays in the part of its base character, because shaping can place it only within the
    // same font. A mark that begins the word opens a part itself.
    if (!parts.empty() && JoinsPrevious(character)) continue;
    std::size_t ahead = at;
    const char32_t next = ahead < word.size() ? Utf8::Next(word, ahead) : U'\0';
    // The selector after a character asks for its coloured form: U+2764 followed by U+FE0F is
    // treated as an emoji, but U+2764 alone is not.
    const bool isEmoji = next == EmojiSelector || IsEmoji(character);
    const Chosen with = withWide && IsWide(character) ? *withWide : ChooseFor(character, isEmoji, isBold, isItalic);
    if (parts.empty() || !(parts.back().With == with)) parts.push_back({begin, with});
  }

  ShapedWord result;
  for (std::size_t i = 0; i < parts.size(); ++i) {
    // Parts are stored in text order, so right-to-left words append them from the last to the
    // first to keep the glyphs in left-to-right order.
    const std::size_t part = isRightToLeft ? parts.size() - 1 - i : i;
    const std::size_t end = part + 1 < parts.size() ? parts[part + 1].Begin : word.size();
    ShapePart(word, parts[part].Begin, end, parts[part].With, isRightToLeft, result);
  }
  // Clearing comes before the insertion, so the returned reference survives this call, though
  // earlier ones may not.
  if (words.size() >= MaxCachedWords) words.clear();
  return words.emplace(word, std::move(result)).first->second;
}

void Font::ShapePart(std::string_view word, std::size_t begin, std::size_t end, const Chosen& with, bool isRightToLeft,
                     ShapedWord& result) const {
  if (with.Face == nullptr) {
    // Without a face, each character becomes an empty glyph 0.6 em wide, so the text still takes
    // up space: three characters take 1.8 em.
    for (std::size_t i = begin; i < end; Utf8::Next(word, i)) {
      result.push_back({.Byte = static_cast<std::uint32_t>(i), .Advance = 0.6f});
    }
    return;
  }
  static const std::unique_ptr<hb_buffer_t, BufferCloser> buffer(hb_buffer_create());
  hb_buffer_clear_contents(buffer.get());
  // The whole word is passed with the range, so HarfBuzz sees the neighbouring letters as context,
  // and clusters are byte offsets in the word, not in the part.
  hb_buffer_add_utf8(buffer.get(), word.data(), static_cast<int>(word.size()), static_cast<unsigned>(begin),
                     static_cast<int>(end - begin));
  hb_buffer_guess_segment_properties(buffer.get());
  // The guess supplies script and language, but the caller decides the direction.
  hb_buffer_set_direction(buffer.get(), isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  // Disable Latin ligatures so that each letter can be coloured and revealed separately.
  static constexpr hb_feature_t NoLigatures[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END}};
  const bool isLatin = hb_buffer_get_script(buffer.get()) == HB_SCRIPT_LATIN;
  hb_shape(with.Face->Shaper(), buffer.get(), NoLigatures, isLatin ? 1 : 0);

  unsigned count = 0;
  const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), &count);
  // The shaper's scale is UnitsPerEm, so an advance of 8192 becomes 8192 / 16384 = 0.5 em.
  const auto share = [](hb_position_t length) { return static_cast<float>(length) / FontFace::UnitsPerEm; };
  for (unsigned i = 0; i < count; ++i) {
    result.push_back({with.Face,
                      glyphs[i].codepoint,
                      glyphs[i].cluster,
                      with.IsThickened,
                      with.IsSlanted,
                      share(places[i].x_advance),
                      {share(places[i].x_offset), share(places[i].y_offset)}});
  }
}

}  // namespace Engine

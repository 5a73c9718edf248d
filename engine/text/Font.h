#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Object.h"
#include "engine/draw/SpriteAtlas.h"

namespace Engine {

class FontFace;

// Font file paths. Missing bold and italic variants are synthesised from the regular one.
struct FontFiles {
  std::string Regular;
  std::string Bold;
  std::string Italic;
  std::string BoldItalic;
};

// Lengths are in em.
struct ShapedGlyph {
  const FontFace* Face = nullptr;  // null if no font file is usable
  std::uint32_t Glyph = 0;
  std::uint32_t Byte = 0;  // offset in the word of the glyph's first character
  bool IsThickened = false;
  bool IsSlanted = false;
  float Advance = 0;
  Vector2 Offset;
};
using ShapedWord = std::vector<ShapedGlyph>;

// A font family with fallback families for missing characters. Main thread only.
class Font : public Object {
 public:
  // The first family is the primary one. Files are opened on first use, and missing ones are logged then.
  explicit Font(std::vector<FontFiles> families, std::shared_ptr<SpriteAtlas> icons = nullptr);
  ~Font() override;

  // The atlas for <sprite name="…"> tags.
  const std::shared_ptr<SpriteAtlas>& Icons() const { return _icons; }

  // Metrics always come from the primary font, so that fallback glyphs do not shift the lines.
  float Ascent() const;
  float Descent() const;
  float UnderlineY() const;
  float UnderlineHeight() const;

  // Returns glyphs in left-to-right order. Results are cached; the reference is valid until the next call.
  const ShapedWord& Shape(std::string_view word, bool isBold, bool isItalic, bool isRightToLeft) const;

 private:
  struct Chosen {
    const FontFace* Face = nullptr;
    bool IsThickened = false;
    bool IsSlanted = false;
    bool operator==(const Chosen&) const = default;
  };
  struct Family {
    FontFiles Files;
    std::shared_ptr<const FontFace> Faces[4];  // regular, bold, italic, bold italic
    bool IsOpen[4] = {};
  };
  struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  Chosen Choose(std::size_t family, bool isBold, bool isItalic) const;
  Chosen ChooseFor(char32_t character, bool isEmoji, bool isBold, bool isItalic) const;
  // For the Chinese, Japanese and Korean characters of a word. Returns nothing if no font has them all.
  std::optional<Chosen> ChooseForWide(std::u32string_view characters, bool isBold, bool isItalic) const;
  void ShapePart(std::string_view word, std::size_t begin, std::size_t end, const Chosen& with, bool isRightToLeft,
                 ShapedWord& result) const;
  const FontFace* Main() const;

  mutable std::vector<Family> _families;
  std::shared_ptr<SpriteAtlas> _icons;
  mutable std::unordered_map<std::string, ShapedWord, TextHash, std::equal_to<>> _words[8];
};

}  // namespace Engine

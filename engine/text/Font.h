#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Object.h"
#include "engine/draw/SpriteAtlas.h"

namespace Engine {

class FontFace;

// Paths; without a bold or italic file the regular one is thickened or slanted.
struct FontFiles {
  std::string Regular;
  std::string Bold;
  std::string Italic;
  std::string BoldItalic;
};

// Lengths are shares of the font's size.
struct ShapedGlyph {
  const FontFace* Face = nullptr;  // none: no file could be used
  std::uint32_t Glyph = 0;
  std::uint32_t Byte = 0;  // of the word: the first character that it stands for
  bool IsThickened = false;
  bool IsSlanted = false;
  float Advance = 0;
  Vector2 Offset;
};
using ShapedWord = std::vector<ShapedGlyph>;

// A family of font files, and others that help out with the characters that it lacks. Main thread only.
class Font : public Object {
 public:
  // The first is the font's own; files are opened when they are first needed, and missing ones logged then.
  explicit Font(std::vector<FontFiles> families, std::shared_ptr<SpriteAtlas> icons = nullptr);
  ~Font() override;

  // Pictures for <sprite name="…">.
  const std::shared_ptr<SpriteAtlas>& Icons() const { return _icons; }

  // Its own file's, whatever others help out: a foreign name must not move the lines around it.
  float Ascent() const;
  float Descent() const;
  float UnderlineY() const;
  float UnderlineHeight() const;

  // Glyphs from left to right. Words are remembered; the result is good until the next call.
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
    std::shared_ptr<const FontFace> Faces[4];  // regular, bold, italic, both
    bool IsOpen[4] = {};
  };
  struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  Chosen Choose(std::size_t family, bool isBold, bool isItalic) const;
  Chosen ChooseFor(char32_t character, bool isEmoji, bool isBold, bool isItalic) const;
  void ShapePart(std::string_view word, std::size_t begin, std::size_t end, const Chosen& with, bool isRightToLeft,
                 ShapedWord& result) const;
  const FontFace* Main() const;

  mutable std::vector<Family> _families;
  std::shared_ptr<SpriteAtlas> _icons;
  mutable std::unordered_map<std::string, ShapedWord, TextHash, std::equal_to<>> _words[8];
};

}  // namespace Engine

#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/draw/Picture.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace Engine {

// One glyph as pixels. Left and Bottom: where they lie, seen from the pen on the base line.
struct GlyphImage {
  Picture Pixels;
  int Left = 0;
  int Bottom = 0;
};

// How to draw a glyph; sizes in pixels.
struct GlyphLook {
  std::uint32_t Size64 = 0;     // of the font, in 64ths
  std::uint16_t Outline64 = 0;  // how far it is blown up on every side, in 64ths
  std::uint8_t Shift4 = 0;      // to the right, in quarters
  bool IsThickened = false;     // where a font has no bold
  bool IsSlanted = false;       // where it has no italic

  constexpr bool operator==(const GlyphLook&) const = default;
};

// One font file. Lengths are shares of the font's size.
class FontFace {
 public:
  // Files are opened once for all who use them. None when the file cannot be used, which is logged once.
  static std::shared_ptr<const FontFace> Open(const std::string& path);
  ~FontFace();
  FontFace(const FontFace&) = delete;
  FontFace& operator=(const FontFace&) = delete;

  bool Has(char32_t character) const;
  bool IsColored() const;
  bool IsBold() const;
  float Ascent() const { return _ascent; }
  float Descent() const { return _descent; }
  float UnderlineY() const { return _underlineY; }
  float UnderlineHeight() const { return _underlineHeight; }

  // Its lengths count kUnits to the font's size.
  hb_font_t* Shaper() const { return _shaper; }
  static constexpr int UnitsPerEm = 1 << 14;

  // Empty for blanks.
  GlyphImage Paint(std::uint32_t glyph, const GlyphLook& look) const;

 private:
  FontFace(FT_FaceRec_* face, hb_font_t* shaper);
  GlyphImage PaintColored(std::uint32_t glyph, const GlyphLook& look) const;

  FT_FaceRec_* _face;
  hb_font_t* _shaper;
  float _ascent;
  float _descent;
  float _underlineY;
  float _underlineHeight;
};

}  // namespace Engine

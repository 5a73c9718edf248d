#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/draw/Picture.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace Engine {

// A rasterised glyph. Left and Bottom are relative to the pen position on the baseline.
struct GlyphImage {
  Picture Pixels;
  int Left = 0;
  int Bottom = 0;
};

// Glyph rasterisation settings.
struct GlyphLook {
  std::uint32_t Size64 = 0;     // font size in 1/64 pixel
  std::uint16_t Outline64 = 0;  // outline width in 1/64 pixel
  std::uint8_t Shift4 = 0;      // horizontal offset in 1/4 pixel
  bool IsThickened = false;     // synthetic bold
  bool IsSlanted = false;       // synthetic italic

  constexpr bool operator==(const GlyphLook&) const = default;
};

// One font file. Lengths are in em.
class FontFace {
 public:
  // Faces are cached by path. Returns null if the file is unusable, and logs that once.
  static std::shared_ptr<const FontFace> Open(const std::string& path);
  // As above, but not cached.
  static std::shared_ptr<const FontFace> Load(const std::string& path);
  ~FontFace();
  FontFace(const FontFace&) = delete;
  FontFace& operator=(const FontFace&) = delete;

  bool Has(char32_t character) const;
  bool IsColored() const;
  bool IsBold() const;
  bool IsHeavy() const;  // at least as heavy as a bold font, even if it is the regular one of its family
  float Ascent() const { return _ascent; }
  float Descent() const { return _descent; }
  float UnderlineY() const { return _underlineY; }
  float UnderlineHeight() const { return _underlineHeight; }

  // Scaled to UnitsPerEm.
  hb_font_t* Shaper() const { return _shaper; }
  static constexpr int UnitsPerEm = 1 << 14;

  // Returns an empty image for whitespace.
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

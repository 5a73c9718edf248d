/*
 * Opens font files and paints their glyphs into pictures. Each file is opened twice, by FreeType
 * for painting and by HarfBuzz for shaping, and the face owns both handles. Scalable glyphs are
 * loaded as outlines, styled, optionally stroked and then rendered to coverage; other fonts take a
 * separate path that shrinks their stored bitmaps. Painting goes through the glyph slot of the
 * shared FreeType face, so even const calls change its state and must not overlap.
 */
#include "engine/text/FontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_GLYPH_H
#include FT_TRUETYPE_TABLES_H
#include <cmath>

#include <hb-ot.h>
#include <hb.h>

#include "engine/base/Console.h"

namespace Engine {

namespace {

FT_Library Library() {
  static const FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made) != 0) throw std::runtime_error("cannot start the font library");
    return made;
  }();
  return library;
}

GlyphImage FromCoverage(const FT_Bitmap& bitmap, int left, int top) {
  const int width = static_cast<int>(bitmap.width);
  const int height = static_cast<int>(bitmap.rows);
  if (width == 0 || height == 0) return {};
  // The transparent border keeps the edges of rotated text smooth.
  GlyphImage image{Picture(width + 2, height + 2, {255, 255, 255, 0}), left - 1, top - height - 1};
  for (int y = 0; y < height; ++y) {
    const unsigned char* row = bitmap.buffer + std::ptrdiff_t{bitmap.pitch} * y;
    for (int x = 0; x < width; ++x) image.Pixels.At(x + 1, y + 1) = {255, 255, 255, row[x]};
  }
  return image;
}

// The stroker turns a counter that is narrower than the border inside out, which would leave a hole.
void DropNarrowCounters(FT_Outline& outline, FT_Pos border) {
  const bool isTrueType = FT_Outline_Get_Orientation(&outline) == FT_ORIENTATION_TRUETYPE;
  short points = 0, contours = 0;
  for (int contour = 0, first = 0; contour < outline.n_contours; ++contour) {
    const int last = outline.contours[contour];
    // Twice the signed area, positive for counterclockwise contours. TrueType fills clockwise
    // contours and PostScript the opposite, so the sign shows which contours are counters.
    FT_Pos area = 0;
    FT_Vector low = outline.points[first], high = low;
    for (int i = first, before = last; i <= last; before = i++) {
      const FT_Vector from = outline.points[before], to = outline.points[i];
      area += from.x * to.y - to.x * from.y;
      low = {std::min(low.x, to.x), std::min(low.y, to.y)};
      high = {std::max(high.x, to.x), std::max(high.y, to.y)};
    }
    const bool isCounter = (area > 0) == isTrueType;
    // The border grows inwards from both sides: with a border of 64, a counter less than 128 units
    // wide or high is dropped.
    if (!isCounter || std::min(high.x - low.x, high.y - low.y) >= border * 2) {
      // Compacts the arrays in place. The write position never passes the read position, so no
      // point is overwritten before it is copied.
      for (int i = first; i <= last; ++i, ++points) {
        outline.points[points] = outline.points[i];
        outline.tags[points] = outline.tags[i];
      }
      outline.contours[contours++] = static_cast<short>(points - 1);
    }
    first = last + 1;
  }
  outline.n_points = points;
  outline.n_contours = contours;
}

// Downscales a premultiplied BGRA bitmap with a box filter.
Picture Shrink(const FT_Bitmap& bitmap, int width, int height) {
  Picture result(width, height);
  for (int y = 0; y < height; ++y) {
    const unsigned top = y * bitmap.rows / height;
    // Each target row covers at least one source row, even when enlarging. Shrinking 136 rows to
    // 20, row 0 takes rows 0 to 5 and row 1 takes 6 to 12.
    const unsigned bottom = std::max(top + 1, (y + 1) * bitmap.rows / height);
    for (int x = 0; x < width; ++x) {
      const unsigned left = x * bitmap.width / width;
      const unsigned right = std::max(left + 1, (x + 1) * bitmap.width / width);
      unsigned sum[4] = {};
      for (unsigned row = top; row < bottom; ++row) {
        const unsigned char* pixel = bitmap.buffer + std::ptrdiff_t{bitmap.pitch} * row + left * 4;
        for (unsigned i = 0; i < (right - left) * 4; ++i) sum[i % 4] += pixel[i];
      }
      // A fully transparent box keeps the picture's initial pixel, and the division by the alpha
      // sum below is avoided.
      if (sum[3] == 0) continue;
      // Dividing by alpha undoes the premultiplication: a colour sum of 200 with an alpha sum of
      // 400 gives 127. Alpha itself is averaged over the box.
      const auto part = [&](unsigned value) { return static_cast<std::uint8_t>(std::min(value * 255 / sum[3], 255u)); };
      const unsigned count = (right - left) * (bottom - top);
      result.At(x, y) = {part(sum[2]), part(sum[1]), part(sum[0]), static_cast<std::uint8_t>(sum[3] / count)};
    }
  }
  return result;
}

}  // namespace

std::shared_ptr<const FontFace> FontFace::Open(const std::string& path) {
  static std::unordered_map<std::string, std::shared_ptr<const FontFace>> opened;
  const auto [entry, isNew] = opened.try_emplace(path);
  // A failed load leaves null in the cache, so the file is not tried again and the error is logged
  // once.
  if (isNew) entry->second = Load(path);
  return entry->second;
}

std::shared_ptr<const FontFace> FontFace::Load(const std::string& path) {
  FT_Face face = nullptr;
  if (FT_New_Face(Library(), path.c_str(), 0, &face) != 0) {
    Console::Write(LogType::Error, "cannot use font file " + path);
    return nullptr;
  }
  hb_blob_t* file = hb_blob_create_from_file(path.c_str());
  hb_face_t* tables = hb_face_create(file, 0);
  hb_font_t* shaper = hb_font_create(tables);
  hb_font_set_scale(shaper, UnitsPerEm, UnitsPerEm);
  // The HarfBuzz font holds its own references to the face and the data, so only the local ones
  // are released here.
  hb_face_destroy(tables);
  hb_blob_destroy(file);
  return std::shared_ptr<const FontFace>(new FontFace(face, shaper));
}

FontFace::FontFace(FT_Face face, hb_font_t* shaper) : _face(face), _shaper(shaper) {
  hb_font_extents_t lines{};
  hb_font_get_h_extents(shaper, &lines);
  _ascent = static_cast<float>(lines.ascender) / UnitsPerEm;
  // The descender is negative below the baseline, hence the sign. The line gap counts as descent:
  // -0.2 with a gap of 0.1 gives 0.3.
  _descent = static_cast<float>(-lines.descender + lines.line_gap) / UnitsPerEm;
  // Fonts without outlines may have no em size; this keeps the divisions below valid.
  const float units = face->units_per_EM == 0 ? 1000.f : face->units_per_EM;
  _underlineY = static_cast<float>(face->underline_position) / units;
  _underlineHeight = std::max(static_cast<float>(face->underline_thickness) / units, 0.05f);
}

FontFace::~FontFace() {
  hb_font_destroy(_shaper);
  FT_Done_Face(_face);
}

bool FontFace::Has(char32_t character) const {
  return FT_Get_Char_Index(_face, character) != 0;
}

bool FontFace::IsColored() const {
  return FT_HAS_COLOR(_face);
}

bool FontFace::IsBold() const {
  return (_face->style_flags & FT_STYLE_FLAG_BOLD) != 0;
}

bool FontFace::IsHeavy() const {
  // The table is null in fonts that lack it. A weight class of 700 is bold, so a family whose
  // regular file is 900 counts as heavy without the bold flag.
  const auto* metrics = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(_face, FT_SFNT_OS2));
  return IsBold() || (metrics != nullptr && metrics->usWeightClass >= 700);
}

GlyphImage FontFace::Paint(std::uint32_t glyph, const GlyphLook& look) const {
  if (!FT_IS_SCALABLE(_face)) return PaintColored(glyph, look);
  // At 72 dpi a point equals a pixel, so Size64 is the size in 1/64 pixel. A width of 0 means the
  // same as the height.
  if (FT_Set_Char_Size(_face, 0, look.Size64, 72, 72) != 0) return {};
  if (FT_Load_Glyph(_face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};
  if (_face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};

  FT_Outline& outline = _face->glyph->outline;
  // At 48 pixels, Size64 is 3072 and the strength 128, which is 2 pixels.
  if (look.IsThickened) FT_Outline_Embolden(&outline, look.Size64 / 24);
  if (look.IsSlanted) {
    // In 16.16 fixed point, 0x3600 is about 0.21: points move right by that share of their height,
    // and the baseline stays in place.
    const FT_Matrix slant{0x10000, 0x3600, 0, 0x10000};
    FT_Outline_Transform(&outline, &slant);
  }
  // Quarter pixels become 1/64 pixels: a shift of 3 gives 48, or 0.75 pixel.
  FT_Outline_Translate(&outline, look.Shift4 * 16, 0);

  FT_Glyph copy = nullptr;
  if (FT_Get_Glyph(_face->glyph, &copy) != 0) return {};
  if (look.Outline64 > 0) {
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(Library(), &stroker) == 0) {
      FT_Stroker_Set(stroker, look.Outline64, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
      DropNarrowCounters(reinterpret_cast<FT_OutlineGlyph>(copy)->outline, look.Outline64);
      // Replaces the copy with its outer border and frees the old one. The rendering below does
      // the same with the bitmap, so the single release at the end frees whichever glyph is left.
      FT_Glyph_StrokeBorder(&copy, stroker, 0, 1);
      FT_Stroker_Done(stroker);
    }
  }
  GlyphImage image;
  if (FT_Glyph_To_Bitmap(&copy, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
    const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(copy);
    image = FromCoverage(drawn->bitmap, drawn->left, drawn->top);
  }
  FT_Done_Glyph(copy);
  return image;
}

// Colour fonts contain bitmaps of one fixed size.
GlyphImage FontFace::PaintColored(std::uint32_t glyph, const GlyphLook& look) const {
  if (_face->num_fixed_sizes == 0 || FT_Select_Size(_face, 0) != 0) return {};
  if (FT_Load_Glyph(_face, glyph, FT_LOAD_COLOR) != 0) return {};
  const FT_GlyphSlot slot = _face->glyph;
  if (slot->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || slot->bitmap.rows == 0) return {};

  // Both sizes are in 1/64 pixel. For a wanted size of 32 and a stored one of 128 the scale is
  // 0.25, so a bitmap 136 pixels wide becomes 34.
  const float scale = static_cast<float>(look.Size64) / static_cast<float>(_face->available_sizes[0].y_ppem);
  const auto scaled = [&](int length) { return static_cast<int>(std::lround(static_cast<float>(length) * scale)); };
  const int width = std::max(scaled(static_cast<int>(slot->bitmap.width)), 1);
  const int height = std::max(scaled(static_cast<int>(slot->bitmap.rows)), 1);
  return {Shrink(slot->bitmap, width, height), scaled(slot->bitmap_left), scaled(slot->bitmap_top) - height};
}

}  // namespace Engine

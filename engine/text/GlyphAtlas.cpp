/*
 * Packs painted glyph images into square texture pages and remembers the outcome, so a glyph is
 * painted again only after its page was evicted. Find looks up face, glyph and look; on a miss,
 * Add writes the image into the page being filled, row by row, and starts a new page when the rows
 * run out.
 */
#include "engine/text/GlyphAtlas.h"

namespace Engine {

namespace {

constexpr int PageSide = 512;  // a larger new page would delay its frame
constexpr std::size_t MaxPages = 48;
constexpr int GlyphGap = 1;  // prevents bleeding between glyphs under linear filtering

}  // namespace

GlyphAtlas& GlyphAtlas::Shared() {
  static GlyphAtlas atlas;
  return atlas;
}

std::size_t GlyphAtlas::KeyHash::operator()(const Key& key) const {
  std::uint64_t hash = reinterpret_cast<std::uintptr_t>(key.Face);
  const auto mix = [&](std::uint64_t value) { hash = (hash ^ value) * 0x9E3779B97F4A7C15u; };
  mix(key.Glyph);
  mix(std::uint64_t{key.Look.Size64} << 32 | std::uint64_t{key.Look.Outline64} << 8 | key.Look.Shift4 << 2 |
      (key.Look.IsThickened ? 2 : 0) | (key.Look.IsSlanted ? 1 : 0));
  return hash ^ hash >> 32;
}

const GlyphAtlas::Entry& GlyphAtlas::Find(const FontFace& face, std::uint32_t glyph, const GlyphLook& look) {
  const Key key{&face, glyph, look};
  const auto found = _entries.find(key);
  if (found != _entries.end()) return found->second;
  // Add comes before the insertion because it may evict a page and erase entries from the map.
  Entry entry = Add(face.Paint(glyph, look));
  return _entries.emplace(key, std::move(entry)).first->second;
}

GlyphAtlas::Entry GlyphAtlas::Add(const GlyphImage& image) {
  const int width = image.Pixels.Width();
  const int height = image.Pixels.Height();
  // Empty or oversized images get an entry without a page. It stays in the map through evictions,
  // so they are not painted again.
  if (image.Pixels.IsEmpty() || width > PageSide || height > PageSide) return {};

  if (_x + width > PageSide) {
    _x = 0;
    _y += _rowHeight + GlyphGap;
    _rowHeight = 0;
  }
  if (_pages.empty() || _y + height > PageSide) {
    if (_pages.size() == MaxPages) {
      // Evict the oldest page. Meshes that still use it keep it alive.
      std::erase_if(_entries, [&](const auto& entry) { return entry.second.Page == _pages.front(); });
      _pages.erase(_pages.begin());
    }
    // Fill with transparent white so that filtering does not darken glyph edges.
    _pages.push_back(std::make_shared<Texture>(Picture(PageSide, PageSide, {255, 255, 255, 0}), "glyphs"));
    _x = _y = _rowHeight = 0;
  }
  _pages.back()->Write(_x, _y, image.Pixels);

  const auto uv = [](int x, int y) {
    return Vector2{static_cast<float>(x) / PageSide, static_cast<float>(y) / PageSide};
  };
  // The low corner gets the larger v: a 10 by 12 glyph at (0, 0) has LowUv (0, 12/512) and HighUv
  // (10/512, 0).
  Entry entry{_pages.back(),
              {static_cast<float>(image.Left), static_cast<float>(image.Bottom), static_cast<float>(width),
               static_cast<float>(height)},
              uv(_x, _y + height),
              uv(_x + width, _y)};
  _x += width + GlyphGap;
  _rowHeight = std::max(_rowHeight, height);
  return entry;
}

}  // namespace Engine

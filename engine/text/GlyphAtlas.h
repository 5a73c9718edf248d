#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Texture.h"
#include "engine/math/Rect.h"
#include "engine/text/FontFace.h"

namespace Engine {

// A cache of rasterised glyphs, packed into texture pages. Main thread only.
class GlyphAtlas {
 public:
  struct Entry {
    std::shared_ptr<const Texture> Page;  // null for whitespace
    Rect Area;                            // in pixels, relative to the pen position on the baseline
    Vector2 LowUv;
    Vector2 HighUv;
  };

  static GlyphAtlas& Shared();

  // The reference is valid until the next call.
  const Entry& Find(const FontFace& face, std::uint32_t glyph, const GlyphLook& look);

 private:
  struct Key {
    const FontFace* Face;
    std::uint32_t Glyph;
    GlyphLook Look;
    bool operator==(const Key&) const = default;
  };
  struct KeyHash {
    std::size_t operator()(const Key& key) const;
  };

  Entry Add(const GlyphImage& image);

  std::unordered_map<Key, Entry, KeyHash> _entries;
  std::vector<std::shared_ptr<Texture>> _pages;  // the last one is being filled, row by row
  int _x = 0;
  int _y = 0;
  int _rowHeight = 0;
};

}  // namespace Engine

#pragma once

#include <cstdint>
#include <memory>

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/text/Font.h"

namespace Engine {

enum class TextAlign : std::uint8_t { Left, Center, Right };
enum class TextAnchor : std::uint8_t { Top, Middle, Bottom };
// What becomes of text that its box has no room for.
enum class TextOverflow : std::uint8_t { Spill, Ellipsis, Cut };

// All that decides where characters go.
struct TextStyle {
  std::shared_ptr<const Font> Face;
  float Size = 32;
  // The largest size from MinSize to MaxSize at which the text fits its box, in place of Size.
  bool IsAutoSized = false;
  float MinSize = 16;
  float MaxSize = 64;

  bool IsRich = true;  // reads tags
  bool IsBold = false;
  bool IsItalic = false;
  bool IsWrapped = true;
  int MaxLines = 0;  // 0: as many as there are
  TextOverflow Overflow = TextOverflow::Spill;
  TextAlign Align = TextAlign::Left;
  TextAnchor Anchor = TextAnchor::Top;
  float LineSpacing = 1;       // times the font's own
  float CharacterSpacing = 0;  // added, as a share of the size

  bool operator==(const TextStyle&) const = default;
};

// All that decides what they look like there. Widths in units of the box.
struct TextPaint {
  Color Tint = Colors::White;  // of text that no tag colours
  float OutlineWidth = 0;
  Color OutlineTint = Colors::Black;
  Vector2 ShadowOffset;  // none: no shadow
  Color ShadowTint{0, 0, 0, 0.5f};

  bool operator==(const TextPaint&) const = default;
};

}  // namespace Engine

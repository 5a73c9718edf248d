#pragma once

#include <cstdint>
#include <memory>

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/text/Font.h"

namespace Engine {

enum class TextAlign : std::uint8_t { Left, Center, Right };
enum class TextAnchor : std::uint8_t { Top, Middle, Bottom };
// How to handle text that does not fit its box.
enum class TextOverflow : std::uint8_t { Spill, Ellipsis, Cut };

// The settings that affect text layout.
struct TextStyle {
  std::shared_ptr<const Engine::Font> Font;
  float Size = 32;
  // Uses the largest size between MinSize and MaxSize that fits the box, instead of Size.
  bool IsAutoSized = false;
  float MinSize = 16;
  float MaxSize = 64;

  bool IsRich = true;  // parses tags
  bool IsBold = false;
  bool IsItalic = false;
  bool IsWrapped = true;
  int MaxLines = 0;  // 0 means unlimited
  TextOverflow Overflow = TextOverflow::Spill;
  TextAlign Align = TextAlign::Left;
  TextAnchor Anchor = TextAnchor::Top;
  float LineSpacing = 1;       // multiplier of the font's line height
  float CharacterSpacing = 0;  // extra spacing in em

  bool operator==(const TextStyle&) const = default;
};

// The settings that affect only appearance. Widths are in the box's units.
struct TextPaint {
  Color Tint = Colors::White;  // for text without a colour tag
  float OutlineWidth = 0;
  Color OutlineTint = Colors::Black;
  Vector2 ShadowOffset;  // zero disables the shadow
  Color ShadowTint{0, 0, 0, 0.5f};

  bool operator==(const TextPaint&) const = default;
};

}  // namespace Engine

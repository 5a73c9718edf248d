#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// An RGBA colour with channels from 0 to 1 and straight (non-premultiplied) alpha.
struct Color {
  float R = 1;
  float G = 1;
  float B = 1;
  float A = 1;

  // Parses "#RGB", "#RRGGBB", "#RRGGBBAA" or a name such as "orange", ignoring case. Returns nullopt on failure.
  static std::optional<Color> Parse(std::string_view text);
  // 0xRRGGBB
  static constexpr Color FromHex(std::uint32_t rgb, float alpha = 1) {
    return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255, alpha};
  }
  std::string ToText() const;  // "#RRGGBBAA"
  // Sets the theme's colour names, which override the standard ones. Call on the main thread before others parse.
  static void SetNames(std::map<std::string, Color, std::less<>> names);

  constexpr Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }
  // Returns the grey of the same perceived brightness.
  constexpr Color Grey() const {
    const float grey = 0.299f * R + 0.587f * G + 0.114f * B;
    return {grey, grey, grey, A};
  }
  constexpr bool operator==(const Color&) const = default;
};

constexpr Color operator*(const Color& a, const Color& b) {
  return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A};
}
constexpr Color Lerp(const Color& a, const Color& b, float t) {
  return {a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t};
}

// Accepts the same formats as Color::Parse.
bool ParseText(std::string_view text, Color& value);
std::string WriteText(const Color& value);

namespace Colors {
inline constexpr Color White{1, 1, 1, 1};
inline constexpr Color Black{0, 0, 0, 1};
inline constexpr Color Clear{0, 0, 0, 0};
}  // namespace Colors

}  // namespace Engine

#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "engine/text/TextStyle.h"

namespace Engine {

// The layout and paint settings of a named text style.
struct TextLook {
  TextStyle Style;
  TextPaint Paint;
};

// The shared UI theme, loaded from <content>/theme.json on first use. Its colour names also work in templates and text
// tags. Main thread only.
class Theme {
 public:
  // Replaces the current theme.
  static void Load(const std::filesystem::path& file);

  // An unknown name is logged once and falls back to the first entry of its kind.
  static TextLook Look(std::string_view style);
  static std::shared_ptr<const Font> FindFont(std::string_view name);
  static float Spacing(std::string_view name);
  static bool HasStyle(std::string_view name);
  static bool HasFont(std::string_view name);
  static bool HasSpacing(std::string_view name);

  // Substitutes one font for another, for languages that need it. Pass the same name twice to undo.
  static void ReplaceFont(std::string_view name, std::string_view by);
};

}  // namespace Engine

#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "engine/text/TextStyle.h"

namespace Engine {

// What a text looks like.
struct TextLook {
  TextStyle Style;
  TextPaint Paint;
};

// The look that all screens share: <content>/theme.json, read when it is first asked for. Its colours have names that
// templates and text tags know too. Main thread only.
class Theme {
 public:
  // Reads a file in place of the one that was in use.
  static void Load(const std::filesystem::path& file);

  // Unknown names are logged once, and give the first of their kind.
  static TextLook Look(std::string_view style);
  static std::shared_ptr<const Font> FindFont(std::string_view name);
  static float Spacing(std::string_view name);
  static bool HasStyle(std::string_view name);
  static bool HasFont(std::string_view name);
  static bool HasSpacing(std::string_view name);

  // Texts in the first font show in the second one from now on, until it is told to stand for itself again: for
  // languages that another font suits better.
  static void ReplaceFont(std::string_view name, std::string_view by);
};

}  // namespace Engine

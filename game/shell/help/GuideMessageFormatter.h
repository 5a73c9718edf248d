#pragma once

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Zemlo {

struct GuideMessageTextConfig {
  std::string Key;  // the text itself
};
struct GuideMessageImageConfig {
  std::string Key;  // the picture's name
};
// One part of a help text.
using GuideMessageConfig = std::variant<GuideMessageTextConfig, GuideMessageImageConfig>;

// Splits help texts at their pictures: "Roll the dice.\n[file=dice.png]\nThree of a kind wins."
struct GuideMessageFormatter {
  static constexpr std::string_view IMAGE_PATTERN = R"(\[file=.*?\])";

  static std::vector<GuideMessageConfig> FormatMessage(std::string_view message);
  static std::vector<std::string> GetImages(std::string_view message);
};

}  // namespace Zemlo

#pragma once

#include <string>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// The help panel.
struct QmarkPanelConfig : PanelConfig {
  explicit QmarkPanelConfig(std::string tag) : Tag(std::move(tag)) {}

  std::string Tag;  // of the translated help text
};

}  // namespace Zemlo

#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Names a scene, which is usually a template.
struct SceneReference {
  std::string ScenePath;  // empty: no scene

  // The file name without folder and extension, for log lines.
  std::string SubObjectName() const;

  explicit operator bool() const { return !ScenePath.empty(); }
  bool operator==(const SceneReference&) const = default;
};

bool ParseText(std::string_view text, SceneReference& value);
std::string WriteText(const SceneReference& value);

}  // namespace Halvik

/*
 * Reads and writes a scene reference as its bare path, and any text is accepted.
 */
#include "framework/realm/SceneReference.h"

#include <filesystem>

namespace Halvik {

std::string SceneReference::SubObjectName() const {
  // "zones/town.scene" gives "town".
  return std::filesystem::path(ScenePath).stem();
}

bool ParseText(std::string_view text, SceneReference& value) {
  value.ScenePath = text;
  return true;
}

std::string WriteText(const SceneReference& value) {
  return value.ScenePath;
}

}  // namespace Halvik

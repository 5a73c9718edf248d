#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/SpriteAtlas.h"

namespace Engine {

// The bundled sprite atlases in <content>/pictures/<atlas>.json.
class Sprites {
 public:
  // Accepts "icons/gem", or "gem" if the name is unique. Logs an error and returns the placeholder if it is not found.
  static std::shared_ptr<Sprite> Find(std::string_view name);
  // Returns a hint such as " (icons/sign_check?)" if the atlas in the name has a similar sprite, otherwise an empty
  // string.
  static std::string SuggestFor(std::string_view wrongName);
  // Returns null if there is no such atlas.
  static std::shared_ptr<SpriteAtlas> FindAtlas(std::string_view name);

  // Returns a conspicuous stand-in for a missing sprite, or null if placeholders are turned off.
  static std::shared_ptr<Sprite> Placeholder();
  static void ShowPlaceholders(bool areShown);

  // Unloads atlases whose sprites are no longer referenced.
  static void UnloadUnused();
};

}  // namespace Engine

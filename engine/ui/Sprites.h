#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/SpriteAtlas.h"

namespace Engine {

// The pictures that ship with the game: <content>/pictures/<atlas>.json.
class Sprites {
 public:
  // "icons/gem", or "gem" where one atlas only has it. When there is no such sprite, the console tells and the
  // placeholder stands for it.
  static std::shared_ptr<Sprite> Find(std::string_view name);
  // None when there is no such file.
  static std::shared_ptr<SpriteAtlas> FindAtlas(std::string_view name);

  // What nobody overlooks, in place of a picture that is missing; none for players who should not see it.
  static std::shared_ptr<Sprite> Placeholder();
  static void ShowPlaceholders(bool areShown);

  // Forgets atlases of which nobody holds a sprite.
  static void UnloadUnused();
};

}  // namespace Engine

#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Sprite.h"

namespace Engine {

// Many sprites on a few textures, described by a JSON file that lies beside its pages:
//   {"pages": ["ui-0.png"], "scale": 2,
//    "sprites": {"button": {"page": 0, "x": 2, "y": 2, "w": 64, "h": 64, "border": [l, t, r, b], "pivot": [0.5, 0.5]}}}
class SpriteAtlas : public Object {
 public:
  // Throws when the file or a page is missing or none is named; a sprite that makes no sense is logged and left
  // out.
  static std::shared_ptr<SpriteAtlas> Load(const std::string& path);

  const std::string& Name() const { return _name; }
  // None when the atlas has no such sprite.
  std::shared_ptr<Sprite> Find(std::string_view name) const;
  // In the order of their names.
  const std::map<std::string, std::shared_ptr<Sprite>, std::less<>>& Sprites() const { return _sprites; }

 private:
  std::string _name;
  std::map<std::string, std::shared_ptr<Sprite>, std::less<>> _sprites;
};

}  // namespace Engine

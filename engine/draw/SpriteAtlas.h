#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/FunctionRef.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// Sprites packed into texture pages, described by a JSON file in the same folder:
//   {"pages": ["ui-0.png"], "scale": 2,
//    "sprites": {"button": {"page": 0, "x": 2, "y": 2, "w": 64, "h": 64, "border": [l, t, r, b], "pivot": [0.5, 0.5]}}}
class SpriteAtlas : public Object {
 public:
  // Throws if the file or a page is missing, or if no pages are listed. Invalid sprites are logged and skipped.
  static std::shared_ptr<SpriteAtlas> Load(const std::string& path);
  // As above, for an atlas that is not on disk. `path` is used for its name and in errors.
  static std::shared_ptr<SpriteAtlas> Read(const std::string& path, std::string_view json,
                                           FunctionRef<std::shared_ptr<Texture>(const std::string& name)> loadPage,
                                           FunctionRef<void(const std::string& error)> onError);

  const std::string& Name() const { return _name; }
  // Returns null if there is no such sprite.
  std::shared_ptr<Sprite> Find(std::string_view name) const;
  // Sorted by name.
  const std::map<std::string, std::shared_ptr<Sprite>, std::less<>>& Sprites() const { return _sprites; }

 private:
  std::string _name;
  std::map<std::string, std::shared_ptr<Sprite>, std::less<>> _sprites;
};

}  // namespace Engine

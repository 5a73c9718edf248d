#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/Sprite.h"

namespace Zemlo {

// Finds sprites by key for as long as something else holds them.
class SpriteCache {
 public:
  // An empty key is ignored.
  void Add(const std::string& key, const std::shared_ptr<Sprite>& sprite) {
    if (!key.empty()) _cache[key] = sprite;
  }
  // Returns null if the key is unknown or its sprite has been released.
  std::shared_ptr<Sprite> TryGet(std::string_view key) const {
    const auto found = _cache.find(key);
    return found == _cache.end() ? nullptr : found->second.lock();
  }

 private:
  std::map<std::string, std::weak_ptr<Sprite>, std::less<>> _cache;
};

}  // namespace Zemlo

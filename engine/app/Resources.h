#pragma once

#include <memory>
#include <string_view>
#include <typeinfo>

#include "engine/base/Json.h"
#include "engine/base/Values.h"

namespace Engine {

// Loads bundled settings from <content>/settings/<path>.json into reflected classes.
class Resources {
 public:
  // Returns null if the asset does not exist. Missing fields keep their defaults; invalid ones do too and log an error.
  // Assets are cached by path.
  template <class T>
  static std::shared_ptr<T> Load(std::string_view path) {
    return std::static_pointer_cast<T>(Load(path, typeid(T), [](JsonReader* reader) -> std::shared_ptr<void> {
      auto asset = std::make_shared<T>();
      if (reader != nullptr && !reader->IsNull()) ReadValue(*reader, *asset);
      return asset;
    }));
  }

  // Evicts assets that only the cache references.
  static void UnloadUnused();

 private:
  using Reader = std::shared_ptr<void> (*)(JsonReader*);
  static std::shared_ptr<void> Load(std::string_view path, const std::type_info& type, Reader read);
};

}  // namespace Engine

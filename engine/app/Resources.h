#pragma once

#include <memory>
#include <string_view>
#include <typeinfo>

#include "engine/base/Json.h"
#include "engine/base/Values.h"

namespace Engine {

// Settings that ship with the game: <content>/settings/<path>.json, read into a class by its table.
class Resources {
 public:
  // None when there is no such asset. Fields that the file leaves out keep the class's defaults; a value that cannot be
  // read does too, with an error on the console. The same path gives the same object each time.
  template <class T>
  static std::shared_ptr<T> Load(std::string_view path) {
    return std::static_pointer_cast<T>(Load(path, typeid(T), [](JsonReader* reader) -> std::shared_ptr<void> {
      auto asset = std::make_shared<T>();
      if (reader != nullptr && !reader->IsNull()) ReadValue(*reader, *asset);
      return asset;
    }));
  }

  // Forgets what nobody else holds.
  static void UnloadUnused();

 private:
  using Reader = std::shared_ptr<void> (*)(JsonReader*);
  static std::shared_ptr<void> Load(std::string_view path, const std::type_info& type, Reader read);
};

}  // namespace Engine

#pragma once

#include <string_view>
#include <typeinfo>

#include "engine/base/Namespaces.h"

namespace Engine {

class Type;

// Finds the keys of JSON objects that the class table does not declare. They are normally ignored.
class UndeclaredKeys {
 public:
  using Handler = void (*)(const Type& type, std::string_view key);

  // While it exists, the thread passes each such key to the handler, which may be null.
  class Scope {
   public:
    explicit Scope(Handler onKey);
    ~Scope();
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

   private:
    const Handler _outer;
  };

  // Exempts classes that accept any key. Call it before main() starts.
  template <class... T>
  static bool Allow() {
    (Allow(typeid(T)), ...);
    return true;
  }

  // For the JSON reader.
  static void OnKey(const Type& type, std::string_view key);

 private:
  static void Allow(const std::type_info& type);
};

}  // namespace Engine

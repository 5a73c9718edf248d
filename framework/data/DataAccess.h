#pragma once

#include <memory>
#include <type_traits>

#include "engine/base/Values.h"
#include "framework/core/IEventData.h"

namespace Halvik {
class Bridge;
}

// Type-erased access to data members. The reflection tables refer to it without depending on data objects.
struct Engine::DataAccess {
  // Returns the member's data object, or null. Not set for scalars.
  Halvik::Bridge* (*Object)(const void* member) = nullptr;
  void (*Adopt)(void* live, const void* incoming) = nullptr;
  // Returns the event to publish when the member changes: the live object, or a copy of a scalar. Not set if the type
  // is not an IEventData.
  std::shared_ptr<Halvik::IEventData> (*Publish)(const void* member) = nullptr;
};

namespace Halvik {

// Data classes alias this as `MergedInPlace`, which gives the reflection table their DataAccess.
struct DataAccessProvider {
  // T is a data class, or a scalar stored inside its owner.
  template <class T>
  static const DataAccess* AccessTo();
};

template <class T>
const DataAccess* DataAccessProvider::AccessTo() {
  if constexpr (std::is_base_of_v<Bridge, T>) {
    using Held = std::shared_ptr<T>;
    static constexpr DataAccess access{
        .Object = [](const void* member) -> Bridge* { return static_cast<const Held*>(member)->get(); },
        .Adopt = [](void* live,
                    const void* incoming) { *static_cast<Held*>(live) = *static_cast<const Held*>(incoming); },
        .Publish = [](const void* member) -> std::shared_ptr<IEventData> { return *static_cast<const Held*>(member); }};
    return &access;
  } else if constexpr (std::is_base_of_v<IEventData, T>) {
    static constexpr DataAccess access{.Publish = [](const void* member) -> std::shared_ptr<IEventData> {
      return std::make_shared<T>(*static_cast<const T*>(member));
    }};
    return &access;
  } else {
    return nullptr;
  }
}

}  // namespace Halvik

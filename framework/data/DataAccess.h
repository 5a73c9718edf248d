#pragma once

#include <memory>
#include <type_traits>

#include "engine/base/Values.h"
#include "framework/core/IEventData.h"

namespace Halvik {
class Bridge;
}

// Named by the member tables, which know nothing of data objects.
struct Engine::DataAccess {
  // The data object in the member, or none. Absent for scalars.
  Halvik::Bridge* (*Object)(const void* member) = nullptr;
  void (*Adopt)(void* live, const void* incoming) = nullptr;
  // What the events hub gets when the member changed: the live object, or a copy of a scalar. Absent when the type is
  // no IEventData.
  std::shared_ptr<Halvik::IEventData> (*Publish)(const void* member) = nullptr;
};

namespace Halvik {

// Data classes name it `MergedInPlace`: so a member table knows how to merge them.
struct MergedData {
  // T: the class of the data object, or a scalar that lives in its owner.
  template <class T>
  static const DataAccess* AccessTo();
};

template <class T>
const DataAccess* MergedData::AccessTo() {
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

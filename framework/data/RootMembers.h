#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Values.h"
#include "framework/data/DataAccess.h"

namespace Halvik::Data {

// Root members that features register themselves. A feature declares its member once, in a .cpp file:
//
//   static const RootMember<ChestWheels> chestWheels("wheels");
//
// and reads it with root.Get<ChestWheels>(), which is null until the server has sent it.
class RootMembers {
 public:
  RootMembers();
  ~RootMembers();
  RootMembers(const RootMembers&) = delete;
  RootMembers& operator=(const RootMembers&) = delete;

  template <class T>
  std::shared_ptr<T>& Get() {
    return *static_cast<std::shared_ptr<T>*>(const_cast<void*>(At(IndexOf<T>())));
  }
  template <class T>
  const std::shared_ptr<T>& Get() const {
    return *static_cast<const std::shared_ptr<T>*>(At(IndexOf<T>()));
  }

  template <class T>
  static void Register(std::string_view key) {
    using Held = std::shared_ptr<T>;
    IndexOf<T>() = Add({.Key = key,
                        .Value = &ValueType::Of<Held>(),
                        .Construct = [](void* place) { new (place) Held; },
                        .Destroy = [](void* place) { static_cast<Held*>(place)->~Held(); }});
  }

  struct Entry {
    std::string_view Key;
    const ValueType* Value = nullptr;
    void (*Construct)(void*) = nullptr;
    void (*Destroy)(void*) = nullptr;
  };
  static std::vector<Entry>& Entries();
  static std::ptrdiff_t OffsetOf(std::size_t index) { return static_cast<std::ptrdiff_t>(index * sizeof(Place)); }

 private:
  using Place = std::shared_ptr<void>;
  static constexpr std::size_t MaxMembers = 96;

  template <class T>
  static std::size_t& IndexOf() {
    static std::size_t index = MaxMembers;
    return index;
  }
  static std::size_t Add(Entry entry);
  const void* At(std::size_t index) const;

  alignas(Place) std::array<std::byte, sizeof(Place) * MaxMembers> _places;
  std::size_t _count;  // members registered at construction
};

template <class T>
struct RootMember {
  explicit RootMember(std::string_view key) { RootMembers::Register<T>(key); }
};

}  // namespace Halvik::Data

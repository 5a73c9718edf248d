#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Namespaces.h"

// The names of an enumeration, said once in a .cpp:
//
//   ENUM(GiftGroup, None, ItemSent, HitThreeEventMilestone).UnknownIsZero().Alias("Hit3Milestone", 2);
//
// JSON, templates, settings, console and log lines read and write enumerations by these names.

namespace Engine {

class EnumTable {
 public:
  // Another name on the wire; found ignoring case. The first name given to a value stays the one that is written.
  EnumTable& Alias(std::string_view name, std::int64_t value);
  template <class E>
  requires std::is_enum_v<E> EnumTable& Alias(std::string_view name, E value) {
    return Alias(name, static_cast<std::int64_t>(value));
  }
  // A name that nobody knows reads as the value numbered 0 in place of an error.
  EnumTable& UnknownIsZero();

  std::optional<std::int64_t> Parse(std::string_view name) const;
  std::string_view NameOf(std::int64_t value) const;  // empty when it has none
  const std::vector<std::pair<std::string_view, std::int64_t>>& Names() const { return _names; }
  bool ReadsUnknownAsZero() const { return _unknownIsZero; }

  // Throws when the enumeration has no table.
  static const EnumTable& Of(const std::type_info& id);
  template <class E>
  static const EnumTable& Of() {
    static const EnumTable& table = Of(typeid(E));
    return table;
  }
  static EnumTable& Describe(const std::type_info& id, std::string_view names,
                             std::initializer_list<std::int64_t> values);

 private:
  std::vector<std::pair<std::string_view, std::int64_t>> _names;
  std::vector<std::pair<std::string_view, std::int64_t>> _aliases;
  bool _unknownIsZero = false;
};

template <class E>
requires std::is_enum_v<E> std::string_view NameOf(E value) {
  return EnumTable::Of<E>().NameOf(static_cast<std::int64_t>(value));
}

#define ENUM_AS(Table, Enum, ...)                                                                              \
  static ::Engine::EnumTable& Table = []() -> ::Engine::EnumTable& {                                           \
    using enum Enum;                                                                                           \
    auto describe = [](auto... value) -> ::Engine::EnumTable& {                                                \
      return ::Engine::EnumTable::Describe(typeid(Enum), #__VA_ARGS__, {static_cast<std::int64_t>(value)...}); \
    };                                                                                                         \
    return describe(__VA_ARGS__);                                                                              \
  }()
#define ENUM(Enum, ...) ENUM_AS(Enum##Names, Enum, __VA_ARGS__)

}  // namespace Engine

#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Namespaces.h"

// The names of an enumeration's values, declared once in a .cpp file:
//
//   ENUM(GiftGroup, None, ItemSent, HitThreeEventMilestone).UnknownIsZero().Alias("Hit3Milestone", 2);
//
// JSON, templates, settings, the console and logs all use these names.

namespace Engine {

class EnumTable {
 public:
  // Adds a case-insensitive alternative name for parsing. Output always uses the value's first name.
  EnumTable& Alias(std::string_view name, std::int64_t value);
  template <class E>
    requires std::is_enum_v<E>
  EnumTable& Alias(std::string_view name, E value) {
    return Alias(name, static_cast<std::int64_t>(value));
  }
  // Makes unknown names parse as 0 instead of failing.
  EnumTable& UnknownIsZero();

  std::optional<std::int64_t> Parse(std::string_view name) const;
  std::string_view NameOf(std::int64_t value) const;  // empty if the value has no name
  const std::vector<std::pair<std::string_view, std::int64_t>>& Names() const { return _names; }
  bool ReadsUnknownAsZero() const { return _unknownIsZero; }

  // Throws if the enumeration has no ENUM declaration.
  static const EnumTable& Of(const std::type_info& id);
  template <class E>
  static const EnumTable& Of() {
    static const EnumTable& table = Of(typeid(E));
    return table;
  }
  static EnumTable& Declare(const std::type_info& id, std::string_view names,
                            std::initializer_list<std::int64_t> values);

 private:
  std::vector<std::pair<std::string_view, std::int64_t>> _names;
  std::vector<std::pair<std::string_view, std::int64_t>> _aliases;
  bool _unknownIsZero = false;
};

template <class E>
  requires std::is_enum_v<E>
std::string_view NameOf(E value) {
  return EnumTable::Of<E>().NameOf(static_cast<std::int64_t>(value));
}

#define ENUM_AS(Table, Enum, ...)                                                                             \
  static ::Engine::EnumTable& Table = []() -> ::Engine::EnumTable& {                                          \
    using enum Enum;                                                                                          \
    auto describe = [](auto... value) -> ::Engine::EnumTable& {                                               \
      return ::Engine::EnumTable::Declare(typeid(Enum), #__VA_ARGS__, {static_cast<std::int64_t>(value)...}); \
    };                                                                                                        \
    return describe(__VA_ARGS__);                                                                             \
  }()
#define ENUM(Enum, ...) ENUM_AS(Enum##Names, Enum, __VA_ARGS__)

}  // namespace Engine

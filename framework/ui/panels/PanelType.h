#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Enum.h"

namespace Halvik {

// Identifies a panel by name. Each module has its own enum of panels.
class PanelType {
 public:
  PanelType() = default;
  template <class T>
    requires std::is_convertible_v<const T&, std::string_view>
  PanelType(const T& name) : _name(std::string_view(name)) {}
  template <class E>
    requires std::is_enum_v<E>
  PanelType(E value) : _name(NameOf(value)), _value(static_cast<int>(value)) {}

  const std::string& Name() const { return _name; }
  int Value() const { return _value; }  // the enum value, or -1 if constructed from a name

  explicit operator bool() const { return !_name.empty(); }
  bool operator==(const PanelType& other) const { return _name == other._name; }

 private:
  std::string _name;
  int _value = -1;
};

}  // namespace Halvik

#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

#include "framework/core/util/EnumNames.h"

namespace Halvik {

// A value of any enumeration. Modules bring their own panel types, battle states and so on, which meet in this.
class EnumValue {
 public:
  EnumValue() = default;  // Absent.

  template <class TEnum>
    requires std::is_enum_v<TEnum>
  EnumValue(TEnum value) : EnumValue(EnumNames::Of<TEnum>(), static_cast<std::int64_t>(value)) {}

  EnumValue(const EnumNames& type, std::int64_t number) : _type(&type), _number(number) {}

  bool IsPresent() const { return _type != nullptr; }
  const EnumNames* Type() const { return _type; }
  std::int64_t Number() const { return _number; }
  std::string Text() const;  // The member's name; the number when no member has it; empty when absent.

 private:
  const EnumNames* _type = nullptr;
  std::int64_t _number = 0;
};

// Whether both are present and have the same name, also when they belong to different enumerations.
bool IsSame(EnumValue a, EnumValue b);
bool IsSame(EnumValue a, std::string_view name);

}  // namespace Halvik

/*
 * Compares enumeration values through their text, so two values without a member name are the same
 * when their numbers are equal.
 */
#include "framework/core/util/EnumValue.h"

namespace Halvik {

std::string EnumValue::Text() const {
  if (!IsPresent()) return {};
  const std::string_view name = _type->NameOf(_number);
  return name.empty() ? std::to_string(_number) : std::string(name);
}

bool IsSame(EnumValue a, EnumValue b) { return b.IsPresent() && IsSame(a, b.Text()); }
bool IsSame(EnumValue a, std::string_view name) { return a.IsPresent() && a.Text() == name; }

}  // namespace Halvik

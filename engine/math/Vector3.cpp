/*
 * Converts 3D vectors to and from text, leaving the value unchanged if parsing fails.
 */
#include "engine/math/Vector3.h"

#include <fmt/format.h>

#include "engine/base/Values.h"

namespace Engine {

bool ParseText(std::string_view text, Vector3& value) {
  std::vector<float> numbers;
  if (!ReadTextForm(text, numbers) || (numbers.size() != 1 && numbers.size() != 3)) return false;
  // The middle index is 0 for one number and 1 for three, so one expression covers both forms.
  value = {numbers.front(), numbers[numbers.size() / 2], numbers.back()};
  return true;
}

std::string WriteText(const Vector3& value) {
  return fmt::format("{} {} {}", value.X, value.Y, value.Z);
}

}  // namespace Engine

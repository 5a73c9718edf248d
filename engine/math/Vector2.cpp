#include "engine/math/Vector2.h"

#include <fmt/format.h>

#include "engine/base/Values.h"

namespace Engine {

bool ParseText(std::string_view text, Vector2& value) {
  std::vector<float> numbers;
  if (!ReadTextForm(text, numbers) || numbers.empty() || numbers.size() > 2) return false;
  value = {numbers.front(), numbers.back()};
  return true;
}

std::string WriteText(const Vector2& value) {
  return fmt::format("{} {}", value.X, value.Y);
}

}  // namespace Engine

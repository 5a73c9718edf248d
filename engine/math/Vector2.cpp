/*
 * Converts vectors, lists of vectors and rectangles to and from text. Each parser reads plain
 * numbers first and assigns only after checking their count, so a failed parse leaves the value
 * unchanged.
 */
#include "engine/math/Vector2.h"

#include <fmt/format.h>

#include "engine/base/Values.h"
#include "engine/math/Rect.h"

namespace Engine {

bool ParseText(std::string_view text, Vector2& value) {
  std::vector<float> numbers;
  if (!ReadTextForm(text, numbers) || numbers.empty() || numbers.size() > 2) return false;
  // With a single number, front and back are the same element, so "5" gives (5, 5).
  value = {numbers.front(), numbers.back()};
  return true;
}

std::string WriteText(const Vector2& value) {
  return fmt::format("{} {}", value.X, value.Y);
}

bool ParseText(std::string_view text, std::vector<Vector2>& value) {
  std::vector<float> numbers;
  // Zero numbers pass and give an empty list, while an unpaired number rejects the whole text.
  if (!ReadTextForm(text, numbers) || numbers.size() % 2 != 0) return false;
  value.clear();
  for (std::size_t i = 0; i < numbers.size(); i += 2) value.push_back({numbers[i], numbers[i + 1]});
  return true;
}

std::string WriteText(const std::vector<Vector2>& value) {
  std::string text;
  for (const Vector2 point : value) text += (text.empty() ? "" : ", ") + WriteText(point);
  return text;
}

bool ParseText(std::string_view text, Rect& value) {
  std::vector<float> numbers;
  if (!ReadTextForm(text, numbers) || numbers.size() != 4) return false;
  value = {numbers[0], numbers[1], numbers[2], numbers[3]};
  return true;
}

std::string WriteText(const Rect& value) {
  return fmt::format("{} {} {} {}", value.X, value.Y, value.Width, value.Height);
}

}  // namespace Engine

/*
 * Lays the zones of a bar out side by side from 0 to 1 and answers questions about a cursor
 * position. The constructor computes the spans once; type, score and element lookups then go
 * through FindZone and differ in what they return when it finds nothing.
 */
#include "parts/dormant/clicker/model/stage/ProgressBarActionCache.h"

namespace Parts::ClickerMiniGames {

ProgressBarActionCache::ProgressBarActionCache(std::shared_ptr<const IProgressBarActionConfig> config)
    : _config(std::move(config)) {
  const ProgressBarActionElements elements = _config->Elements();
  // Wider than the sizes, so that adding them up cannot overflow.
  std::int64_t total = 0;
  for (const auto& element : elements) total += element->Size();
  float start = 0;
  for (const auto& element : elements) {
    _maxScore = std::max(_maxScore, element->RatingValue());
    // Sizes 1, 2 and 1 give spans starting at 0, 0.25 and 0.75. If the sizes add up to 0, each
    // zone gets an empty span at 0 instead of a division by zero.
    const float size = total == 0 ? 0 : static_cast<float>(element->Size()) / static_cast<float>(total);
    _elementsPositionAndWidth.push_back({element, {start, size}});
    start += size;
  }
}

const ProgressBarActionCache::Zone* ProgressBarActionCache::FindZone(float cursorPosition) const {
  const std::vector<Zone>& zones = _elementsPositionAndWidth;
  if (zones.empty()) return nullptr;
  for (const Zone& zone : zones) {
    // Both ends are included and the first match wins: in that example 0.25 is still in the first
    // zone.
    if (zone.Span.Position <= cursorPosition && cursorPosition <= zone.Span.Position + zone.Span.Size) return &zone;
  }
  // Rounding may leave the ends of the bar outside all zones.
  if (cursorPosition <= 0) return &zones.front();
  return cursorPosition >= 1 ? &zones.back() : nullptr;
}

std::shared_ptr<const IProgressBarActionElementConfig> ProgressBarActionCache::GetBarElement(
    float cursorPosition) const {
  const Zone* zone = FindZone(cursorPosition);
  return zone == nullptr ? nullptr : zone->Element;
}

ProgressBarActionElementType ProgressBarActionCache::GetType(float cursorPosition) const {
  const Zone* zone = FindZone(cursorPosition);
  return zone == nullptr ? ProgressBarActionElementType::Bad : zone->Element->Type();
}

std::int32_t ProgressBarActionCache::GetScore(float cursorPosition) const {
  const Zone* zone = FindZone(cursorPosition);
  return zone == nullptr ? 0 : zone->Element->RatingValue();
}

BarSpan ProgressBarActionCache::GetPositionAndSizeNormalized01(const IProgressBarActionElementConfig& element) const {
  // Compares addresses, so an equal copy of an element is not found and gets an empty span.
  const auto found =
      std::ranges::find_if(_elementsPositionAndWidth, [&](const Zone& zone) { return zone.Element.get() == &element; });
  return found == _elementsPositionAndWidth.end() ? BarSpan() : found->Span;
}

std::int32_t ProgressBarActionCache::GetCount(ProgressBarActionElementType type) const {
  return static_cast<std::int32_t>(std::ranges::count_if(
      _elementsPositionAndWidth, [type](const Zone& zone) { return zone.Element->Type() == type; }));
}

}  // namespace Parts::ClickerMiniGames

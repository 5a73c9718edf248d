/*
 * Turns the text of positioning attributes into calls on a RectTransform. A constant table maps
 * each attribute name to a setter: most of them parse one value and pass it to one method, while
 * anchor and offsets accept several notations. Each setter parses its text completely before it
 * changes the rect, so a rejected value leaves it as it was. Setting the anchor also moves the
 * pivot and can reset the size, so it must come before those attributes.
 */
#include "engine/template/RectAttributes.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <vector>

#include "engine/base/Values.h"
#include "engine/scene/RectTransform.h"

namespace Engine {
namespace {

// The anchor range on one axis. Equal ends give a point, different ones a stretched axis.
struct Span {
  float Min = 0.5f;
  float Max = 0.5f;
};

struct Anchors {
  Span X;
  Span Y;
};

struct Word {
  std::string_view Name;
  char Axis;
  Span Place;
};
constexpr Word Words[] = {{"left", 'x', {0, 0}}, {"right", 'x', {1, 1}},        {"bottom", 'y', {0, 0}},
                          {"top", 'y', {1, 1}},  {"center", ' ', {0.5f, 0.5f}}, {"stretch", ' ', {0, 1}}};

std::optional<Anchors> AnchorsOfWords(std::string_view text) {
  std::optional<Span> x;
  std::optional<Span> y;
  std::optional<Span> other;  // for any axis that is not named explicitly
  while (!text.empty()) {
    const std::size_t end = std::min(text.find('-'), text.size());
    const std::string_view word = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    const auto* known = std::ranges::find(Words, word, &Word::Name);
    if (known == std::end(Words)) return {};
    // For "top-stretch", "top" fills y and "stretch" fills other, which x then takes over as 0 to
    // 1. A second word for the same place, as in "left-right", makes the text invalid.
    std::optional<Span>& axis = known->Axis == 'x' ? x : known->Axis == 'y' ? y : other;
    if (axis) return {};
    axis = known->Place;
  }
  const Span rest = other.value_or(Span{});
  return Anchors{x.value_or(rest), y.value_or(rest)};
}

std::optional<Anchors> AnchorsOf(std::string_view text) {
  std::vector<float> numbers;
  if (!ReadTextForm(text, numbers)) return AnchorsOfWords(text);
  if (numbers.size() == 2) return Anchors{{numbers[0], numbers[0]}, {numbers[1], numbers[1]}};
  // The order is min x, min y, max x, max y: "0 0.5 1 1" stretches x from 0 to 1 and y from 0.5 to
  // 1.
  if (numbers.size() == 4) return Anchors{{numbers[0], numbers[2]}, {numbers[1], numbers[3]}};
  return {};
}

bool SetAnchor(RectTransform& rect, std::string_view text) {
  const std::optional<Anchors> anchors = AnchorsOf(text);
  if (!anchors) return false;
  const auto [x, y] = *anchors;
  // Must be read before SetAnchors replaces the old range; it tells below whether an axis was
  // stretched already.
  const Vector2 before = rect.AnchorMax() - rect.AnchorMin();
  rect.SetAnchors({x.Min, y.Min}, {x.Max, y.Max});
  rect.SetPivot({(x.Min + x.Max) / 2, (y.Min + y.Max) / 2});
  // A newly stretched axis fills its anchor range by default.
  Vector2 delta = rect.SizeDelta();
  if (x.Max > x.Min && before.X == 0) delta.X = 0;
  if (y.Max > y.Min && before.Y == 0) delta.Y = 0;
  rect.SetSizeDelta(delta);
  return true;
}

bool SetOffsets(RectTransform& rect, std::string_view text) {
  std::vector<float> edges;
  if (!ReadTextForm(text, edges)) return false;
  if (edges.size() == 1) edges.push_back(edges[0]);
  if (edges.size() == 2) edges.insert(edges.end(), {edges[0], edges[1]});
  if (edges.size() != 4) return false;
  // Insets count inwards, which is negative at the upper right corner: "10 20" becomes 10 20 10 20
  // and gives the offsets (10, 20) and (-10, -20).
  rect.SetOffsets({edges[0], edges[3]}, {-edges[2], -edges[1]});
  return true;
}

template <class T, void (RectTransform::*Set)(T)>
bool SetValue(RectTransform& rect, std::string_view text) {
  T value{};
  if (!ReadTextForm(text, value)) return false;
  (rect.*Set)(value);
  return true;
}

constexpr struct {
  std::string_view Name;
  bool (*Set)(RectTransform&, std::string_view text);
} Setters[] = {
    {"anchor", SetAnchor},
    {"pivot", SetValue<Vector2, &RectTransform::SetPivot>},
    {"size", SetValue<Vector2, &RectTransform::SetSizeDelta>},
    {"offsets", SetOffsets},
    {"pos", SetValue<Vector2, &RectTransform::SetAnchoredPosition>},
    {"rotation", SetValue<float, &RectTransform::SetRotation>},
    {"scale", SetValue<Vector2, &RectTransform::SetScale>},
    {"depth", SetValue<float, &RectTransform::SetDepth>},
};

}  // namespace

bool RectAttributes::Set(RectTransform& rect, std::string_view name, std::string_view text) {
  for (const auto& setter : Setters) {
    if (setter.Name == name) return setter.Set(rect, text);
  }
  return false;
}

}  // namespace Engine

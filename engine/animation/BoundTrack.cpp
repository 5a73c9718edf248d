/*
 * Checks and converts a track's keys once, when it is bound, and then writes the value for a given
 * time to the scene property. Numbers are blended between two keys and, during a fade, with the
 * value captured in Begin; text and stepped properties jump from key to key. Begin must therefore
 * run before Show.
 */
#include "engine/animation/BoundTrack.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/animation/AnimationController.h"
#include "engine/animation/TweenMotion.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

SceneObject& Find(SceneObject& top, const std::string& path) {
  SceneObject* object = path.empty() ? &top : top.Find(path);
  if (object == nullptr) throw std::runtime_error("there is no object \"" + path + "\"");
  return *object;
}

}  // namespace

BoundTrack::BoundTrack(SceneObject& top, const AnimationTrack& track)
    : _track(track), _property(Find(top, track.Object), track.Field) {
  for (const AnimationKey& key : track.Keys) {
    const bool isNumbers = key.Count > 0 && !_property.IsText() && _property.Fits(key.Count);
    const std::optional<Numbers> numbers = isNumbers            ? AnimatedProperty::Spread(key.Numbers, key.Count)
                                           : _property.IsText() ? std::nullopt
                                                                : _property.Parse(key.Text);
    if (!numbers && !(_property.IsText() && key.Count == 0 && _property.TakesText(key.Text))) {
      throw std::runtime_error("\"" + track.Field + "\" does not take the value at " + std::to_string(key.At));
    }
    // Text keys get a placeholder, so _values and the keys share their indexes.
    _values.push_back(numbers.value_or(Numbers{}));
  }
}

void BoundTrack::Begin() {
  _shownText = nullptr;
  if (!_property.IsGone() && !_property.IsText()) _before = _property.Read();
}

void BoundTrack::Show(float second, float weight) {
  if (_property.IsGone()) return;
  const auto& keys = _track.Keys;
  const auto next = std::ranges::upper_bound(keys, second, {}, &AnimationKey::At);
  // Needs keys sorted by time. With keys at 0, 1 and 3, second 2 gives from 1 and to 2, a share of
  // 0.5 before easing. Past the last key both are 2, and the zero length makes the share 1.
  const auto passed = static_cast<std::size_t>(next - keys.begin());
  const std::size_t from = passed == 0 ? 0 : passed - 1;
  const std::size_t to = std::min(passed, keys.size() - 1);
  if (_property.IsText()) {
    // Written only when the key changes, not on each frame.
    if (std::exchange(_shownText, &keys[from]) != &keys[from]) _property.WriteText(keys[from].Text);
    return;
  }

  Numbers value = _values[from];
  if (!_property.IsStepped()) {
    const float length = keys[to].At - keys[from].At;
    const float share = length <= 0 ? 1 : (*keys[to].Ease)((second - keys[from].At) / length);
    for (std::size_t index = 0; index < value.size(); ++index) {
      value[index] = Between(_before[index], Between(value[index], _values[to][index], share), weight);
    }
  }
  _property.Write(value);
}

}  // namespace Engine

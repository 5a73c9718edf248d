#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string_view>

#include "engine/base/Ref.h"

namespace Engine {

class Component;
class SceneObject;
struct MemberInfo;

// An animated value, represented as up to four floats.
using Numbers = std::array<float, 4>;

// A scene property that clips and tweens can write, resolved once by name:
//
//   "position", "localPosition", "scale", "size", "pivot", "rotation", "depth", "active"   object properties
//   "Image.color", "CanvasGroup.alpha"                                                      component fields
//   "position.y", "Image.color.a"                                                           a single channel
class AnimatedProperty {
 public:
  // Throws if the property does not exist.
  AnimatedProperty(SceneObject& object, std::string_view name);

  bool IsGone() const;
  // Non-numeric fields are set from strings in template syntax.
  bool IsText() const { return _text != nullptr; }
  int Count() const { return _part >= 0 ? 1 : _count; }
  bool IsStepped() const { return _isStepped; }  // true if values cannot be interpolated

  Numbers Read() const;
  void Write(const Numbers& value);  // notifies the component if the value changed
  // Parses "100 20", "0.5" (applied to all channels) or a colour.
  std::optional<Numbers> Parse(std::string_view text) const;
  // A single number applies to all channels.
  bool Fits(int count) const { return count == 1 || count == Count(); }
  static Numbers Spread(Numbers value, int count);

  bool TakesText(std::string_view text) const;
  void WriteText(std::string_view text);

 private:
  void FindInRect(std::string_view name);
  void FindInComponent(std::string_view className, std::string_view fieldName);

  Ref<SceneObject> _object;
  Ref<Component> _component;
  bool _isInComponent = false;
  const MemberInfo* _text = nullptr;
  int _count = 0;
  int _part = -1;  // channel index, or -1 for all channels
  bool _isStepped = false;
  std::function<void(Numbers&)> _read;
  std::function<void(const Numbers&)> _write;
};

}  // namespace Engine

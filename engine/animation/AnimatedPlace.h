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

// Whatever is animated, as up to four numbers.
using Numbers = std::array<float, 4>;

// One value in the scene that clips and tweens write, found once by its name:
//
//   "position", "localPosition", "scale", "size", "pivot", "rotation", "depth", "active"   of the object
//   "Image.color", "CanvasGroup.alpha"                                                      a field of a component
//   "position.y", "Image.color.a"                                                           one part of these
class AnimatedPlace {
 public:
  // Throws when there is no such thing.
  AnimatedPlace(SceneObject& object, std::string_view name);

  bool IsGone() const;
  // A field of another type takes texts, as templates write them.
  bool IsText() const { return _text != nullptr; }
  int Count() const { return _part >= 0 ? 1 : _count; }
  bool IsStepped() const { return _isStepped; }  // nothing lies between two of its values

  Numbers Read() const;
  void Write(const Numbers& value);  // tells the component, if it is another one
  // "100 20", "0.5" (for all parts) or a colour.
  std::optional<Numbers> Parse(std::string_view text) const;
  // One number counts for all parts.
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
  int _part = -1;  // below 0: all of them
  bool _isStepped = false;
  std::function<void(Numbers&)> _read;
  std::function<void(const Numbers&)> _write;
};

}  // namespace Engine

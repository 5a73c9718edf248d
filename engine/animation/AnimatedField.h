#pragma once

#include <array>
#include <functional>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"

namespace Engine {

class Component;
class SceneObject;
struct AnimationKey;
struct AnimationTrack;
struct MemberInfo;

// One place in the scene that a clip writes, found once: a part of an object's rectangle, its active flag, or a field
// of a component's table.
class AnimatedField {
 public:
  // Throws when there is no such object or field, or when its keys do not fit.
  AnimatedField(SceneObject& top, const AnimationTrack& track);

  bool IsGone() const;
  // What is there now is where the next fade starts.
  void KeepForFade();
  // Writes a text again although it was the last one written.
  void ForgetText() { _shownText = nullptr; }
  // As it is at a second of the clip; `weight` of 1 is all of it.
  void Show(float second, float weight);

 private:
  using Numbers = std::array<float, 4>;
  struct Access {
    int Count = 0;
    bool IsStepped = false;  // nothing lies between two values
    std::function<void(Numbers&)> Read;
    std::function<void(const Numbers&)> Write;
  };

  void FindInRect(SceneObject& object, std::string_view name);
  void FindInComponent(SceneObject& object, std::string_view name);
  void ReadKeys();
  void ShowText(const AnimationKey& key);

  const AnimationTrack& _track;
  Ref<SceneObject> _object;
  Ref<Component> _component;
  bool _isInComponent = false;
  const MemberInfo* _text = nullptr;  // a field of any other type takes texts
  Access _access;
  int _part = -1;  // of a vector or a colour; below 0: all of it
  std::vector<Numbers> _values;
  const AnimationKey* _shownText = nullptr;
  Numbers _faded{};
};

}  // namespace Engine

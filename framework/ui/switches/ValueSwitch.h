#pragma once

#include <vector>

#include "engine/base/Type.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

// Gives its target one value of a list, the one that stands at the place of the state. States without a value, and a
// missing target, change nothing.
template <class TTarget, class TValue>
class ValueSwitch : public BasicMultiSwitch {
 protected:
  virtual void Apply(TTarget& target, const TValue& value) = 0;

  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
    if (oldValue == newValue || newValue < 0 || newValue >= static_cast<int>(_values.size())) return;
    if (_target) Apply(*_target, _values[static_cast<std::size_t>(newValue)]);
  }

  Ref<TTarget> _target;
  std::vector<TValue> _values;
};

// A whole switch in a line or two: what follows is done with `target` and `value`.
//
//   VALUE_SWITCH(MultiSwitchPivot, SceneObject, "_rectTransform", Vector2, "_objects") {
//     target.Rect().SetPivot(value);
//   }
#define VALUE_SWITCH(Name, Target, targetField, Value, valuesField) \
  class Name : public ValueSwitch<Target, Value> {                  \
    friend struct Name##Type;                                       \
    void Apply(Target& target, const Value& value) override;        \
  };                                                                \
  TYPE(Name, BasicMultiSwitch) {                                    \
    Field(targetField, &Name::_target);                             \
    Field(valuesField, &Name::_values);                             \
  }                                                                 \
  void Name::Apply(Target& target, const Value& value)

}  // namespace Halvik

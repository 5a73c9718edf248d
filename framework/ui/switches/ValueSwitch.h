#pragma once

#include <vector>

#include "engine/base/Type.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

// Applies the value at the state's index to its target. Does nothing if the value or the target is missing.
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

// Defines a value switch. The body receives `target` and `value`.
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

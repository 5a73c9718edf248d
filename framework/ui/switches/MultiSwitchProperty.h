#pragma once

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

// Gives a number the state that shows it.
class IMultiSwitchStateResolver {
 public:
  virtual int ConvertToSwitchState(int value) const = 0;

 protected:
  ~IMultiSwitchStateResolver() = default;
};

// Numbers within a range, both ends included, are states; all others show as one.
class InRangeOrDefaultResolver final : public IMultiSwitchStateResolver {
 public:
  InRangeOrDefaultResolver(int start, int length, int defaultState = 0)
      : _minValue(start), _maxValue(start + length), _defaultState(defaultState) {}
  int ConvertToSwitchState(int value) const override {
    return _minValue <= value && value <= _maxValue ? value : _defaultState;
  }

 private:
  int _minValue;
  int _maxValue;
  int _defaultState;
};

// The part that needs no value: a switch that somebody keeps in a state.
class SwitchLink {
 protected:
  // `before`: the state that the switch should have been in.
  void Show(int before, int state, const FormatArgument& value);

  Ref<MultiSwitch> _switch;  // may be missing

 private:
  bool _isSet = false;
};

// A value of a view together with the switch that shows it: true is state 1, an enumeration shows by its numbers. A
// field of its owner's table, written in templates as <_isMuted _value="true" _switch="#icon"/>.
template <class T>
class MultiSwitchProperty : public SwitchLink {
 public:
  // The resolver must live as long as the property.
  explicit MultiSwitchProperty(const IMultiSwitchStateResolver* resolver = nullptr) : _resolver(resolver) {
    static_cast<void>(IsRegistered);
  }

  const T& Value() const { return _value; }
  operator const T&() const { return _value; }
  void SetValue(T value) {
    const int before = ConvertToSwitchState(_value);
    _value = value;
    Show(before, ConvertToSwitchState(value), value);
  }
  MultiSwitchProperty& operator=(T value) {
    SetValue(value);
    return *this;
  }

 private:
  struct Table : TypeBuilder<MultiSwitchProperty> {
    explicit Table(Type& type) : TypeBuilder<MultiSwitchProperty>(type) {}
    void Build() {
      this->Field("_value", &MultiSwitchProperty::_value);
      this->Field("_switch", &MultiSwitchProperty::_switch);
    }
  };
  static inline const TypeRegistration IsRegistered = RegisterType<MultiSwitchProperty, void, Table>();

  int ConvertToSwitchState(T value) const {
    const int state = static_cast<int>(value);
    return _resolver == nullptr ? state : _resolver->ConvertToSwitchState(state);
  }

  T _value{};
  const IMultiSwitchStateResolver* _resolver;
};

using BoolMultiSwitchProperty = MultiSwitchProperty<bool>;
using NumberMultiSwitchProperty = MultiSwitchProperty<int>;
// Templates and the log name its values: the enumeration needs its ENUM line.
template <class TEnum>
using EnumMultiSwitchProperty = MultiSwitchProperty<TEnum>;

}  // namespace Halvik

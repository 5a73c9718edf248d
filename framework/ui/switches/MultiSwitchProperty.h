#pragma once

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

// Maps a value to a switch state.
class IMultiSwitchStateResolver {
 public:
  virtual int ConvertToSwitchState(int value) const = 0;

 protected:
  ~IMultiSwitchStateResolver() = default;
};

// Maps values in an inclusive range to themselves and all others to a default state.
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

// The part of MultiSwitchProperty that is independent of the value type.
class SwitchLink {
 protected:
  // `before` is the state the switch is expected to be in.
  void Show(int before, int state, const FormatArgument& value);

  Ref<MultiSwitch> _switch;  // optional

 private:
  bool _isSet = false;
};

// A value bound to a switch: true is state 1 and enums use their numbers. Register it as a field of its owner;
// templates write it as <_isMuted _value="true" _switch="#icon"/>.
template <class T>
class MultiSwitchProperty : public SwitchLink {
 public:
  // The resolver must outlive the property.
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
      this->Field("_switch", &MultiSwitchProperty::_switch).Optional();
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
// The enum must be registered with ENUM, because templates and the log use its names.
template <class TEnum>
using EnumMultiSwitchProperty = MultiSwitchProperty<TEnum>;

}  // namespace Halvik

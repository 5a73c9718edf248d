#pragma once

#include <utility>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Zemlo {

// The base of child views that read binding properties.
class Collectable : public Component {
 protected:
  Collectable() = default;
};

// A composite view puts the value that identifies what to show into a property, and its template wires the child views
// to the change event:
//
//   <HeroIdProperty _onPropertyChanged="#avatar.OnPropertyChanged; #name.OnPropertyChanged"/>
//
// A handler takes a Ref to the property's class: void OnPropertyChanged(Ref<HeroIdProperty> property). To pass the
// value on to a template that has a property of its own, wire the event to that property's CopyFrom.
class PropertyBase : public Component {
 public:
  // Raises the change event with the current value.
  void Refresh() { _onPropertyChanged.Invoke(this); }
  // Counts only the listeners that the template wires.
  int ListenersCount() const { return _onPropertyChanged.WiredCount(); }
  Event<Ref<PropertyBase>>& Changed() { return _onPropertyChanged; }
  // Takes the value of another property of the same class.
  virtual void CopyFrom(Ref<PropertyBase> source) = 0;

 protected:
  PropertyBase() = default;

 private:
  friend struct PropertyBaseType;

  Event<Ref<PropertyBase>> _onPropertyChanged;
};

// Has no table of its own, so name PropertyBase in TYPE.
template <class T>
class Property : public PropertyBase {
 public:
  const T& Value() const { return _value; }
  // Does nothing if the value is the same as the stored one.
  void SetValue(T value) {
    if (IsSame(_value, value)) return;
    _value = std::move(value);
    OnValueChanged();
    Refresh();
  }
  void CopyFrom(Ref<PropertyBase> source) override {
    if (const auto* same = dynamic_cast<Property*>(source.Get())) SetValue(same->Value());
  }

 protected:
  virtual bool IsSame(const T& first, const T& second) const = 0;
  virtual void OnValueChanged() {}

 private:
  T _value{};
};

// Raises its event when it gets a different value.
template <class T>
class ComparedProperty : public Property<T> {
 protected:
  bool IsSame(const T& first, const T& second) const override { return first == second; }
};

// Raises its event on every write.
template <class T>
class AlwaysChangedProperty : public Property<T> {
 protected:
  bool IsSame(const T&, const T&) const override { return false; }
};

}  // namespace Zemlo

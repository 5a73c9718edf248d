#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Halvik {

class MultiSwitch;

// Selects its tab. The template connects a button's onClick to OnButtonClicked.
class TabButton : public Component {
 public:
  virtual int Index() const = 0;

  void OnButtonClicked() { ButtonClickedEvent.Invoke(Ref(this)); }
  void SetIsSelected(bool isActive);

  Event<Ref<TabButton>> ButtonClickedEvent;

 private:
  friend struct TabButtonType;

  Ref<MultiSwitch> _isSelectedSwitch;  // state 1 while its tab is selected
  Event<> _buttonSelectedEvent;
};

class TabButtonGeneric : public TabButton {
 public:
  int Index() const override { return _index; }

 private:
  friend struct TabButtonGenericType;
  int _index = 0;
};

// A button created at run time, one per tab.
class TabButtonDynamic : public TabButton {
 public:
  int Index() const override { return _index; }
  void Setup(int index) { _index = index; }

 private:
  int _index = 0;
};

// For tabs identified by an enum. A subclass must register `_type`:
//
//   class StageButton : public TabButtonWithEnum<Stage> { friend struct StageButtonType; };
//   TYPE(StageButton, TabButton) { Field("_type", &StageButton::_type); }
template <class TEnum>
class TabButtonWithEnum : public TabButton {
 public:
  int Index() const override { return static_cast<int>(_type); }

 protected:
  TEnum _type{};
};

}  // namespace Halvik

/*
 * Defines switches that turn a state number into settings on UI objects. The first group holds one
 * object per state and gives each a flag that tells whether it is the current one. The scroll
 * group holds one value per state for a single scroll view. Both macros generate the class, its
 * field table and the head of the function whose body follows in braces. The last switch links a
 * nested scroll view to its parents and builds on ValueSwitch instead.
 */
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/switches/ValueSwitch.h"

// Switches that have one object per state and turn on only the current one.

namespace Halvik {

// Defines a switch. The body runs for each `object`, with `value` true for the current state's.
#define OBJECT_SWITCH(Name, T)                                                           \
  class Name : public MultiSwitchWithArray<Ref<T>> {                                     \
    friend struct Name##Type;                                                            \
    void SetObject(const Ref<T>& object, bool value, MultiSwitchAnimationMode) override; \
  };                                                                                     \
  TYPE(Name, BasicMultiSwitch) {                                                         \
    Field("_objects", &Name::_objects);                                                  \
  }                                                                                      \
  void Name::SetObject(const Ref<T>& object, bool value, MultiSwitchAnimationMode)

// The flag becomes the state of the nested switch, 1 for the current entry and 0 for the others.
// This lets one state number drive several two-state switches.
OBJECT_SWITCH(MultiSwitchOneOf, MultiSwitch) {
  object->SetState(value);
}
OBJECT_SWITCH(MultiSwitchComponentEnabled, Component) {
  object->SetEnabled(value);
}
OBJECT_SWITCH(MultiSwitchButtonInteractable, Button) {
  object->SetInteractable(value);
}
// The inverse of the switch above: with three buttons and state 1, the buttons receive true, false
// and true, so only the current one is locked.
OBJECT_SWITCH(MultiSwitchButtonNotInteractable, Button) {
  object->SetInteractable(!value);
}
// Alpha alone would hide the group but leave it able to take input and block what lies behind it,
// so both input flags change with it.
OBJECT_SWITCH(MultiSwitchCanvasGroup, CanvasGroup) {
  object->SetAlpha(value ? 1 : 0);
  object->SetInteractable(value);
  object->SetBlocksRaycasts(value);
}

// A scroll view always needs content and a direction, so a state without an entry uses the last one in the list.
template <class T>
class ScrollSwitch : public MultiSwitchWithArray<T> {
 protected:
  // Called only when _scrollRect is set, so an implementation can use the reference without a
  // check.
  virtual void Apply(ScrollView& scrollRect, const T& object) = 0;
  void SetObject(const T& object, bool, MultiSwitchAnimationMode) override {
    if (_scrollRect) Apply(*_scrollRect, object);
  }

  Ref<ScrollView> _scrollRect;
};
#define SCROLL_SWITCH(Name, T)                                    \
  class Name : public ScrollSwitch<T> {                           \
    friend struct Name##Type;                                     \
    void Apply(ScrollView& scrollRect, const T& object) override; \
  };                                                              \
  TYPE(Name, BasicMultiSwitch) {                                  \
    Field("_objects", &Name::_objects);                           \
    Field("_scrollRect", &Name::_scrollRect);                     \
  }                                                               \
  void Name::Apply(ScrollView& scrollRect, const T& object)

SCROLL_SWITCH(MultiSwitchScrollRectContent, Ref<SceneObject>) {
  scrollRect.SetContent(object.Get());
}
SCROLL_SWITCH(MultiSwitchScrollRectViewport, Ref<SceneObject>) {
  scrollRect.SetViewport(object.Get());
}

enum class ScrollDirection { Horizontal, Vertical, HorizontalAndVertical };
ENUM(ScrollDirection, Horizontal, Vertical, HorizontalAndVertical);
SCROLL_SWITCH(MultiSwitchScrollRectDirection, ScrollDirection) {
  // Each axis is on unless the value names the other one. HorizontalAndVertical passes both tests
  // and therefore enables both axes.
  scrollRect.SetHorizontal(object != ScrollDirection::Vertical);
  scrollRect.SetVertical(object != ScrollDirection::Horizontal);
}

struct ScrollRectSetupData {
  Ref<ScrollRectEx> ParentScroll;
  Ref<ScrollRectSnap> ParentSnap;
};
TYPE(ScrollRectSetupData, void) {
  Field("_parentScroll", &ScrollRectSetupData::ParentScroll).Optional();
  Field("_parentSnap", &ScrollRectSetupData::ParentSnap).Optional();
}
// Both setters run for each applied state, so a reference left empty passes null instead of
// keeping the parent from the previous state.
VALUE_SWITCH(MultiSwitchParentScrollParentSnap, ScrollRectEx, "_targetScrollRect", ScrollRectSetupData, "_objects") {
  target.SetParentScroll(value.ParentScroll.Get());
  target.SetParentSnap(value.ParentSnap.Get());
}

}  // namespace Halvik

/*
 * Registers the template fields of the tab components and passes selection and visibility on to
 * their switches as state 1 or 0.
 */
#include "engine/base/Type.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/tabs/TabSets.h"

namespace Halvik {

TYPE(TabButton, Component) {
  Field("_isSelectedSwitch", &TabButton::_isSelectedSwitch).Optional();
  Event("_buttonSelectedEvent", &TabButton::_buttonSelectedEvent);
  Handler("OnButtonClicked", &TabButton::OnButtonClicked);
}
TYPE(TabButtonGeneric, TabButton) {
  Field("_index", &TabButtonGeneric::_index);
}
// The index has no field because Setup assigns it at run time.
TYPE(TabButtonDynamic, TabButton) {}

TYPE(TabInstance, Component) {
  Field("_visibleSwitch", &TabInstance::_visibleSwitch).Optional();
}
TYPE(TabInstanceGeneric, TabInstance) {
  Field("_index", &TabInstanceGeneric::_index);
}

TYPE(TabsViewTabSet, Component) {}
TYPE(TabsViewGenericTabSet, TabsViewTabSet) {
  Field("_tabs", &TabsViewGenericTabSet::_tabs);
}
TYPE(TabsViewButtonSet, Component) {}
TYPE(TabViewGenericButtonSet, TabsViewButtonSet) {
  Field("_buttons", &TabViewGenericButtonSet::_buttons);
}

void TabButton::SetIsSelected(bool isActive) {
  if (_isSelectedSwitch) _isSelectedSwitch->SetState(isActive);
  // Raised on each call with true, even if the button was already selected, so handlers must
  // tolerate repeats.
  if (isActive) _buttonSelectedEvent.Invoke();
}

void TabInstance::SetState(bool visible, bool instant) {
  using Mode = MultiSwitchAnimationMode;
  // The mode travels with the state, so an instant change, such as the default tab at start, does
  // not use the switch's default animation mode.
  if (_visibleSwitch) _visibleSwitch->SetState(visible, instant ? Mode::ForceInstant : Mode::Default);
}

}  // namespace Halvik

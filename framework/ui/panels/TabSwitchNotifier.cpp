/*
 * Forwards index changes of a scroll view to the global event hub, tagged with the panel type from
 * the serialized field.
 */
#include "framework/ui/panels/TabSwitchNotifier.h"

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"

namespace Halvik {

TYPE(TabSwitchNotifier, Component) {
  Field("_panelType", &TabSwitchNotifier::_panelType);
  Field("_scrollRectSnap", &TabSwitchNotifier::_scrollRectSnap);
}

void TabSwitchNotifier::Start() {
  // Subscribing here means that index changes before Start are not published.
  if (_scrollRectSnap) _scrollRectSnap->TargetIndexChangedEvent.Add(this, &TabSwitchNotifier::PublishTabSwitch);
}

void TabSwitchNotifier::PublishTabSwitch(int tabIndex) {
  // A switch that comes before the services are initialized is dropped, not published later.
  if (Services::Initialized()) {
    Services::Core()->EventsHub->Rise(std::make_shared<TabSwitchedDataSet>(_panelType, tabIndex));
  }
}

}  // namespace Halvik

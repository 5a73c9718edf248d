#pragma once

#include "engine/scene/Component.h"
#include "framework/core/IEventData.h"
#include "framework/ui/panels/PanelType.h"

namespace Halvik {

class ScrollRectSnap;

// Published when the player switches to another tab of a panel.
struct TabSwitchedDataSet : IEventData {
  TabSwitchedDataSet(Halvik::PanelType type, int tabIndex) : PanelType(std::move(type)), TabIndex(tabIndex) {}

  Halvik::PanelType PanelType;
  int TabIndex;
};

// Publishes TabSwitchedDataSet for the pages of a snapping scroll view.
class TabSwitchNotifier : public Component {
 protected:
  void Start() override;

 private:
  friend struct TabSwitchNotifierType;
  void PublishTabSwitch(int tabIndex);

  std::string _panelType;
  Ref<ScrollRectSnap> _scrollRectSnap;
};

}  // namespace Halvik

#include <algorithm>
#include <ranges>

#include "engine/controls/PointerHandlers.h"
#include "engine/frame/Time.h"
#include "engine/scene/Event.h"
#include "game/shell/panels/PanelNames.h"
#include "game/shell/panels/PanelsManager.h"

// Behaviours for buttons that need no code in their panel.

namespace Zemlo {

// Wire a button to SwitchPanel to open the named panel.
class SwitchToPanel : public Component {
  friend struct SwitchToPanelType;

  void SwitchPanel() { PanelsManager::Show(_type, _tabIndex); }

  std::string _type;
  int _tabIndex = 0;
};

TYPE(SwitchToPanel, Component) {
  Field("_type", &SwitchToPanel::_type);
  Field("_tabIndex", &SwitchToPanel::_tabIndex);
  Handler("SwitchPanel", &SwitchToPanel::SwitchPanel);
}
static const PanelNameRule switchToPanelName(typeid(SwitchToPanel), "_type");

// Wire a button to Go to close everything except the home screen.
class GoToMainPanel : public Component {
  friend struct GoToMainPanelType;

  void Go() {
    PanelsManager* panels = PanelsManager::Instance();
    if (panels == nullptr) return;
    // The screens above the home screen close at once. One by one, each would be shown for a moment.
    const Halvik::PanelType main = PanelType::Main;
    if (std::ranges::count(panels->BackStack(), main) > 0) panels->ShowPanel(main);
    const std::vector<Halvik::PanelType> stack = panels->BackStack();
    for (const Halvik::PanelType& type : stack | std::views::reverse) {
      if (type != main) panels->ClosePanel(type, true);
    }
  }
};

TYPE(GoToMainPanel, Component) {
  Handler("Go", &GoToMainPanel::Go);
}

// Raises its event on each press that quickly follows another.
class DoubleTapButton : public Component, public IPointerDownHandler {
 public:
  void OnPointerDown(Pointer&) override {
    const std::optional<double> previous = std::exchange(_lastClickTime, Time::Now());
    if (previous && Time::Now() - *previous <= _doubleClickTime) _onDoubleTap.Invoke();
  }

 private:
  friend struct DoubleTapButtonType;

  float _doubleClickTime = 0.2f;
  Event<> _onDoubleTap;

  std::optional<double> _lastClickTime;
};

TYPE(DoubleTapButton, Component) {
  Field("_doubleClickTime", &DoubleTapButton::_doubleClickTime);
  Event("_onDoubleTap", &DoubleTapButton::_onDoubleTap);
}

}  // namespace Zemlo

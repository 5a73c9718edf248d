#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"

namespace Wavecrest {

// Lets buttons of the home screen open panels: onClick="#panels.Open(LevelUnlock)".
class DormantPanelOpener : public Component {
 public:
  void Open(const std::string& panel) {
    if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(panel);
  }
};

TYPE(DormantPanelOpener, Component) {
  Handler("Open", &DormantPanelOpener::Open);
}

}  // namespace Wavecrest

/*
 * Lets the player go to the store or put the update off. Both choices close the popup, and both
 * handlers are registered by name in the type's table.
 */
#include "engine/base/Type.h"
#include "game/shell/availability/StorePage.h"
#include "game/shell/panels/HomePopup.h"

namespace Zemlo {

// Offers an optional update.
class UpdateAvailablePanel : public HomePopup {
 public:
  void OpenStore() {
    OpenStorePage();
    Close();
  }

  void OnRemindMeLater() { Close(); }
};

TYPE(UpdateAvailablePanel, HomePopup) {
  Handler("OpenStore", &UpdateAvailablePanel::OpenStore);
  Handler("OnRemindMeLater", &UpdateAvailablePanel::OnRemindMeLater);
}

}  // namespace Zemlo

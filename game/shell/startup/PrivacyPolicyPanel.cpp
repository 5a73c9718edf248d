#include "engine/base/Type.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/configs/PrivacyPolicyPanelConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Asks the player to accept the privacy policy. There is no other way to leave it.
class PrivacyPolicyPanel : public ConfiguredPanel<PrivacyPolicyPanelConfig> {
 public:
  void Accepted() {
    if (!GameServices::LocalData()) return;
    const auto onConfirm = CurrentConfig().OnConfirm;
    ForceClose();
    if (onConfirm) onConfirm();
  }

 protected:
  void OnSetup(const Config& /*config*/, int /*tabIndex*/) override {}
};

TYPE(PrivacyPolicyPanel, GamePanel) {
  Handler("Accepted", &PrivacyPolicyPanel::Accepted);
}

}  // namespace Zemlo

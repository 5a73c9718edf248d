#include "engine/base/Type.h"
#include "framework/ui/panels/ConfiguredPanel.h"
#include "services/yurt/views/YurtPanelConfigs.h"

namespace Halvik {

// Asks whether to link the game account. After a confirmation it stays open until the controller closes it.
class YurtConfirmConnectAccount : public ConfiguredPanel<YurtConfirmConnectAccountConfig> {
 public:
  void OnAndroidBackButton() override { CloseByUserClick(); }

 private:
  friend struct YurtConfirmConnectAccountType;

  void OnSetup(const Config& config, int) override { _config = config; }

  void Assign() {
    if (const auto onConfirmed = _config.OnConfirmed) onConfirmed();
  }
  void CloseByUserClick() {
    const auto onUserCloseView = _config.OnUserCloseView;
    Close();
    if (onUserCloseView) onUserCloseView();
  }

  Config _config;
};

TYPE(YurtConfirmConnectAccount, GamePanel<>) {
  Handler("Assign", &YurtConfirmConnectAccount::Assign);
  Handler("CloseByUserClick", &YurtConfirmConnectAccount::CloseByUserClick);
}

}  // namespace Halvik

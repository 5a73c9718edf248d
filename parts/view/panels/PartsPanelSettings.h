#pragma once

#include "engine/base/Promise.h"
#include "framework/ui/panels/PanelSettings.h"

namespace Parts {

// Settings for feature panels. The template selects which game menus are shown over the panel.
class PartsPanelSettings : public PanelSettings, public IPanelSettingsMenus {
 public:
  bool ShowsTopMenu() const override { return _showsTopMenu; }
  bool ShowsBottomMenu() const override { return _showsBottomMenu; }
  bool ShowsChatNotifier() const override { return _showsChatNotifier; }

 private:
  friend struct PartsPanelSettingsType;

  bool _showsTopMenu = false;
  bool _showsBottomMenu = false;
  bool _showsChatNotifier = false;
};

class IOnPanelClosePanelConfig {
 public:
  virtual const Promise<>& OnPanelClosed() const = 0;

 protected:
  ~IOnPanelClosePanelConfig() = default;
};

// Carries a promise that the panel resolves when it is closed.
struct OnPanelCloseConfig : PanelConfig, IOnPanelClosePanelConfig {
  explicit OnPanelCloseConfig(Promise<> onPanelClosed) : _onPanelClosed(std::move(onPanelClosed)) {}
  const Promise<>& OnPanelClosed() const override { return _onPanelClosed; }

 private:
  Promise<> _onPanelClosed;
};

}  // namespace Parts

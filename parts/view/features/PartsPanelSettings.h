#pragma once

#include "engine/base/Promise.h"
#include "framework/ui/panels/PanelSettings.h"

namespace Parts {

// Of the panels of features: the template says which of the game's menus show over them.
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

// For whoever wants to go on when the player has closed the panel: the panel resolves the promise.
struct OnPanelCloseConfig : PanelConfig, IOnPanelClosePanelConfig {
  explicit OnPanelCloseConfig(Promise<> onPanelClosed) : _onPanelClosed(std::move(onPanelClosed)) {}
  const Promise<>& OnPanelClosed() const override { return _onPanelClosed; }

 private:
  Promise<> _onPanelClosed;
};

}  // namespace Parts

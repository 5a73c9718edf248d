#pragma once

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// Adds the choice of HUD parts that stay on screen with the panel.
class GamePanelSettings : public PanelSettings, public IPanelSettingsMenus {
 public:
  void GenerateSettings(const PanelConfig& config, const SceneObject& panel) override;

  bool ShowsTopMenu() const override { return _showsTopMenu; }
  bool ShowsBottomMenu() const override { return _showsBottomMenu && _isBottomMenuAllowed; }
  bool ShowsChatNotifier() const override { return _showsChatNotifier; }

 private:
  friend struct GamePanelSettingsType;

  bool _showsTopMenu = false;
  bool _showsBottomMenu = false;
  bool _showsChatNotifier = false;

  bool _isBottomMenuAllowed = true;  // for the current showing
};

// Add to a panel that shows the bottom menu only for some configs.
class ShowBottomMenuCondition : public Component {
 public:
  virtual bool GetCondition(const PanelConfig& config) const = 0;
};

}  // namespace Zemlo

#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

namespace Halvik {

// What a panel is shown with. Each panel that takes anything has its own, in a header of its own.
struct PanelConfig {
  virtual ~PanelConfig() = default;
  virtual std::string ToString() const;  // for the log; the name of its class
};
using PanelConfigPtr = std::shared_ptr<const PanelConfig>;

// How a panel behaves on the stack. The template sets the fields; what holds for a showing may depend on its config.
class PanelSettings {
 public:
  virtual ~PanelSettings() = default;

  // All false until the panel was shown once.
  bool IsFullScreen() const { return _isFullScreenNow; }
  bool CoverWholeScreen() const { return _wasShown && _coverWholeScreen; }
  bool CanBackToThisPanel() const { return _wasShown && _canBackToThisPanel; }
  bool AllowSimpleClose() const { return _wasShown && _allowSimpleClose; }
  bool AllowCloseWithAndroidBackButton() const { return _wasShown && _allowCloseWithAndroidBackButton; }
  bool UpdateOnSurface() const { return _wasShown && _updateOnSurface; }

  virtual void GenerateSettings(const PanelConfig& config, const SceneObject& panel);

 private:
  friend struct PanelSettingsType;

  bool _isFullScreen = true;         // takes the place of what was there
  bool _coverWholeScreen = false;    // nothing below it shows, but all stays on the stack
  bool _canBackToThisPanel = false;  // comes back when the full-screen panel above it closes
  bool _allowSimpleClose = true;     // closes when asked, not only by force
  bool _allowCloseWithAndroidBackButton = true;
  bool _updateOnSurface = false;  // set up anew when what lay above it has closed

  bool _wasShown = false;
  bool _isFullScreenNow = false;
};

// Beside a panel that is full screen for some configs only.
class IsFullScreenCondition : public Component {
 public:
  virtual bool GetCondition(const PanelConfig& config) const = 0;
};

// For settings that tell which global menus show over the panel.
class IPanelSettingsMenus {
 public:
  virtual bool ShowsTopMenu() const = 0;
  virtual bool ShowsBottomMenu() const = 0;
  virtual bool ShowsChatNotifier() const = 0;

 protected:
  ~IPanelSettingsMenus() = default;
};

}  // namespace Halvik

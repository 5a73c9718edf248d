#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

namespace Halvik {

// The arguments a panel is shown with. Each panel derives its own config, in a separate header.
struct PanelConfig {
  virtual ~PanelConfig() = default;
  virtual std::string ToString() const;  // for logging; defaults to the class name

  bool IgnoresQueued = false;  // opens although a panel of its type waits in the queue
};
using PanelConfigPtr = std::shared_ptr<const PanelConfig>;

// How a panel behaves on the stack. The template sets the fields; the effective values may depend on the config.
class PanelSettings {
 public:
  virtual ~PanelSettings() = default;

  // All false until the panel is first shown.
  bool IsFullScreen() const { return _isFullScreenNow; }
  bool CoverWholeScreen() const { return _wasShown && _coverWholeScreen; }
  bool CanBackToThisPanel() const { return _wasShown && _canBackToThisPanel; }
  bool AllowSimpleClose() const { return _wasShown && _allowSimpleClose; }
  bool AllowCloseWithAndroidBackButton() const { return _wasShown && _allowCloseWithAndroidBackButton; }
  bool UpdateOnSurface() const { return _wasShown && _updateOnSurface; }

  virtual void GenerateSettings(const PanelConfig& config, const SceneObject& panel);

 private:
  friend struct PanelSettingsType;

  bool _isFullScreen = true;         // replaces the panels below
  bool _coverWholeScreen = false;    // hides the panels below but keeps them on the stack
  bool _canBackToThisPanel = false;  // comes back when the full-screen panel above it closes
  bool _allowSimpleClose = true;     // if false, only ForceClose closes it
  bool _allowCloseWithAndroidBackButton = true;
  bool _updateOnSurface = false;  // calls Setup again when the panel above closes

  bool _wasShown = false;
  bool _isFullScreenNow = false;
};

// Add to a panel that is full screen only for some configs.
class IsFullScreenCondition : public Component {
 public:
  virtual bool GetCondition(const PanelConfig& config) const = 0;
};

// For settings that specify which global menus are shown over the panel.
class IPanelSettingsMenus {
 public:
  virtual bool ShowsTopMenu() const = 0;
  virtual bool ShowsBottomMenu() const = 0;
  virtual bool ShowsChatNotifier() const = 0;

 protected:
  ~IPanelSettingsMenus() = default;
};

}  // namespace Halvik

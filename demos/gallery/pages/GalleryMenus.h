#pragma once

#include "framework/ui/panels/GamePanelBase.h"
#include "parts/view/panels/PartsPanelSettings.h"

// Components for the gallery's menus page.

namespace Parts {

// A feature panel with no logic of its own.
class GalleryFeaturePanel : public GamePanel<PartsPanelSettings> {};

// Lets buttons open panels, including buttons outside any panel.
class GalleryPanelOpener : public Component {
 private:
  friend struct GalleryPanelOpenerType;
  void Show(const std::string& panel);
  void ShowAlone(const std::string& panel);
};

// Makes its panel full screen when shown alone, and a popup otherwise.
class GalleryWhenAlone : public IsFullScreenCondition {
 public:
  bool GetCondition(const PanelConfig& config) const override;
};

}  // namespace Parts

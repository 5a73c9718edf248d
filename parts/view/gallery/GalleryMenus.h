#pragma once

#include "framework/ui/panels/GamePanelBase.h"
#include "parts/view/features/PartsPanelSettings.h"

// What the gallery's page about the menus over panels needs beside its template.

namespace Parts {

// A feature's panel that is nothing but its template.
class GalleryFeaturePanel : public GamePanel<PartsPanelSettings> {
 public:
  PanelType Type() const override;

 private:
  friend struct GalleryFeaturePanelType;
};

// Shows panels for buttons, also for those that lie on none.
class GalleryPanelOpener : public Component {
 private:
  friend struct GalleryPanelOpenerType;
  void Show(const std::string& panel);
  void ShowAlone(const std::string& panel);
};

// Its panel is full screen when it was asked to show alone, and a popup otherwise.
class GalleryWhenAlone : public IsFullScreenCondition {
 public:
  bool GetCondition(const PanelConfig& config) const override;
};

}  // namespace Parts

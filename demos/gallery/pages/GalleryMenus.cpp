/*
 * Opens panels by name through the panels manager, and does nothing if there is none. ShowAlone
 * adds an empty config as a marker, and GalleryWhenAlone looks for that marker to choose between
 * full screen and popup.
 */
#include "demos/gallery/pages/GalleryMenus.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/IPanelsManager.h"

namespace Parts {

TYPE(GalleryFeaturePanel, GamePanel<PartsPanelSettings>) {}
TYPE(GalleryPanelOpener, Component) {
  Handler("Show", &GalleryPanelOpener::Show);
  Handler("ShowAlone", &GalleryPanelOpener::ShowAlone);
}
TYPE(GalleryWhenAlone, Component) {}

namespace {

// Holds no data, as its type is the whole message. Being local to this file, it can be created
// only here.
struct AloneConfig : PanelConfig {};

}  // namespace

void GalleryPanelOpener::Show(const std::string& panel) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(panel);
}
void GalleryPanelOpener::ShowAlone(const std::string& panel) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(panel, std::make_shared<AloneConfig>());
}

bool GalleryWhenAlone::GetCondition(const PanelConfig& config) const {
  // The cast gives null for a config of another type, which makes the panel a popup.
  return dynamic_cast<const AloneConfig*>(&config) != nullptr;
}

}  // namespace Parts

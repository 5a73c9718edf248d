/*
 * Runs the panel stack of the gallery's panel pages. Awake registers the manager as a scene
 * service and opens the first panel, and the buttons in the panels then find the manager through
 * that service. The two Additional overrides follow the stack: one switches the menus by a panel's
 * settings, the other writes out the names of the panels in order.
 */
#include "demos/gallery/pages/GalleryPanels.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"

namespace Halvik {

TYPE(GalleryPanelsManager, PanelsManagerBase) {
  Field("_stackText", &GalleryPanelsManager::_stackText).Optional();
  Field("_topMenu", &GalleryPanelsManager::_topMenu).Optional();
  Field("_bottomMenu", &GalleryPanelsManager::_bottomMenu).Optional();
  Field("_chatNotifier", &GalleryPanelsManager::_chatNotifier).Optional();
}
TYPE(GalleryPanel, GamePanel<>) {
  Handler("Show", &GalleryPanel::Show);
  Handler("ShowInTurn", &GalleryPanel::ShowInTurn);
}

void GalleryPanelsManager::Awake() {
  PanelsManagerBase::Awake();
  // Registered before the first panel is shown, so that the panel can already find the manager.
  // Without services, the first panel still opens.
  if (Services::Initialized()) Services::Core()->AddSceneService<IPanelsManager>(this);
  ShowPanel(FirstPanel());
}

void GalleryPanelsManager::AdditionalConfiguration(const PanelSettings& settings) {
  const auto* menus = dynamic_cast<const IPanelSettingsMenus*>(&settings);
  // Settings that say nothing about menus leave them as they were.
  if (menus == nullptr) return;
  ChangeActive(_topMenu, menus->ShowsTopMenu());
  ChangeActive(_bottomMenu, menus->ShowsBottomMenu());
  ChangeActive(_chatNotifier, menus->ShowsChatNotifier());
}

void GalleryPanelsManager::AdditionalSorting(std::span<GamePanelBase* const> order) {
  constexpr std::string_view Prefix = "Gallery";
  std::string names;
  // Cuts the first seven characters off each type name, so GalleryPanel is listed as Panel. The
  // prefix is not checked, so the panel types here must be named with it.
  for (const GamePanelBase* panel : order)
    names += (names.empty() ? "" : ", ") + panel->Type().Name().substr(Prefix.size());
  if (_stackText) _stackText->SetText(names);
}

void GalleryPanel::Show(const std::string& panel) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(panel);
}
void GalleryPanel::ShowInTurn(const std::string& panel) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(panel, nullptr, 0, 1);
}

}  // namespace Halvik

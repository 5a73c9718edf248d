#include "demos/gallery/pages/GalleryPanels.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"

namespace Halvik {

TYPE(GalleryPanelsManager, PanelsManagerBase) {
  Field("_stackText", &GalleryPanelsManager::_stackText);
  Field("_topMenu", &GalleryPanelsManager::_topMenu);
  Field("_bottomMenu", &GalleryPanelsManager::_bottomMenu);
  Field("_chatNotifier", &GalleryPanelsManager::_chatNotifier);
}
TYPE(GalleryPanel, GamePanelBase) {
  Field("_settings", &GalleryPanel::_settings);
  Field("_card", &GalleryPanel::_card);
  Handler("Show", &GalleryPanel::Show);
  Handler("ShowInTurn", &GalleryPanel::ShowInTurn);
}

void GalleryPanelsManager::Awake() {
  PanelsManagerBase::Awake();
  if (Services::Initialized()) Services::Core()->AddSceneService<IPanelsManager>(this);
  ShowPanel(FirstPanel());
}

void GalleryPanelsManager::AdditionalConfiguration(const PanelSettings& settings) {
  const auto* menus = dynamic_cast<const IPanelSettingsMenus*>(&settings);
  if (menus == nullptr) return;
  ChangeActive(_topMenu, menus->ShowsTopMenu());
  ChangeActive(_bottomMenu, menus->ShowsBottomMenu());
  ChangeActive(_chatNotifier, menus->ShowsChatNotifier());
}

void GalleryPanelsManager::AdditionalSorting(std::span<GamePanelBase* const> order) {
  constexpr std::string_view Prefix = "Gallery";
  std::string names;
  for (const GamePanelBase* panel : order)
    names += (names.empty() ? "" : ", ") + panel->Type().Name().substr(Prefix.size());
  if (_stackText) _stackText->SetText(names);
}

PanelType GalleryPanel::Type() const {
  return Host().Name();
}

void GalleryPanel::Show(const std::string& panel) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(panel);
}
void GalleryPanel::ShowInTurn(const std::string& panel) {
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(panel, nullptr, 0, 1);
}

// Popups grow out of the middle, screens come in from the right.
Tween GalleryPanel::GenerateShowTween() {
  if (_card) {
    _card->Rect().SetScale(0.7f);
    return Tween::Scale(*_card, {1, 1}, 0.25f).SetEase(Ease::OutBack);
  }
  Host().Rect().SetAnchoredPosition({Host().Rect().Width(), 0});
  return Tween::Position(Host(), {0, 0}, 0.3f).SetEase(Ease::OutCubic);
}
Tween GalleryPanel::GenerateHideTween() {
  return _card ? Tween::Scale(*_card, {0, 0}, 0.15f).SetEase(Ease::InBack) : Tween();
}

}  // namespace Halvik

#pragma once

#include "framework/ui/panels/PanelsManagerBase.h"

namespace Halvik {

class TextSetter;

// The panel stack of the gallery's panel pages.
class GalleryPanelsManager : public PanelsManagerBase {
 protected:
  void Awake() override;
  void AdditionalConfiguration(const PanelSettings& settings) override;
  void AdditionalSorting(std::span<GamePanelBase* const> order) override;
  void AskToCloseTheGame(std::function<void()>) override {}  // the gallery never quits on Back

 private:
  friend struct GalleryPanelsManagerType;
  Ref<TextSetter> _stackText;
  // For panels whose settings implement IPanelSettingsMenus.
  Ref<SceneObject> _topMenu;
  Ref<SceneObject> _bottomMenu;
  Ref<SceneObject> _chatNotifier;
};

// A panel defined entirely by its template, whose buttons name the panels to open.
class GalleryPanel : public GamePanel<> {
 private:
  friend struct GalleryPanelType;

  void Show(const std::string& panel);
  void ShowInTurn(const std::string& panel);
};

}  // namespace Halvik

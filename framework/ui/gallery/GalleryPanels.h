#pragma once

#include "framework/ui/panels/PanelsManagerBase.h"

namespace Halvik {

class TextSetter;

// The stack of the gallery's pages with panels.
class GalleryPanelsManager : public PanelsManagerBase {
 protected:
  void Awake() override;
  void AdditionalConfiguration(const PanelSettings& settings) override;
  void AdditionalSorting(std::span<GamePanelBase* const> order) override;
  void AskToCloseTheGame(std::function<void()>) override {}  // whoever leaves a page goes on looking around

 private:
  friend struct GalleryPanelsManagerType;
  Ref<TextSetter> _stackText;
  // For panels whose settings tell of menus.
  Ref<SceneObject> _topMenu;
  Ref<SceneObject> _bottomMenu;
  Ref<SceneObject> _chatNotifier;
};

// A panel that is nothing but its template: its buttons say what they show.
class GalleryPanel : public GamePanel<PanelSettings> {
 public:
  PanelType Type() const override;

 protected:
  Tween GenerateShowTween() override;
  Tween GenerateHideTween() override;

 private:
  friend struct GalleryPanelType;

  void Show(const std::string& panel);
  void ShowInTurn(const std::string& panel);

  Ref<SceneObject> _card;  // what moves; none: the whole panel
};

}  // namespace Halvik

#pragma once

#include <array>
#include <span>

#include "framework/ui/panels/GamePanelBase.h"

namespace Zemlo {

// The three parts of the HUD. Each is a container beside the panels; its first child is its default content. It fades
// in together with the panel that turns it on.
class HudParts {
 public:
  HudParts() = default;
  // Any container may be null.
  HudParts(SceneObject* topMenu, SceneObject* bottomMenu, SceneObject* chatNotifier);

  // A full-screen panel decides about every part. A popup can only turn parts on.
  void Configure(const PanelSettings& settings);  // those of the top panel
  // Hides every part until the next full-screen panel.
  void Hide();
  // Draws each part above the screens and above the popups that show it. `panels` is ordered from the bottom.
  void Sort(std::span<GamePanelBase* const> panels);

  // Shows copies of the templates instead of the default contents. Null templates are skipped.
  void Replace(const SceneObject* topMenu, const SceneObject* bottomMenu, const SceneObject* chatNotifier);
  void RestoreDefaults();

 private:
  struct Part {
    Part() = default;
    Part(SceneObject* container, bool (IPanelSettingsMenus::*flag)() const);

    bool IsShownWith(const PanelSettings& settings) const;
    void ShowWith(GamePanelBase* panel);
    void Replace(const SceneObject* variant);
    void RestoreDefault();

    Ref<SceneObject> Container;
    Ref<SceneObject> Default;
    Ref<SceneObject> Variant;
    bool (IPanelSettingsMenus::*Flag)() const = nullptr;
  };
  enum PartIndex { ChatNotifier, TopMenu, BottomMenu };  // in draw order

  std::array<Part, 3> _parts;
  Ref<GamePanelBase> _topPanel;
};

}  // namespace Zemlo

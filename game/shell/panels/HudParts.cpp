/*
 * Shows, fades, orders and swaps the containers of the HUD around the panel stack. Sort records
 * the top panel and arranges siblings; Configure then switches parts by that panel's settings and
 * lets new ones fade in with it. Sort therefore has to come first, or the fade follows the
 * previous top panel. Replace and RestoreDefaults change only what is inside a container, not
 * whether it is shown.
 */
#include "game/shell/panels/HudParts.h"

#include "engine/ui/CanvasGroup.h"
#include "framework/ui/base/ResourceManager.h"

namespace Zemlo {

namespace {

// Copies the opacity of a panel until that has appeared.
class FadeWithPanel : public Component {
 public:
  // Uses the group that Awake adds, so Awake must have run. Starting at 0 keeps the part from
  // flashing at full opacity before the first LateUpdate.
  void Begin(GamePanelBase* panel) {
    _panel = panel;
    _group->SetAlpha(0);
    SetEnabled(true);
  }

 private:
  void Awake() override { _group = &Host().AddComponent<CanvasGroup>(); }
  void LateUpdate() override {
    // If the panel is gone, hidden, hiding or has no group of its own, the part jumps to full
    // opacity instead of staying half faded. At 1 the component turns itself off until the next
    // Begin.
    const bool isAppearing = _panel && _panel->IsVisible() && !_panel->IsHiding();
    const auto* group = isAppearing ? _panel->Host().GetComponent<CanvasGroup>() : nullptr;
    _group->SetAlpha(group == nullptr ? 1 : group->Alpha());
    if (_group->Alpha() == 1) SetEnabled(false);
  }

  Ref<GamePanelBase> _panel;
  Ref<CanvasGroup> _group;
};

}  // namespace

HudParts::HudParts(SceneObject* topMenu, SceneObject* bottomMenu, SceneObject* chatNotifier) {
  _parts[ChatNotifier] = {chatNotifier, &IPanelSettingsMenus::ShowsChatNotifier};
  _parts[TopMenu] = {topMenu, &IPanelSettingsMenus::ShowsTopMenu};
  _parts[BottomMenu] = {bottomMenu, &IPanelSettingsMenus::ShowsBottomMenu};
}

void HudParts::Configure(const PanelSettings& settings) {
  for (Part& part : _parts) {
    if (!part.Container) continue;
    if (part.IsShownWith(settings)) {
      part.ShowWith(_topPanel.Get());
    } else if (settings.IsFullScreen()) {
      part.Container->SetActive(false);
    }
  }
}

void HudParts::Hide() {
  for (const Part& part : _parts) {
    if (part.Container) part.Container->SetActive(false);
  }
}

void HudParts::Sort(std::span<GamePanelBase* const> panels) {
  _topPanel = panels.empty() ? nullptr : panels.back();
  for (const Part& part : _parts) {
    if (part.Container) part.Container->SetAsLastSibling();
  }
  // With a screen on top, or no panels, the parts simply stay above everything.
  if (panels.empty() || panels.back()->Settings().IsFullScreen()) return;
  // Moving popups and their parts to the end from the bottom up interleaves them. With screen S,
  // popup A that shows the top menu and popup B that shows nothing, the order becomes S, chat
  // notifier, bottom menu, A, top menu, B.
  for (GamePanelBase* panel : panels) {
    if (panel->Settings().IsFullScreen()) continue;
    panel->Host().SetAsLastSibling();
    for (const Part& part : _parts) {
      if (part.Container && part.IsShownWith(panel->Settings())) part.Container->SetAsLastSibling();
    }
  }
}

void HudParts::Replace(const SceneObject* topMenu, const SceneObject* bottomMenu, const SceneObject* chatNotifier) {
  _parts[TopMenu].Replace(topMenu);
  _parts[BottomMenu].Replace(bottomMenu);
  _parts[ChatNotifier].Replace(chatNotifier);
}

void HudParts::RestoreDefaults() {
  for (Part& part : _parts) part.RestoreDefault();
}

HudParts::Part::Part(SceneObject* container, bool (IPanelSettingsMenus::*flag)() const)
    : Container(container), Flag(flag) {
  if (container != nullptr && !container->Children().empty()) Default = container->Children().front().get();
}

bool HudParts::Part::IsShownWith(const PanelSettings& settings) const {
  // Settings without this interface show no part, so a full-screen panel with such settings hides
  // them all.
  const auto* menus = dynamic_cast<const IPanelSettingsMenus*>(&settings);
  return menus != nullptr && (menus->*Flag)();
}

void HudParts::Part::ShowWith(GamePanelBase* panel) {
  // A part that is already on keeps its opacity and does not fade again.
  if (Container->IsActive()) return;
  Container->SetActive(true);
  auto* fade = Container->GetComponent<FadeWithPanel>();
  if (fade == nullptr) fade = &Container->AddComponent<FadeWithPanel>();
  fade->Begin(panel);
}

void HudParts::Part::Replace(const SceneObject* variant) {
  if (variant == nullptr || !Container) return;
  // A second replacement destroys the first copy, while the default is only hidden so that
  // RestoreDefault can bring it back.
  if (Variant) ResourceManager::Destroy(*Variant);
  Variant = &ResourceManager::Instantiate(*variant, Container.Get());
  Variant->SetActive(true);
  if (Default) Default->SetActive(false);
}

void HudParts::Part::RestoreDefault() {
  if (!Variant) return;
  ResourceManager::Destroy(*std::exchange(Variant, nullptr));
  if (Default) Default->SetActive(true);
}

}  // namespace Zemlo

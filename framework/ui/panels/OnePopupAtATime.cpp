#include "engine/animation/Tween.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "framework/ui/panels/IPanelsManager.h"

namespace Halvik {

// Put it on the frame of a popup that opens further ones. The frame is out of sight while another popup lies over it,
// so the player sees one popup that changes its page.
class OnePopupAtATime : public Component {
 private:
  static constexpr float FadeSeconds = 0.15f;

  void Awake() override {
    _group = Host().GetComponent<CanvasGroup>();
    if (!_group) _group = &Host().AddComponent<CanvasGroup>();
  }
  void OnEnable() override {
    if (auto* panels = FindService<IPanelsManager>()) {
      panels->PanelOpenedEvent().Subscribe(this, &OnePopupAtATime::Refresh);
      panels->PanelClosedEvent().Subscribe(this, &OnePopupAtATime::Refresh);
    }
    _fade.Kill();
    _group->SetAlpha(1);
  }
  void OnDisable() override {
    if (auto* panels = FindService<IPanelsManager>()) {
      panels->PanelOpenedEvent().Unsubscribe(this, &OnePopupAtATime::Refresh);
      panels->PanelClosedEvent().Unsubscribe(this, &OnePopupAtATime::Refresh);
    }
  }

  void Refresh() {
    const auto* panels = FindService<IPanelsManager>();
    const GamePanelBase* top = panels == nullptr ? nullptr : panels->GetCurrentPanel();
    const bool isCovered = top != nullptr && top != Host().GetComponentInParent<GamePanelBase>();
    _fade.Kill();
    _fade = Tween::To(
        this, [this] { return _group->Alpha(); }, isCovered ? 0.f : 1.f, FadeSeconds,
        [this](float alpha) { _group->SetAlpha(alpha); });
  }

  Ref<CanvasGroup> _group;
  Tween _fade;
};

TYPE(OnePopupAtATime, Component) {}

}  // namespace Halvik

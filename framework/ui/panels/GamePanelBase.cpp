#include "framework/ui/panels/GamePanelBase.h"

#include "engine/base/Type.h"
#include "engine/base/TypeName.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicRaycaster.h"
#include "framework/core/Services.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/lists/slots/Slots.h"

namespace Halvik {

TYPE(PanelSettings, void) {
  Field("_isFullScreen", &PanelSettings::_isFullScreen);
  Field("_coverWholeScreen", &PanelSettings::_coverWholeScreen);
  Field("_canBackToThisPanel", &PanelSettings::_canBackToThisPanel);
  Field("_allowSimpleClose", &PanelSettings::_allowSimpleClose);
  Field("_allowCloseWithAndroidBackButton", &PanelSettings::_allowCloseWithAndroidBackButton);
  Field("_updateOnSurface", &PanelSettings::_updateOnSurface);
}
TYPE(GamePanelBase, Component) {
  Handler("Close", &GamePanelBase::Close);
  Handler("ForceClose", &GamePanelBase::ForceClose);
}

std::string PanelConfig::ToString() const {
  return std::string(FullTypeName(typeid(*this)));
}

void PanelSettings::GenerateSettings(const PanelConfig& config, const SceneObject& panel) {
  _wasShown = true;
  _isFullScreenNow = _isFullScreen;
  const auto* condition = _isFullScreen ? panel.GetComponent<IsFullScreenCondition>() : nullptr;
  if (condition != nullptr) _isFullScreenNow = condition->GetCondition(config);
}

void GamePanelBase::Setup(const PanelConfigPtr& config, int /*tabIndex*/) {
  Services::Log()->Info("setup game panel with config: " + (config ? config->ToString() : ""));
}

void GamePanelBase::Close() {
  if (Settings().AllowSimpleClose()) {
    ForceClose();
    return;
  }
  Services::Log()->Info("not closing, simple close is disabled in settings for " + Type().Name());
}
void GamePanelBase::ForceClose() {
  const CloseAction action = _closeAction;  // closing may replace it
  if (action) action(Type());
}
void GamePanelBase::OnAndroidBackButton() {
  if (Settings().AllowCloseWithAndroidBackButton()) Close();
}
void GamePanelBase::OverrideCloseAction(CloseAction action) {
  Services::Log()->Info("override close action for " + Type().Name());
  _closeAction = std::move(action);
}

GraphicRaycaster& GamePanelBase::GraphicRaycaster() {
  auto* raycaster = Host().GetComponent<Engine::GraphicRaycaster>();
  return raycaster != nullptr ? *raycaster : Host().AddComponent<Engine::GraphicRaycaster>();
}

bool GamePanelBase::IsVisible() const {
  return Host().IsActiveInHierarchy() && (!_canvasGroup || _canvasGroup->Alpha() > 0);
}

void GamePanelBase::ChangeVisibility(bool visible) {
  if (!_canvasGroup) _canvasGroup = Host().GetComponent<CanvasGroup>();
  if (_canvasGroup) _canvasGroup->SetAlpha(visible ? 1 : 0);
}

// Called after every stack change, so the hierarchy is searched only once per showing.
void GamePanelBase::Clean() {
  if (!std::exchange(_areListsCached, true)) {
    const auto find = [this]<class T>(std::vector<Ref<T>>& lists) {
      const std::vector<T*> found = Host().GetComponentsInChildren<T>(true);
      lists.assign(found.begin(), found.end());
    };
    find(_slotsToClear);
    find(_scrolledSlotsToClear);
  }
  const auto clear = [](const auto& lists) {
    for (const auto& slots : lists) {
      if (slots) slots->DestroySlots();
    }
  };
  clear(_slotsToClear);
  clear(_scrolledSlotsToClear);
}

bool GamePanelBase::StartShowAnimation(std::function<void()> onFinish, bool instant) {
  // Finish any hide animation first, because its completion makes the panel invisible.
  FinishAnimation();
  ++_showCount;
  _areListsCached = false;  // the panel may create new lists while shown
  ChangeVisibility(true);
  return StartAnimation(GenerateShowTween(), std::move(onFinish), instant);
}

bool GamePanelBase::StartHideAnimation(std::function<void()> onFinish) {
  FinishAnimation();
  const auto onHidden = [this, onFinish = std::move(onFinish)] {
    _isHiding = false;
    ChangeVisibility(false);
    if (onFinish) onFinish();
  };
  _isHiding = StartAnimation(GenerateHideTween(), onHidden, false);
  return _isHiding;
}

bool GamePanelBase::StartAnimation(Tween tween, std::function<void()> onFinish, bool instant) {
  _currentTween = tween;
  if (!tween) return false;
  if (onFinish) tween.OnComplete(std::move(onFinish));
  if (instant) FinishAnimation();
  return true;
}

void GamePanelBase::FinishAnimation() {
  std::exchange(_currentTween, {}).Finish();
}

void GamePanelBase::OnDestroy() {
  std::exchange(_currentTween, {}).Kill();
}

}  // namespace Halvik

/*
 * Runs the visible life of a panel: setup, show and hide animations, cleaning and closing. Showing
 * makes the panel visible before its animation starts, while hiding locks it at once and makes it
 * invisible when the animation completes. Both share _currentTween and finish the previous
 * animation before they start another. A hidden panel is transparent, locked and lets raycasts
 * through; its object is not deactivated here. Closing is left to _closeAction, which Close()
 * reaches only if the settings permit it and ForceClose() in any case.
 */
#include "framework/ui/panels/GamePanelBase.h"

#include <cmath>

#include "engine/animation/TweenAnimation.h"
#include "engine/base/Type.h"
#include "engine/base/TypeName.h"
#include "engine/controls/ScrollView.h"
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

ENUM(PanelAnimation, Standard, Fade, None);

TYPE(GamePanelBase, Component) {
  Field("_animation", &GamePanelBase::_animation);
  Field("_showAnimation", &GamePanelBase::_showAnimation).Optional();
  Field("_hideAnimation", &GamePanelBase::_hideAnimation).Optional();
  Handler("Close", &GamePanelBase::Close);
  Handler("ForceClose", &GamePanelBase::ForceClose);
  // The name "card" matters, because FindCard() looks for it to scale the popup. The shade calls
  // Close(), so it obeys the simple close setting.
  Skeleton(R"(
    <template panel="" anchor="stretch">
      <Self><_settings _isFullScreen="false"/></Self>
      <object name="shade" anchor="stretch"><Image color="shade"/><Button onClick="^.Close"/></object>
      <object name="card" size="860 1000">
        <Image sprite="ui/panel_popup"/>
        <VerticalGroup padding="edge" spacing="small" align="MiddleCenter" controlWidth="false" controlHeight="false"/>
        <Objects/>
      </object>
    </template>)");
}

namespace {

constexpr float PanelShowSeconds = 0.2f;
constexpr float PanelHideSeconds = 0.15f;
constexpr float ClosedCardScale = 0.8f;
// Each step changes the scale by 0.0125, which is the range from 0.8 to 1 divided by 16.
constexpr float ScaleSteps = 16;

// Breadth first, so that a list entry named "card" is not mistaken for the popup's own.
SceneObject* FindCard(const SceneObject& panel) {
  std::vector<const SceneObject*> queue{&panel};
  // Goes by index, because push_back may reallocate the queue and invalidate iterators.
  for (std::size_t index = 0; index < queue.size(); ++index) {
    for (const auto& child : queue[index]->Children()) {
      if (child->Name() == "card") return child.get();
      queue.push_back(child.get());
    }
  }
  return nullptr;
}

}  // namespace

std::string PanelConfig::ToString() const {
  // Names the dynamic class, so derived configs are told apart in the log without an override.
  return std::string(FullTypeName(typeid(*this)));
}

void PanelSettings::GenerateSettings(const PanelConfig& config, const SceneObject& panel) {
  _wasShown = true;
  _isFullScreenNow = _isFullScreen;
  // The condition can only turn full screen off for a showing. If the setting is false, it is not
  // asked.
  const auto* condition = _isFullScreen ? panel.GetComponent<IsFullScreenCondition>() : nullptr;
  if (condition != nullptr) _isFullScreenNow = condition->GetCondition(config);
}

PanelType GamePanelBase::Type() const {
  return _type ? _type : PanelType(Host().Name());
}

void GamePanelBase::SetType(const PanelType& type) {
  // The first type is accepted whatever its value; after that, one with a negative value no longer
  // replaces it.
  if (!_type || type.Value() >= 0) _type = type;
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
  // Without a close action, nothing happens.
  if (action) action(Type());
}
void GamePanelBase::OnAndroidBackButton() {
  // Goes through Close(), so the back button needs both settings.
  if (Settings().AllowCloseWithAndroidBackButton()) Close();
}
void GamePanelBase::OverrideCloseAction(CloseAction action) {
  Services::Log()->Info("override close action for " + Type().Name());
  _closeAction = std::move(action);
}

GraphicRaycaster& GamePanelBase::GraphicRaycaster() {
  // Qualified, because inside this class the plain name means the method.
  auto* raycaster = Host().GetComponent<Engine::GraphicRaycaster>();
  return raycaster != nullptr ? *raycaster : Host().AddComponent<Engine::GraphicRaycaster>();
}

CanvasGroup& GamePanelBase::Group() {
  if (!_canvasGroup) _canvasGroup = Host().GetComponent<CanvasGroup>();
  if (!_canvasGroup) _canvasGroup = &Host().AddComponent<CanvasGroup>();
  return *_canvasGroup;
}

void GamePanelBase::SetupShowing(int showing, const PanelConfigPtr& config, int tabIndex) {
  // Two separate statements, so that both stored values are updated even if the first comparison
  // fails. The config is compared by address, not by content. The result is stored before Setup()
  // runs, so overrides can read it.
  const bool isSameShowing = std::exchange(_showing, showing) == showing;
  const bool isSameConfig = std::exchange(_shownConfig, config.get()) == config.get();
  _isSetUpAgain = isSameShowing && isSameConfig;
  Setup(config, tabIndex);
}

bool GamePanelBase::IsVisible() const {
  return _isVisible && Host().IsActiveInHierarchy();
}

bool GamePanelBase::TakesInput() const {
  // Reads the member instead of calling Group(), which may add a component. A panel without a
  // group yet counts as unlocked.
  return IsVisible() && !(_canvasGroup && _canvasGroup->IsLocked());
}

void GamePanelBase::ChangeVisibility(bool visible) {
  _isVisible = visible;
  CanvasGroup& group = Group();
  group.SetAlpha(visible ? _opacity : 0);
  group.SetBlocksRaycasts(visible);
  group.SetLocked(!visible);
}

// Called after every stack change, so the hierarchy is searched only once per showing.
void GamePanelBase::Clean() {
  // The first call after StartShowAnimation() searches; later calls reuse the lists, whose entries
  // may have been destroyed since and are therefore checked.
  if (!std::exchange(_areListsCached, true)) {
    const auto find = [this]<class T>(std::vector<Ref<T>>& lists) {
      const std::vector<T*> found = Host().GetComponentsInChildren<T>(true);
      lists.assign(found.begin(), found.end());
    };
    find(_slotsToClear);
    find(_scrolledSlotsToClear);
    find(_scrollViews);
  }
  const auto clear = [](const auto& lists) {
    for (const auto& slots : lists) {
      if (slots) slots->DestroySlots();
    }
  };
  clear(_slotsToClear);
  clear(_scrolledSlotsToClear);
  for (const auto& scroll : _scrollViews) {
    // Only views that scroll just vertically return to their start.
    if (!scroll || !scroll->ScrollsVertically() || scroll->ScrollsHorizontally()) continue;
    // Stopped first, so that leftover movement does not carry the content away again.
    scroll->StopMovement();
    scroll->SetContentAnchoredPosition({});
  }
}

// Returns false if there is nothing to animate. `onFinish` is then not called, so the caller has
// to go on by itself.
bool GamePanelBase::StartShowAnimation(std::function<void()> onFinish, bool instant) {
  // Finish any hide animation first, because its completion makes the panel invisible.
  FinishAnimation();
  ++_showCount;
  _areListsCached = false;  // the panel may create new lists while shown
  ChangeVisibility(true);
  return StartAnimation(GenerateShowTween(), std::move(onFinish), instant);
}

// Returns false if there is nothing to play, as for a full-screen panel without its own hide
// animation. The panel is then locked, but neither made invisible nor is `onFinish` called.
bool GamePanelBase::StartHideAnimation(std::function<void()> onFinish) {
  FinishAnimation();
  Group().SetLocked(true);
  const auto onHidden = [this, onFinish = std::move(onFinish)] {
    _isHiding = false;
    // Has to come before the share is reset to 1, which would otherwise show the panel at full
    // opacity again.
    ChangeVisibility(false);
    SetOpenShare(1);  // the next showing may use another animation
    if (onFinish) onFinish();
  };
  // The animation must not be instant here: the callback would clear _isHiding first, and this
  // assignment would then set it again.
  _isHiding = StartAnimation(GenerateHideTween(), onHidden, false);
  return _isHiding;
}

bool GamePanelBase::StartAnimation(Tween tween, std::function<void()> onFinish, bool instant) {
  _currentTween = tween;
  if (!tween) return false;
  if (onFinish) tween.OnComplete(std::move(onFinish));
  // Finished only after the callback is attached, so an instant showing still reports its
  // completion.
  if (instant) FinishAnimation();
  return true;
}

Tween GamePanelBase::GenerateShowTween() {
  if (_showAnimation) return Play(*_showAnimation);
  return Animate(0, 1, PanelShowSeconds);
}

Tween GamePanelBase::GenerateHideTween() {
  if (_hideAnimation) return Play(*_hideAnimation);
  // The next screen fades in on top of this one. If this one faded out too, the background would shine through.
  if (Settings().IsFullScreen()) return {};
  return Animate(1, 0, PanelHideSeconds);
}

// Wrapped in a sequence, so that the stack's completion callback does not replace the animation's own.
Tween GamePanelBase::Play(TweenAnimation& animation) {
  // The show and hide animations may move the same target, and tweens left on it would compete
  // with the new one.
  Tween::KillAll(&animation.Target());
  const Tween tween = animation.Create();
  if (!tween) return {};
  return TweenSequence::Create(this).Append(tween).SetUnscaled();
}

Tween GamePanelBase::Animate(float from, float to, float seconds) {
  if (_animation == PanelAnimation::None) return {};
  const bool scalesCard = _animation == PanelAnimation::Standard && !Settings().IsFullScreen();
  _card = scalesCard ? FindCard(Host()) : nullptr;
  // Read before SetOpenShare() changes it. This relies on the previous animation having ended at
  // share 1; otherwise the card would become smaller with each showing.
  if (_card) _cardScale = _card->Rect().Scale();
  // Applied at once, so the panel is not drawn in its old state before the tween's first update.
  SetOpenShare(from);
  const Tween tween = Tween::FromTo(this, from, to, seconds, [this](float share) { SetOpenShare(share); });
  const Ease opening = _card ? Ease::OutBack : Ease::OutQuad;
  return tween.SetEase(to > from ? opening : Ease::InQuad).SetUnscaled();
}

// 0 is closed and 1 is open; the card overshoots a little as it opens.
void GamePanelBase::SetOpenShare(float share) {
  _opacity = share;
  // The opacity is remembered even while the panel is invisible, and ChangeVisibility() applies it
  // later.
  Group().SetAlpha(_isVisible ? _opacity : 0);
  // In steps, so that popups share the glyphs that are drawn in between.
  const float step = std::round(share * ScaleSteps) / ScaleSteps;
  // A share of 0.53 is rounded to 8 of 16 steps and gives 0.9 of the card's scale. An overshoot to
  // 1.1 becomes 18 steps and gives 1.025, since lerp extrapolates. The opacity is not rounded.
  if (_card) _card->Rect().SetScale(_cardScale * std::lerp(ClosedCardScale, 1.f, step));
}

void GamePanelBase::FinishAnimation() {
  // The member is cleared first, so a completion callback that starts another animation does not
  // finish this one again or lose its own.
  std::exchange(_currentTween, {}).Finish();
}

void GamePanelBase::OnDestroy() {
  // Killed rather than finished, so that completion callbacks do not run on a panel that is being
  // destroyed.
  std::exchange(_currentTween, {}).Kill();
}

}  // namespace Halvik

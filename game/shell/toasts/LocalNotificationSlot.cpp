/*
 * Runs a toast as a chain: Show slides it in, OnShown schedules Hide, Hide slides it out, and
 * OnHidden switches it off and reports the end through the callback from Setup. With the base
 * timing this takes 1 + 2 + 1 = 4 seconds. Setup has to come before Show, or the end goes
 * unreported.
 */
#include "game/shell/toasts/LocalNotificationSlot.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(LocalNotificationSlotBase, Component) {
  Field("_rect", &LocalNotificationSlotBase::_rect);
  Field("_canvasGroup", &LocalNotificationSlotBase::_canvasGroup);
}

namespace {

constexpr float SlideSeconds = 1;
constexpr float StaySeconds = 2;

}  // namespace

void LocalNotificationSlotBase::Setup(const ConfigPtr& /*config*/, std::function<void()> onFinish) {
  _onFinish = std::move(onFinish);
}

void LocalNotificationSlotBase::Show() {
  if (!_rect) {
    // With nothing to move, the end is reported at once; otherwise the queue would wait for it.
    Finish();
    return;
  }
  Host().SetActive(true);
  _showTweener.Kill();
  if (_canvasGroup) _canvasGroup->SetAlpha(0);
  _showTweener = Slide(0, 1).OnComplete([this] { OnShown(); });
}

void LocalNotificationSlotBase::Hide() {
  if (!_rect) return;
  _hideTweener.Kill();
  _hideTweener = Slide(_rect->Rect().Height(), 0).OnComplete([this] { OnHidden(); });
}

TweenSequence LocalNotificationSlotBase::Slide(float endY, float endAlpha) {
  const TweenSequence slide = TweenSequence::Create(this).Append(Tween::PositionY(*_rect, endY, SlideSeconds));
  if (!_canvasGroup) return slide;
  const Ref<CanvasGroup> group = _canvasGroup;
  return slide.Join(Tween::To(
      group.Get(), [group] { return group->Alpha(); }, endAlpha, SlideSeconds,
      [group](float alpha) { group->SetAlpha(alpha); }));
}

// The toast's own sequences would stop if something above it were switched off meanwhile.
void LocalNotificationSlotBase::OnShown() {
  GameServices::CoroutineRunner()->ScheduleWithSeconds(WhileAlive(this, [this] { Hide(); }), StaySeconds);
}

void LocalNotificationSlotBase::OnHidden() {
  // This comes before Finish, which may start the next toast on this same instance and switch it
  // on again.
  Host().SetActive(false);
  Finish();
}

void LocalNotificationSlotBase::Finish() {
  // The callback is taken out before it runs, because the next toast's Setup may store a new one
  // during the call.
  if (const auto onFinish = std::exchange(_onFinish, nullptr)) onFinish();
}

}  // namespace Zemlo

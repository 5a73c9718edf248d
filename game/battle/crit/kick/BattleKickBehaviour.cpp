/*
 * Turns one drag from the ball, or one tap on a target, into a single kick event with a target
 * index. A touch on the ball area starts the aim, Update measures the pull in each frame and has
 * the flight drawn, and a release in either area leads to a check one frame later that kicks or
 * drops the aim. `_kicked` and `_targeting` guard these steps, and after a kick Reset must run
 * before the next one. The swipe hint goes away when aiming starts and is set up again when an aim
 * is dropped.
 */
#include "game/battle/crit/kick/BattleKickBehaviour.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "framework/ui/layout/CanvasSpace.h"
#include "game/battle/crit/kick/BattleKickInputArea.h"
#include "game/battle/crit/kick/BattleKickVisualization.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"

namespace Zemlo {

TYPE(BattleKickTarget, Component) {}
TYPE(BattleKickBehaviour, Component) {
  Field("_ballArea", &BattleKickBehaviour::_ballArea);
  Field("_targetingAreaView", &BattleKickBehaviour::_targetingAreaView);
  Field("_targetingArea", &BattleKickBehaviour::_targetingArea);
  Field("_visualization", &BattleKickBehaviour::_visualization);
  Field("_kickStartPosition", &BattleKickBehaviour::_kickStartPosition);
  Field("_targets", &BattleKickBehaviour::_targets);
  Event("_kickEvent", &BattleKickBehaviour::_kickEvent);
  Field("_minForce", &BattleKickBehaviour::_minForce);
  Field("_swipeTooltip", &BattleKickBehaviour::_swipeTooltip);
  Handler("OnTargetClick", &BattleKickBehaviour::OnTargetClick);
}

bool BattleKickTarget::IsIn(Vector2 canvasPosition) const {
  const Canvas* canvas = Canvas::RootOf(Host());
  const RectTransform& rect = Host().Rect();
  const Vector2 offset =
      rect.ToLocal(canvas == nullptr ? canvasPosition : canvas->ToScreen(canvasPosition)) - rect.LocalRect().Center();
  return std::abs(offset.X) <= rect.Width() / 2 && std::abs(offset.Y) <= rect.Height() / 2;
}

void BattleKickBehaviour::OnEnable() {
  _ballArea->OnTouch.Add(this, &BattleKickBehaviour::OnBallTouch);
  _ballArea->OnRelease.Add(this, &BattleKickBehaviour::ShouldKick);
  _targetingArea->OnRelease.Add(this, &BattleKickBehaviour::ShouldKick);
  LayOutTargetingArea();
  if (!_kicked) ResetHint(_targeting);
}
void BattleKickBehaviour::OnDisable() {
  _ballArea->OnTouch.RemoveAll(this);
  _ballArea->OnRelease.RemoveAll(this);
  _targetingArea->OnRelease.RemoveAll(this);
}

void BattleKickBehaviour::Reset() {
  _kicked = false;
  _kickingForce = 0;
  _targeting = false;
  _visualization->Clear();
  _targetingArea->Host().SetActive(true);
  ResetHint(false);
}

// The drawn area reaches from the ball to the lower edge.
void BattleKickBehaviour::LayOutTargetingArea() {
  const Vector2 size = Host().Rect().Size();
  // If the host is 1000 high and the ball lies at Y -200, `top` is 500 + 200 = 700. The view then
  // starts 700 down and is 300 high.
  const float top = size.Y / 2 - _ballArea->Host().Rect().AnchoredPosition().Y;
  _targetingAreaView->Rect().SetAnchoredPosition({0, -top});
  _targetingAreaView->Rect().SetSize({size.X, size.Y - top});
}

// --- Aiming

void BattleKickBehaviour::OnBallTouch() {
  if (_kicked) return;
  _targeting = true;
  HideHint();
}

void BattleKickBehaviour::Update() {
  if (!_targeting || _kicked) return;
  const Vector2 touch = TouchPosition();
  const float force = MeasureForce(touch);
  // A finger level with the start position gives 0, and then the last force stays.
  if (force > 0) _kickingForce = force;
  _visualization->Setup(_kickingForce, touch);
}

Vector2 BattleKickBehaviour::TouchPosition() const {
  const Canvas* canvas = Canvas::RootOf(Host());
  const Vector2 position = _targetingArea->PointerPosition();
  return canvas == nullptr ? position : canvas->ToCanvas(position);
}

// Only the way up or down counts.
float BattleKickBehaviour::MeasureForce(Vector2 touchPosition) const {
  // With the default `_minForce` of 50, the finger has to be at least 62.5 units above or below
  // the start, since 62.5 * 0.8 = 50.
  return std::abs(touchPosition.Y - CanvasSpace::PositionOf(*_kickStartPosition).Y) * 0.8f;
}

void BattleKickBehaviour::ClearAim() {
  if (!std::exchange(_targeting, false)) return;
  ResetHint(false);
  _visualization->Clear();
}

// --- Kicking

void BattleKickBehaviour::ShouldKick() {
  if (IsRunning() && !_kicked) StartSequence(KickInNextFrame());
}

// The finger may only have moved from one area to the other.
Sequence BattleKickBehaviour::KickInNextFrame() {
  co_await NextFrame();
  if (_ballArea->Touching() || _targetingArea->Touching()) co_return;
  // The areas keep the last position of the finger. If that is inside one of them, the finger was
  // lifted there and the ball is kicked; otherwise it slid out and the aim is dropped. If both
  // areas report a release in one frame, the second sequence finds `_targeting` false and changes
  // nothing.
  if (_targeting && (_ballArea->IsPointerInArea() || _targetingArea->IsPointerInArea())) {
    Kick();
  } else {
    ClearAim();
  }
}

void BattleKickBehaviour::Kick() {
  constexpr std::int32_t Middle = 1;  // where the ball goes if it is aimed at no target
  if (_kickingForce < _minForce) {
    ClearAim();
    return;
  }
  // Read this before the other Kick runs, because Finish clears the visualization and the aim with
  // it.
  const Vector2 aim = _visualization->TargetPosition();
  const auto target = std::ranges::find_if(_targets, [aim](const auto& place) { return place->IsIn(aim); });
  Kick(target == _targets.end() ? Middle : static_cast<std::int32_t>(target - _targets.begin()));
}

void BattleKickBehaviour::OnTargetClick(std::int32_t target) {
  // During a drag a click is ignored, so that the aim alone decides.
  if (!_targeting) Kick(target);
}

void BattleKickBehaviour::Kick(std::int32_t target) {
  if (_kicked) return;
  // The state is final before the listeners run, so a listener that calls Reset is not overruled
  // afterwards.
  Finish();
  _kickEvent.Invoke(target);
}

void BattleKickBehaviour::Finish() {
  _kicked = true;
  _targeting = false;
  _visualization->Clear();
  _targetingArea->Host().SetActive(false);
  HideHint();
}

// --- The hint

void BattleKickBehaviour::HideHint() {
  // A hint that still waits would otherwise show up after it was hidden.
  StopSequence(_hint);
  _swipeTooltip->SetActive(false);
}

void BattleKickBehaviour::ResetHint(bool isTargeting) {
  HideHint();
  if (isTargeting || !IsRunning()) return;
  auto* settings = StaticGameSettingsExtensions::Find();
  const float delay = settings == nullptr ? 2 : settings->SecondsToShowAimTooltip.Value();
  if (IsAnyTutorialActive() || delay <= 0) {
    _swipeTooltip->SetActive(true);
  } else {
    _hint = StartSequence(ShowHintLater(delay));
  }
}

Sequence BattleKickBehaviour::ShowHintLater(float seconds) {
  co_await Seconds(seconds);
  _swipeTooltip->SetActive(true);
}

}  // namespace Zemlo

/*
 * Holds small effects of the scene. TransitionHelper links code to an animation: BeginTransition
 * stores the actions and raises Began, and the animation's handlers then run them.
 * PlayerScoreEffects uses it to play a win or lose transition and reports through
 * AllChangesApplied whether that is still running. The others fade a highlight in and out, scroll
 * a tiled image with the player's position, and make the enclosing SpaceWorld skip steps.
 */
#include "minigames/arithmetic_run/view/effects/SceneEffects.h"

#include "engine/animation/Tween.h"
#include "engine/base/Type.h"
#include "engine/ui/graphic/Image.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"

namespace Zemlo::ArithmeticRun {

TYPE(TransitionHelper, Component) {
  Event("onBegin", &TransitionHelper::Began);
  Handler("OnTransitionStageFinished", &TransitionHelper::OnTransitionStageFinished);
  Handler("OnTransitionFinished", &TransitionHelper::OnTransitionFinished);
}
TYPE(PlayerScoreEffects, Component) {
  Field("_winTransition", &PlayerScoreEffects::_winTransition);
  Field("_loseTransition", &PlayerScoreEffects::_loseTransition);
}
TYPE(ShowShineOnHit, Component) {
  Field("_renderer", &ShowShineOnHit::_renderer);
  Field("_glowUpTime", &ShowShineOnHit::_glowUpTime);
  Field("_glowDownTime", &ShowShineOnHit::_glowDownTime);
  Field("_maxShine", &ShowShineOnHit::_maxShine);
  Handler("AnimateShine", &ShowShineOnHit::AnimateShine);
}
TYPE(MapScroller, Component) {
  Field("_speed", &MapScroller::_speed);
  Field("_renderer", &MapScroller::_renderer);
}
TYPE(HitStop, Component) {
  Field("_steps", &HitStop::_steps);
}

void TransitionHelper::BeginTransition(std::vector<Action> stageActions, Action onFinished) {
  // Everything is stored before Began is raised, so a listener that finishes the transition at
  // once finds the new actions. A transition that was still running is replaced, and its
  // onFinished is not called.
  _stageActions = std::move(stageActions);
  _nextStage = 0;
  _onFinished = std::move(onFinished);
  Began.Invoke();
}

void TransitionHelper::OnTransitionStageFinished() {
  if (_nextStage >= _stageActions.size()) return;
  // The action is copied and the index moved on before the call, because the action may begin
  // another transition and replace the list it came from.
  const Action action = _stageActions[_nextStage++];
  if (action) action();
}

void TransitionHelper::OnTransitionFinished() {
  while (_nextStage < _stageActions.size()) OnTransitionStageFinished();
  // Taken out before the call, so a repeated report does not run it twice, and a transition begun
  // inside the callback keeps its own onFinished.
  const Action onFinished = std::exchange(_onFinished, nullptr);
  if (onFinished) onFinished();
}

void PlayerScoreEffects::OnEnable() {
  _playerScoreController = FindInGame(&Controller::Game::PlayerScore);
  if (!_playerScoreController) return;
  _playerScoreController->ScoreChanges().AddChangesApplier(*this, {this, &PlayerScoreEffects::OnScoreChanged});
}

void PlayerScoreEffects::OnDisable() {
  // A disabled component must not hold up whoever waits for AllChangesApplied.
  _isAnimating = false;
  if (!_playerScoreController) return;
  _playerScoreController->ScoreChanges().RemoveChangesApplier(*this, {this, &PlayerScoreEffects::OnScoreChanged});
}

void PlayerScoreEffects::OnScoreChanged(PlayerScoreChanged& change) {
  _isAnimating = false;
  if (!change.Animate || change.PreviousScore == change.CurrentScore) return;
  // A score going from 10 to 15 takes the win transition, from 15 to 10 the lose one. Equal scores
  // have already returned above.
  TransitionHelper* transition =
      change.PreviousScore < change.CurrentScore ? _winTransition.Get() : _loseTransition.Get();
  if (transition == nullptr) return;
  // Set before the transition begins, since one that ends at once would otherwise clear the flag
  // first and leave it set for good. The animation has to report its end; until then
  // AllChangesApplied stays false, unless another change or OnDisable resets it.
  _isAnimating = true;
  transition->BeginTransition({}, [self = Ref(this)] {
    if (self) self->_isAnimating = false;
  });
}

void ShowShineOnHit::OnEnable() {
  _renderer->SetAlpha(0);
}

void ShowShineOnHit::AnimateShine() {
  // The lambda holds its own Ref and tests it, as the graphic may be destroyed while the tween
  // runs.
  const auto fade = [renderer = _renderer](float alpha) {
    if (renderer) renderer->SetAlpha(alpha);
  };
  // The two fades run one after the other. With the default values the alpha rises from 0 to 0.5
  // in 0.1 and falls back in another 0.1.
  TweenSequence::Create(this)
      .Append(Tween::FromTo(this, 0.f, _maxShine, _glowUpTime, fade))
      .Append(Tween::FromTo(this, _maxShine, 0.f, _glowDownTime, fade));
}

void MapScroller::OnEnable() {
  if (!Services::Initialized()) return;
  Services::Core()->EventsHub->Subscribe<LevelInitializedEventData>(this);
  // The game may already be there, in which case no further event might come; if it is not,
  // LevelInitializedEventData binds again later.
  Bind();
}

void MapScroller::OnDisable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<LevelInitializedEventData>(this);
}

void MapScroller::Bind() {
  _playerPositionController = FindInGame(&Controller::Game::PlayerPosition);
}

void MapScroller::Update() {
  if (!_playerPositionController) return;
  // The offset is computed from the position rather than added up, so frames that are left out
  // cause no drift. A speed of 0.5 and a Y of 12 give an offset of 6.
  _renderer->SetTileOffset({0, _speed * _playerPositionController->PlayerPosition().Y});
}

void HitStop::OnEnable() {
  // Runs at each activation, and does nothing for an object that is not inside a SpaceWorld.
  if (auto* world = Host().GetComponentInParent<SpaceWorld>()) world->SkipSteps(_steps);
}

}  // namespace Zemlo::ArithmeticRun

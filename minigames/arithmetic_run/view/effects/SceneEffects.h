#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Event.h"
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"
#include "minigames/arithmetic_run/controller/ChangesEmitter.h"

namespace Engine {
class Graphic;
class Image;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

class PlayerPositionController;
class PlayerScoreController;

// Runs actions at the stages of an animation. The animation calls OnTransitionStageFinished and OnTransitionFinished.
class TransitionHelper : public Component {
 public:
  using Action = std::function<void()>;

  void BeginTransition(std::vector<Action> stageActions, Action onFinished);
  void OnTransitionStageFinished();
  // Also runs the actions of the stages that have not been reported.
  void OnTransitionFinished();

  Event<> Began;

 private:
  friend struct TransitionHelperType;

  std::vector<Action> _stageActions;
  std::size_t _nextStage = 0;
  Action _onFinished;
};

// Plays one transition when the army grows and another when it shrinks.
class PlayerScoreEffects : public Component, public IChangesApplier {
 public:
  bool AllChangesApplied() const override { return !_isAnimating; }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct PlayerScoreEffectsType;

  void OnScoreChanged(PlayerScoreChanged& change);

  Ref<TransitionHelper> _winTransition;
  Ref<TransitionHelper> _loseTransition;
  Ref<PlayerScoreController> _playerScoreController;
  bool _isAnimating = false;
};

// Lets a graphic light up. It is a bright copy that lies over the object and is invisible otherwise.
class ShowShineOnHit : public Component {
 public:
  void AnimateShine();

 protected:
  void OnEnable() override;

 private:
  friend struct ShowShineOnHitType;

  Ref<Graphic> _renderer;
  float _glowUpTime = 0.1f;
  float _glowDownTime = 0.1f;
  float _maxShine = 0.5f;
};

// Moves the tiles of a picture up while the player runs.
class MapScroller : public Component, public IEventListener<LevelInitializedEventData> {
 public:
  void OnEvent(LevelInitializedEventData& /*data*/) override { Bind(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 private:
  friend struct MapScrollerType;

  void Bind();

  float _speed = 1;  // tiles per unit of the level
  Ref<Image> _renderer;
  Ref<PlayerPositionController> _playerPositionController;
};

// Stops everything for a moment when its object appears, so that a blow is felt.
class HitStop : public Component {
 protected:
  void OnEnable() override;

 private:
  friend struct HitStopType;
  std::int32_t _steps = 5;
};

}  // namespace Zemlo::ArithmeticRun

#pragma once

#include "engine/space/SpaceWorld.h"
#include "framework/core/IEventData.h"
#include "framework/core/IEventListener.h"
#include "minigames/arithmetic_run/model/DataProvider.h"

namespace Zemlo::ArithmeticRun {

namespace Controller {
class Game;
}

// Published when a level's data has been created, before the controllers are initialized.
struct RootUpdatedEventData : IEventData {
  explicit RootUpdatedEventData(std::shared_ptr<IRoot> data) : Data(std::move(data)) {}

  const std::shared_ptr<IRoot> Data;
};

// Published when a level is ready to start.
struct LevelInitializedEventData : IEventData {};

// The order of the controllers' work in a step. Views come after them.
enum class RunStepOrder { Movement = -100, Streaming, LevelState, Obstacles, DamageFields, Projectiles, Physics = 100 };

// Base class of the run's controllers, which own the rules of the game. Views only show what they do.
class ArithmeticRunController : public SteppedComponent, public IEventListener<RootUpdatedEventData> {
 public:
  // Called for each level, in the order in which the controllers depend on each other.
  void Init(Controller::Game& game, std::shared_ptr<IRoot> root);
  // Removes what the controller has added to the scene for the current level.
  virtual void Cleanup() {}

  void OnEvent(RootUpdatedEventData& data) override;

 protected:
  virtual void Init(Controller::Game& game) = 0;
  // Runs in each step while a level is initialized.
  virtual void StepLevel(float /*seconds*/) {}

  void Step(float seconds) final;
  void OnDestroy() override;

  const std::shared_ptr<IRoot>& Root() const { return _root; }
  // The data of the current level. Null before the first one.
  const IData* Data() const { return _root == nullptr ? nullptr : _root->Data().get(); }
  const IStaticLevel* StaticLevel() const;

 private:
  std::shared_ptr<IRoot> _root;
  Ref<Controller::Game> _game;
};

}  // namespace Zemlo::ArithmeticRun

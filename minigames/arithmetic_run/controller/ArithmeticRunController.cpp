/*
 * Gives the run's controllers their access to the game and the level data, and holds back their
 * steps until the game is initialized. The public Init stores both before it calls the
 * controller's own Init, which can therefore use Root and Data.
 */
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "minigames/arithmetic_run/controller/Game.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArithmeticRunController, SteppedComponent) {}

void ArithmeticRunController::Init(Controller::Game& game, std::shared_ptr<IRoot> root) {
  _root = std::move(root);
  _game = &game;
  Services::Core()->EventsHub->Subscribe<RootUpdatedEventData>(this);
  Init(game);
}

void ArithmeticRunController::OnEvent(RootUpdatedEventData& data) {
  if (data.Data != nullptr) _root = data.Data;
}

void ArithmeticRunController::Step(float seconds) {
  if (_game && _game->IsInitialized()) StepLevel(seconds);
}

void ArithmeticRunController::OnDestroy() {
  // The services may already be gone when the component is destroyed.
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<RootUpdatedEventData>(this);
}

const IStaticLevel* ArithmeticRunController::StaticLevel() const {
  // Data() is null whenever _root is, so this check covers both.
  return Data() == nullptr ? nullptr : _root->StaticData().Levels().GetLevel(Data()->Level()->Id());
}

}  // namespace Zemlo::ArithmeticRun

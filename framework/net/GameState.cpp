/*
 * Listens on the events hub for three server notices and answers each by raising a
 * GameStateEventData on the same hub, so other code can follow the state without knowing the
 * notices. Without services, nothing is subscribed or raised.
 */
#include "framework/net/GameState.h"

#include "framework/core/ServiceLocator.h"

namespace Halvik {

std::string GameStateEventData::ToString() const {
  // State must not be null. GameState is polymorphic, so typeid gives the concrete state.
  std::string text = "State: " + std::string(ShortTypeName(typeid(*State)));
  return Error.empty() ? text : text + " Error: " + Error;
}

void EnterGameState(std::shared_ptr<const GameState> state, std::string error) {
  if (!Services::Initialized()) return;
  Services::Core()->EventsHub->Rise(std::make_shared<GameStateEventData>(std::move(state), std::move(error)));
}

GameStateChanges::GameStateChanges(std::function<void()> onUpdateRequired)
    : _onUpdateRequired(std::move(onUpdateRequired)) {
  if (!Services::Initialized()) return;
  EventsHub& hub = *Services::Core()->EventsHub;
  hub.Subscribe<Connection::Model::VersionRequired>(this);
  hub.Subscribe<Connection::Model::MaintenanceOn>(this);
  hub.Subscribe<Connection::Model::AccountMarkedForDeletion>(this);
}

void GameStateChanges::OnEvent(Connection::Model::VersionRequired& version) {
  // The callback finishes before listeners hear of the new state, whose error text is the version
  // value.
  if (_onUpdateRequired) _onUpdateRequired();
  EnterGameState(std::make_shared<GameStateUpdateRequired>(), version.Value());
}

void GameStateChanges::OnEvent(Connection::Model::MaintenanceOn&) {
  EnterGameState(std::make_shared<GameStateMaintenance>());
}

void GameStateChanges::OnEvent(Connection::Model::AccountMarkedForDeletion&) {
  EnterGameState(std::make_shared<GameStateAccountDeletion>());
}

}  // namespace Halvik

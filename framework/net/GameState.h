#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/core/IEventData.h"
#include "framework/core/IEventListener.h"
#include "framework/net/model/Root.h"

namespace Halvik {

// Base class of global game states. The game may add its own.
struct GameState {
  virtual ~GameState() = default;
};
struct GameStateCritical : GameState {};
struct GameStateUpdateRequired : GameState {};
struct GameStateMaintenance : GameState {};
struct GameStateAccountDeletion : GameState {};

struct GameStateEventData : IEventData {
  explicit GameStateEventData(std::shared_ptr<const GameState> state, std::string error = {})
      : State(std::move(state)), Error(std::move(error)) {}

  std::shared_ptr<const GameState> State;
  std::string Error;

  template <class T>
  bool Is() const {
    return dynamic_cast<const T*>(State.get()) != nullptr;
  }
  std::string ToString() const;
};

// Publishes a GameStateEventData. Does nothing if there are no services.
void EnterGameState(std::shared_ptr<const GameState> state, std::string error = {});

// Turns game-wide server notices into game state changes.
class GameStateChanges : public Tracked,
                         public IEventListener<Connection::Model::VersionRequired>,
                         public IEventListener<Connection::Model::MaintenanceOn>,
                         public IEventListener<Connection::Model::AccountMarkedForDeletion> {
 public:
  explicit GameStateChanges(std::function<void()> onUpdateRequired);

  void OnEvent(Connection::Model::VersionRequired& version) override;
  void OnEvent(Connection::Model::MaintenanceOn& maintenance) override;
  void OnEvent(Connection::Model::AccountMarkedForDeletion& marked) override;

 private:
  std::function<void()> _onUpdateRequired;
};

}  // namespace Halvik

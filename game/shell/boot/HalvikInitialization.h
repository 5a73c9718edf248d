#pragma once

#include <memory>
#include <string>

#include "engine/base/Promise.h"
#include "framework/core/IEventListener.h"
#include "framework/core/engine/HalvikInitializer.h"

namespace Zemlo {

class ClientStrings;
class Game;

// Creates the game, its data and the services that every scene component may expect, and initializes the game in the
// first frame. Must be the first component of the first scene.
class HalvikInitialization : public HalvikInitializer, public IEventListener<ClientStrings> {
 public:
  // Makes open screens translate their texts again.
  void OnEvent(ClientStrings& strings) override;

 protected:
  virtual std::shared_ptr<Game> CreateGame() = 0;

  void Initialize() override;
  void Start() override;

 private:
  friend struct HalvikInitializationType;

  void CreateGameAndData();
  void AfterLocalizationLoaded();

  std::string _gameSettings;  // path of the GameSettings asset

  Ref<Game> _game;
  Promise<> _textsLoaded = Promise<>::Resolved();
};

}  // namespace Zemlo

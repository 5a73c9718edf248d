/*
 * Assembles the live scene: an initializer, a canvas and the page template under one root. The
 * initializer creates the game and adds the features, then begins the game in Start.
 */
#include "app/live/LiveScene.h"

#include "app/live/GameModel.h"
#include "app/live/LiveGame.h"
#include "app/live/RollController.h"
#include "engine/app/Application.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "framework/core/engine/HalvikInitializer.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/counters/PlayerDataHandler.h"

namespace Wavecrest {

namespace {

class GameInitializer : public HalvikInitializer {
 protected:
  std::string GameVersion() const override { return Application::Version(); }
  void Initialize() override {
    HalvikInitializer::Initialize();
    _game = LiveGame::Create().get();
    // Must follow LiveGame::Create, because GameModel reads the DataProvider in its constructor.
    AddFeatures();
  }
  void Start() override { _game->Begin(); }

 private:
  Ref<LiveGame> _game;
};

}  // namespace

void AddFeatures() {
  SceneObject& host = SceneObject::Create("Features", nullptr, false);
  host.AddComponent<PartsContainer>().Adapter = &host.AddComponent<GameModel>();
  host.AddComponent<PlayerDataHandler>();
  host.AddComponent<RollController>();
  // Activated last, when the Adapter is set and all the components are attached.
  host.SetActive(true);
}

void BuildLiveScene(SceneObject& root) {
  SceneObject::Create("Initializer", &root).AddComponent<GameInitializer>();
  root.AddComponent<Canvas>();
  Templates::Create("LivePage", &root);
}

}  // namespace Wavecrest

/*
 * Supplies a view test with a small game: a model with settable data, the adapter and controller
 * that expose it to the views, and a fixture that starts them. Tests change the data through the
 * Model pointer, run frames with Play and send events with Rise.
 */
#pragma once

#include "parts/core/contracts/BattleContracts.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/contracts/SeasonContracts.h"
#include "parts/core/controller/PartsContainer.h"
#include "tests/framework/ui/ViewTest.h"

namespace Parts {

// A minimal gameplay model.
struct SmallModel : GameplayModel {
  struct Limit : ISetup {
    std::int32_t GetEnergyLimit(bool hasPass) const override { return hasPass ? 2 * Energy : Energy; }
    std::int32_t Energy = 100;
  };

  std::int32_t UpdateNumber() const override { return Root.UpdateNumber(); }
  Connection::Model::ServerTimestamp& ServerTimestamp() const override { return Root.ServerTimestamp; }
  std::shared_ptr<IPlayer> Player() const override { return ThePlayer; }
  std::shared_ptr<ISeason> Season() const override { return nullptr; }
  std::shared_ptr<IChestResult> ChestResult() const override { return nullptr; }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return Inventory; }
  std::shared_ptr<IBattleLog> BattleLog() const override { return Battles; }
  std::shared_ptr<ISetup> Setup() const override { return TheSetup; }
  std::shared_ptr<IPlayerSeasonPassData> PlayerSeasonPassData() const override { return nullptr; }
  std::shared_ptr<IPlayersInfo> PlayersInfo() const override { return nullptr; }

  // Mutable because const accessors hand out changeable references into it.
  mutable Connection::Model::Root Root;
  std::shared_ptr<IPlayer> ThePlayer = std::make_shared<IPlayer>();
  std::shared_ptr<Limit> TheSetup = std::make_shared<Limit>();
  std::shared_ptr<IPlayerInventory> Inventory;
  std::shared_ptr<IBattleLog> Battles;
};

struct SmallAdapter : ModelAdapter {
  SmallAdapter() : ModelAdapter(std::make_unique<SmallModel>(), nullptr) {}
  // The cast holds because the constructor above passes a SmallModel.
  SmallModel& Model() const { return static_cast<SmallModel&>(Gameplay()); }
  Data::Root& GetDataRoot() const override { return Model().Root; }
  std::function<ItemConfigs(const Gift&)> GetGiftRewards() const override { return {}; }
};
struct SmallController : PartControllerBase {};

class SmallGame : public ViewTest {
 protected:
  SmallGame() {
    // Created inactive, so that PartsContainer has its Adapter before the host is activated.
    SceneObject& host = SceneObject::Create("features", nullptr, false);
    auto& adapter = host.AddComponent<SmallAdapter>();
    host.AddComponent<SmallController>();
    host.AddComponent<PartsContainer>().Adapter = &adapter;
    host.SetActive(true);
    Model = &adapter.Model();
  }

  template <class T, class... TArgs>
  void Rise(TArgs&&... args) {
    Core->EventsHub->Rise(std::make_shared<T>(std::forward<TArgs>(args)...));
  }
  // Steps frames and delivers hub events.
  void Play(double seconds) {
    // Runs 60 frames per second of game time, e.g. 36 for Play(0.6). Rounding keeps an inexact
    // product from losing a frame.
    for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) {
      Core->Tick();
      FrameLoop::Step();
    }
  }

  // Not owned: it points to the model held by the adapter on the features object and is valid
  // while that object lives.
  SmallModel* Model;
};

}  // namespace Parts

/*
 * Gives feature tests the model interfaces that the features ask for, backed by the live model of
 * the model tests. Adapter is the entry point: it hands a GameModel and a NoStaticModel to its
 * base class. Both keep plain references, so the live root and the static data must outlive the
 * adapter.
 */
#pragma once

#include "game/model/battle/Battle.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/session/Setup.h"
#include "parts/core/model/ModelAdapter.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {

// The features' view of the live model.
struct GameModel : GameplayModel {
  // The getters pass on the parts of the live model. Those that return null have nothing behind
  // them here, so a feature that needs one cannot be tested with this model as it is.
  explicit GameModel(Root& live) : Live(live) {}
  std::int32_t UpdateNumber() const override { return Live.UpdateNumber(); }
  Connection::Model::ServerTimestamp& ServerTimestamp() const override { return Live.ServerTimestamp; }
  std::shared_ptr<IPlayer> Player() const override { return Live.Player; }
  std::shared_ptr<ISeason> Season() const override { return nullptr; }
  std::shared_ptr<IChestResult> ChestResult() const override { return nullptr; }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return Live.PlayerItems; }
  std::shared_ptr<IBattleLog> BattleLog() const override { return Live.BattleLog; }
  std::shared_ptr<ISetup> Setup() const override { return Live.Setup; }
  std::shared_ptr<IPlayerSeasonPassData> PlayerSeasonPassData() const override { return nullptr; }
  std::shared_ptr<IPlayersInfo> PlayersInfo() const override { return nullptr; }
  Root& Live;
};
// Only the game settings are real. They are read through the static data on each call, so a
// setting changed during a test is seen.
struct NoStaticModel : StaticModel {
  explicit NoStaticModel(StaticData& data) : Data(data) {}
  Halvik::GraphicFiles* GraphicFiles() const override { return nullptr; }
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return nullptr; }
  LazyContainer& GameSettings() const override { return *Data.GameSettings; }
  StaticData& Data;
};
struct Adapter : ModelAdapter {
  Adapter(Root& live, Zemlo::StaticData& data)
      : ModelAdapter(std::make_unique<GameModel>(live), std::make_unique<NoStaticModel>(data)), Live(live) {}
  Data::Root& GetDataRoot() const override { return Live; }
  // The gift is ignored: each one gives ItemConfigs(3), so tests cannot tell rewards apart by
  // their content.
  std::function<ItemConfigs(const Gift&)> GetGiftRewards() const override {
    return [](const Gift&) { return ItemConfigs(3); };
  }
  Root& Live;
};

}  // namespace Zemlo

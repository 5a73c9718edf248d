/*
 * Serves the running game's data to the features through the model interfaces they expect. Two
 * adapters do the work: one reads the live Root, the other the StaticData, and both look values up
 * when asked instead of keeping copies. GameModel hands them to its ModelAdapter base on
 * construction, so the DataProvider service must exist before that.
 */
#include "app/live/GameModel.h"

#include "framework/core/ServiceLocator.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/seasons/PlayerSeasonPass.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/league/Season.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Setup.h"

namespace Wavecrest {

namespace {

class LiveModel : public GameplayModel {
 public:
  explicit LiveModel(std::shared_ptr<Root> root) : _root(std::move(root)) {}

  std::int32_t UpdateNumber() const override { return _root->UpdateNumber(); }
  // Returns a reference, so a caller that writes to it changes Root itself.
  Connection::Model::ServerTimestamp& ServerTimestamp() const override { return _root->ServerTimestamp; }
  std::shared_ptr<IPlayer> Player() const override { return _root->Player; }
  std::shared_ptr<ISeason> Season() const override { return _root->Season; }
  std::shared_ptr<IChestResult> ChestResult() const override { return nullptr; }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return _root->PlayerItems; }
  std::shared_ptr<IBattleLog> BattleLog() const override { return _root->BattleLog; }
  std::shared_ptr<ISetup> Setup() const override { return _root->Setup; }
  std::shared_ptr<IPlayerSeasonPassData> PlayerSeasonPassData() const override {
    // Until Root has a player, the season pass is null too; the check keeps a null player from
    // being dereferenced.
    return _root->Player ? _root->Player->SeasonPassData : nullptr;
  }
  std::shared_ptr<IPlayersInfo> PlayersInfo() const override { return _root->PlayersInfo; }

 private:
  const std::shared_ptr<Root> _root;
};

class LiveStaticModel : public StaticModel {
 public:
  explicit LiveStaticModel(std::shared_ptr<StaticData> data) : _data(std::move(data)) {}

  Halvik::GraphicFiles* GraphicFiles() const override { return nullptr; }
  IStaticChests* Chests() const override { return nullptr; }
  // The raw pointer belongs to StaticData, which the shared pointer in _data keeps alive for as
  // long as this model exists.
  IStaticItems* Items() const override { return _data->StaticItems.get(); }
  LazyContainer& GameSettings() const override { return *_data->GameSettings; }

 private:
  const std::shared_ptr<StaticData> _data;
};

const DataProvider& Provider() {
  return *Services::Core()->GetService<DataProvider>();
}

}  // namespace

GameModel::GameModel()
    : ModelAdapter(std::make_unique<LiveModel>(Provider().Root),
                   std::make_unique<LiveStaticModel>(Provider().StaticData)) {}

Data::Root& GameModel::GetDataRoot() const {
  return *Provider().Root;
}

// No screen opens gifts yet.
std::function<ItemConfigs(const Gift&)> GameModel::GetGiftRewards() const {
  // Returns a callable that gives an empty ItemConfigs for every gift; an empty std::function
  // would throw when called.
  return [](const Gift&) { return ItemConfigs(); };
}

}  // namespace Wavecrest

#pragma once

#include <concepts>

#include "game/model/Live.h"
#include "parts/core/contracts/ISocialNewsGameplayModel.h"
#include "parts/core/model/ModelAdapter.h"
#include "services/accounts/IAccountsGameplayModel.h"

namespace Zemlo {

class Root;
class StaticData;

// The live data that every product gives to the features.
class ZemloGameplayModel : public GameplayModel, public IAccountsGameplayModel, public ISocialNewsGameplayModel {
 public:
  std::int32_t UpdateNumber() const override;
  Connection::Model::ServerTimestamp& ServerTimestamp() const override;
  std::shared_ptr<IPlayer> Player() const override;
  std::shared_ptr<ISeason> Season() const override;
  std::shared_ptr<IBattleLog> BattleLog() const override;
  std::shared_ptr<ISetup> Setup() const override;
  std::shared_ptr<IPlayerSeasonPassData> PlayerSeasonPassData() const override;
  std::shared_ptr<IPlayersInfo> PlayersInfo() const override;
  std::shared_ptr<IPlayerMessages> PlayerMessages() const override;
  std::shared_ptr<Parts::PlatformAccounts> PlatformAccounts() const override;

 protected:
  Root& Live() const;  // throws before the game's data exists

 private:
  mutable std::shared_ptr<Root> _root;
};

// The static data that every product gives to the features.
class ZemloStaticModel : public StaticModel {
 public:
  Halvik::GraphicFiles* GraphicFiles() const override;
  LazyContainer& GameSettings() const override;

 protected:
  StaticData& Configuration() const;  // throws before the game's data exists

 private:
  mutable std::shared_ptr<StaticData> _data;
};

// The part of FerrowModelAdapter that does not depend on the model classes.
class FerrowModelAdapterBase : public ModelAdapter {
 public:
  Data::Root& GetDataRoot() const override;
  // The function returns a gift's items, then its other rewards, without those that no item view can show.
  std::function<ItemConfigs(const Gift&)> GetGiftRewards() const override;

 protected:
  using ModelAdapter::ModelAdapter;
};

// Exposes the game's data to the features through a product's two model classes.
template <std::derived_from<ZemloGameplayModel> TGameplay, std::derived_from<ZemloStaticModel> TStatic>
class FerrowModelAdapter : public FerrowModelAdapterBase {
 protected:
  FerrowModelAdapter() : FerrowModelAdapterBase(std::make_unique<TGameplay>(), std::make_unique<TStatic>()) {}
};

}  // namespace Zemlo

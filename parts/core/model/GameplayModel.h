#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "framework/core/IEventData.h"
#include "framework/net/model/Root.h"

namespace Halvik {
class GraphicFiles;
class LazyContainer;
}  // namespace Halvik

namespace Parts {

class IBattleLog;
class IChestResult;
class IPlayer;
class IPlayerInventory;
class IPlayersInfo;
class IPlayerSeasonPassData;
class ISeason;
class ISetup;
class IStaticChests;
class IStaticItems;

// The features' view of the live data. Accessors return null for data that has not been received.
class GameplayModel {
 public:
  virtual ~GameplayModel() = default;

  virtual std::int32_t UpdateNumber() const = 0;  // number of the last merge
  virtual Connection::Model::ServerTimestamp& ServerTimestamp() const = 0;
  virtual std::shared_ptr<IPlayer> Player() const = 0;
  virtual std::shared_ptr<ISeason> Season() const = 0;
  virtual std::shared_ptr<IChestResult> ChestResult() const = 0;
  virtual std::shared_ptr<IPlayerInventory> PlayerInventory() const = 0;
  virtual std::shared_ptr<IBattleLog> BattleLog() const = 0;
  virtual std::shared_ptr<ISetup> Setup() const = 0;
  virtual std::shared_ptr<IPlayerSeasonPassData> PlayerSeasonPassData() const = 0;
  virtual std::shared_ptr<IPlayersInfo> PlayersInfo() const = 0;

  // An interface under which changed data is published, so that features can subscribe to e.g. IPlayer without knowing
  // the game's class.
  struct Contract {
    const std::type_info* Type = nullptr;
    std::shared_ptr<void> (*As)(const std::shared_ptr<IEventData>& data) = nullptr;  // null if the type does not match

    template <class T>
    static Contract Of() {
      return {&typeid(T), [](const std::shared_ptr<IEventData>& data) -> std::shared_ptr<void> {
                return std::dynamic_pointer_cast<T>(data);
              }};
    }
  };
  // The first matching contract is used. Overrides should put their own contracts first.
  virtual std::vector<Contract> Contracts() const;
};

// The features' view of the static data.
class StaticModel {
 public:
  virtual ~StaticModel() = default;

  virtual Halvik::GraphicFiles* GraphicFiles() const = 0;
  virtual IStaticChests* Chests() const = 0;
  virtual IStaticItems* Items() const = 0;
  virtual LazyContainer& GameSettings() const = 0;
};

}  // namespace Parts

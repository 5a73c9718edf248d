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

// The live data as features see it. What the server has not sent yet is none.
class GameplayModel {
 public:
  virtual ~GameplayModel() = default;

  virtual std::int32_t UpdateNumber() const = 0;  // of the last merge
  virtual Connection::Model::ServerTimestamp& ServerTimestamp() const = 0;
  virtual std::shared_ptr<IPlayer> Player() const = 0;
  virtual std::shared_ptr<ISeason> Season() const = 0;
  virtual std::shared_ptr<IChestResult> ChestResult() const = 0;
  virtual std::shared_ptr<IPlayerInventory> PlayerInventory() const = 0;
  virtual std::shared_ptr<IBattleLog> BattleLog() const = 0;
  virtual std::shared_ptr<ISetup> Setup() const = 0;
  virtual std::shared_ptr<IPlayerSeasonPassData> PlayerSeasonPassData() const = 0;
  virtual std::shared_ptr<IPlayersInfo> PlayersInfo() const = 0;

  // A type under which changed data is published: features listen to IPlayer without knowing the game's class.
  struct Contract {
    const std::type_info* Type = nullptr;
    std::shared_ptr<void> (*As)(const std::shared_ptr<IEventData>& data) = nullptr;  // none: the data is no such thing

    template <class T>
    static Contract Of() {
      return {&typeid(T), [](const std::shared_ptr<IEventData>& data) -> std::shared_ptr<void> {
                return std::dynamic_pointer_cast<T>(data);
              }};
    }
  };
  // The first that fits counts. A product with more puts its own in front of these.
  virtual std::vector<Contract> Contracts() const;
};

// The configuration as features see it.
class StaticModel {
 public:
  virtual ~StaticModel() = default;

  virtual Halvik::GraphicFiles* GraphicFiles() const = 0;
  virtual IStaticChests* Chests() const = 0;
  virtual IStaticItems* Items() const = 0;
  virtual LazyContainer& GameSettings() const = 0;
};

}  // namespace Parts

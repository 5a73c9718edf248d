#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Bridge.h"

// Player interfaces for features. The game's classes implement them; features never use those classes directly.

namespace Parts {

// The player's common counters. The game defines their wire keys.
class IPlayer : public Bridge {
 public:
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> GuildId;  // 0 if not in a guild
  PrimitiveBuffered<std::int64_t> Gems;
  PrimitiveBuffered<std::int32_t> Level;
  PrimitiveBuffered<std::int64_t> Energy;
  PrimitiveBuffered<std::int32_t> Shields;
  PrimitiveBuffered<std::int64_t> Xp;
  PrimitiveBuffered<std::int64_t> SoftCurrency;
  Primitive<std::string> Name;
};

class IPlayerInfo {
 public:
  virtual ~IPlayerInfo() = default;
};

class IPlayersInfo {
 public:
  virtual ~IPlayersInfo() = default;
  std::shared_ptr<IPlayerInfo> GetPlayer(std::int64_t id) const { return FindPlayer(id); }

 protected:
  virtual std::shared_ptr<IPlayerInfo> FindPlayer(std::int64_t id) const = 0;
};

class IPlayerItem {
 public:
  virtual ~IPlayerItem() = default;
  virtual std::uint64_t StaticItemId() const = 0;
  virtual std::int64_t ItemAmount() const = 0;
};

class IPlayerInventory {
 public:
  virtual ~IPlayerInventory() = default;
  virtual std::shared_ptr<IPlayerItem> GetItem(std::uint64_t staticItemId) const = 0;
  virtual std::vector<std::shared_ptr<IPlayerItem>> GetAllItems() const = 0;
};

class IPlayerSeasonPassData {
 public:
  virtual ~IPlayerSeasonPassData() = default;
  virtual bool IsPremiumActive(std::int64_t timestamp) const = 0;
};

}  // namespace Parts

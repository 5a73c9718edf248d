/*
 * Read-only interfaces for walking through battle data from the top down: the log gives battles,
 * as a list or by id, a battle gives its lines, and a line index leads to the fighters there.
 */
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Parts {

class IFighterLog {
 public:
  // Virtual, so that an implementation can be deleted through a pointer to the interface.
  virtual ~IFighterLog() = default;
  virtual std::int64_t GetId() const = 0;
  virtual std::int32_t GetTeamNumber() const = 0;  // 1 or 2
  virtual bool IsLineOwner() const = 0;
};

// The fighters on one line.
class IFighters {
 public:
  virtual ~IFighters() = default;
  // The map is returned by value, so changing its entries leaves the source alone, but the
  // fighters in it are shared.
  virtual std::map<std::int64_t, std::shared_ptr<IFighterLog>> GetAllFighters() const = 0;
};

class IBattleLines {
 public:
  virtual ~IBattleLines() = default;
  virtual std::shared_ptr<IFighters> GetFighters(std::int32_t lineIndex) const = 0;
};

class IBattle {
 public:
  virtual ~IBattle() = default;
  virtual std::int64_t GetId() const = 0;
  virtual std::shared_ptr<IBattleLines> GetBattleLines() const = 0;
  virtual std::vector<std::string> GetBattleTags(std::int32_t lineIndex) const = 0;
};

class IBattleLog {
 public:
  virtual ~IBattleLog() = default;
  virtual std::vector<std::shared_ptr<IBattle>> GetBattles() const = 0;
  virtual std::shared_ptr<IBattle> GetBattleById(std::int64_t battleId) const = 0;
};

}  // namespace Parts

/*
 * Holds what a battle knows about its lines: who fought on them and their points. BattleLines
 * leads from a line index to Fighters, and that leads from a player id to the player's record, so
 * a player on two lines has two separate records. The interfaces let other code read the fighters
 * without knowing these classes.
 */
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "framework/data/Array.h"
#include "framework/data/MapFromArray.h"
#include "parts/core/contracts/BattleContracts.h"

namespace Zemlo {

// One player's record on one line.
class FighterLog : public Bridge, public IFighterLog {
 public:
  Primitive<std::int64_t> Id;  // less than 1 for a dummy
  Primitive<std::string> NameData;
  Primitive<std::int64_t> Score;
  Primitive<std::int32_t> Team;  // 1 or 2
  // Only the value 1 makes the fighter an owner, as IsLineOwner checks.
  Primitive<std::int32_t> LineOwner;
  Primitive<std::int64_t> ShieldsCrushed;
  Primitive<std::int64_t> ShieldCrushedTimestamp;  // when the last shield was broken
  Primitive<std::string> CountryCode;
  Primitive<std::uint64_t> Emoji;

  std::string Name() const;
  std::int64_t GetId() const override { return Id.Value(); }
  std::int32_t GetTeamNumber() const override { return Team.Value(); }
  bool IsLineOwner() const override { return LineOwner.Value() == 1; }
};

class Fighters : public MapFromArray<std::int64_t, FighterLog>, public IFighters {
 public:
  std::int32_t Key = 0;  // line index
  void SetKey(std::int32_t key) { Key = key; }

  std::map<std::int64_t, std::shared_ptr<IFighterLog>> GetAllFighters() const override;

 protected:
  // The key is taken from the record itself, so a fighter is looked up by player id.
  std::int64_t GetKey(const FighterLog& fighter) const override { return fighter.Id.Value(); }
};

class BattleLines : public Map<std::int32_t, Fighters>, public IBattleLines {
 public:
  BattleLines() { UseLastUpdatedMembers = true; }
  std::shared_ptr<IFighters> GetFighters(std::int32_t lineIndex) const override { return Get(lineIndex); }
};

class LinePoints : public Array<std::int32_t> {
 public:
  std::int32_t Key = 0;  // line index
  void SetKey(std::int32_t key) { Key = key; }
};

class LinesPoints : public Map<std::int32_t, LinePoints> {};

}  // namespace Zemlo

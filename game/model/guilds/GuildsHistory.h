/*
 * Models the past of guilds as a map from key to history, where each history owns lists of
 * trophies, top players and divisions and may have one legendary battle. These parts are separate
 * shared pointers that start as null, so a reader has to check each one. Key and Index are not in
 * the field tables; they are set through SetKey and SetIndex.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Array.h"
#include "framework/data/Map.h"

namespace Zemlo {

// Season comes first and so has the value zero. Reordering the enumerators would give zero another
// meaning.
enum class GuildHistoryTrophyType { Season, Zone, Global };

class GuildHistoryTrophy : public Bridge {
 public:
  Primitive<std::int64_t> StaticId;
  std::int32_t SeasonNo = 0;
  Primitive<std::int32_t> DivisionNo;
  Primitive<std::int32_t> Place;
  Primitive<GuildHistoryTrophyType> Type;

  std::int32_t Index = 0;  // the position among the guild's trophies
  // Stores the index unchanged, so the first trophy has 0, unlike a league table's Place, which
  // starts at 1.
  void SetIndex(std::int32_t index) { Index = index; }
};

class GuildHistoryTopPlayer : public Bridge {
 public:
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> Killed;
  Primitive<std::int64_t> Mvps;
  Primitive<std::int64_t> Seasons;
};

class GuildDivision : public Bridge {
 public:
  Primitive<std::int32_t> SeasonNo;
  Primitive<std::int32_t> DivisionNo;
};

class GuildLegendaryParticipant : public Bridge {
 public:
  std::int64_t Id = 0;
  std::int32_t Points = 0;
  std::int64_t Score = 0;
  std::int32_t Shields = 0;
  std::int32_t Online = 0;
};

// The greatest battle that the guild has fought.
class LegendaryBattle : public Bridge {
 public:
  std::int64_t Date = 0;
  std::shared_ptr<GuildLegendaryParticipant> Guild1;
  std::shared_ptr<GuildLegendaryParticipant> Guild2;
};

class GuildHistory : public Bridge {
 public:
  std::int64_t Key = 0;
  std::shared_ptr<Array<GuildHistoryTrophy>> Trophies;
  std::shared_ptr<Array<GuildHistoryTopPlayer>> TopPlayers;
  std::shared_ptr<Array<GuildDivision>> Divisions;
  // The field hides the class of the same name within this scope, hence the qualified type.
  std::shared_ptr<Zemlo::LegendaryBattle> LegendaryBattle;

  void SetKey(std::int64_t key) { Key = key; }
};

class GuildsHistory : public Map<std::int64_t, GuildHistory> {};

}  // namespace Zemlo

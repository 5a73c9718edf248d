#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/Map.h"
#include "game/model/battle/BattleLines.h"
#include "game/model/battle/Crit.h"
#include "parts/core/gifts/GiftTypes.h"
#include "parts/core/model/BattleTags.h"

namespace Zemlo {

class BattleActionsBase;

enum class BattleType { None, Battle, BossEvent, Tournament };

// A fight of two guilds, on lines that begin one after the other.
class Battle : public Bridge, public IBattle {
 public:
  Battle();
  ~Battle() override;

  std::int64_t Id = 0;
  bool WasFullUpdate = false;  // the last update with fighters had all lines

  Primitive<std::int64_t> Guild1Id, Guild2Id;
  Primitive<std::int32_t> LineDurationSec;
  Primitive<std::int32_t> LinesCount;
  Primitive<std::int32_t> TotalScore1, TotalScore2;
  Primitive<std::int32_t> FinishedLinesCount;
  Primitive<std::int32_t> SeasonDay;
  Primitive<std::int64_t> ScoreSum1, ScoreSum2;  // of the line that ended last
  Primitive<std::int64_t> LiveTimestamp;         // when the first line begins
  std::shared_ptr<BattleLines> Lines;
  std::shared_ptr<Zemlo::CritAttack> CritAttack;
  Primitive<std::int64_t> EndTimestamp;  // of an event's battle
  Primitive<std::int64_t> EventId;
  Primitive<std::int64_t> MessageId;  // of the last message that was received of it
  std::shared_ptr<Zemlo::LinesPoints> LinesPoints;
  std::shared_ptr<Array<std::int32_t>> LineResults;  // above 0: won by guild 1, below 0: by guild 2
  Primitive<BattleGuildSide> Guild1Side, Guild2Side;
  Primitive<float> SkirmishBonForGuild1, SkirmishBonForGuild2;
  std::shared_ptr<Parts::BattleTagLines> BattleTagLines;

  void SetKey(std::int64_t key) { Id = key; }
  std::int64_t GetId() const override { return Id; }
  std::shared_ptr<IBattleLines> GetBattleLines() const override { return Lines; }
  std::vector<std::string> GetBattleTags(std::int32_t lineIndex) const override;

  BattleType Type() const;
  // For a part of this battle that came without its type.
  void SetType(const Battle* battle);

  // Who answers all questions about this battle; none when no feature knows battles of this type. Lives as long as the
  // battle keeps its type.
  BattleActionsBase* Actions();
  template <class T>
  T* GetActions() {
    return dynamic_cast<T*>(Actions());
  }

  void Clear() override;

 protected:
  bool UpdateInternal(Bridge& other, bool keepDeleted) override;
  void OnUpdate() override;

 private:
  friend struct BattleTable;
  Primitive<std::string> _type;
  std::unique_ptr<BattleActionsBase> _actions;
};

// Every battle that the client has heard of.
class BattleLog : public Map<std::int64_t, Battle>, public IBattleLog {
 public:
  std::shared_ptr<Battle> GetBattle(std::int64_t id) const { return Get(id); }
  std::vector<std::shared_ptr<Battle>> GetAllBattles() const;
  std::shared_ptr<IBattle> GetBattleById(std::int64_t battleId) const override { return Get(battleId); }
  std::vector<std::shared_ptr<IBattle>> GetBattles() const override;

  std::shared_ptr<FighterLog> GetAnyBattleFighter(std::int64_t playerId) const;
  bool IsBattleLoaded(std::int64_t id) const;  // with all its lines

  // The next lists of fighters replace those that are held, if others are on them.
  void MarkAllBattleFightersDirty();
};

}  // namespace Zemlo

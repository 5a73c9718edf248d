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

// A battle between two guilds, fought on consecutive lines.
class Battle : public Bridge, public IBattle {
 public:
  Battle();
  ~Battle() override;

  std::int64_t Id = 0;
  bool WasFullUpdate = false;  // the last update with fighters included all lines

  Primitive<std::int64_t> Guild1Id, Guild2Id;
  Primitive<std::int32_t> LineDurationSec;
  Primitive<std::int32_t> LinesCount;
  Primitive<std::int32_t> TotalScore1, TotalScore2;
  Primitive<std::int32_t> FinishedLinesCount;
  Primitive<std::int32_t> SeasonDay;
  Primitive<std::int64_t> ScoreSum1, ScoreSum2;  // scores of the last finished line
  Primitive<std::int64_t> LiveTimestamp;         // start of the first line
  std::shared_ptr<BattleLines> Lines;
  std::shared_ptr<Zemlo::CritAttack> CritAttack;
  Primitive<std::int64_t> EndTimestamp;  // event battles only
  Primitive<std::int64_t> EventId;
  Primitive<std::int64_t> MessageId;  // id of the last message received for this battle
  std::shared_ptr<Zemlo::LinesPoints> LinesPoints;
  std::shared_ptr<Array<std::int32_t>> LineResults;  // positive: guild 1 won; negative: guild 2 won
  Primitive<BattleGuildSide> Guild1Side, Guild2Side;
  Primitive<float> SkirmishBonForGuild1, SkirmishBonForGuild2;
  std::shared_ptr<Parts::BattleTagLines> BattleTagLines;

  void SetKey(std::int64_t key) { Id = key; }
  std::int64_t GetId() const override { return Id; }
  std::shared_ptr<IBattleLines> GetBattleLines() const override { return Lines; }
  std::vector<std::string> GetBattleTags(std::int32_t lineIndex) const override;

  BattleType Type() const;
  // Makes the next update replace each fighter list whose ids differ, instead of merging into it.
  void MarkFightersDirty();
  // Copies the type into a partial update that lacks it.
  void SetType(const Battle* battle);

  // Returns the query object for this battle, or null if no feature handles its type. Valid until the type changes.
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

// All battles known to the client.
class BattleLog : public Map<std::int64_t, Battle>, public IBattleLog {
 public:
  std::shared_ptr<Battle> GetBattle(std::int64_t id) const { return Get(id); }
  std::vector<std::shared_ptr<Battle>> GetAllBattles() const;
  std::shared_ptr<IBattle> GetBattleById(std::int64_t battleId) const override { return Get(battleId); }
  std::vector<std::shared_ptr<IBattle>> GetBattles() const override;

  std::shared_ptr<FighterLog> GetAnyBattleFighter(std::int64_t playerId) const;
  bool IsBattleLoaded(std::int64_t id) const;  // true if all its lines are loaded

  void MarkAllBattleFightersDirty();
};

}  // namespace Zemlo

#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "framework/data/Map.h"

namespace Zemlo {

// How often the player has done what each type of quest asks for. Quests of one type share a counter.
class PlayerQuestProgress : public Map<std::int32_t, std::uint64_t> {};

// The player's record of a quest group. A quest's number is its place in the group; see StaticQuestsGroup::NumberOf.
class PlayerQuest : public Bridge {
 public:
  std::uint64_t Key = 0;
  Primitive<std::uint64_t> GroupId;
  Primitive<std::uint64_t> RewardsTaken;  // one bit per quest
  std::shared_ptr<PlayerQuestProgress> Progress;
  Primitive<std::uint64_t> QuestsCompleted;  // one bit per quest
  Primitive<std::int32_t> GroupReward;
  Primitive<std::uint64_t> Points;
  Primitive<std::uint64_t> MilestonesTaken;  // one bit per milestone
  Primitive<std::int64_t> EndTimestamp;      // of a newcomer's group

  void SetKey(std::uint64_t key) { Key = key; }

  bool IsRewardTaken(std::int32_t number) const { return IsSet(RewardsTaken, number); }
  bool IsQuestCompleted(std::int32_t number) const { return IsSet(QuestsCompleted, number); }
  bool IsMilestoneTaken(std::int32_t index) const { return IsSet(MilestonesTaken, index); }
  bool IsGroupRewardTaken() const { return GroupReward.Value() > 0; }
  std::uint64_t GetProgress(std::int32_t typeId) const { return Progress ? Progress->Get(typeId) : 0; }

 private:
  static bool IsSet(const Primitive<std::uint64_t>& bits, std::int32_t number) {
    return (bits.Value() >> (static_cast<std::uint32_t>(number) % 64) & 1) != 0;
  }
};

namespace Model {

// The player's records by group.
class PlayerQuests : public Map<std::uint64_t, PlayerQuest> {};

}  // namespace Model

// The quest that was completed last, or 0 once the player has seen it. A bare number on the wire.
class CompletedQuest : public Bridge {
 public:
  std::uint64_t Value() const { return _value; }
  void Clear() override;

  // Returns the quests completed since the last call. One event may report several.
  std::vector<std::uint64_t> TakeReported() { return std::exchange(_reported, {}); }

  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const { WriteValue(writer, _value); }

 protected:
  bool UpdateInternal(Bridge& other, bool keepDeleted) override;

 private:
  std::uint64_t _value = 0;
  std::vector<std::uint64_t> _reported;
};

}  // namespace Zemlo

#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <typeinfo>
#include <vector>

namespace Zemlo {

namespace UniversalRanking {

// Whom a ranking compares.
enum class RankingType { Unknown, Guilds, Players };

}  // namespace UniversalRanking

class IRankingLadderEntry {
 public:
  virtual ~IRankingLadderEntry() = default;

  virtual std::int64_t GetScore() const = 0;
  virtual std::int64_t GetId() const = 0;  // of the player or the guild
};

// A ladder with the player's own rank. `myId` is the id of the player or of the player's guild.
class IRanking {
 public:
  using Entries = std::vector<std::shared_ptr<const IRankingLadderEntry>>;  // best first

  virtual ~IRanking() = default;

  virtual UniversalRanking::RankingType GetRankingType() const = 0;
  virtual Entries GetRankingData() const = 0;
  virtual std::optional<std::int32_t> GetMyRank(std::int64_t myId) const = 0;
  virtual std::optional<std::int64_t> GetMyScore(std::int64_t myId) const = 0;
};

// Names a ranking. Each feature derives its own class.
class IRankingId {
 public:
  virtual ~IRankingId() = default;

  bool operator==(const IRankingId& other) const { return typeid(*this) == typeid(other) && HasSameValue(other); }

 protected:
  virtual bool HasSameValue(const IRankingId& other) const = 0;  // `other` is of the same class
};

template <class TEnum>
class EnumRankingId : public IRankingId {
 public:
  explicit EnumRankingId(TEnum type) : Type(type) {}

  const TEnum Type;

 protected:
  bool HasSameValue(const IRankingId& other) const override {
    return Type == static_cast<const EnumRankingId&>(other).Type;
  }
};

// The global rankings of the season's events.
enum class GlobalRanking { Unknown, BossEventGlobal, HitThreeEventGlobal, LotteryEventGlobal, BossEventGuildGlobal };

}  // namespace Zemlo

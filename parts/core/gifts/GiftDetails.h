/*
 * Describes what a battle paid out, split by achievement. GiftDetails holds one optional reward
 * object per achievement, and a null pointer means that the reward was missed or not sent. The
 * amounts sit in the common base class, while the subclasses differ only in the text tags they
 * return, so code that displays rewards can treat a list of them alike.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "framework/data/Bridge.h"

namespace Parts {

// The reward for one battle achievement.
class GiftDetailsReward : public Bridge {
 public:
  Primitive<std::int64_t> Xp;
  Primitive<std::int64_t> Energy;
  Primitive<std::int64_t> SeasonPoints;

  // Returns a view, so an override must return text that outlives the call, such as a literal. A
  // view of a local string would dangle.
  virtual std::string_view TypeTag() const = 0;
  // Empty unless overridden, so callers must cope with a reward that has no description. Of the
  // types below, only the tank and the champion provide one.
  virtual std::string_view DescriptionTag() const { return {}; }
  // One positive amount is enough; zero and negative amounts do not count.
  bool HasAnyRewards() const { return Xp.Value() > 0 || Energy.Value() > 0 || SeasonPoints.Value() > 0; }
};

struct BattleGiftDetailsReward : GiftDetailsReward {
  std::string_view TypeTag() const override { return "T_SUMMARY_DETAILS_BATTLE_PARTICIPATION"; }
};
struct BattleWinGiftDetailsReward : GiftDetailsReward {
  std::string_view TypeTag() const override { return "T_SUMMARY_DETAILS_BATTLE_WIN"; }
};
// Its tag ends in OUTPOST_BEST, while the plain OUTPOST tag belongs to LineSecond.
struct LineFirstGiftDetailsReward : GiftDetailsReward {
  std::string_view TypeTag() const override { return "T_SUMMARY_DETAILS_OUTPOST_BEST"; }
};
struct LineSecondGiftDetailsReward : GiftDetailsReward {
  std::string_view TypeTag() const override { return "T_SUMMARY_DETAILS_OUTPOST"; }
};
struct TankGiftDetailsReward : GiftDetailsReward {
  std::string_view TypeTag() const override { return "T_CHARGER"; }
  std::string_view DescriptionTag() const override { return "T_SUMMARY_DETAILS_CHARGER_INFO"; }
};
struct ChampionGiftDetailsReward : GiftDetailsReward {
  std::string_view TypeTag() const override { return "T_CHAMPION"; }
  std::string_view DescriptionTag() const override { return "T_SUMMARY_DETAILS_CHAMPION_INFO"; }
};
struct DivisionGiftDetailsReward : GiftDetailsReward {
  std::string_view TypeTag() const override { return "T_DIVISION_REWARD"; }
};

// A battle's rewards by achievement.
class GiftDetails : public Bridge {
 public:
  enum class ScoringMode { Default, EachLineGrantsPoints };

  std::shared_ptr<BattleGiftDetailsReward> Battle;
  std::shared_ptr<BattleWinGiftDetailsReward> WinBattle;
  std::shared_ptr<LineFirstGiftDetailsReward> LineFirst;
  std::shared_ptr<LineSecondGiftDetailsReward> LineSecond;
  std::shared_ptr<TankGiftDetailsReward> Tank;
  std::shared_ptr<ChampionGiftDetailsReward> Champion;
  // Optional in a stronger sense than the others: if it is null, GetAll leaves the entry out
  // instead of listing a null.
  std::shared_ptr<DivisionGiftDetailsReward> Division;

  using Rewards = std::vector<std::shared_ptr<GiftDetailsReward>>;
  // Returns one entry per achievement that applies in this mode; missed ones are null.
  Rewards GetAll(ScoringMode mode) const;
  // Like GetAll, but with empty rewards instead of nulls.
  Rewards GetAllOrDefaults(ScoringMode mode) const;
};

}  // namespace Parts

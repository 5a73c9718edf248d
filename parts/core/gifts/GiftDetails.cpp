/*
 * Reads a battle's rewards, one object per achievement, and lists them in a fixed display order.
 * The reward types share the three amounts bound in the base table and add no keys of their own.
 * GetAllOrDefaults fills the gaps in a temporary copy and then runs GetAll on it, so both lists
 * follow the same order and mode.
 */
#include "parts/core/gifts/GiftDetails.h"

namespace Parts {

TYPE(GiftDetailsReward, Bridge) {
  Member("xp", &GiftDetailsReward::Xp);
  Member("en", &GiftDetailsReward::Energy);
  Member("spass", &GiftDetailsReward::SeasonPoints);
}
TYPE(BattleGiftDetailsReward, GiftDetailsReward) {}
TYPE(BattleWinGiftDetailsReward, GiftDetailsReward) {}
TYPE(LineFirstGiftDetailsReward, GiftDetailsReward) {}
TYPE(LineSecondGiftDetailsReward, GiftDetailsReward) {}
TYPE(TankGiftDetailsReward, GiftDetailsReward) {}
TYPE(ChampionGiftDetailsReward, GiftDetailsReward) {}
TYPE(DivisionGiftDetailsReward, GiftDetailsReward) {}

TYPE(GiftDetails, Bridge) {
  Member("Battle", &GiftDetails::Battle);
  Member("WinBattle", &GiftDetails::WinBattle);
  Member("Line1st", &GiftDetails::LineFirst);
  Member("Line2nd", &GiftDetails::LineSecond);
  Member("Tank", &GiftDetails::Tank);
  Member("Champion", &GiftDetails::Champion);
  Member("Division", &GiftDetails::Division);
}

namespace {

template <class T>
std::shared_ptr<T> OrDefault(const std::shared_ptr<T>& reward) {
  // Creates the concrete type T, because GiftDetailsReward is abstract and the default must still
  // return the right tags.
  return reward ? reward : std::make_shared<T>();
}

}  // namespace

GiftDetails::Rewards GiftDetails::GetAll(ScoringMode mode) const {
  // This mode leaves out WinBattle, LineSecond and Division, even if they were sent.
  if (mode == ScoringMode::EachLineGrantsPoints) return {Battle, LineFirst, Tank, Champion};
  Rewards rewards{Battle, WinBattle, LineFirst, LineSecond, Tank, Champion};
  if (Division) rewards.insert(rewards.begin(), Division);
  return rewards;
}

GiftDetails::Rewards GiftDetails::GetAllOrDefaults(ScoringMode mode) const {
  GiftDetails full;
  full.Battle = OrDefault(Battle);
  full.WinBattle = OrDefault(WinBattle);
  full.LineFirst = OrDefault(LineFirst);
  full.LineSecond = OrDefault(LineSecond);
  full.Tank = OrDefault(Tank);
  full.Champion = OrDefault(Champion);
  // Stays null if it was not sent; a default here would make GetAll put a division entry in front
  // of every list.
  full.Division = Division;
  return full.GetAll(mode);
}

}  // namespace Parts

/*
 * Finds the level for an amount of experience and describes the rewards for a level-up. The
 * incoming map goes from level to experience, so each update builds a list sorted by experience
 * for the search. That list must be rebuilt or cleared together with the map.
 */
#include "game/model/player/Levels.h"

#include "game/model/session/Tutorial.h"

namespace Zemlo {

TYPE(LevelUpStatChange, Bridge) {
  ByPosition();
  Member("previous", &LevelUpStatChange::Previous);
  Member("current", &LevelUpStatChange::Current);
}
TYPE(LevelUpRewards, CoreReward) {
  Member("attack", &LevelUpRewards::Attack);
  Member("crit", &LevelUpRewards::Crit);
}

void Levels::OnUpdate() {
  _byXp.clear();
  for (const auto& [level, xp] : Value()) _byXp.emplace_back(xp, level);
  std::ranges::stable_sort(_byXp, {}, &std::pair<std::int64_t, std::int32_t>::first);
}

void Levels::Clear() {
  Map::Clear();
  _byXp.clear();
}

std::int32_t Levels::GetLevelForXp(std::int64_t xp) const {
  if (_byXp.empty()) return 0;
  const auto next = std::ranges::upper_bound(_byXp, xp, {}, &std::pair<std::int64_t, std::int32_t>::first);
  // The entry before the first higher threshold is the level reached. With 0, 100 and 250 for
  // levels 1 to 3, 100 gives level 2. Below the lowest threshold the lowest entry is used.
  return next == _byXp.begin() ? next->second : std::prev(next)->second;
}

void LevelUpRewards::Clear() {
  // During a tutorial the rewards are kept, so callers cannot rely on them being empty after this
  // call.
  if (!IsAnyTutorialActive()) CoreReward::Clear();
}

}  // namespace Zemlo

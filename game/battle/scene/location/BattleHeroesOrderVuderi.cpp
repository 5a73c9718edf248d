/*
 * Splits each team into the fighters that get a hero and the rest, by comparing the teams' total
 * scores. Get turns the two sums into a ratio for the first team and gives the second team one
 * minus that ratio. The ratio comes from the camera settings if a loaded location provides them,
 * otherwise from the first team's share of the points. Split takes fighters from the front of each
 * list, so the incoming order decides who is shown.
 */
#include "engine/math/Saturated.h"
#include "game/battle/scene/camera/CameraMovementSettings.h"
#include "game/battle/scene/location/BattleHeroesOrder.h"
#include "game/battle/scene/location/Location.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

TYPE(BattleHeroesOrder, Component) {}

// Shows more fighters of the team that is ahead.
class BattleHeroesOrderVuderi : public BattleHeroesOrder {
 public:
  Teams Get(std::int64_t battleId, std::int32_t, const BattleData::Fighters& allTeam1,
            const BattleData::Fighters& allTeam2) override {
    const float ratio = GetRatio(battleId, SumOf(allTeam1), SumOf(allTeam2));
    Teams teams;
    Split(allTeam1, ratio, teams.Team1, teams.Additional1);
    Split(allTeam2, 1 - ratio, teams.Team2, teams.Additional2);
    return teams;
  }

 private:
  friend struct BattleHeroesOrderVuderiType;

  static std::int64_t SumOf(const BattleData::Fighters& team) {
    std::int64_t sum = 0;
    for (const BattleData::Fighter& fighter : team) AddSaturated(sum, fighter.CurrentScore);
    return sum;
  }

  float GetRatio(std::int64_t battleId, std::int64_t score1, std::int64_t score2) const {
    const CameraMovementSettings* camera = _location ? _location->CameraSettings() : nullptr;
    if (camera == nullptr) {
      // With both sums at 0 the divisor becomes 1 and the ratio 0, so the first team gets the
      // minimum and the second the maximum.
      return static_cast<float>(score1) / static_cast<float>(std::max<std::int64_t>(score1 + score2, 1));
    }
    BattleActionsBase* queries = QueriesOf(FindBattle(battleId));
    const bool isSkirmish = queries != nullptr && queries->IsSkirmishModeActive(GameServices::GetCurrentTimestamp());
    return camera->GetRatio(score1, score2, isSkirmish);
  }

  void Split(const BattleData::Fighters& all, float ratio, BattleData::Fighters& shown,
             BattleData::Fighters& others) const {
    // With limits of 2 and 11, a ratio of 0.7 adds floor(9 * 0.7) = 6 and shows 8 fighters, while
    // the other team adds floor(9 * 0.3) = 2 and shows 4. The clamp below keeps the count within
    // the size of the team.
    const float more = std::floor(static_cast<float>(_maxVisiblePlayers - _minVisiblePlayers) * ratio);
    const auto count =
        std::clamp<std::ptrdiff_t>(_minVisiblePlayers + static_cast<std::ptrdiff_t>(more), 0, std::ssize(all));
    shown.assign(all.begin(), all.begin() + count);
    others.assign(all.begin() + count, all.end());

    // Players always see their own hero. It has a place of its own, unless they own the line.
    const auto mine = std::ranges::find(others, MyPlayerId(), &BattleData::Fighter::Id);
    if (mine == others.end() || mine->Id == 0) return;
    // An owner trades places with the last fighter shown, so the count stays the same. Any other
    // player is added on top, which makes the list one longer than the count.
    if (mine->LineOwner && !shown.empty()) {
      std::swap(shown.back(), *mine);
    } else {
      shown.push_back(*mine);
      others.erase(mine);
    }
  }

  void OnLocationLoaded(Ref<Location> location) { _location = std::move(location); }

  std::int32_t _minVisiblePlayers = 2;
  std::int32_t _maxVisiblePlayers = 11;
  Ref<Location> _location;
};

TYPE(BattleHeroesOrderVuderi, BattleHeroesOrder) {
  Field("_minVisiblePlayers", &BattleHeroesOrderVuderi::_minVisiblePlayers);
  Field("_maxVisiblePlayers", &BattleHeroesOrderVuderi::_maxVisiblePlayers);
  Handler("OnLocationLoaded", &BattleHeroesOrderVuderi::OnLocationLoaded);
}

}  // namespace Zemlo

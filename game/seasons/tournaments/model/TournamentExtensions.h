#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/model/battle/Battle.h"
#include "game/model/player/Player.h"
#include "game/model/session/Setup.h"
#include "game/seasons/tournaments/model/ScheduledTournamentBattles.h"
#include "parts/core/gifts/Gift.h"

// What the server adds to the records of other features for tournaments. Missing values are 0 or empty, as are those of
// a null record.

namespace Zemlo {

struct BattleExtensions {
  static std::int64_t GetObservesCount(const Battle* battle) {  // the players who watch
    return battle == nullptr ? 0 : battle->GetExtensionData<std::int64_t>("obs");
  }
};

namespace GiftExtensions {

inline std::int64_t StaticTournamentId(const Gift* gift) {
  return gift == nullptr ? 0 : gift->GetExtensionData<std::int64_t>("tournament_id");
}
inline TournamentBattleType BattleTournamentType(const Gift* gift) {
  auto type = TournamentBattleType::None;
  if (gift != nullptr) ReadTextForm(gift->BattleTournamentType.Value(), type);
  return type;
}

}  // namespace GiftExtensions

struct TournamentPlayerExtensions {
  static std::int64_t GetNextObserverRewardTs(const Player* player) {
    return player == nullptr ? 0 : player->GetExtensionData<std::int64_t>("next_observe_ts");
  }
};

struct SetupExtensions {
  static std::uint64_t GetTournamentObserverEnergyReward(const Setup* setup) {
    return setup == nullptr ? 0 : setup->GetExtensionData<std::uint64_t>("observe_en");
  }
  static std::vector<std::string> GetTournamentTypes(const Setup* setup) {  // in display order
    return setup == nullptr ? std::vector<std::string>()
                            : setup->GetExtensionData<std::vector<std::string>>("tournament_modes");
  }
};

}  // namespace Zemlo

#include "parts/core/counters/PlayerDataHandler.h"

#include "engine/base/Type.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/counters/PlayerStats.h"
#include "parts/core/model/GameplayModel.h"

namespace Parts {

TYPE(PlayerDataHandler, DataHandler) {}

template class PlayerStateUpdatesProcessor<EnergyStat>;
template class PlayerStateUpdatesProcessor<GemsStat>;
template class PlayerStateUpdatesProcessor<ShieldsStat>;
template class PlayerStateUpdatesProcessor<XpStat>;

// While the game starts anew the player is there but empty: his counters have not changed.
void PlayerDataHandler::OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) {
  const std::shared_ptr<IPlayer> player = model.Player();
  if (!player || player->Id.Value() == 0) return;
  Compare<PlayerEnergyUpdatedEventData>("PlayerEnergyUpdate", player->Energy.Value(), _energy, updateNumber);
  Compare<PlayerGemsUpdatedEventData>("PlayerGemsUpdate", player->Gems.Value(), _gems, updateNumber);
  Compare<PlayerShieldsUpdatedEventData>("PlayerShieldsUpdate", player->Shields.Value(), _shields, updateNumber);
  Compare<PlayerXpUpdatedEventData>("PlayerXpUpdate", player->Xp.Value(), _xp, updateNumber);
  if (!_changes.empty()) Services::Core()->EventsHub->Rise(std::exchange(_changes, {}));
}

template <class TUpdate>
void PlayerDataHandler::Compare(std::string_view name, std::int64_t value, std::int64_t& saved,
                                std::int32_t updateNumber) {
  const NumericalDiff diff = NumericalDiff{value}.Merge(NumericalDiff{std::exchange(saved, value)}.Reversed());
  if (diff.IsEmpty()) return;
  LoggerFor("PARTS_PLAYER_DATA")
      ->Info(Format("{0} has been updated, update number: {1}, diff: {2}", name, updateNumber, diff.Value));
  _changes.push_back(std::make_shared<TUpdate>(diff.Value, updateNumber));
}

}  // namespace Parts

/*
 * Runs a list of counter checks on the player after each merge and raises the resulting changes
 * together. Each check remembers its own last value, and counters added with AddUpdate run after
 * the four built in here.
 */
#include "parts/core/counters/PlayerDataHandler.h"

#include "engine/base/Type.h"
#include "parts/core/counters/PlayerDataUpdates.h"
#include "parts/core/model/GameplayModel.h"

namespace Parts {

TYPE(PlayerDataHandler, DataHandler) {}

PlayerDataHandler::PlayerDataHandler()
    : _updates{std::make_shared<PlayerEnergyUpdate>(), std::make_shared<PlayerGemsUpdate>(),
               std::make_shared<PlayerShieldsUpdate>(), std::make_shared<PlayerXpUpdate>()} {}

// During a restart the player exists but is empty, which must not be reported as a change.
void PlayerDataHandler::OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) {
  const std::shared_ptr<IPlayer> player = model.Player();
  if (!player || player->Id.Value() == 0) return;
  if (!_logger) _logger = LoggerFor("PARTS_PLAYER_DATA");
  std::vector<std::shared_ptr<IEventData>> changes;
  for (const auto& update : _updates) {
    // Every check must run on every merge, because it also stores the new value; a null result
    // means no change.
    if (auto change = update->CheckAndGenerate(*_logger, updateNumber, *player)) changes.push_back(std::move(change));
  }
  // Raised after the loop, when all counters have already stored their new values.
  if (!changes.empty()) Services::Core()->EventsHub->Rise(std::move(changes));
}

}  // namespace Parts

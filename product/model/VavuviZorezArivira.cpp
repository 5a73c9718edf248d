/*
 * Answers the model contracts by looking up parts of the player's live data and of the static
 * configuration. Each accessor asks Live() or Configuration() again and caches nothing here, so
 * callers get what those hold at the time of the call. Live parts are returned as shared pointers,
 * static ones as raw pointers that carry no ownership.
 */
#include "product/model/VavuviZorezArivira.h"

#include "engine/base/Type.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/model/Root.h"
#include "game/model/player/PlayerItems.h"
#include "game/seasons/rankings/model/EventRankings.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/StaticChests.h"
#include "minigames/arithmetic_run/stages/StageLevels.h"
#include "minigames/arithmetic_run/stages/StageSettings.h"

namespace Wavecrest {

TYPE(VavuviZorezArivira, ModelAdapter) {}

std::shared_ptr<IChestResult> VododiDorurodiZozod::ChestResult() const {
  return Live().Get<Zemlo::ChestResult>();
}
std::shared_ptr<IPlayerInventory> VododiDorurodiZozod::PlayerInventory() const {
  return Live().PlayerItems;
}

std::shared_ptr<Zemlo::Rankings> VododiDorurodiZozod::Rankings() const {
  return Live().Get<Zemlo::Rankings>();
}

std::vector<GameplayModel::Contract> VododiDorurodiZozod::Contracts() const {
  std::vector<Contract> contracts = ZemloGameplayModel::Contracts();
  // Added to the base class's list, not put in its place, so the contracts listed there stay
  // available.
  contracts.push_back(Contract::Of<ArithmeticRun::IMiniGamesPlayer>());
  return contracts;
}
std::shared_ptr<ArithmeticRun::IMiniGamesPlayer> VododiDorurodiZozod::MiniGamesPlayer() const {
  return Live().Get<ArithmeticRun::PlayerArithmeticRun>();
}
std::int32_t VododiDorurodiZozod::CurrentMiniGameLevelId() const {
  const auto player = MiniGamesPlayer();
  // The level after the completed ones: 3 completed stages give 4, and none gives 1. Without a
  // mini-games player the result is 0.
  return player ? player->StagesCompleted.Value() + 1 : 0;
}

IStaticChests* DoveruRevideRovuv::Chests() const {
  return &Configuration().Get<StaticChests>();
}

IStaticItems* DoveruRevideRovuv::Items() const {
  return Configuration().StaticItems.get();
}
ArithmeticRun::IMiniGamesGameSettings* DoveruRevideRovuv::Settings() const {
  // Found among the extensions of the game settings, unlike the groups below, which come from the
  // configuration itself.
  return Configuration().GameSettings->GetExtension<ArithmeticRun::StageSettings>();
}
const ArithmeticRun::IMiniGamesData* DoveruRevideRovuv::Games() const {
  return &Configuration().Get<ArithmeticRun::StaticArithmeticRuns>();
}
const ArithmeticRun::IMiniGamesRewards* DoveruRevideRovuv::Rewards() const {
  return &Configuration().Get<ArithmeticRun::StaticArithmeticRunsRewards>();
}
const ArithmeticRun::IMiniGamesObstacles* DoveruRevideRovuv::Obstacles() const {
  return &Configuration().Get<ArithmeticRun::StaticArithmeticRunObstacles>();
}
const StaticDialogues* DoveruRevideRovuv::Dialogues() const {
  return &Configuration().Get<StaticDialogues>();
}

}  // namespace Wavecrest

#include "app/live/RollController.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/text/ILocalization.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/Game.h"
#include "game/flow/battle/BattleActions.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/battle/BattleActions.h"

namespace Wavecrest {

BattleActions& RollController::Place::Actions() const {
  return *Battle->GetActions<BattleActions>();
}

std::optional<RollController::Place> RollController::Current() const {
  const auto& log = Game::Instance()->DataProvider->Root->BattleLog;
  if (!log) return {};
  const std::int64_t now = GetCurrentTimestamp();
  for (const auto& battle : log->GetAllBattles()) {
    auto* actions = battle->GetActions<BattleActions>();
    if (actions == nullptr || !actions->IsMyBattle()) continue;
    for (std::int32_t line = 0; line < actions->GetLinesCount(); ++line) {
      const auto times = actions->GetLineTimestamps(line);
      if (times.Contains(now)) return Place{battle, line, times.End};
    }
  }
  return {};
}

std::int32_t RollController::Multiplier() const {
  const auto player = Game::Instance()->DataProvider->Root->Player;
  const auto& choices = Game::Instance()->DataProvider->StaticData->GameSettings->RollMultiplierReqEnergy.Value();
  if (!player || !choices) return 1;
  for (const auto& choice : choices->Value()) {
    if (choice->Multiplier == _multiplier && choice->RequiredEnergy <= player->Energy.Value()) return _multiplier;
  }
  return 1;
}

void RollController::ChooseNextMultiplier() {
  const auto player = Game::Instance()->DataProvider->Root->Player;
  const auto& choices = Game::Instance()->DataProvider->StaticData->GameSettings->RollMultiplierReqEnergy.Value();
  if (!player || !choices) return;
  const std::int32_t now = Multiplier();
  std::int32_t next = 1;  // after the highest
  for (const auto& choice : choices->Value()) {
    const bool isFree = choice->RequiredEnergy <= player->Energy.Value();
    if (isFree && choice->Multiplier > now && (next <= now || choice->Multiplier < next)) next = choice->Multiplier;
  }
  _multiplier = next;
}

bool RollController::Roll(OnRolled onRolled) {
  const Game& game = *Game::Instance();
  const auto place = Current();
  if (!place) return false;
  const std::int32_t multiplier = Multiplier();
  if (game.DataProvider->Root->Player->Energy.Value() < multiplier) {
    Services::Core()->EventsHub->Rise(
        std::make_shared<ErrorEventData>(Localization().Translate("I_NOT_ENOUGH_ENERGY")));
    return false;
  }
  const Logic::BattleActions::Roll roll{.Multiplier = multiplier, .Line = place->Line, .BattleId = place->Battle->Id};
  const auto onSuccess = [onRolled, multiplier] {
    const Root& root = *Game::Instance()->DataProvider->Root;
    onRolled(Outcome{root.BattleMove, root.UpdateNumber(), multiplier});
  };
  return game.Gameplay->BattleActions->BattleRollDices(roll, onSuccess, [onRolled] { onRolled({}); });
}

}  // namespace Wavecrest

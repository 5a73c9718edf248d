#include "app/live/RollController.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/text/ILocalization.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/battle/BattleActions.h"

namespace Wavecrest {

TYPE(RollController, PartControllerBase) {}

BattleActions& RollController::Place::Actions() const {
  return *Battle->GetActions<BattleActions>();
}

std::optional<RollController::Place> RollController::Current() const {
  const auto& log = GameServices::Data()->BattleLog;
  if (!log) return {};
  const std::int64_t now = GameServices::GetCurrentTimestamp();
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

std::vector<std::int32_t> RollController::Multipliers() const {
  std::vector<std::int32_t> allowed;
  const auto& choices = GameServices::StaticData()->GameSettings->RollMultiplierReqEnergy.Value();
  const auto& player = GameServices::Data()->Player;
  if (!choices || !player) return allowed;
  for (const auto& choice : choices->Value()) {
    if (choice && choice->RequiredEnergy <= player->Energy.Value()) allowed.push_back(choice->Multiplier);
  }
  std::ranges::sort(allowed);
  return allowed;
}

std::int32_t RollController::Multiplier() const {
  return std::ranges::count(Multipliers(), _multiplier) > 0 ? _multiplier : 1;
}

void RollController::ChooseNextMultiplier() {
  const std::vector<std::int32_t> allowed = Multipliers();
  const auto next = std::ranges::upper_bound(allowed, Multiplier());
  _multiplier = next == allowed.end() ? 1 : *next;
}

bool RollController::Refuse(std::string_view reason) const {
  Services::Core()->EventsHub->Rise(std::make_shared<ErrorEventData>(Localization().Translate(reason)));
  return false;
}

bool RollController::Roll(OnRolled onRolled) {
  const auto place = Current();
  if (!place) return Refuse("T_NO_BATTLES");
  const std::int32_t multiplier = Multiplier();
  if (GameServices::Data()->Player->Energy.Value() < multiplier) return Refuse("I_NOT_ENOUGH_ENERGY");
  const Logic::BattleActions::Roll roll{.Multiplier = multiplier, .Line = place->Line, .BattleId = place->Battle->Id};
  const auto onSuccess = [onRolled, multiplier](ServerAnswer answer) {
    onRolled(Outcome{GameServices::Data()->BattleMove, answer, multiplier});
  };
  return GameServices::Game()->BattleActions->BattleRollDices(roll, onSuccess, [onRolled] { onRolled({}); });
}

}  // namespace Wavecrest

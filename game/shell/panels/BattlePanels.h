#pragma once

#include "game/flow/GameServices.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/panels/PanelsManager.h"

// The screens on which a player fights for a team: those of season battles and of tournaments.
namespace Zemlo::BattlePanels {

inline const Halvik::PanelType& OfTournaments() {
  static const auto& type = *new Halvik::PanelType("TournamentBattle");
  return type;
}

inline bool Contains(const Halvik::PanelType& type) {
  return type == PanelType::Battle || type == OfTournaments();
}

// See IBattleLogic::TakesPart.
inline bool TakesPart(std::int64_t battleId) {
  auto* logic = FindService<IBattleLogic>();
  return logic != nullptr && logic->TakesPart(battleId);
}

inline bool IsAnyShown() {
  return PanelsManager::IsPanelShowed(PanelType::Battle) || PanelsManager::IsPanelShowed(OfTournaments());
}

// Returns null if none is shown.
template <class T>
T* FindShown() {
  T* season = PanelsManager::GetShowedPanel<T>(PanelType::Battle);
  return season != nullptr ? season : PanelsManager::GetShowedPanel<T>(OfTournaments());
}

}  // namespace Zemlo::BattlePanels

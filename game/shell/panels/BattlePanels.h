#pragma once

#include <memory>

#include "game/shell/contracts/configs/BattlePanelConfig.h"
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

inline bool IsAnyShown() {
  return PanelsManager::IsPanelShowed(PanelType::Battle) || PanelsManager::IsPanelShowed(OfTournaments());
}

// Returns null if none is shown.
template <class T>
T* FindShown() {
  T* season = PanelsManager::GetShowedPanel<T>(PanelType::Battle);
  return season != nullptr ? season : PanelsManager::GetShowedPanel<T>(OfTournaments());
}

// Shows a line. That of another guild is a popup of the same panel that is the screen of the player's own line, and it
// cannot be both at once.
inline void ShowLine(const Halvik::PanelType& type, const std::shared_ptr<const BattlePanelConfig>& config) {
  PanelsManager* panels = PanelsManager::Instance();
  if (panels != nullptr && config->IsPreview && panels->FindConfig(type)) panels->ClosePanel(type, false);
  PanelsManager::Show(type, config);
}

}  // namespace Zemlo::BattlePanels

#pragma once

#include <memory>

#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "game/shell/contracts/configs/BattlePreviewPanelConfig.h"
#include "game/shell/panels/BattlePanels.h"

namespace Zemlo {

inline bool IsForSame(const BattlePanelConfig& one, const BattlePanelConfig& other) {
  return one.BattleId == other.BattleId && one.Line == other.Line;
}
inline bool IsForSame(const BattlePreviewPanelConfig& one, const BattlePreviewPanelConfig& other) {
  return one.BattleId == other.BattleId;
}

// If the player has come to the chat from the panel, goes back to it.
inline void LeaveChatFor(const PanelsManager& panels, const Halvik::PanelType& type) {
  std::vector<Halvik::PanelType> stack = panels.BackStack();
  const auto isAbove = [&] { return std::ranges::find(stack.rbegin(), stack.rend(), type); };
  if (std::find(stack.rbegin(), isAbove(), PanelType::GuildChat) == isAbove()) return;
  for (std::size_t size = 0; stack.size() != size && isAbove() != stack.rbegin(); stack = panels.BackStack()) {
    size = stack.size();
    PanelsManager::Close(*std::prev(isAbove()));
  }
}

// Shows the panel, or switches the shown one to another battle and closes the chat above it. The player's own battle is
// a screen. Another one is a popup, so that the player comes back to the screen below it.
template <class TConfig>
void ShowBattleScreen(const Halvik::PanelType& type, std::shared_ptr<const TConfig> config) {
  PanelsManager* panels = PanelsManager::Instance();
  if (panels == nullptr) return;
  const auto findShown = [&] { return std::dynamic_pointer_cast<const TConfig>(panels->FindConfig(type)); };
  const bool isOwn = BattlePanels::TakesPart(config->BattleId);
  auto shown = findShown();
  if (shown && isOwn && !BattlePanels::TakesPart(shown->BattleId)) {
    panels->ClosePanel(type);
    shown = findShown();
  } else if (shown && !isOwn && BattlePanels::TakesPart(shown->BattleId)) {
    if (panels->BackStack().back() == type) panels->ClosePanel(type);  // a panel cannot lie on itself
    shown = nullptr;
  }
  if (shown) {
    if (!IsForSame(*shown, *config)) panels->ReplaceConfig(type, config);
    LeaveChatFor(*panels, type);
  }
  if (!shown || !PanelsManager::IsPanelShowed(type)) PanelsManager::Show(type, config);
}

}  // namespace Zemlo

/*
 * Registers a console command that opens the battle preview panel for a given id, without checking
 * first whether such a battle is known.
 */
#include "engine/base/Command.h"
#include "game/shell/contracts/configs/BattlePreviewPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

std::string PreviewBattle(std::int64_t battleId) {
  PanelsManager::Show(PanelType::BattlePreview, std::make_shared<BattlePreviewPanelConfig>(battleId));
  return "";
}

}  // namespace

COMMANDS("battle.") {
  Command("preview", &PreviewBattle, "shows the preview of any battle", {"battle"});
}

}  // namespace Zemlo

#include "engine/base/Command.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

std::string ShowPanelByName(const std::string& name, int tabIndex) {
  return PanelsManager::Show(name, tabIndex) ? "" : "the panel was not shown; see the log";
}

}  // namespace

COMMANDS("panel.") {
  Command("show", &ShowPanelByName, "shows a panel without a config", {"name", Arg("tab").Default("0")});
}

}  // namespace Zemlo

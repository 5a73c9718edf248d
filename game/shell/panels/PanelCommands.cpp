/*
 * Registers commands that show panels through PanelsManager. They answer with an empty text on
 * success and point to the log otherwise.
 */
#include "engine/base/Command.h"
#include "game/shell/contracts/configs/QmarkPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

std::string ShowPanelByName(const std::string& name, int tabIndex) {
  return PanelsManager::Show(name, tabIndex) ? "" : "the panel was not shown; see the log";
}

std::string ShowHelp(const std::string& tag) {
  return PanelsManager::Show(PanelType::QmarkPanel, std::make_shared<QmarkPanelConfig>(tag))
             ? ""
             : "the panel was not shown; see the log";
}

}  // namespace

COMMANDS("panel.") {
  // The tab may be left out and is then 0, the first argument being the panel's name.
  Command("show", &ShowPanelByName, "shows a panel without a config", {"name", Arg("tab").Default("0")});
  Command("help", &ShowHelp, "shows a help text", {"tag"});
}

}  // namespace Zemlo

/*
 * Registers a command, under the prefix "profile.", that shows the HeroPreview panel for the
 * player id it is given and returns an empty string.
 */
#include "engine/base/Command.h"
#include "game/shell/contracts/configs/HeroPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

std::string ShowProfile(std::int64_t playerId) {
  PanelsManager::Show(PanelType::HeroPreview, std::make_shared<HeroPanelConfig>(playerId));
  return "";
}

}  // namespace

COMMANDS_AS(ProfileCommands, "profile.") {
  Command("show", &ShowProfile, "opens any player's profile", {"player"});
}

}  // namespace Zemlo

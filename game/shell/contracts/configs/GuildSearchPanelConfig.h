#pragma once

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct GuildSearchPanelConfig : PanelConfig {
  GuildSearchPanelConfig() = default;
  GuildSearchPanelConfig(bool canCreateGuild, bool showBottom, bool tapToClose)
      : CanCreateGuild(canCreateGuild), ShowBottom(showBottom), TapToClose(tapToClose) {}

  bool CanCreateGuild = false;
  bool ShowBottom = false;  // the bottom bar
  bool TapToClose = false;  // a tap outside closes the panel
};

}  // namespace Zemlo

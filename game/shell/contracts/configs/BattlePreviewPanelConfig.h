#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct BattlePreviewPanelConfig : PanelConfig {
  BattlePreviewPanelConfig(std::int64_t battleId, bool addObserver, bool isPreview)
      : BattleId(battleId), AddObserver(addObserver), IsPreview(isPreview) {}

  std::int64_t BattleId;
  bool AddObserver;  // the server sends the battle's changes while the panel is open
  bool IsPreview;    // a battle of two other guilds
};

}  // namespace Zemlo

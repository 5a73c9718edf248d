#pragma once

#include <cstdint>

namespace Zemlo {

// The panels of the quests. See PanelType.
enum class QuestsPanelType : std::int32_t {
  QuestsPanel = 0,
  QuestsInfoPopup = 1,
  QuestsNewbiesPanel = 2,
};

}  // namespace Zemlo

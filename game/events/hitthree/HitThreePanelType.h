#pragma once

#include <cstdint>

namespace Zemlo {

// The panels of the hit-three events. See PanelType.
enum class HitThreePanelType : std::int32_t {
  HitThreeEventPopup = 0,
  HitThreeEventFinishedPopup = 1,
  HitThreeEventSummaryPopup = 2,
  HitThreeEventPanel = 3,
  HitThreeEventGlobalSummaryPopup = 4,
};

}  // namespace Zemlo

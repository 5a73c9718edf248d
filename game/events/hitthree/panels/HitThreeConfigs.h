/*
 * Carries what a window of an event is opened with: the panel gets the scheduled event and its
 * first tab, a popup just the event's id and a callback for its base.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "game/events/hitthree/model/HitThreeEvents.h"
#include "game/shell/contracts/configs/HomePopupConfig.h"

namespace Zemlo {

struct HitThreeEventPanelConfig : PanelConfig {
  enum class TabType { Rewards, Ranking, GlobalRanking };

  explicit HitThreeEventPanelConfig(std::shared_ptr<Zemlo::SeasonHitThreeEvent> event = {},
                                    TabType tab = TabType::Rewards)
      : SeasonHitThreeEvent(std::move(event)), Tab(tab) {}

  // May be null. The namespace before the type keeps it apart from this member of the same name.
  std::shared_ptr<Zemlo::SeasonHitThreeEvent> SeasonHitThreeEvent;
  TabType Tab;
};

// For the popups of an event.
struct HitThreePopupConfig : HomePopupConfig {
  explicit HitThreePopupConfig(std::uint64_t eventId, std::function<void()> onClose = {})
      : HomePopupConfig(std::move(onClose)), EventId(eventId) {}

  std::uint64_t EventId;
};

}  // namespace Zemlo

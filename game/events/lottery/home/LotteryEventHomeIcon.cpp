#include "game/events/lottery/LotteryEventsPanelType.h"
#include "game/events/lottery/header/LotteryEventBehaviour.h"
#include "game/events/lottery/model/LotteryEventUpdates.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/events/lottery/panels/LotteryPanelConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The running event on the home screen. The switches of the header hide it while there is none for the player.
class LotteryEventHomeIcon : public RefreshedOn<Component, LotteryEventUpdateData, PlayerLotteryEvents, Season> {
  friend struct LotteryEventHomeIconType;

  void Refresh() override {
    _eventId = IsAnyTutorialActive() ? 0 : LotteryEventsDataProvider::ActiveEventId();
    _header->Setup(_eventId);
  }

  void OpenEventPanel() {
    PanelsManager::Show(LotteryEventsPanelType::LotteryEvent, std::make_shared<LotteryEventPanelConfig>(_eventId));
  }

  Ref<LotteryEventBehaviour> _header;

  std::uint32_t _eventId = 0;
};

TYPE(LotteryEventHomeIcon, Component) {
  Field("_header", &LotteryEventHomeIcon::_header);
  Handler("OpenEventPanel", &LotteryEventHomeIcon::OpenEventPanel);
}

}  // namespace Zemlo

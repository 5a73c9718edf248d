#include "game/events/lottery/LotteryEventsPanelType.h"
#include "game/events/lottery/header/LotteryEventBehaviour.h"
#include "game/events/lottery/model/LotteryEventUpdates.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/events/lottery/panels/LotteryPanelConfigs.h"
#include "game/flow/GameServices.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The running event on the home screen. The switches of the header hide it while there is none for the player.
class LotteryEventHomeIcon : public Component,
                             public IEventListener<LotteryEventUpdateData>,
                             public IEventListener<PlayerLotteryEvents>,
                             public IEventListener<Season> {
 public:
  void OnEvent(LotteryEventUpdateData&) override { Refresh(); }
  void OnEvent(PlayerLotteryEvents&) override { Refresh(); }
  void OnEvent(Season&) override { Refresh(); }

 protected:
  void OnEnable() override {
    GameServices::Subscribe<LotteryEventUpdateData>(this);
    GameServices::Subscribe<PlayerLotteryEvents>(this);
    GameServices::Subscribe<Season>(this);
    Refresh();
  }
  void OnDisable() override {
    GameServices::Unsubscribe<LotteryEventUpdateData>(this);
    GameServices::Unsubscribe<PlayerLotteryEvents>(this);
    GameServices::Unsubscribe<Season>(this);
  }

 private:
  friend struct LotteryEventHomeIconType;

  void Refresh() {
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

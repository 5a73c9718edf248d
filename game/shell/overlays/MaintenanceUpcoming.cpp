#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"

namespace Zemlo {

// Counts down to an announced maintenance, then asks the server whether it has begun.
class MaintenanceUpcoming
    : public ListeningTo<Component, Connection::Model::MaintenanceUpcoming, GameStateEventData, ErrorEventData> {
 public:
  using Announcement = Connection::Model::MaintenanceUpcoming;

  void OnEvent(Announcement& start) override {
    const std::int64_t end = start.Value() + 1;
    if (start.Value() == 0) Hide();  // called off
    if (GameServices::GetCurrentTimestamp() >= end || Live().IsGameClosed()) return;
    SetStateSafe(_switch, true);
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end, WhileAlive(this, [this] { OnTimeUp(); }));
  }

  // The screen of a maintenance that begins early, or of a ban or a required update, has no place for the announcement.
  void OnEvent(GameStateEventData&) override { HideIfClosed(); }
  void OnEvent(ErrorEventData&) override { HideIfClosed(); }  // a refused request shows the ban

 private:
  friend struct MaintenanceUpcomingType;

  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    const auto* provider = FindService<DataProvider>();
    if (provider != nullptr) OnEvent(provider->Root->MaintenanceUpcoming);
  }

  void HideIfClosed() {
    if (Live().IsGameClosed()) Hide();
  }

  void Hide() {
    _timer->StopAndHideTimer();
    SetStateSafe(_switch, false);
  }

  void OnTimeUp() {
    SetStateSafe(_switch, false);
    GameServices::Game()->ServerActions->CheckForMaintenance();
  }

  Ref<MultiSwitch> _switch;
  Ref<GenericTimerBehaviour> _timer;
};

TYPE(MaintenanceUpcoming, Component) {
  Field("_switch", &MaintenanceUpcoming::_switch);
  Field("_timer", &MaintenanceUpcoming::_timer);
}

}  // namespace Zemlo

#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/guilds/transfer_windows/TransferWindowBundles.h"
#include "game/model/league/Season.h"
#include "game/model/session/Tutorial.h"

namespace Zemlo {

// Shows whether a transfer window is open, also when that changes without an update from the server.
class TransferWindowAvailableSwitch : public RefreshedOn<Component, Season> {
 public:
  enum class State { Disabled, Open, Closed };

 private:
  friend struct TransferWindowAvailableSwitchType;

  void Refresh() override {
    const auto windows = CurrentTransferWindows();
    _switch->SetState(windows.Current ? State::Open : windows.Next ? State::Closed : State::Disabled);
    const std::int64_t change = windows.Current ? windows.Current->EndTs + 1 : windows.Next ? windows.Next->StartTs : 0;
    StopSequence(_refreshing);
    if (change > GameServices::GetCurrentTimestamp()) _refreshing = StartSequence(RefreshAt(change));
  }
  Sequence RefreshAt(std::int64_t timestamp) {
    while (GameServices::GetCurrentTimestamp() < timestamp) co_await RealSeconds(1);
    Refresh();
  }

  Ref<MultiSwitch> _switch;
  SequenceHandle _refreshing;
};

TYPE(TransferWindowAvailableSwitch, Component) {
  Field("_switch", &TransferWindowAvailableSwitch::_switch);
}

// Counts down to the end of the open transfer window, and to the start of the next one.
class TransferWindowInfo : public RefreshedOn<Component, Season> {
  friend struct TransferWindowInfoType;

  void Refresh() override {
    const auto windows = CurrentTransferWindows();
    const auto countDown = [this](const Ref<GenericTimerBehaviour>& timer, std::int64_t end) {
      timer->SetTimer(GameServices::GetCurrentTimestamp, end, [self = Ref(this)] {
        if (self) self->Refresh();
      });
    };
    countDown(_openTimer, windows.Current ? windows.Current->EndTs : 0);
    countDown(_closeTimer, windows.Next ? windows.Next->StartTs : 0);
  }

  Ref<GenericTimerBehaviour> _openTimer;
  Ref<GenericTimerBehaviour> _closeTimer;
};

TYPE(TransferWindowInfo, Component) {
  Field("_openTimer", &TransferWindowInfo::_openTimer);
  Field("_closeTimer", &TransferWindowInfo::_closeTimer);
}

// The banner of one transfer window. It disappears when the window closes.
class TransferWindowSlot : public Component {
 public:
  void Setup(const TransferWindow& window) {
    StopSequence(_hiding);
    _bannerLoader->LoadBundleAsync(std::make_shared<const TransferWindow>(window));
    _end = window.EndTs;
    if (Host().IsActiveInHierarchy()) OnEnable();
  }

 private:
  friend struct TransferWindowSlotType;

  void OnEnable() override {
    StopSequence(_hiding);
    if (_end > 0) _hiding = StartSequence(HideAtEnd());
  }
  Sequence HideAtEnd() {
    while (GameServices::GetCurrentTimestamp() <= _end) co_await RealSeconds(1);
    Host().SetActive(false);
  }

  Ref<TransferWindowBannerLoader> _bannerLoader;
  std::int64_t _end = 0;
  SequenceHandle _hiding;
};

TYPE(TransferWindowSlot, Component) {
  Field("_bannerLoader", &TransferWindowSlot::_bannerLoader);
}

// Shows the open transfer window on the home screen.
class TransferWindowsSpawner : public RefreshedOn<Component, Season, TutorialStoppedEventData> {
  friend struct TransferWindowsSpawnerType;

  void Refresh() override {
    const auto current = CurrentTransferWindows().Current;
    _windows->RebuildSlots<TransferWindowSlot>(current ? 1 : 0,
                                               [&](TransferWindowSlot& slot, int) { slot.Setup(*current); });
    _switch->SetState(current && GameServices::Game() != nullptr && !IsAnyTutorialActive());
  }

  Ref<Slots> _windows;
  Ref<MultiSwitch> _switch;
};

TYPE(TransferWindowsSpawner, Component) {
  Field("_windows", &TransferWindowsSpawner::_windows).ListOf<TransferWindowSlot>();
  Field("_switch", &TransferWindowsSpawner::_switch);
}

}  // namespace Zemlo

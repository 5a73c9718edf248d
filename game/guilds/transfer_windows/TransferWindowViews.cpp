/*
 * Keeps the transfer window views in step with the clock. TransferWindowsView looks up the
 * windows, hands them to Show and then waits for the next start or end to do so again; the switch
 * and the home screen's spawner build on it. TransferWindowInfo instead lets its two countdowns
 * trigger the next refresh. The spawner fills a slot, whose loader fetches the banner of the open
 * window.
 */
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

// Shows the transfer windows. They open and close by the clock, without an update from the server.
template <class... TEvents>
class TransferWindowsView : public RefreshedOn<Component, Season, TEvents...> {
 protected:
  virtual void Show(const FoundTransferWindows& windows) = 0;

 private:
  void Refresh() override {
    const auto windows = CurrentTransferWindows();
    Show(windows);
    // An open window is looked at again one second after EndTs, so that EndTs itself has passed:
    // 500 gives 501. With none open the next StartTs is used, and 0 means that there is nothing to
    // wait for.
    const std::int64_t change = windows.Current ? windows.Current->EndTs + 1 : windows.Next ? windows.Next->StartTs : 0;
    // Refreshes also come from events, so an earlier wait is dropped before a new one begins.
    this->StopSequence(_refreshing);
    // A moment that is not in the future starts no wait, otherwise Refresh and RefreshAt would
    // call each other without a pause.
    if (change > GameServices::GetCurrentTimestamp()) _refreshing = this->StartSequence(RefreshAt(change));
  }
  Sequence RefreshAt(std::int64_t timestamp) {
    while (GameServices::GetCurrentTimestamp() < timestamp) co_await RealSeconds(1);
    Refresh();
  }

  SequenceHandle _refreshing;
};

class TransferWindowAvailableSwitch : public TransferWindowsView<> {
 public:
  enum class State { Disabled, Open, Closed };

 private:
  friend struct TransferWindowAvailableSwitchType;

  void Show(const FoundTransferWindows& windows) override {
    // An open window wins over a coming one, so Closed means that none is open but another is
    // known.
    _switch->SetState(windows.Current ? State::Open : windows.Next ? State::Closed : State::Disabled);
  }

  Ref<MultiSwitch> _switch;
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

  // Counts to the end of the open window, not to an opening; _closeTimer counts to the start of
  // the next one.
  Ref<GenericTimerBehaviour> _openTimer;
  Ref<GenericTimerBehaviour> _closeTimer;
};

TYPE(TransferWindowInfo, Component) {
  Field("_openTimer", &TransferWindowInfo::_openTimer);
  Field("_closeTimer", &TransferWindowInfo::_closeTimer);
}

// The banner of one transfer window.
class TransferWindowSlot : public Component {
 public:
  void Setup(const TransferWindow& window) {
    _bannerLoader->LoadBundleAsync(std::make_shared<const TransferWindow>(window));
  }

 private:
  friend struct TransferWindowSlotType;

  Ref<TransferWindowBannerLoader> _bannerLoader;
};

TYPE(TransferWindowSlot, Component) {
  Field("_bannerLoader", &TransferWindowSlot::_bannerLoader);
}

// Shows the open transfer window on the home screen.
class TransferWindowsSpawner : public TransferWindowsView<TutorialStoppedEventData> {
  friend struct TransferWindowsSpawnerType;

  void Show(const FoundTransferWindows& windows) override {
    const auto& current = windows.Current;
    // The callback dereferences current, which holds because no slot is built without a window.
    _windows->RebuildSlots<TransferWindowSlot>(current ? 1 : 0,
                                               [&](TransferWindowSlot& slot, int) { slot.Setup(*current); });
    // The slot is built during a tutorial too, but stays switched off. TutorialStoppedEventData
    // then brings the refresh that can turn it on.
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

/*
 * Shows the hit-three events as icons on the home screen and as pictures on gifts.
 * HitThreeEventHomeIcons builds its list from the season's schedule, the player's points and the
 * running event, hands each id to an icon's Setup and then reports whether there is anything to
 * show. An icon stores the state it finds during Setup, and a later click acts on that stored
 * state. Rankings are requested when the list is enabled and again when a refresh finds that a
 * listed event has stopped running. The gift extension works apart from these and only loads the
 * button picture of the gift's event.
 */
#include <algorithm>
#include <vector>

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/events/hitthree/HitThreePanelType.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/events/hitthree/model/HitThreeTimes.h"
#include "game/events/hitthree/panels/HitThreeConfigs.h"
#include "game/events/hitthree/panels/HitThreeEventRanking.h"
#include "game/events/hitthree/widgets/HitThreeWidgets.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/gifts/slots/GiftSlotExtension.h"
#include "game/home/main/IHomeIcon.h"
#include "game/model/player/Levels.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// An event on the home screen.
class HitThreeEventHomeIcon : public Component {
 public:
  void Setup(std::uint64_t eventId) {
    _eventId = eventId;
    const auto event = HitThreeLogic::Get(eventId);
    // An id that is not in the schedule counts as a future event, so a click on its icon opens no
    // popup.
    _eventState = event ? event->GetState(GameServices::GetCurrentTimestamp()) : SeasonEventState::Future;
    _assetIcon->LoadAssetAsync(HitThreeLogic::GetAssetButtonId(eventId));
    // The clock is passed as a function and not as a time, so the timer can read it again while it
    // counts down.
    if (_timer && event) _timer->SetTimer(GameServices::GetCurrentTimestamp, event->EndTimestamp.Value());
    _place->Setup(eventId);
    // What a finished event has left waits among the gifts.
    _rewards->Setup(_eventState.Value() == SeasonEventState::Finished ? 0 : eventId);
    _isUnlocked = !HitThreeLogic::IsLocked();
    _requiredLevel->SetText(HitThreeLogic::RequiredLevel());
  }

 private:
  friend struct HitThreeEventHomeIconType;

  // Relies on the values of the last Setup and does not look at the clock again. A locked icon
  // only raises its info to state 1, and leaves it alone if it is already at 1 or higher. An
  // unlocked one opens the popup for a finished or a running event.
  void OpenEventPopup() {
    if (!_isUnlocked) {
      if (_blockedInfo->State() < 1) _blockedInfo->SetState(1);
    } else if (_eventState.Value() != SeasonEventState::Future) {
      const bool isFinished = _eventState.Value() == SeasonEventState::Finished;
      PanelsManager::Show(
          isFinished ? HitThreePanelType::HitThreeEventFinishedPopup : HitThreePanelType::HitThreeEventPopup,
          std::make_shared<HitThreePopupConfig>(_eventId));
    }
  }

  EnumMultiSwitchProperty<SeasonEventState> _eventState;
  Ref<GenericTimerBehaviour> _timer;
  Ref<AssetImage> _assetIcon;
  Ref<HitThreeEventRankingPlace> _place;
  Ref<HitThreeCollectableBadge> _rewards;
  BoolMultiSwitchProperty _isUnlocked;
  Ref<TextSetter> _requiredLevel;
  Ref<MultiSwitch> _blockedInfo;

  std::uint64_t _eventId = 0;
};

TYPE(HitThreeEventHomeIcon, Component) {
  Field("_eventState", &HitThreeEventHomeIcon::_eventState);
  // Setup checks this reference before use because an icon may come without a timer.
  Field("_timer", &HitThreeEventHomeIcon::_timer).Optional();
  Field("_assetIcon", &HitThreeEventHomeIcon::_assetIcon);
  Field("_place", &HitThreeEventHomeIcon::_place);
  Field("_rewards", &HitThreeEventHomeIcon::_rewards);
  Field("_isUnlocked", &HitThreeEventHomeIcon::_isUnlocked);
  Field("_requiredLevel", &HitThreeEventHomeIcon::_requiredLevel);
  Field("_blockedInfo", &HitThreeEventHomeIcon::_blockedInfo);
  Handler("OpenEventPopup", &HitThreeEventHomeIcon::OpenEventPopup);
}

// The events that the player has taken part in, and the running one.
class HitThreeEventHomeIcons : public RefreshedOn<Component, HitThreeEventUpdateData, Season, LevelUpRewards>,
                               public IHomeIcon {
 public:
  bool IsEnabled() const override { return _isEnabled; }
  Event<bool>& OnEnabledChanged() override { return _onEnabledChanged; }

 protected:
  void OnEnable() override {
    RefreshedOn::OnEnable();
    for (const HomeEvent& event : GetHomeEvents()) {
      // The running event may be listed although the player has no points in it. Available is
      // false then, and no ranking is requested.
      if (event.Available) HitThreeLogic::UpdateHitThreeEventRanking(event.Id);
    }
  }

 private:
  friend struct HitThreeEventHomeIconsType;

  struct HomeEvent {
    std::uint64_t Id = 0;
    bool Available = false;  // the player has taken part
  };

  void Refresh() override {
    const auto events = GetHomeEvents();
    _hitThreeEventIcons->RebuildSlots<HitThreeEventHomeIcon>(
        events, [](HitThreeEventHomeIcon& icon, const HomeEvent& event) { icon.Setup(event.Id); });
    // The icons and this check must work on the same list, because the check asks only for events
    // that are shown.
    AskForResults(events);
    // The flag is stored before the listeners are called, so one that reads IsEnabled in its
    // handler gets the new value. They are called on every refresh, even if the value is the same
    // as before.
    _isEnabled = !events.empty();
    _onEnabledChanged.Invoke(_isEnabled);
  }

  // A ranking is final only after the event, which may end while the icons are shown.
  void AskForResults(const std::vector<HomeEvent>& events) {
    const auto running = HitThreeDataProvider::RunningEvent();
    // Swaps in the running id and keeps the former one. If event 7 ran at the last refresh and
    // none runs now, last is 7 and _running becomes 0, so the ranking of 7 is requested. The next
    // refresh finds 0 in last and asks for nothing, so one end leads to one request.
    const std::uint64_t last = std::exchange(_running, running ? running->Id.Value() : 0);
    // An event in which the player has no points drops out of the list when it ends, so the count
    // is 0 and no request is sent for it.
    if (last != 0 && last != _running && std::ranges::count(events, last, &HomeEvent::Id) > 0) {
      HitThreeLogic::UpdateHitThreeEventRanking(last);
    }
  }

  // Collects the started events with points first and then adds the running one if it is not among
  // them. With 120 points in the finished event 3 and none in the running event 4, the list is 3
  // with Available true and 4 with Available false. While the events are locked, only 3 remains.
  static std::vector<HomeEvent> GetHomeEvents() {
    std::vector<HomeEvent> events;
    const auto schedule = HitThreeDataProvider::SeasonHitThreeEvents();
    if (!schedule) return events;
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    for (const auto& event : schedule->Value()) {
      if (!event || event->GetState(now) == SeasonEventState::Future) continue;
      if (HitThreeDataProvider::Points(event->Id.Value()) > 0) events.push_back({event->Id.Value(), true});
    }
    const auto running = schedule->GetActive(now);
    const auto staticEvent = running ? HitThreeDataProvider::StaticEvent(running->Id.Value()) : nullptr;
    // The count prevents a second icon for a running event in which the player already has points.
    // It compares the static Key with schedule ids, so the two must use the same numbers.
    if (staticEvent && !HitThreeLogic::IsLocked() &&
        std::ranges::count(events, staticEvent->Key, &HomeEvent::Id) == 0) {
      events.push_back({staticEvent->Key, false});
    }
    return events;
  }

  Ref<Slots> _hitThreeEventIcons;

  bool _isEnabled = false;
  // The event that ran at the last refresh, or 0 for none.
  std::uint64_t _running = 0;
  Event<bool> _onEnabledChanged;
};

TYPE(HitThreeEventHomeIcons, Component) {
  Field("_hitThreeEventIcons", &HitThreeEventHomeIcons::_hitThreeEventIcons).ListOf<HitThreeEventHomeIcon>();
}

// Shows the event that a gift belongs to.
class HitThreeEventGiftSlotExtension : public GiftSlotExtension {
  friend struct HitThreeEventGiftSlotExtensionType;

  void Setup(const std::shared_ptr<Gift>& gift) override {
    // A missing gift gives the picture id 0, just as an event without static data does.
    _assetIcon->LoadAssetAsync(gift ? HitThreeLogic::GetAssetButtonId(gift->HitThreeEventId.Value()) : 0);
  }

  Ref<AssetImage> _assetIcon;
};

TYPE(HitThreeEventGiftSlotExtension, GiftSlotExtension) {
  Field("_assetIcon", &HitThreeEventGiftSlotExtension::_assetIcon);
}

}  // namespace Zemlo

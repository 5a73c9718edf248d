/*
 * Home screen components for the running tournament and for those still to come. The icon base
 * picks the active tournament on each Refresh(), stores it, and lets the subclass supply asset,
 * end time and extra requirements from it; the calendar icon builds on this. The spawner builds
 * one FutureTournamentSlot per coming tournament and hands each a callback that rebuilds the whole
 * list. Timers drive both halves: when one ends, the data is queried again instead of the view
 * being patched.
 */
#include <algorithm>

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/main/IHomeIcon.h"
#include "game/model/session/Tutorial.h"
#include "game/seasons/tournaments/calendar/CalendarClock.h"
#include "game/seasons/tournaments/calendar/TournamentBattlesCalendarPanel.h"
#include "game/seasons/tournaments/home/TournamentBanner.h"
#include "game/seasons/tournaments/logic/TournamentsService.h"
#include "game/seasons/tournaments/model/TournamentTags.h"
#include "game/shell/utils/DateTexts.h"

// The running tournament and the next ones on the home screen.

namespace Zemlo {

// An icon of the tournament that is shown now.
class TournamentHomeIconBase : public RefreshedOn<Component, Tournaments>, public IHomeIcon {
 public:
  bool IsActive() const { return _isActive; }
  bool IsEnabled() const override { return _isActive; }
  Event<bool>& OnEnabledChanged() override { return _onEnabledChanged; }

 protected:
  virtual std::uint64_t AssetId() const = 0;
  virtual std::int64_t EndTimestamp() const = 0;
  // Used as the filter while the active tournament is being chosen, so it must judge its argument
  // and not the Tournament field, which still holds the previous choice.
  virtual bool AreMetRequirements(const Zemlo::Tournament& /*tournament*/) const { return true; }
  virtual void RefreshInternal(const Zemlo::Tournament& /*tournament*/) {
    const std::int64_t end = EndTimestamp();
    // An end below 1 counts as finished, as does one in the past: at time 100 an end of 0 or 99
    // hides the timer, while an end of 100 or 150 still sets it.
    _isFinished = end < 1 || end < GameServices::GetCurrentTimestamp();
    SetupTimer(_isFinished);
    _asset->LoadAssetAsync(AssetId());
  }

  void Refresh() override {
    const auto all = TournamentsDataProvider::Tournaments();
    // Stored before RefreshInternal() runs, because AssetId() and EndTimestamp() of the calendar
    // icon read this field.
    Tournament = all ? all->GetActive(GameServices::GetCurrentTimestamp(),
                                      [this](const Zemlo::Tournament& one) { return AreMetRequirements(one); })
                     : nullptr;
    const bool wasActive = _isActive;
    _isActive = Tournament != nullptr;
    if (Tournament) RefreshInternal(*Tournament);
    // Listeners hear of a change alone, and after the icon has been filled, so they find it
    // complete when it becomes enabled.
    if (wasActive != _isActive) _onEnabledChanged.Invoke(_isActive);
  }

  std::shared_ptr<Zemlo::Tournament> Tournament;

 private:
  friend struct TournamentHomeIconBaseType;

  void SetupTimer(bool isFinished) {
    if (isFinished) {
      _timer->StopAndHideTimer();
    } else {
      // The end of the timer runs the whole choice again, which may bring up another tournament or
      // switch the icon off.
      _timer->SetTimer(GameServices::GetCurrentTimestamp, EndTimestamp(), WhileAlive(this, [this] { Refresh(); }));
    }
  }

  Ref<GenericTimerBehaviour> _timer;
  Ref<AssetImage> _asset;
  BoolMultiSwitchProperty _isActive;
  BoolMultiSwitchProperty _isFinished;
  Event<bool> _onEnabledChanged;
};

TYPE(TournamentHomeIconBase, Component) {
  Field("_timer", &TournamentHomeIconBase::_timer);
  Field("_asset", &TournamentHomeIconBase::_asset);
  Field("_isActive", &TournamentHomeIconBase::_isActive);
  Field("_isFinished", &TournamentHomeIconBase::_isFinished);
}

// Opens the calendar of the running tournament.
class TournamentHomeCalendarIcon : public ListeningTo<TournamentHomeIconBase, TournamentBattles> {
 public:
  using TournamentHomeIconBase::OnEvent;
  // The live mark depends on battles, which are announced apart from the tournaments that the base
  // listens to.
  void OnEvent(TournamentBattles&) override { Refresh(); }

 protected:
  std::uint64_t AssetId() const override {
    const auto kind = TournamentsDataProvider::StaticTournament(Tournament ? Tournament->StaticId : 0);
    return kind ? kind->HomeCalendarIconAssetId.Value() : 0;
  }
  std::int64_t EndTimestamp() const override { return Tournament ? Tournament->EndTimestamp : 0; }
  bool AreMetRequirements(const Zemlo::Tournament& tournament) const override {
    const auto* tournaments = FindTournaments();
    // Without the service no tournament passes the filter, so the icon becomes inactive.
    return tournaments != nullptr && tournaments->AreMetRequirementsForShowCalendarIcon(&tournament);
  }
  void RefreshInternal(const Zemlo::Tournament& tournament) override {
    // The base goes first and sets up timer and asset; the parts below exist in the calendar icon
    // alone.
    TournamentHomeIconBase::RefreshInternal(tournament);
    const auto calendar = TournamentsDataProvider::Calendar(tournament.StaticId);
    // A missing calendar and null entries in it count as not live.
    _isAnyBattleLive = calendar && std::ranges::any_of(calendar->Value(), [](const auto& battle) {
                         return battle && battle->IsLive(GameServices::GetCurrentTimestamp());
                       });
    const auto kind = TournamentsDataProvider::StaticTournament(tournament.StaticId);
    _headerLabel->ShowTag(kind ? ClientStringsExt::GetTag(kind->NameTag.Value()) : "");
    // The callback leads back here through Refresh(), so the wait is renewed as long as a
    // tournament is shown.
    _clock.Wait(tournament.StaticId, WhileAlive(this, [this] { Refresh(); }));
  }

  void OnDisable() override {
    // Stops the wait along with the listening; otherwise its callback could still refresh an icon
    // that is disabled.
    _clock.Stop();
    ListeningWhileEnabled::OnDisable();
  }

 private:
  friend struct TournamentHomeCalendarIconType;

  void Enter() {
    // The handler can be called while no tournament is active, in which case it just writes to the
    // log.
    if (Tournament) {
      ShowTournamentCalendar(Tournament->StaticId);
    } else {
      Services::Log()->Info("cannot open tournament calendar, tournament is null");
    }
  }

  BoolMultiSwitchProperty _isAnyBattleLive;
  Ref<TextSetter> _headerLabel;
  CalendarClock _clock;
};

TYPE(TournamentHomeCalendarIcon, TournamentHomeIconBase) {
  Field("_isAnyBattleLive", &TournamentHomeCalendarIcon::_isAnyBattleLive);
  Field("_headerLabel", &TournamentHomeCalendarIcon::_headerLabel);
  Handler("Enter", &TournamentHomeCalendarIcon::Enter);
}

// A tournament that begins soon.
class FutureTournamentSlot : public Component {
 public:
  void Setup(const std::shared_ptr<Tournament>& tournament, std::function<void()> onTimerEnded) {
    // Stored before the timer is set, so that the callback is in place when the timer ends.
    _onTimerEnded = std::move(onTimerEnded);
    const auto kind = TournamentsDataProvider::StaticTournament(tournament ? tournament->StaticId : 0);
    const std::int64_t start = tournament ? tournament->StartTimestamp : 0;
    UpdateStartDate(start);
    if (kind && kind->HomeBannerAssetId.Value() != 0) {
      // The banner is always set to Upcoming, as no battle is involved. The lambda captures
      // nothing, so it needs no WhileAlive guard.
      _bannerLoader->LoadBundleAsync(kind,
                                     [](TournamentBanner& banner) { banner.Setup(TournamentBanner::State::Upcoming); });
    }
    // A start of 0 means that there is no tournament or no known time, and then no timer is set.
    if (start > 0) {
      _startTimer->SetTimer(GameServices::GetCurrentTimestamp, start, WhileAlive(this, [this] { OnTimerEnded(); }));
    }
    _headerLabel->ShowTag(TournamentTags::NameOfType(kind ? kind->Type.Value() : ""));
  }

 private:
  friend struct FutureTournamentSlotType;

  void OnTimerEnded() {
    // Takes the callback out before calling it. The call rebuilds the list and may run Setup() on
    // this very slot, which assigns _onTimerEnded anew; the exchange keeps the running function
    // alive and makes it fire once per Setup().
    if (const auto action = std::exchange(_onTimerEnded, nullptr)) action();
  }

  void UpdateStartDate(std::int64_t timerEndTs) {
    _startDate->SetText(DateTexts::ShortTime(timerEndTs) + " " + DateTexts::Day(timerEndTs));
  }

  Ref<TournamentBannerLoader> _bannerLoader;
  Ref<GenericTimerBehaviour> _startTimer;
  Ref<Label> _startDate;
  Ref<TextSetter> _headerLabel;
  std::function<void()> _onTimerEnded;
};

TYPE(FutureTournamentSlot, Component) {
  Field("_bannerLoader", &FutureTournamentSlot::_bannerLoader);
  Field("_startTimer", &FutureTournamentSlot::_startTimer);
  Field("_startDate", &FutureTournamentSlot::_startDate);
  Field("_headerLabel", &FutureTournamentSlot::_headerLabel);
}

// Player events rebuild the list only when the date has changed since the last build, whereas
// tournament and tutorial events do so each time.
class FutureTournamentsSpawner : public ListeningTo<Component, Tournaments, TutorialStoppedEventData, Player> {
 public:
  void OnEvent(Tournaments&) override { SetupFutureTournaments(); }
  void OnEvent(TutorialStoppedEventData&) override { SetupFutureTournaments(); }
  void OnEvent(Player&) override {
    if (_day != Today()) SetupFutureTournaments();  // what began tomorrow begins today
  }

 private:
  friend struct FutureTournamentsSpawnerType;

  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    // Events are received just while the component is enabled, so the list is built here to catch
    // up on what was missed.
    SetupFutureTournaments();
  }

  static std::string Today() { return DateTexts::FullDate(GameServices::GetCurrentTimestamp()); }

  void SetupFutureTournaments() {
    // Noted on every build, whatever caused it, so that a later Player event on the same day
    // doesn't build the list again.
    _day = Today();
    const auto all = TournamentsDataProvider::Tournaments();
    const auto future = all ? all->GetFutureTournamentsForHome(GameServices::GetCurrentTimestamp())
                            : std::vector<std::shared_ptr<Tournament>>();
    // All slots share this callback: when one tournament begins, the query is repeated for the
    // entire list, with the current time.
    const auto refresh = WhileAlive(this, [this] { SetupFutureTournaments(); });
    _futureTournaments->RebuildSlots<FutureTournamentSlot>(
        future, [&](FutureTournamentSlot& slot, const auto& tournament) { slot.Setup(tournament, refresh); });
    // The slots are built even during a tutorial, but stay hidden. The event for its end comes
    // back here and turns the switch on.
    _futureTournamentsSwitch->SetState(!future.empty() && !IsAnyTutorialActive());
  }

  Ref<Slots> _futureTournaments;
  Ref<MultiSwitch> _futureTournamentsSwitch;

  std::string _day;  // on which the list was built
};

TYPE(FutureTournamentsSpawner, Component) {
  Field("_futureTournaments", &FutureTournamentsSpawner::_futureTournaments).ListOf<FutureTournamentSlot>();
  Field("_futureTournamentsSwitch", &FutureTournamentsSpawner::_futureTournamentsSwitch);
}

}  // namespace Zemlo

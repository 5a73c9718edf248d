/*
 * Shows when a battle starts and how long it takes until it starts or ends. Each view recomputes
 * its content from the battle passed to Setup; the timestamps come from the battle's actions, with
 * 0 standing in when there are none. The countdowns hand an absolute target time and a clock to a
 * timer widget, and raise their own event when it runs out. The last class changes only the text
 * such a widget shows.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/BattleCollectable.h"
#include "game/shell/utils/DateTexts.h"

// Views of a battle's start and end.

namespace Zemlo {

// The day and the time at which a battle starts.
class BattleSlotStartDateTime : public BattleCollectable {
  friend struct BattleSlotStartDateTimeType;

  // The order of the names gives the states of _daySwitch: 0, 1 and 2.
  enum class Day { Today, Tomorrow, Other };

  void Setup(const BattlePtr& battle, bool) override {
    BattleActionsBase* queries = QueriesOf(battle);
    const std::int64_t start = queries == nullptr ? 0 : queries->GetStartTimestamp();
    const std::int64_t daysAhead = DateTexts::DaysAhead(start);
    _time->SetText(DateTexts::ShortTime(start));
    _date->SetText(DateTexts::Day(start));
    // Any difference other than 0 or 1 is Other, which includes a start on an earlier day, where
    // the difference is negative.
    SetStateSafe(_daySwitch, daysAhead == 0 ? Day::Today : daysAhead == 1 ? Day::Tomorrow : Day::Other);
  }

  Ref<Label> _date;
  Ref<Label> _time;
  Ref<MultiSwitch> _daySwitch;
};

TYPE(BattleSlotStartDateTime, BattleCollectable) {
  Field("_date", &BattleSlotStartDateTime::_date);
  Field("_time", &BattleSlotStartDateTime::_time);
  Field("_daySwitch", &BattleSlotStartDateTime::_daySwitch).Optional();
}

// Counts down to the battle's start.
class BattleStartSkirmishTimer : public BattleCollectable {
  friend struct BattleStartSkirmishTimerType;

  void Setup(const BattlePtr& battle, bool) override {
    BattleActionsBase* queries = QueriesOf(battle);
    const std::int64_t start = queries == nullptr ? 0 : queries->GetStartTimestamp();
    // A start of 0 means that it is unknown. The comparison is strict: at time 1000 a start of 999
    // hides the timer, while a start of 1000 still sets it.
    if (start == 0 || start < GameServices::GetCurrentTimestamp()) {
      _timer->StopAndHideTimer();
    } else {
      // The timer keeps this callback after Setup returns, so WhileAlive guards its use of this
      // view.
      _timer->SetTimer(GameServices::GetCurrentTimestamp, start, WhileAlive(this, [this] { _onTimerEnded.Invoke(); }));
    }
  }

  Ref<GenericTimerBehaviour> _timer;
  Event<> _onTimerEnded;
};

TYPE(BattleStartSkirmishTimer, BattleCollectable) {
  Field("_timer", &BattleStartSkirmishTimer::_timer);
  Event("_onTimerEnded", &BattleStartSkirmishTimer::_onTimerEnded);
}

// Counts down to the battle's end.
class BattleTimeToEndTimer : public BattleCollectable {
  friend struct BattleTimeToEndTimerType;

  void Setup(const BattlePtr& battle, bool) override {
    // Only a missing battle hides this timer. The end is passed on without a comparison with the
    // current time.
    if (!battle) {
      _timer->StopAndHideTimer();
      return;
    }
    BattleActionsBase* queries = battle->Actions();
    _timer->SetTimer(GameServices::GetCurrentTimestamp, queries == nullptr ? 0 : queries->GetEndTimestamp(),
                     WhileAlive(this, [this] { _onTimerEnded.Invoke(); }));
  }

  Ref<GenericTimerBehaviour> _timer;
  Event<> _onTimerEnded;
};

TYPE(BattleTimeToEndTimer, BattleCollectable) {
  Field("_timer", &BattleTimeToEndTimer::_timer);
  Event("_onTimerEnded", &BattleTimeToEndTimer::_onTimerEnded);
}

// A countdown that also shows the seconds in its last day: "5h 3m 20s".
class BattleSlotTimer : public GenericTimerBehaviour {
  std::string GetTimerText(GenericTimerType timerType) const override {
    const std::int64_t left = GetSecondsLeft();
    // Exactly one day left, 86400 seconds, still takes the base text. With 18200 seconds left the
    // text has 5 hours (18000), 3 minutes (180) and 20 seconds.
    if (timerType != GenericTimerType::Formatted || left >= TimeFormatter::SECONDS_PER_DAY) {
      return GenericTimerBehaviour::GetTimerText(timerType);
    }
    return TimeFormatter::FormatToHumanReadable(left, 3, GameServices::Localization());
  }
};

TYPE(BattleSlotTimer, GenericTimerBehaviour) {}

}  // namespace Zemlo

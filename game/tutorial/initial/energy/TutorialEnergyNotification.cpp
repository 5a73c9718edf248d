/*
 * Schedules a local notification for the player's next energy while the tutorial stands at one
 * particular step and energy is short. Refresh works everything out anew from the live data, so it
 * can be repeated after any change.
 */
#include "game/tutorial/initial/energy/TutorialEnergyNotification.h"

#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"
#include "game/flow/player/PlayerHandler.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"
#include "game/tutorial/initial/InitialTutorial_WV.h"
#include "game/tutorial/runner/TutorialManager.h"

namespace Zemlo {

namespace {

constexpr std::int32_t ReminderStepNo = 95;  // late in the third training battle
constexpr std::int32_t DefaultEnergyGain = 5;
constexpr std::int64_t ShortestDelay = 2;

bool IsAtReminderStep() {
  const auto* tutorials = FindService<TutorialManager>();
  return tutorials != nullptr && std::dynamic_pointer_cast<InitialTutorial_WV>(tutorials->CurrentTutorial()) &&
         tutorials->GetCurrentStepNo() == ReminderStepNo;
}

bool IsShortOfEnergy() {
  const Root& root = Live();
  // A missing player counts as 0 energy. With the default of 5, a player with 4 is short and one
  // with 5 is not.
  const std::int64_t energy = root.Player ? root.Player->Energy.Value() : 0;
  const bool hasLimit = root.Setup && root.Setup->TutorialNextEnergyGainAmount.IsSent();
  return energy < (hasLimit ? root.Setup->TutorialNextEnergyGainAmount.Value() : DefaultEnergyGain);
}

}  // namespace

TutorialEnergyNotification::TutorialEnergyNotification(std::string postfix, std::int64_t secondsDelay,
                                                       INotificationScheduler* scheduler)
    : LocalNotification(scheduler), _postfix(std::move(postfix)), _secondsDelay(secondsDelay) {
  // These three events cover what Refresh depends on: the current step, the end of the tutorial
  // and the player's energy.
  GameServices::Subscribe<TutorialStepChangedDataSet>(this);
  GameServices::Subscribe<TutorialStoppedEventData>(this);
  GameServices::Subscribe<Player>(this);
}

void TutorialEnergyNotification::Refresh() {
  // Cancelling comes before the checks, so that an earlier notification doesn't outlive the
  // conditions for it.
  Cancel();
  const auto* energy = FindService<PlayerHandler>();
  if (!IsAtReminderStep() || !IsShortOfEnergy() || energy == nullptr) return;
  const std::int64_t delay = GetSecondsLeft(energy->NextEnergyTimestamp(), GameServices::GetCurrentTimestamp());
  if (delay >= ShortestDelay) Schedule(delay);
}

std::int64_t TutorialEnergyNotification::GetSecondsLeft(std::int64_t nextEnergyTimestamp, std::int64_t now) const {
  // The extra delay counts only while the energy is still to come. With the next point at 1000, a
  // delay of 30 and the time at 940, the result is 90; at 1000 it is 0, which is below the
  // shortest delay, so nothing is scheduled.
  return now < nextEnergyTimestamp ? nextEnergyTimestamp + _secondsDelay - now : 0;
}

}  // namespace Zemlo

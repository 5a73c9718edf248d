/*
 * Fills the display of one lottery event from the data provider. LotteryEventBehaviour::Setup
 * looks up the season, static and player data of an event, sets its switches, then passes the data
 * to its extensions and starts the timer. The ranking extension also listens to player updates
 * between setups, so its points can change without a new Setup.
 */
#include "game/events/lottery/header/LotteryEventBehaviour.h"

#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(LotteryEventBehaviourExtension, Component) {}
TYPE(LotteryEventBehaviour, Component) {
  Field("_isActive", &LotteryEventBehaviour::_isActive);
  Field("_isCompleted", &LotteryEventBehaviour::_isCompleted);
  Field("_isUnlimited", &LotteryEventBehaviour::_isUnlimited);
  Field("_timer", &LotteryEventBehaviour::_timer).Optional();
  Field("_extensions", &LotteryEventBehaviour::_extensions);
}
TYPE(LotteryEventBehaviourRankingExtension, LotteryEventBehaviourExtension) {
  Field("_points", &LotteryEventBehaviourRankingExtension::_points);
  Handler("ReleasePoints", &LotteryEventBehaviourRankingExtension::ReleasePoints);
}

void LotteryEventBehaviour::Setup() {
  Setup(LotteryEventsDataProvider::ActiveEventId());
}

void LotteryEventBehaviour::Setup(std::uint32_t eventId) {
  const auto seasonEvent = LotteryEventsDataProvider::SeasonEvent(eventId);
  const auto staticEvent = LotteryEventsDataProvider::StaticEvent(eventId);
  const auto playerEvent = LotteryEventsDataProvider::PlayerEvent(eventId);
  // The switches are set before the check for missing data, so an unknown event turns all three
  // off.
  _isUnlimited = staticEvent && staticEvent->IsUnlimited;
  _isCompleted = playerEvent && playerEvent->IsCompleted(staticEvent.get());
  // This reads _isCompleted, which must be set first. A completed event is not active, even while
  // it still runs.
  _isActive = playerEvent && !_isCompleted && LotteryEventsDataProvider::IsActive(eventId);
  // Extensions take both as references. Without them, extensions and timer keep what they showed
  // before; only the season event may be null.
  if (!staticEvent || !playerEvent) return;
  for (const auto& extension : _extensions) extension->Setup(*staticEvent, *playerEvent, seasonEvent.get());
  SetupTimer(seasonEvent.get());
}

void LotteryEventBehaviour::SetupTimer(const SeasonLotteryEvent* seasonEvent) const {
  if (!_timer) return;
  // The clock is passed as a function, not as a value. Without a season event the end is 0.
  _timer->SetTimer(GameServices::GetCurrentTimestamp, seasonEvent == nullptr ? 0 : seasonEvent->EndTimestamp.Value());
}

void LotteryEventBehaviourRankingExtension::Setup(const StaticLotteryEvent& staticEvent,
                                                  const PlayerLotteryEvent& playerEvent, const SeasonLotteryEvent*) {
  // The id is stored before ReleasePoints, because ShowPoints looks up the player's event by it.
  // On a first Setup with key 7 the exchange returns 0, so the event is new and its score is
  // forced; a second Setup with 7 goes through SetScore alone.
  const bool isNewEvent = std::exchange(_eventId, staticEvent.Key) != staticEvent.Key;
  if (isNewEvent) _points->ForceSetScore(static_cast<std::int64_t>(playerEvent.RankingPoints.Value()));
  ReleasePoints();
}

void LotteryEventBehaviourRankingExtension::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  // A hold ends with the display, so points are not stuck if the release never came.
  _isHeld = false;
}

void LotteryEventBehaviourRankingExtension::ReleasePoints() {
  _isHeld = false;
  ShowPoints();
}

// Updates that arrive during a hold are skipped without loss, since ReleasePoints reads the
// current value again.
void LotteryEventBehaviourRankingExtension::ShowPoints() {
  const auto event = LotteryEventsDataProvider::PlayerEvent(_eventId);
  if (!_isHeld && event) _points->SetScore(static_cast<std::int64_t>(event->RankingPoints.Value()));
}

}  // namespace Zemlo

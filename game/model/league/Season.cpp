/*
 * Maps seasons and their events to serialized keys and derives an event's state from its two
 * timestamps and the given time, so no state is stored.
 */
#include "game/model/league/Season.h"

namespace Zemlo {

ENUM(SeasonEventState, Future, Active, Finished);

TYPE(Season, Bridge) {
  Member("no", &Season::No);
  Member("s_start", &Season::StartTimestamp);
  Member("s_end", &Season::EndTimestamp);
}
TYPE(SeasonEvent, Bridge) {
  Member("id", &SeasonEvent::Id);
  Member("s", &SeasonEvent::StartTimestamp);
  Member("e", &SeasonEvent::EndTimestamp);
}

std::function<std::shared_ptr<ISeasonChests>(Season&)> Season::GetChests;

SeasonEventState SeasonEvent::GetState(std::int64_t currentTimestamp) const {
  if (currentTimestamp < StartTimestamp.Value()) return SeasonEventState::Future;
  const bool hasEnd = EndTimestamp.Value() > 0;
  // The start is inclusive and the end exclusive: with 100 and 200, the event is active from 100
  // to 199 and finished at 200. Without a positive end it never finishes.
  return hasEnd && currentTimestamp >= EndTimestamp.Value() ? SeasonEventState::Finished : SeasonEventState::Active;
}

}  // namespace Zemlo

/*
 * Compares a player counter with its value at the previous call and creates an event if it
 * changed.
 */
#include "parts/core/counters/PlayerDataUpdates.h"

namespace Parts {

std::shared_ptr<IEventData> PlayerDataUpdateBase::CheckAndGenerate(ILogger& logger, std::int32_t updateNumber,
                                                                   const IPlayer& player) {
  // Stores the new value and keeps the old one in a single step, so a change is reported only
  // once.
  const NumericalDiff previous{std::exchange(_savedData, GetData(player))};
  // New minus old: from 100 to 130 gives 130 + (-100) = 30.
  const NumericalDiff diff = NumericalDiff{_savedData}.Merge(previous.Reversed());
  if (diff.IsEmpty()) return nullptr;
  logger.Info(Format("{0} has been updated, update number: {1}, diff: {2}", ShortTypeName(typeid(*this)), updateNumber,
                     diff.Value));
  return GenerateEvent(diff, updateNumber);
}

}  // namespace Parts

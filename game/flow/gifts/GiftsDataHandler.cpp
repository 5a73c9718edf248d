/*
 * Works out which gifts an incoming message adds or removes, logs the difference and announces it,
 * staying silent when there is none.
 */
#include "game/flow/gifts/GiftsDataHandler.h"

#include "engine/base/Format.h"
#include "framework/core/LoggerWrapper.h"
#include "game/flow/gifts/GiftsDiff.h"
#include "game/model/Root.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

GiftsDataHandler::GiftsDataHandler(std::shared_ptr<ILogger> logger, std::shared_ptr<EventsHub> eventsHub)
    : _logger(std::make_shared<LoggerWrapper>(std::move(logger), "GIFTS_DATA")), _eventsHub(std::move(eventsHub)) {}

void GiftsDataHandler::OnDataUpdate(Root& update, Root& live) {
  if (!update.Gifts) return;
  GiftsDiffBuilder changes;
  for (const auto& [id, gift] : update.Gifts->Value()) {
    const std::shared_ptr<Gift> held = live.Gifts ? live.Gifts->Get(id) : nullptr;
    // A gift held with its deletion already set was counted before and is skipped; one missing
    // from the live data is counted. Gifts that merely changed enter neither set.
    const bool isDeleted = gift && gift->IsFlaggedDeleted();
    // A gift that the client already removed optimistically still counts as removed.
    if (isDeleted && !(held && held->Deleted.Value() != 0)) changes.AddRemovedGift(id);
    if (!isDeleted && !held) changes.AddAddedGift(id);
  }
  GiftsDiff diff = changes.Build();
  if (diff.IsEmpty()) return;
  // The merge has not happened yet: with the live data at update 41, the event carries 42.
  const std::int32_t number = live.UpdateNumber() + 1;
  _logger->Info(Format("Gifts have been updated, update number: {0}, diff:\n{1}", number, diff.ToString()));
  if (_eventsHub) _eventsHub->Rise(std::make_shared<GiftsUpdatedEventData>(std::move(diff), number));
}

}  // namespace Zemlo

/*
 * Guards and sends the player's lottery requests. Opening a chest first checks the local event
 * data, then clears the previous chest result and sends the request with the current stage taken
 * from the player's progress; the other two requests go out without such checks. The component
 * registers itself as a scene service on waking and withdraws on destruction.
 */
#include "game/events/lottery/logic/LotteryEventLogic.h"

#include <string_view>

#include "framework/core/FindService.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/ChestsDataProvider.h"

namespace Zemlo {

TYPE(LotteryEventLogic, Component) {}

namespace {

// Returns an empty text if the chest can be opened.
std::string_view ReasonToKeepClosed(const PlayerLotteryEvent* event, const StaticLotteryEvent* staticEvent,
                                    std::uint16_t chestIndex) {
  // Comes first because the later checks dereference both pointers. It also catches an unlimited
  // event without stages, which IsCompleted would report as still running.
  if (event == nullptr || staticEvent == nullptr || !event->Progress.IsSent() || !staticEvent->Stages)
    return "event data is incomplete";
  if (event->IsCompleted(staticEvent)) return "event has been finished";
  if (event->Progress.GetValueAt(chestIndex)) return "chest at index was already opened";
  if (LotteryEventsDataProvider::KeysAmount(staticEvent->KeyId) <= 0) return "player does not have enough keys";
  return {};
}

}  // namespace

void LotteryEventLogic::Awake() {
  if (Services::Initialized()) Services::Core()->AddSceneService<LotteryEventLogic>(this);
}
void LotteryEventLogic::OnDestroy() {
  // Another instance may have registered since, and its registration must survive the destruction
  // of this one.
  if (FindService<LotteryEventLogic>() == this) Services::Core()->RemoveService<LotteryEventLogic>();
}

Promise<RequestOutcome> LotteryEventLogic::OpenLotteryChest(std::uint32_t eventId, std::uint16_t chestIndex) const {
  const auto event = LotteryEventsDataProvider::PlayerEvent(eventId);
  const auto staticEvent = LotteryEventsDataProvider::StaticEvent(eventId);
  const std::string_view reason = ReasonToKeepClosed(event.get(), staticEvent.get(), chestIndex);
  if (!reason.empty()) {
    Services::Log()->Warning(Format("Tried to open lottery chest, but: {0}", reason));
    // A refused attempt still returns a resolved promise, so callers that wait for it can
    // continue.
    return Promise<RequestOutcome>::Resolved();
  }
  // Cleared before sending, so that contents left from an earlier chest cannot pass for those of
  // this one.
  if (const auto result = ChestsDataProvider::ChestResult()) result->Clear();
  const Promise<RequestOutcome> opened;
  AttachCallback(
      SendRequest<OpenLotteryChestMessage>(staticEvent->ChestId, eventId, event->CurrentStage.Value(), chestIndex),
      [opened](RequestOutcome outcome) { opened.Resolve(outcome); });
  return opened;
}

Promise<ServerAnswer> LotteryEventLogic::ReloadLotteryOffers() const {
  return SendRequest<ReloadLotteryOffersMessage>();
}

Promise<ServerAnswer> LotteryEventLogic::UpdateLotteryEventRanking(std::uint32_t eventId) const {
  return SendRequest<PlayerGetLotteryEventRanking>(eventId);
}

}  // namespace Zemlo

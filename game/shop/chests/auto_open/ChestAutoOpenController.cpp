/*
 * Opens chests by itself, one at a time, while the player has keys for them. Inventory changes
 * rebuild the queue, and TryOpenNext starts a sequence that waits for permission and sends the
 * request. The answer is raised as ShowChestOpening with a callback, and calling it frees the
 * controller for the next chest. _isOpeningChest guards the whole span from request to close, and
 * a refusal clears it and schedules a retry.
 */
#include "game/shop/chests/auto_open/ChestAutoOpenController.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "parts/core/contracts/RewardContracts.h"
#include "parts/core/contracts/StaticContracts.h"

namespace Parts {

TYPE(ChestAutoOpenController, PartControllerBase) {}

namespace {

constexpr double FirstRetryDelay = 5;  // seconds; doubles with each refusal
constexpr double LongestRetryDelay = 600;

}  // namespace

// ShownKeyAmount uses the processor made here, so Awake has to run first.
void ChestAutoOpenController::Awake() {
  _inventoryUpdatesProcessor = std::make_unique<PlayerInventoryUpdatesProcessor>(Services::Log());
  _inventoryUpdatesProcessor->OnStateUpdatedEvent().Subscribe(this, &ChestAutoOpenController::OnInventoryUpdated);
}

void ChestAutoOpenController::ForceCloseOpening() {
  _isOpeningChest = false;
  TryOpenNext();
}

// A chest is listed once, however many keys the player has: each key that is spent changes the inventory again.
std::vector<ChestAutoOpenController::OpenChestRequest> ChestAutoOpenController::PendingRequests() const {
  std::vector<OpenChestRequest> requests;
  const auto inventory = GameplayModel()->PlayerInventory();
  const IStaticChests* chests = StaticModel()->Chests();
  if (!inventory || chests == nullptr) return requests;
  for (const auto& chest : chests->GetChestsWithKeys()) {
    const auto key = chest->IsAutoOpen() ? inventory->GetItem(chest->KeyToOpen()) : nullptr;
    if (key && key->ItemAmount() > 0) requests.push_back({chest->KeyToOpen(), chest->Key()});
  }
  return requests;
}

// Subtracts the amount that the processor still holds back. PendingRequests uses the full amount,
// so a queued chest can still have 0 here.
std::int64_t ChestAutoOpenController::ShownKeyAmount(std::uint64_t keyId) const {
  const auto inventory = GameplayModel()->PlayerInventory();
  const auto key = inventory ? inventory->GetItem(keyId) : nullptr;
  return key ? key->ItemAmount() - _inventoryUpdatesProcessor->GetDelayedAmount(keyId) : 0;
}

void ChestAutoOpenController::RebuildChestOpeningQueue() {
  _chestsToOpen = {};
  for (const OpenChestRequest& request : PendingRequests()) _chestsToOpen.push(request);
  Log().Info(Format("Rebuilt queue, count: {0}", _chestsToOpen.size()));
}

void ChestAutoOpenController::OnInventoryUpdated(StateUpdate<InventoryDiff>) {
  if (_isOpeningChest) {
    // The request being opened has already left the queue. With three keys for one chest the queue
    // is empty, and after one key is spent PendingRequests still lists the chest, so 1 differs
    // from 0 and it is queued again.
    if (PendingRequests().size() != _chestsToOpen.size()) RebuildChestOpeningQueue();
    return;
  }
  RebuildChestOpeningQueue();
  TryOpenNext();
}

void ChestAutoOpenController::TryOpenNext() {
  if (_isOpeningChest || _chestsToOpen.empty()) return;
  // Replaces a sequence that may still be waiting, so that two of them never take from the queue.
  StopSequence(_next);
  _next = StartSequence(OpenNext());
}

Sequence ChestAutoOpenController::OpenNext() {
  co_await Until(&Zemlo::ChestsLogic::MayOpenByItself);
  // Open sets _isOpeningChest, which ends the loop. It goes round again only to skip requests
  // without a usable key.
  while (!_isOpeningChest && !_chestsToOpen.empty()) {
    const OpenChestRequest request = _chestsToOpen.front();
    _chestsToOpen.pop();
    if (ShownKeyAmount(request.KeyId) > 0) {
      Open(request);
    } else {
      Log().Warning(Format("Chest opening was requested but the key is missing, KeyId: {0}, Queue size: {1}",
                           request.KeyId, _chestsToOpen.size()));
    }
  }
}

void ChestAutoOpenController::Open(const OpenChestRequest& request) {
  using Zemlo::Messages::PlayerOpenChestMessage;
  Log().Info("Chest opening started");
  _isOpeningChest = true;
  StopSequence(_retry);
  // Clears the previous result before the new request is sent.
  if (const auto result = GameplayModel()->ChestResult()) result->Clear();
  const std::int64_t chestId = request.ChestId;
  const Promise<ServerAnswer> answer =
      SendRequest<PlayerOpenChestMessage>(chestId, 1, PlayerOpenChestMessage::OpenType::Keys);
  // Each opening has its own number. If opening 1 is force closed and 2 has begun, a late close of
  // 1 compares 1 with 2 and does nothing.
  const auto onClosed = WhileAlive(this, [this, opening = ++_opening] {
    if (opening == _opening) FinishOpening();
  });
  answer.Then(this, [this, chestId, onClosed](ServerAnswer merged) {
    // An accepted request makes the next refusal start again from the shortest delay.
    _retryDelay = 0;
    ShowChestOpening.Raise({chestId, merged, onClosed});
  });
  answer.Catch(this, [this, chestId] { OnRefused(chestId); });
}

void ChestAutoOpenController::FinishOpening() {
  // Makes a repeated close, or one after ForceCloseOpening, harmless.
  if (!_isOpeningChest) return;
  Log().Info("Chest opening finished");
  _isOpeningChest = false;
  TryOpenNext();
}

// The next change of the inventory also tries again.
void ChestAutoOpenController::OnRefused(std::int64_t chestId) {
  Log().Warning(Format("Error during chest opening, chestId: {0}", chestId));
  _isOpeningChest = false;
  // Successive refusals wait 5, 10, 20, 40, 80, 160, 320 and then 600 seconds, as 640 is over the
  // limit.
  _retryDelay = _retryDelay == 0 ? FirstRetryDelay : std::min(_retryDelay * 2, LongestRetryDelay);
  _retry = StartSequence(RetryLater());
}

Sequence ChestAutoOpenController::RetryLater() {
  co_await RealSeconds(_retryDelay);
  // The refused request was taken off the queue before it was sent, so only a rebuild brings it
  // back.
  RebuildChestOpeningQueue();
  TryOpenNext();
}

}  // namespace Parts

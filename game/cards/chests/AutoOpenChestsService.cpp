/*
 * Turns logins, level rewards, data refreshes and inventory updates into a chain of chest
 * openings. These triggers end in TryOpenNext, which starts a sequence that waits until the chest
 * logic allows an opening by itself, then opens the first pending chest with keys. The callback
 * goes back to TryOpenNext, so the chain runs until no request is left. _isOpening keeps it to one
 * opening at a time, and _refusedChests keeps a failed chest out of it.
 */
#include "game/cards/chests/AutoOpenChestsService.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/cards/chests/CardChests.h"
#include "game/cards/chests/CardOpeningStrategy.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Levels.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/session/Answers.h"
#include "game/shop/chests/auto_open/ChestAutoOpenController.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/model/StaticChests.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

TYPE(AutoOpenChestsService, Component) {}

namespace {

// The console command chests.auto_open leaves the chests to the shop's controller.
bool IsReplaced() {
  const auto* other = PartsContainer::Get<ChestAutoOpenController>();
  return other != nullptr && other->Host().IsActive();
}

}  // namespace

void AutoOpenChestsService::Awake() {
  // Without services nothing is subscribed here, and _logger and _inventoryUpdatesProcessor stay
  // null.
  if (!Services::Initialized()) return;
  Services::Core()->AddSceneService<AutoOpenChestsService>(this);
  _logger = Services::Log()->GetWrapper("CHEST_AUTO_OPEN");
  _inventoryUpdatesProcessor = std::make_unique<PlayerInventoryUpdatesProcessor>(_logger);
  _inventoryUpdatesProcessor->OnStateUpdatedEvent().Subscribe(this, &AutoOpenChestsService::OnInventoryUpdated);
  GameServices::Subscribe<Login>(this);
  GameServices::Subscribe<LevelUpRewards>(this);
  GameServices::Subscribe<RefreshDataEventData>(this);
}

void AutoOpenChestsService::OnDestroy() {
  // Only the registered instance takes the registration away, so destroying another one leaves it
  // in place.
  if (FindService<AutoOpenChestsService>() == this) Services::Core()->RemoveService<AutoOpenChestsService>();
}

std::vector<std::int64_t> AutoOpenChestsService::GetPendingChestOpenRequests() const {
  std::vector<std::int64_t> requests;
  const auto chests = OfferedChests(/*ignoreLevel=*/false);
  if (chests.empty() || IsReplaced()) return requests;
  for (const auto& offered : chests) {
    const std::uint64_t keyId = offered->ChestKey.Value();
    const auto chest = ChestsDataProvider::GetChest(offered->Id.Value());
    if (!offered->CanBeOpenedForKeys() || keyId == 0 || !chest || !chest->AutoOpen) continue;
    if (!_refusedChests.contains(chest->Key()) && HasVisibleKey(keyId)) requests.push_back(chest->Key());
  }
  return requests;
}

// A key that has been spent is gone before the player has seen that.
bool AutoOpenChestsService::HasVisibleKey(std::uint64_t keyId) const {
  const Root& root = Live();
  const auto key = root.PlayerItems ? root.PlayerItems->Get(keyId) : nullptr;
  // With 3 keys of which 2 are delayed, 3 > 2 and one is visible; with 3 delayed none is. A
  // negative delayed amount counts as 0, or an amount of 0 would pass as 0 > -1.
  return key && key->Amount > std::max<std::int64_t>(_inventoryUpdatesProcessor->GetDelayedAmount(keyId), 0);
}

void AutoOpenChestsService::OnInventoryUpdated() {
  _refusedChests.clear();
  TryOpenNext();
}

void AutoOpenChestsService::TryOpenNext() {
  if (_isOpening || GetPendingChestOpenRequests().empty()) return;
  // A sequence that is still waiting is replaced, so several triggers in a row lead to one
  // opening.
  StopSequence(_next);
  _next = StartSequence(OpenNext());
}

Sequence AutoOpenChestsService::OpenNext() {
  co_await Until(&ChestsLogic::MayOpenByItself);
  // Looked up again, since keys and offers may have changed during the wait.
  const auto requests = GetPendingChestOpenRequests();
  if (!requests.empty()) Open(requests.front());
}

void AutoOpenChestsService::Open(std::int64_t chestId) {
  _logger->Info("Chest opening started");
  // Set before the request, so that a callback that runs at once clears it afterwards.
  _isOpening = true;
  ChestsLogic::OpenChest(chestId, 1, ChestsLogic::OpenType::Keys, CardOpeningStrategy::Default(),
                         WhileAlive(this, [this, chestId](bool isSuccess) { OnFinished(chestId, isSuccess); }));
}

void AutoOpenChestsService::OnFinished(std::int64_t chestId, bool isSuccess) {
  _logger->Info("Chest opening finished");
  _isOpening = false;
  if (!isSuccess) {
    _logger->Warning(Format("Error during chest opening, chestId: {0}", chestId));
    // Must come before TryOpenNext, which would otherwise pick the same chest again without end.
    _refusedChests.insert(chestId);
  }
  TryOpenNext();
}

}  // namespace Zemlo

/*
 * Lets the player fill a limited number of slots with cards and sends them to one receiver.
 * OnSetup creates the selection and asks the server for the receiver's unlocked sets; the editor
 * gets the selection only once that answer is in. Changes to the selection come back through
 * RefreshCounter, which also decides whether sending is possible. A failed request and a finished
 * sending both end in CloseWith, which reports the result to whoever opened the panel.
 */
#include "game/cards/trading/panels/SelectCollectiblesForSendPanel.h"

#include <algorithm>

#include "framework/net/SendRequest.h"
#include "framework/ui/base/TextSetter.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/locks/CollectibleSetLocks.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/core/model/CampaignCollectibleSets.h"
#include "game/cards/trading/TradingLimits.h"
#include "game/flow/GameServices.h"
#include "game/guilds/friends/FriendSlot.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesSummaryPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(SelectCollectiblesForSendPanel, GamePanel) {
  Field("_collectiblesSetEditor", &SelectCollectiblesForSendPanel::_collectiblesSetEditor);
  Field("_isLoading", &SelectCollectiblesForSendPanel::_isLoading);
  Field("_canSend", &SelectCollectiblesForSendPanel::_canSend);
  Field("_receiver", &SelectCollectiblesForSendPanel::_receiver);
  Field("_chosenCardsAmountInfo", &SelectCollectiblesForSendPanel::_chosenCardsAmountInfo);
  Field("_maxSlotsAmount", &SelectCollectiblesForSendPanel::_maxSlotsAmount);
  Handler("OnSend", &SelectCollectiblesForSendPanel::OnSend);
}

void SelectCollectiblesForSendPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  if (IsSetUpAgain()) return;
  _playerToSendId = config.PlayerId;
  _receiver->Setup(_playerToSendId);
  _onContextLeft = config.OnContextLeft;
  const CollectibleRequests* limits = TradingLimits();
  // The smaller limit wins: with 3 send actions left and a maximum of 5 there are 3 slots, with 8
  // left there are 5. Without limits there are no slots.
  const std::int32_t slots = limits == nullptr ? 0 : std::min(limits->RemainingSendItemActions(), _maxSlotsAmount);
  std::vector<std::uint64_t> selected;
  if (config.InitiallySelected != 0) selected.push_back(config.InitiallySelected);
  _selection = std::make_shared<ItemsSet>(static_cast<std::uint32_t>(slots), selected, Services::Core()->Logger);
  _selection->SetDataChanged.Subscribe(this, &SelectCollectiblesForSendPanel::RefreshCounter);
  _isLoading = true;
  RefreshCounter();
  const auto answer = SendRequest<Messages::GetPlayerUnlockedCollectibleSetsMessage>(_playerToSendId);
  // The captured pointer tells which setup the answer belongs to. If a later setup has replaced
  // the selection, the answer is ignored.
  answer.Then(this, [this, selection = _selection] {
    if (selection == _selection) ShowAllowedCollectibles();
  });
  answer.Catch(this, [this, selection = _selection] {
    if (selection == _selection) CloseWith(false);
  });
}

void SelectCollectiblesForSendPanel::ShowAllowedCollectibles() {
  _isLoading = false;
  const auto allowed = FindAllowedCollectibles();
  // Walks over a copy, because RemoveItem changes the selection during the loop. This drops an
  // initially selected card that the receiver turns out not to be allowed.
  for (const ItemSlotData& slot : std::vector(_selection->SelectedItemsData())) {
    if (allowed && slot.ItemId && !allowed->contains(*slot.ItemId)) _selection->RemoveItem(slot.Index);
  }
  _collectiblesSetEditor->Setup(_selection, allowed);
  // Needed even if no card was removed, since _canSend also depends on _isLoading, which has just
  // changed.
  RefreshCounter();
}

CollectiblesSetEditor::AllowedCollectibles SelectCollectiblesForSendPanel::FindAllowedCollectibles() const {
  const auto unlocked = GetOrDefault(CollectiblesDataProvider::PlayersCampaignCollectibleSets(), _playerToSendId);
  // Without data about the receiver the result is nullopt, which allows every card. An empty set
  // would forbid them all.
  if (!unlocked) return {};
  std::vector<std::uint64_t> setIds = unlocked->GetActiveSets();
  std::ranges::copy(StaticCollectibleDecks::GetAllActiveCollectibleEventsSets(GameServices::GetCurrentTimestamp()),
                    std::back_inserter(setIds));
  const CollectibleSetLockFactory locks(_playerToSendId);
  std::set<std::uint64_t> allowed;
  for (const std::uint64_t id : setIds) {
    const auto set = FindCardSet(id);
    // A set counts only if it has a configuration and no lock for the receiver; one lock is enough
    // to leave out its cards.
    if (!set || !locks.GetCollectibleSetLocks(id).IsEmpty()) continue;
    const auto cards = set->GetItemIds();
    allowed.insert(cards.begin(), cards.end());
  }
  return allowed;
}

std::vector<std::uint64_t> SelectCollectiblesForSendPanel::SelectedCollectibles() const {
  std::vector<std::uint64_t> cards;
  // The data also holds the empty slots, which have no ItemId. Five slots with two cards give two
  // ids here, and RefreshCounter shows 2 and 5.
  for (const ItemSlotData& slot : _selection->SelectedItemsData()) {
    if (slot.ItemId) cards.push_back(*slot.ItemId);
  }
  return cards;
}

void SelectCollectiblesForSendPanel::RefreshCounter() {
  const std::size_t chosen = SelectedCollectibles().size();
  _chosenCardsAmountInfo->SetText(chosen, _selection->SelectedItemsData().size());
  _canSend = chosen > 0 && !_isLoading;
}

void SelectCollectiblesForSendPanel::OnSend() {
  if (!_canSend) return;
  _canSend = false;
  // The same list goes into the request and the summary, so the summary matches what was sent even
  // if the selection changes meanwhile.
  const auto cards = SelectedCollectibles();
  const auto answer = SendRequest<Messages::CardsSendRequestedItemMessage>(cards, _playerToSendId);
  answer.Then(this, [this, cards] {
    CloseWith(true);
    PanelsManager::Show(CollectiblesPanelType::CollectiblesSent,
                        std::make_shared<CollectiblesSummaryPanelConfig>(cards));
  });
  answer.Catch(this, [this] { CloseWith(false); });
}

// What is shown next would close together with this panel if it came first.
void SelectCollectiblesForSendPanel::CloseWith(bool wereSent) {
  // Taking the callback out of the member first means that a second call finds nothing left to
  // report.
  const auto onContextLeft = std::exchange(_onContextLeft, nullptr);
  ConfiguredPanel::Close();
  if (onContextLeft) onContextLeft(wereSent);
}

}  // namespace Zemlo

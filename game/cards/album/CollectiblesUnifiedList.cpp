/*
 * Fills the album with campaign sets, sets of running events and sets of past events. Setup
 * chooses the player; the own album is shown at once, while another player's cards are requested
 * first and shown when they arrive. ShowAlbum then works in a fixed order: find the sets, clear
 * the id lists, build the slots, which fills those lists again, and finally set the dividers and
 * the current event. The id lists also serve OpenCollectiblesPanel, which passes the fitting one
 * to the set panel.
 */
#include "game/cards/album/CollectiblesUnifiedList.h"

#include <algorithm>
#include <tuple>

#include "framework/net/SendRequest.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/album/CollectibleEventViews.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/core/model/CampaignCollectibleSets.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/cards/views/set/CollectiblesSetBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesSetViewPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(CollectiblesUnifiedList, Component) {
  Field("_loadingSwitch", &CollectiblesUnifiedList::_loadingSwitch).Optional();
  Field("_currentEventMilestones", &CollectiblesUnifiedList::_currentEventMilestones).Optional();
  Field("_decks", &CollectiblesUnifiedList::_decks).ListOf<CollectiblesSetBehaviour>();
  Field("_eventDecks", &CollectiblesUnifiedList::_eventDecks).ListOf<CollectiblesSetBehaviour>();
  Field("_expiredDecks", &CollectiblesUnifiedList::_expiredDecks).ListOf<CollectiblesSetBehaviour>();
  Field("_firstDividerSwitch", &CollectiblesUnifiedList::_firstDividerSwitch);
  Field("_secondDividerSwitch", &CollectiblesUnifiedList::_secondDividerSwitch);
  Field("_emptySwitch", &CollectiblesUnifiedList::_emptySwitch);
  Field("_timer", &CollectiblesUnifiedList::_timer).Optional();
  Handler("OpenCollectiblesPanel", &CollectiblesUnifiedList::OpenCollectiblesPanel);
  Handler("Refresh", &CollectiblesUnifiedList::Refresh);
}
static const SwitchStates collectiblesUnifiedListLoadingSwitch(typeid(CollectiblesUnifiedList), "_loadingSwitch",
                                                               StatesOf<ListState>());

namespace {

// Adds the sets of one event and keeps their order. Ids without a config are skipped, and so is a
// set that is already there: if two events share a set, it appears once.
void AddSets(const StaticCollectibleEvent* event, StaticCollectibleDecks::Decks& sets) {
  if (event == nullptr) return;
  for (const std::uint64_t id : event->SetIds()) {
    const auto set = FindCardSet(id);
    if (set && std::ranges::count(sets, set) == 0) sets.push_back(set);
  }
}

}  // namespace

bool CollectiblesUnifiedList::IsPlayer() const {
  return _playerId == MyPlayerId();
}

void CollectiblesUnifiedList::Setup(std::int64_t playerId) {
  // Id 0 stands for the player's own album.
  _playerId = playerId == 0 ? MyPlayerId() : playerId;
  Refresh();
}

void CollectiblesUnifiedList::Refresh() {
  // The own cards need no request. For another player, each refresh asks the server again.
  if (IsPlayer()) {
    ShowAlbum();
  } else {
    LoadAlbum();
  }
}

void CollectiblesUnifiedList::LoadAlbum() {
  SetStateSafe(_loadingSwitch, ListState::Loading);
  // Numbers the request so that a late answer can be told apart. If load 1 is still open when load
  // 2 starts, _loads is 2 and both callbacks of load 1 do nothing.
  const int load = ++_loads;
  // The result of this request is not waited for; the cards request alone decides when the album
  // is shown or marked as failed.
  SendRequest<Messages::GetPlayerUnlockedCollectibleSetsMessage>(_playerId);
  const auto cards = SendRequest<Messages::CardsGetAllMessage>(_playerId);
  cards.Then(this, [this, load] {
    if (load == _loads) ShowAlbum();
  });
  cards.Catch(this, [this, load] {
    if (load == _loads) SetStateSafe(_loadingSwitch, ListState::Failed);
  });
}

void CollectiblesUnifiedList::ShowAlbum() {
  SetStateSafe(_loadingSwitch, ListState::Rows);
  const Decks campaignSets = FindCampaignSets();
  FindEventSets();
  // ShowSets appends to these three lists, so without clearing them each refresh would add the
  // same ids again.
  _activeCampaignCollectiblesSets.clear();
  _activeEventCollectiblesSets.clear();
  _expiredEventCollectiblesSets.clear();
  ShowSets(*_decks, campaignSets);
  ShowSets(*_eventDecks, _activeEventsSetsData);
  ShowSets(*_expiredDecks, _expiredEventsSetsData);
  // The first divider separates two groups and needs both of them. The second one depends on past
  // sets alone.
  _firstDividerSwitch->SetState(!campaignSets.empty() && !_activeEventsSetsData.empty());
  _secondDividerSwitch->SetState(!_expiredEventsSetsData.empty());
  _emptySwitch->SetState(campaignSets.empty() && _activeEventsSetsData.empty() && _expiredEventsSetsData.empty());
  // Must come after ShowSets, because it reads the list of open event sets that ShowSets fills.
  ShowCurrentEvent();
}

CollectiblesUnifiedList::Decks CollectiblesUnifiedList::FindCampaignSets() const {
  const auto albums = CollectiblesDataProvider::PlayersCampaignCollectibleSets();
  auto album = GetOrDefault(albums, _playerId);
  // If there is no album for the shown player, the own one decides which sets are listed. The
  // progress in the slots still belongs to _playerId.
  if (!album) album = GetOrDefault(albums, MyPlayerId());
  Decks sets;
  if (!album) return sets;
  for (const auto& one : album->Value()) {
    if (auto set = FindCardSet(one->Id.Value())) sets.push_back(std::move(set));
  }
  // Active sets come first, since false sorts before true, then lower levels, then lower keys.
  // Active sets at levels 5 and 3 and an inactive one at level 1 end up as 3, 5, 1.
  std::ranges::stable_sort(
      sets, {}, [&](const Deck& set) { return std::tuple(!album->IsActive(set->Key), set->RequiredLevel, set->Key); });
  return sets;
}

void CollectiblesUnifiedList::FindEventSets() {
  _activeEventsSetsData.clear();
  _expiredEventsSetsData.clear();
  const StaticCollectibleEvents& configs = CollectiblesDataProvider::StaticCollectibleEvents();
  // The sets of running events are gathered first, because the clean-up at the end compares the
  // past sets with them.
  for (const auto& event : CurrentCardEvents()) {
    AddSets(configs.GetOrDefault(event->Id.Value()).get(), _activeEventsSetsData);
  }
  const auto events = CollectiblesDataProvider::CollectibleEvents();
  const auto upcoming = events ? events->GetNotExpiredEvents(GameServices::GetCurrentTimestamp())
                               : std::vector<CollectibleEvents::Event>();
  for (const auto& config : configs.GetAll()) {
    const auto isThis = [&](const auto& event) { return event->Id.Value() == config->Key; };
    // An event counts as past if it has a config but is not among those that have yet to expire.
    // Events still to come are in that list too, so their sets are not shown as expired.
    if (std::ranges::none_of(upcoming, isThis)) AddSets(config.get(), _expiredEventsSetsData);
  }
  // A set that a running event also uses stays in the active group only. Past sets from which the
  // player has no card are dropped.
  std::erase_if(_expiredEventsSetsData, [this](const Deck& set) {
    return std::ranges::count(_activeEventsSetsData, set) > 0 ||
           CollectibleSetProgress(_playerId, set->Key).UniqueCollected() < 1;
  });
}

void CollectiblesUnifiedList::ShowSets(Slots& slots, const Decks& sets) {
  const CollectibleSetLockFactory locks(_playerId);
  slots.RebuildSlots<CollectiblesSetBehaviour>(sets, [&](CollectiblesSetBehaviour& slot, const auto& set) {
    const CollectibleSetLocks setLocks = locks.GetCollectibleSetLocks(set->Key);
    // For event sets the locks decide the list, not the group of slots being built: an event set
    // with a lock goes to the expired ids even if its event is running.
    auto& strip = set->Type == DeckType::Campaign ? _activeCampaignCollectiblesSets
                  : setLocks.IsEmpty()            ? _activeEventCollectiblesSets
                                                  : _expiredEventCollectiblesSets;
    // A locked campaign set still gets its slot, but its id is left out of the list that the set
    // panel receives.
    if (set->Type == DeckType::Event || setLocks.IsEmpty()) strip.push_back(set->Key);
    slot.Setup(set->Key, _playerId, setLocks);
  });
}

void CollectiblesUnifiedList::ShowCurrentEvent() const {
  const auto events = CurrentCardEvents();
  // The event is shown in the own album only, and only if at least one event set is free of locks.
  const bool isShown = IsPlayer() && !events.empty() && !_activeEventCollectiblesSets.empty();
  if (_currentEventMilestones) {
    if (isShown) {
      const CollectibleEventProgress progress(events.front()->Id.Value(), _playerId);
      // The progress lives only inside this block, so the view gets it for the length of the call.
      _currentEventMilestones->Setup(&progress);
    } else {
      _currentEventMilestones->Setup(nullptr);
    }
  }
  // The milestones and the timer are both optional and are handled apart, so a layout can have
  // either one without the other.
  if (!_timer) return;
  if (isShown) {
    _timer->SetTimer(&GameServices::GetCurrentTimestamp, events.front()->EndTimestamp.Value());
  } else {
    _timer->StopAndHideTimer();
  }
}

void CollectiblesUnifiedList::OpenCollectiblesPanel(std::uint64_t setId) {
  const auto set = FindCardSet(setId);
  // Unknown sets and sets of type None have no panel to open.
  if (!set || set->Type == DeckType::None) return;
  const bool isEvent = set->Type == DeckType::Event;
  const bool isExpired = std::ranges::count(_expiredEventCollectiblesSets, setId) > 0;
  // Picks the same list that ShowSets put the id in, so the panel gets the neighbours of the
  // chosen set. A campaign set with locks opens too, though its id is not in the list.
  const auto& strip = !isEvent    ? _activeCampaignCollectiblesSets
                      : isExpired ? _expiredEventCollectiblesSets
                                  : _activeEventCollectiblesSets;
  PanelsManager::Show(
      isEvent ? CollectiblesPanelType::EventCollectibleSetViewPanel : CollectiblesPanelType::CollectiblesSetViewPanel,
      std::make_shared<CollectiblesSetViewPanelConfig>(setId, strip, _playerId, !IsPlayer()));
}

}  // namespace Zemlo

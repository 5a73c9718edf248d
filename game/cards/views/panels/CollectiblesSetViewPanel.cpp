/*
 * Pages through the sets of an album in a grid and keeps the current set, its index and the
 * navigation state in step with the scroll. The first OnSetup stores the set ids, builds the grid
 * and selects the starting page; later setups and data events only build the grid again. Page
 * changes arrive in OnTargetIndexChanged, which is the one place that moves _currentIndex.
 * Dragging, switching and closing mark the owned cards of the current set as seen before the page
 * is left.
 */
#include "game/cards/views/panels/CollectiblesSetViewPanel.h"

#include <algorithm>

#include "framework/core/IDevTools.h"
#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/views/set/CollectiblesSetView.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/model/player/PlayerItems.h"

namespace Zemlo {

using CurrentDeckNavigationState = CollectiblesSetViewPanel::CurrentDeckNavigationState;
ENUM(CurrentDeckNavigationState, Only, Middle, First, Last);

TYPE(CollectiblesSetViewPanel, GamePanel) {
  Field("_deckNavigationState", &CollectiblesSetViewPanel::_deckNavigationState);
  Field("_isMyPlayer", &CollectiblesSetViewPanel::_isMyPlayer);
  Field("_loopGrid", &CollectiblesSetViewPanel::_loopGrid).ListOf<CollectiblesSetView>();
  Field("_snap", &CollectiblesSetViewPanel::_snap);
  Handler("SwitchToNextCollectibleSet", &CollectiblesSetViewPanel::SwitchToNextCollectibleSet);
  Handler("SwitchToPreviousCollectibleSet", &CollectiblesSetViewPanel::SwitchToPreviousCollectibleSet);
  Handler("DevAddCollectibles", &CollectiblesSetViewPanel::DevAddCollectibles);
}

namespace {

// Adds one card after another.
void AddCards(std::vector<std::uint64_t> cardIds) {
  // Ends the chain of commands. For cards 3 and 4, the first call sends ".additem 3", its
  // continuation sends ".additem 4", and a last call with an empty list stops here. The list is
  // copied into each continuation because the call that sent the command has returned by then.
  if (cardIds.empty()) return;
  const std::string command = Format(".additem {0}", cardIds.front());
  cardIds.erase(cardIds.begin());
  GameServices::Game()->ServerActions->ExecuteServerCommand(command).Then([cardIds] { AddCards(cardIds); });
}

}  // namespace

void CollectiblesSetViewPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  _snap->TargetIndexChangedEvent.Add(this, &CollectiblesSetViewPanel::OnTargetIndexChanged);
  // A drag starts before the target index changes, so CollectiblesSet is still the page being left
  // when its cards are marked.
  _snap->OnDragStartEvent.Add(this, &CollectiblesSetViewPanel::MarkAllAsSeen);
}

void CollectiblesSetViewPanel::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  _snap->TargetIndexChangedEvent.Remove(this, &CollectiblesSetViewPanel::OnTargetIndexChanged);
  _snap->OnDragStartEvent.Remove(this, &CollectiblesSetViewPanel::MarkAllAsSeen);
}

void CollectiblesSetViewPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  // The stored ids and the current page stay as they are; only the elements are set up again.
  if (IsSetUpAgain()) {
    SetupGrid();
    return;
  }
  CollectiblesSet = FindCardSet(config.CollectiblesSetId);
  if (!CollectiblesSet) {
    Services::Log()->Warning(Format("Collectibles set missing: {0}", config.CollectiblesSetId));
    // Leaves before _allSetsIds is filled, so on a fresh panel the range checks in
    // OnTargetIndexChanged and SwitchTo turn down every index.
    return;
  }
  _allSetsIds = config.SetIds;
  _isMyPlayer = config.PlayerId == MyPlayerId();
  SetupGrid();
  const auto start = std::ranges::find(_allSetsIds, config.CollectiblesSetId);
  // With ids 7, 9, 12 and set 9 requested the index is 1. A set that is not in the list leads to
  // the first page.
  const auto index = static_cast<int>(start == _allSetsIds.end() ? 0 : start - _allSetsIds.begin());
  // Sets the current set and the navigation state before the grid moves, so they don't depend on
  // the snap raising its event.
  OnTargetIndexChanged(index);
  _loopGrid->Snap(index, true);
}

void CollectiblesSetViewPanel::SetupGrid() {
  _loopGrid->Setup<CollectiblesSetView>(static_cast<int>(_allSetsIds.size()), this,
                                        &CollectiblesSetViewPanel::SetupElement);
}

void CollectiblesSetViewPanel::SetupElement(const InfinityGridElement& element) {
  const Config& config = CurrentConfig();
  element.GetBehaviourAs<CollectiblesSetView>()->Setup(
      {.CollectiblesSetId = _allSetsIds[static_cast<std::size_t>(element.Index)],
       .PlayerId = config.PlayerId,
       .GetAllowExchangesState = [this](std::uint64_t setId) { return GetExchangeState(setId); },
       .IsPreview = config.IsPreview});
}

bool CollectiblesSetViewPanel::GetExchangeState(std::uint64_t setId) const {
  const auto set = FindCardSet(setId);
  // Only campaign sets qualify; an id without a set gives false.
  return set && set->Type == DeckType::Campaign;
}

void CollectiblesSetViewPanel::OnTargetIndexChanged(int index) {
  if (index < 0 || index >= std::ssize(_allSetsIds)) return;
  _currentIndex = index;
  CollectiblesSet = FindCardSet(_allSetsIds[static_cast<std::size_t>(index)]);
  // With three sets the indices 0, 1, 2 give First, Middle, Last. Two sets give First and Last,
  // and a single one gives Only, which is why the size is tested before the index.
  if (_allSetsIds.size() < 2) {
    _deckNavigationState = CurrentDeckNavigationState::Only;
  } else if (index == 0) {
    _deckNavigationState = CurrentDeckNavigationState::First;
  } else {
    const bool isLast = index + 1 == std::ssize(_allSetsIds);
    _deckNavigationState = isLast ? CurrentDeckNavigationState::Last : CurrentDeckNavigationState::Middle;
  }
}

void CollectiblesSetViewPanel::SwitchTo(int index) {
  // The next and previous handlers pass an index one step beyond the list at its ends. It is
  // ignored, so paging does not wrap around.
  if (index < 0 || index >= std::ssize(_allSetsIds)) return;
  // Must come before the scroll, which changes CollectiblesSet to the new page.
  MarkAllAsSeen();
  ScrollToIndex(index);
}

// Neither checks the range nor marks cards, unlike SwitchTo. The current index is not touched here
// either; it follows through OnTargetIndexChanged.
void CollectiblesSetViewPanel::ScrollToIndex(int index) {
  _loopGrid->Snap(index, false);
}

void CollectiblesSetViewPanel::MarkAllAsSeen() {
  const auto& items = Live().PlayerItems;
  // Nothing is marked in another player's album, without a current set, or while the player's
  // items are absent.
  if (!_isMyPlayer || !CollectiblesSet || !items) return;
  std::vector<std::uint64_t> ids;
  for (const auto& card : PlayerItemsExtensions::GetOwnedItems(*items, *CollectiblesSet)) {
    ids.push_back(card->Id);
  }
  GameServices::Game()->PlayerInventory->MarkItemsAsSeen(ids);
}

void CollectiblesSetViewPanel::Close() {
  // The last page is left without a drag or a switch, so its cards are marked here.
  MarkAllAsSeen();
  ConfiguredPanel::Close();
}

void CollectiblesSetViewPanel::DevAddCollectibles() {
  if (CollectiblesSet && Services::Core()->DevTools->Enabled()) AddCards(CollectiblesSet->GetItemIds());
}

// The album of another player and the profile that led to it are popups, which a full screen would close.
class CollectiblesSetViewIsFullScreenCondition : public IsFullScreenCondition {
 public:
  bool GetCondition(const PanelConfig& config) const override {
    const auto* shown = dynamic_cast<const CollectiblesSetViewPanelConfig*>(&config);
    // A config of another type makes the cast give null and counts as full screen; only a set view
    // config with IsPreview does not.
    return shown == nullptr || !shown->IsPreview;
  }
};

TYPE(CollectiblesSetViewIsFullScreenCondition, Component) {}

}  // namespace Zemlo

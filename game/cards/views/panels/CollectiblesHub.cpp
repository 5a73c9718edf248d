/*
 * Fills two lists of set slots, one for campaign sets and one for the sets of active card events,
 * and opens the set view for a chosen set. Setup and the three subscribed events lead to the same
 * parameterless ShowSets, which rebuilds both lists. While the slots are filled, the ids of sets
 * without locks gather in _openSets, and ShowSet passes that list on as the sets to page through.
 */
#include "framework/ui/lists/slots/Slots.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/cards/views/set/CollectiblesSetBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesSetViewPanelConfig.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The player's album: the campaign sets and those of running card events.
class CollectiblesHub : public GamePanel,
                        public IEventListener<PlayerItems>,
                        public IEventListener<Player>,
                        public IEventListener<CollectibleEventUpdateData> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    ShowSets();
  }

  void OnEvent(PlayerItems&) override { ShowSets(); }
  void OnEvent(Player&) override { ShowSets(); }
  void OnEvent(CollectibleEventUpdateData&) override { ShowSets(); }

 private:
  friend struct CollectiblesHubType;

  // Each subscription here needs its counterpart in OnDisable, so that a disabled panel is no
  // longer called.
  void OnEnable() override {
    GameServices::Subscribe<PlayerItems>(this);
    GameServices::Subscribe<Player>(this);
    GameServices::Subscribe<CollectibleEventUpdateData>(this);
  }
  void OnDisable() override {
    GameServices::Unsubscribe<PlayerItems>(this);
    GameServices::Unsubscribe<Player>(this);
    GameServices::Unsubscribe<CollectibleEventUpdateData>(this);
  }

  void ShowSets() {
    const StaticCollectibleDecks* sets = CollectiblesDataProvider::StaticCollectibleDecks();
    // Without deck configuration the slots and _openSets keep what the previous call left in them.
    if (sets == nullptr) return;
    StaticCollectibleDecks::Ids campaignSets;
    for (const auto& set : sets->GetGroups(DeckType::Campaign)) campaignSets.push_back(set->Key);
    const auto eventSets =
        StaticCollectibleDecks::GetAllActiveCollectibleEventsSets(GameServices::GetCurrentTimestamp());
    // Both calls below append to this list, so it is emptied once before them; otherwise a refresh
    // would add the ids again. With open campaign sets 1 and 2 and an open event set 9 it ends up
    // as 1, 2, 9.
    _openSets.clear();
    ShowSets(*_decks, campaignSets);
    ShowSets(*_eventDecks, eventSets);
    // Depends on active event sets, not on open ones, so the switch is on even if all of them are
    // locked.
    _hasEventDecks = !eventSets.empty();
  }

  void ShowSets(Slots& slots, const StaticCollectibleDecks::Ids& setIds) {
    const auto locks = CollectibleSetLockFactory::ForMyPlayer();
    slots.RebuildSlots<CollectiblesSetBehaviour>(
        static_cast<int>(setIds.size()), [&](CollectiblesSetBehaviour& slot, int index) {
          const std::uint64_t setId = setIds[static_cast<std::size_t>(index)];
          const CollectibleSetLocks setLocks = locks.GetCollectibleSetLocks(setId);
          // A locked set still gets its slot with its locks, but stays out of the pages of the set
          // view.
          if (setLocks.IsEmpty()) _openSets.push_back(setId);
          slot.Setup(setId, setLocks);
        });
  }

  void ShowSet(std::uint64_t setId) {
    PanelsManager::Show(CollectiblesPanelType::CollectiblesSetViewPanel,
                        std::make_shared<CollectiblesSetViewPanelConfig>(setId, _openSets, MyPlayerId(), false));
  }

  Ref<Slots> _decks;
  Ref<Slots> _eventDecks;
  BoolMultiSwitchProperty _hasEventDecks;

  StaticCollectibleDecks::Ids _openSets;
};

TYPE(CollectiblesHub, GamePanel) {
  Field("_decks", &CollectiblesHub::_decks).ListOf<CollectiblesSetBehaviour>();
  Field("_eventDecks", &CollectiblesHub::_eventDecks).ListOf<CollectiblesSetBehaviour>();
  Field("_hasEventDecks", &CollectiblesHub::_hasEventDecks);
  Handler("ShowSet", &CollectiblesHub::ShowSet);
}

}  // namespace Zemlo

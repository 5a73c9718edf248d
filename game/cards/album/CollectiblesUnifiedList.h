#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"

namespace Halvik {
class GenericTimerBehaviour;
class Slots;
}  // namespace Halvik

namespace Zemlo {

class CollectibleEventBehaviour;

// The sets of a player's album: the campaign sets, those of running card events, and those of past events of which the
// player has a card.
class CollectiblesUnifiedList : public Component {
 public:
  void Setup(std::int64_t playerId);  // 0: the logged-in player
  void Refresh();

 private:
  friend struct CollectiblesUnifiedListType;
  using Deck = StaticCollectibleDecks::Deck;
  using Decks = StaticCollectibleDecks::Decks;

  bool IsPlayer() const;
  void LoadAlbum();
  void ShowAlbum();
  Decks FindCampaignSets() const;
  void FindEventSets();
  void ShowSets(Slots& slots, const Decks& sets);
  void ShowCurrentEvent() const;
  void OpenCollectiblesPanel(std::uint64_t setId);

  Ref<MultiSwitch> _loadingSwitch;  // takes a ListState
  Ref<CollectibleEventBehaviour> _currentEventMilestones;
  Ref<Slots> _decks;
  Ref<Slots> _eventDecks;
  Ref<Slots> _expiredDecks;
  Ref<MultiSwitch> _firstDividerSwitch;
  Ref<MultiSwitch> _secondDividerSwitch;
  Ref<MultiSwitch> _emptySwitch;
  Ref<GenericTimerBehaviour> _timer;

  std::int64_t _playerId = 0;
  int _loads = 0;
  Decks _activeEventsSetsData;
  Decks _expiredEventsSetsData;
  // The sets that the player can leaf through from each kind of tile.
  StaticCollectibleDecks::Ids _activeCampaignCollectiblesSets;
  StaticCollectibleDecks::Ids _activeEventCollectiblesSets;
  StaticCollectibleDecks::Ids _expiredEventCollectiblesSets;
};

}  // namespace Zemlo

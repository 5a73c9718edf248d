/*
 * Declares the view of one set in an album, together with the config that it takes and a property
 * that publishes this config. The view listens to changes of the player and of the player's items
 * and refreshes itself from the values kept since the last Setup.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/binding/Property.h"

namespace Halvik {
class SlotsWithDifferentTemplates;
}

namespace Zemlo {

class CollectibleBehaviour;
class CollectiblesSetBehaviour;
class CollectiblesSetViewConfigProperty;
class Player;
class PlayerItems;
class StaticCollectibleDeck;

// A set and its cards, in the album of any player.
class CollectiblesSetView : public ListeningTo<Component, PlayerItems, Player> {
 public:
  struct Config {
    std::uint64_t CollectiblesSetId = 0;
    std::int64_t PlayerId = 0;  // the album's owner
    // May be left empty. It is asked once per Setup, so a later change of the answer shows only
    // after another Setup.
    std::function<bool(std::uint64_t setId)> GetAllowExchangesState;
    // Set by the caller and not derived from PlayerId. It selects the slot template and the
    // preview switch.
    bool IsPreview = false;  // the album of another player
  };

  void Setup(const Config& config);

  void OnEvent(PlayerItems&) override;
  void OnEvent(Player&) override;

 private:
  friend struct CollectiblesSetViewType;

  void SetupHeader() const;
  void SetupSlots() const;
  void ShowCollectiblePreview(std::uint64_t cardId);

  Ref<CollectiblesSetViewConfigProperty> _collectiblesSetViewConfig;
  Ref<SlotsWithDifferentTemplates> _collectibles;
  Ref<CollectibleBehaviour> _myCollectionSlotTemplate;
  Ref<CollectibleBehaviour> _previewSlotTemplate;
  Ref<CollectiblesSetBehaviour> _header;
  Ref<MultiSwitch> _previewSwitch;
  Ref<MultiSwitch> _allowExchange;

  // Null until a Setup finds its set; the event handlers do nothing until then.
  std::shared_ptr<StaticCollectibleDeck> _set;
  // The slots are built by index into this list, so its order is the order on screen.
  std::vector<std::uint64_t> _cardIds;
  std::int64_t _playerId = 0;
  bool _isPreview = false;
};

// Tells other views which set is shown.
class CollectiblesSetViewConfigProperty : public AlwaysChangedProperty<CollectiblesSetView::Config> {};

}  // namespace Zemlo

/*
 * Shows a set's header and one slot for each of its cards, for the album of a given player. Setup
 * copies what it needs from the config into members, and SetupHeader and SetupSlots read only
 * those. This lets the event handlers refresh the view later without the config. A tap on a card
 * opens a preview that receives the whole list of the set's cards.
 */
#include "game/cards/views/set/CollectiblesSetView.h"

#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/views/card/CollectibleBehaviour.h"
#include "game/cards/views/set/CollectiblesSetBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/CollectiblesPreviewPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(CollectiblesSetView, Component) {
  Field("_collectiblesSetViewConfig", &CollectiblesSetView::_collectiblesSetViewConfig).Optional();
  Field("_collectibles", &CollectiblesSetView::_collectibles);
  Field("_myCollectionSlotTemplate", &CollectiblesSetView::_myCollectionSlotTemplate);
  Field("_previewSlotTemplate", &CollectiblesSetView::_previewSlotTemplate);
  Field("_header", &CollectiblesSetView::_header);
  Field("_previewSwitch", &CollectiblesSetView::_previewSwitch).Optional();
  Field("_allowExchange", &CollectiblesSetView::_allowExchange).Optional();
  Handler("ShowCollectiblePreview", &CollectiblesSetView::ShowCollectiblePreview);
}
TYPE(CollectiblesSetViewConfigProperty, PropertyBase) {}

// New items can change both the progress in the header and the cards, so both are rebuilt. Events
// may arrive before the first successful Setup, when _set is still null.
void CollectiblesSetView::OnEvent(PlayerItems&) {
  if (!_set) return;
  SetupHeader();
  SetupSlots();
}
// Refreshes the header alone and leaves the slots as they are.
void CollectiblesSetView::OnEvent(Player&) {
  if (_set) SetupHeader();
}

void CollectiblesSetView::Setup(const Config& config) {
  const auto set = FindCardSet(config.CollectiblesSetId);
  if (!set) {
    Services::Log()->Warning(Format("Collectibles set missing: {0}", config.CollectiblesSetId));
    return;
  }
  // These members must be stored before SetupHeader and SetupSlots are called below.
  _set = set;
  _cardIds = set->GetItemIds();
  _playerId = config.PlayerId;
  _isPreview = config.IsPreview;
  if (_collectiblesSetViewConfig) _collectiblesSetViewConfig->SetValue(config);
  SetStateSafe(_previewSwitch, _isPreview);
  // The function may be empty, and calling an empty std::function throws, so it is tested first.
  // Without it exchanges count as not allowed.
  SetStateSafe(_allowExchange, config.GetAllowExchangesState && config.GetAllowExchangesState(set->Key));
  SetupHeader();
  SetupSlots();
}

void CollectiblesSetView::SetupHeader() const {
  // The header works out the player's progress anew on each call, so calling this is enough to
  // update it.
  _header->Setup(_set->Key, _playerId);
}

void CollectiblesSetView::SetupSlots() const {
  _collectibles->RebuildSlots<CollectibleBehaviour>(
      static_cast<int>(_cardIds.size()),
      [this](CollectibleBehaviour& slot, int index) {
        auto card = CollectibleBehaviour::InAlbumOf(_playerId, _cardIds[static_cast<std::size_t>(index)]);
        // The template depends on _isPreview and not on the index, so one list never mixes the
        // two.
        slot.Setup(card);
      },
      [this](int) { return (_isPreview ? _previewSlotTemplate : _myCollectionSlotTemplate).Get(); });
}

void CollectiblesSetView::ShowCollectiblePreview(std::uint64_t cardId) {
  PanelsManager::Show(CollectiblesPanelType::CollectiblePreview,
                      std::make_shared<CollectiblesPreviewPanelConfig>(cardId, _cardIds, _playerId));
}

}  // namespace Zemlo

/*
 * Fills the slot of one card set in a picker with its name, colour, owned amount and cards, and
 * reports a tap as a new selection. Setup stores the selection and callback that OnSelected later
 * uses. A tap doesn't change the stored selection; the slots show a new one after the next Setup.
 */
#include "game/cards/views/pickers/CollectiblesSetContent.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/widgets/ColorBroadcast.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/items/ItemLookElement.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

TYPE(CollectiblesSetContent, Component) {
  Field("_title", &CollectiblesSetContent::_title);
  Field("_amountSetter", &CollectiblesSetContent::_amountSetter);
  Field("_setColor", &CollectiblesSetContent::_setColor);
  Field("_collectibles", &CollectiblesSetContent::_collectibles).ListOf<BasicItemLookElement>();
}

void CollectiblesSetContent::Setup(std::shared_ptr<GroupedCollectibleData> contentData, ElementsSetState selectedData,
                                   OnStateChanged onStateChanged) {
  // The set is looked up before anything is stored, so null data or an unknown set leaves the
  // earlier content in place.
  const auto set = contentData ? FindCardSet(contentData->CollectibleSetId) : nullptr;
  if (!set) return;
  _selectedData = std::move(selectedData);
  _contentData = std::move(contentData);
  _onStateChanged = std::move(onStateChanged);

  _title->SetText(ClientStringsExt::Translate(set->Name.Value()));
  const auto& items = Live().PlayerItems;
  const std::size_t owned = items ? PlayerItemsExtensions::GetOwnedItems(*items, *set).size() : 0;
  // The total counts the whole set, but the slots below use the ids left in the content data. A
  // set of 9 cards filtered down to 3 shows 3 slots beside a total of 9.
  _amountSetter->SetText(owned, set->GetItemIds().size());
  _setColor->SetColorFromText(set->Color.Value());

  const std::vector<std::uint64_t>& cardIds = _contentData->CollectibleIds();
  _collectibles->RebuildSlots<BasicItemLookElement>(cardIds, [&](BasicItemLookElement& slot, const auto& id) {
    const bool isSelected = _selectedData.Data().contains(id);
    slot.Setup(FindStaticItem(id), isSelected,
               WhileAlive(this, [this, id, isSelected] { OnSelected(id, !isSelected); }), /*isActive=*/false);
  });
}

// Works on a copy and calls back only if the copy changed. With 5 and 7 selected, a tap on 7
// passes false, erase removes one id and the callback gets just 5.
void CollectiblesSetContent::OnSelected(std::uint64_t cardId, bool isSelected) const {
  ElementsSetState::Ids selected = _selectedData.Data();
  const bool isChanged = isSelected ? selected.insert(cardId).second : selected.erase(cardId) > 0;
  if (isChanged && _onStateChanged) _onStateChanged(_contentData->CollectibleSetId, ElementsSetState(selected));
}

}  // namespace Zemlo

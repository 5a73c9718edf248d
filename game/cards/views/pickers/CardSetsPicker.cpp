/*
 * Connects a grouped picker to slots that show card sets and flattens its selection into card ids.
 * Setup gives the picker the slot binding, the level rule and the limit, and SelectedCards reads
 * the result back group by group.
 */
#include "game/cards/views/pickers/CardSetsPicker.h"

#include <algorithm>

#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/views/pickers/CollectiblesSetContent.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"

namespace Zemlo {

namespace {

bool CanChangeSelectionState(std::uint64_t setId, const ElementsSetState& oldState, const ElementsSetState& newState) {
  // Only newly added cards are tested, so deselecting is allowed whatever the level. At level 10,
  // adding a card that needs 12 rejects the whole change. Without a loaded player the level counts
  // as 0, and an unknown set rejects additions.
  const auto added = newState.GetDiff(oldState).Added;
  if (added.empty()) return true;
  const auto set = FindCardSet(setId);
  const auto& player = Live().Player;
  const std::int32_t level = player ? player->Level.Value() : 0;
  return set && std::ranges::all_of(added, [&](auto card) { return set->GetRequiredLevelForItem(card) <= level; });
}

}  // namespace

void CardSetsPicker::Setup(GroupedItemsPicker& picker, std::shared_ptr<IItemsPickerDataProvider> sets, int limit) {
  picker.Setup<CollectiblesSetContent>(
      std::move(sets),
      [](const auto& data, CollectiblesSetContent& slot, const auto& onStateChanged) {
        slot.Setup(data.template GetDataAs<GroupedCollectibleData>(), data.State, onStateChanged);
      },
      CanChangeSelectionState, {}, limit);
}

std::vector<std::uint64_t> CardSetsPicker::SelectedCards(const GroupedItemsPicker& picker) {
  std::vector<std::uint64_t> cards;
  for (const auto& set : picker.SelectedItems()) {
    cards.insert(cards.end(), set.State.Data().begin(), set.State.Data().end());
  }
  return cards;
}

}  // namespace Zemlo

#include "framework/ui/pickers/ItemsPicker.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/logic/CollectiblesNetworkModule.h"
#include "game/cards/views/pickers/CollectiblesDataProviders.h"
#include "game/cards/views/pickers/CollectiblesFilters.h"
#include "game/cards/views/pickers/CollectiblesSetContent.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Lets the player choose a card to ask the guild for.
class CollectiblesRequestPanel : public GamePanel {
  friend struct CollectiblesRequestPanelType;

  void OnEnable() override {
    _ownedCollectiblesFilter->SetExchangeOption(ExchangeOption::FreeExchange);
    _collectiblesPicker->SelectedStateChangedEvent().Subscribe(this, &CollectiblesRequestPanel::ShowIfValid);
    _collectiblesPicker->Setup<CollectiblesSetContent>(
        std::make_shared<RequestableCollectiblesDataProvider>(_ownedCollectiblesFilter->AsFilter()),
        [](const auto& data, CollectiblesSetContent& slot, const auto& onStateChanged) {
          slot.Setup(data.template GetDataAs<GroupedCollectibleData>(), data.State, onStateChanged);
        },
        CanSelect, {}, /*distinctSelectedLimit=*/1);
    ShowIfValid();
  }
  void OnDisable() override {
    _collectiblesPicker->SelectedStateChangedEvent().Unsubscribe(this, &CollectiblesRequestPanel::ShowIfValid);
  }

  static bool CanSelect(std::uint64_t setId, const ElementsSetState& oldState, const ElementsSetState& newState) {
    const auto added = newState.GetDiff(oldState).Added;
    if (added.empty()) return true;
    const Root* root = GameServices::Data();
    const StaticCollectibleDecks* sets = CollectiblesDataProvider::StaticCollectibleDecks();
    const auto set = sets == nullptr ? nullptr : sets->GetOrDefault(setId);
    const std::int32_t level = root == nullptr || !root->Player ? 0 : root->Player->Level.Value();
    return set && std::ranges::all_of(added, [&](auto card) { return set->GetRequiredLevelForItem(card) <= level; });
  }

  std::uint64_t SelectedCard() const {
    for (const auto& set : _collectiblesPicker->SelectedItems()) {
      if (!set.State.Data().empty()) return *set.State.Data().begin();
    }
    return 0;
  }
  void ShowIfValid() { _requestIsValidSwitch->SetState(SelectedCard() != 0); }

  void RequestCard() {
    const std::uint64_t card = SelectedCard();
    if (card == 0) return;
    if (auto* network = GameServices::GetService<CollectiblesNetworkModule>()) network->RequestCollectible(card);
    Close();
  }

  Ref<GroupedItemsPicker> _collectiblesPicker;
  Ref<MultiSwitch> _requestIsValidSwitch;
  Ref<OwnedCollectiblesFilter> _ownedCollectiblesFilter;
};

TYPE(CollectiblesRequestPanel, GamePanel) {
  Field("_collectiblesPicker", &CollectiblesRequestPanel::_collectiblesPicker);
  Field("_requestIsValidSwitch", &CollectiblesRequestPanel::_requestIsValidSwitch);
  Field("_ownedCollectiblesFilter", &CollectiblesRequestPanel::_ownedCollectiblesFilter);
  Handler("RequestCard", &CollectiblesRequestPanel::RequestCard);
}

}  // namespace Zemlo

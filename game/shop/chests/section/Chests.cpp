/*
 * Keeps a list of chest slots in step with the chests that pass the filter. Refresh stores the
 * filtered list in _shown and rebuilds the slots from it. UpdateChests runs on player, item and
 * season events and compares a new list with _shown to choose between a rebuild and a light
 * refresh of each slot. When a slot's timer ends, a sequence waits and then refreshes the list.
 * BuyChest checks the gems before it asks ChestsLogic to open a chest.
 */
#include "game/shop/chests/section/Chests.h"

#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/league/Season.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/section/ChestSlot.h"
#include "game/shop/offers/panel/ShopElementToRefresh.h"

namespace Zemlo {

using ChestsDisplayContext = Chests::DisplayContext;
ENUM(ChestsDisplayContext, Shop, StarsForChests);

TYPE(Chests, Component) {
  Field("_slots", &Chests::_slots).ListOf<ChestSlot>();
  Field("_switch", &Chests::_switch);
  Field("_displayContext", &Chests::_displayContext);
  Field("_types", &Chests::_types);
  Handler("BuyChest", &Chests::BuyChest);
}

void Chests::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  Refresh();
}

Chests::List Chests::FilteredChests() const {
  const auto* logic = FindService<ChestsLogic>();
  if (logic == nullptr) return {};
  List chests = logic->Get(ShouldIgnoreLevelConstrain());
  std::erase_if(chests, [this](const auto& chest) {
    const auto known = ChestsDataProvider::GetChest(chest->Id.Value());
    // An empty _types lets every type through.
    if (!_types.empty() && std::ranges::count(_types, known->Type) == 0) return true;
    // The price that counts depends on the context: a chest with a Price of 300 and a
    // PriceExchange of 0 is listed under Shop and dropped under StarsForChests.
    return (_displayContext == DisplayContext::Shop ? known->Price : known->PriceExchange) <= 0;
  });
  return chests;
}

// The player changes with every point of energy, the chests hardly ever.
void Chests::UpdateChests() {
  // Compares pointers and their order, not the chests' values. A chest that was replaced by an
  // equal object causes a rebuild, while a change within the same object only refreshes the slots.
  if (FilteredChests() != _shown) {
    Refresh();
  } else {
    _slots->ExecuteOnEach<ChestSlot>([](ChestSlot& slot) { slot.Refresh(); });
  }
}

void Chests::Refresh() {
  _shown = FilteredChests();
  _slots->RebuildSlots<ChestSlot>(_shown, [this](ChestSlot& slot, const auto& chest) {
    slot.Setup(chest, WhileAlive(this, [this] { StartSequence(RefreshAfterEnd()); }));
  });
  _switch->SetState(!_shown.empty());
}

// A chest is still on sale in its last second.
Sequence Chests::RefreshAfterEnd() {
  co_await RealSeconds(1);
  Refresh();
}

void Chests::BuyChest(std::int64_t chestId) {
  const auto chest = ChestsDataProvider::GetChest(chestId);
  if (!chest) return;
  const Player* me = Live().Player.get();
  // Gems are compared only once they have been sent. A balance equal to the price is enough: 300
  // gems pay for a chest at 300.
  if (me == nullptr || (me->Gems.IsSent() && me->Gems.Value() < chest->Price)) {
    ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS");
    return;
  }
  ChestsLogic::OpenChest(chestId, 1, ChestsLogic::OpenType::PremiumCurrency,
                         FindService<ChestsLogic>()->OpeningStrategy());
}

// Connects the section to the shop.
class ChestShopElementToRefresh : public ShopElementToRefresh {
 public:
  void Refresh(bool isActive) override {
    if (isActive) FindService<ChestsLogic>()->UpdateSeenNewChests();
  }
  bool HasSomethingNew() const override {
    const auto& logic = *FindService<ChestsLogic>();
    return logic.IsSomethingNew(ChestsLogic::GetKeysAmount()) || logic.HasKeyForAnyChest();
  }
};

TYPE(ChestShopElementToRefresh, ShopElementToRefresh) {}

}  // namespace Zemlo

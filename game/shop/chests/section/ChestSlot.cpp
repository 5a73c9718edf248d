/*
 * Draws one shop slot from a SeasonChest and the StaticChest found by its id, and opens the
 * preview on a click. Setup stores both and calls Refresh, which redraws only the badge and the
 * price and can therefore be repeated cheaply. Both depend on the keys that ChestsLogic reports.
 */
#include "game/shop/chests/section/ChestSlot.h"

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/chests/ChestsPanelType.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/model/StaticChests.h"
#include "game/shop/chests/preview/ChestPreviewPanelConfig.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Zemlo {

TYPE(ChestSlot, Component) {
  Field("_icon", &ChestSlot::_icon);
  Field("_badge", &ChestSlot::_badge).Optional();
  Field("_timer", &ChestSlot::_timer).Optional();
  Field("_title", &ChestSlot::_title).Optional();
  Field("_price", &ChestSlot::_price).Optional();
  Field("_currency", &ChestSlot::_currency).Optional();
  Handler("OnClick", &ChestSlot::OnClick);
}

void ChestSlot::Setup(const std::shared_ptr<SeasonChest>& chest, std::function<void()> onChestTimeEnd) {
  _chest = chest;
  _staticChest = chest ? ChestsDataProvider::GetChest(chest->Id.Value()) : nullptr;
  Refresh();
  _icon->LoadAssetAsync(_staticChest ? _staticChest->ShopPreviewId : 0);
  if (_title) {
    _title->ShowTag(_staticChest ? _staticChest->ChestNameTag() : "");
  }
  // Without a timer, onChestTimeEnd is dropped and this slot never calls it.
  if (!_timer) return;
  _timer->SetTimer(GameServices::GetCurrentTimestamp, chest ? chest->EndTimestamp.Value() : 0,
                   std::move(onChestTimeEnd));
}

// A key pays before gems do.
void ChestSlot::ShowPrice() {
  const bool isEvent = _staticChest && _staticChest->IsEventChest();
  // When this is true, _chest is set: an event chest needs a definition, and Setup looks one up
  // only for a non-null chest. The KeyFor call below relies on it.
  const bool takesKey = isEvent || (_chest && ChestsLogic::HasKeyFor(*_chest));
  if (_price && _staticChest) {
    // With a Price of 300, an ordinary chest shows 1 if the player has a key for it and 300 if
    // not.
    _price->SetText(isEvent ? _staticChest->EventPrice : takesKey ? 1 : _staticChest->Price);
  }
  if (!_currency) return;
  const auto key = takesKey ? ChestsLogic::KeyFor(*_chest) : nullptr;
  _currency->Setup(key ? key->IconAssetId() : 0);
}

void ChestSlot::Refresh() {
  if (_badge) _badge->SetState(_chest && (ChestsLogic::IsNew(_chest->Id.Value()) || ChestsLogic::HasKeyFor(*_chest)));
  ShowPrice();
}

void ChestSlot::OnClick() {
  // Has to come before Refresh, which asks IsNew again. A key for the chest keeps the badge on
  // either way.
  if (_chest) ChestsLogic::MarkAsSeen(_chest->Id.Value());
  Refresh();
  PanelsManager::Show(ChestsPanelType::ChestPreviewPanel, std::make_shared<ChestPreviewPanelConfig>(_chest));
}

}  // namespace Zemlo

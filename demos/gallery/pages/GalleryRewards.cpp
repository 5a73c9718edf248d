/*
 * Feeds counters, reward slots and tooltips with data made on the spot. The two counters keep
 * their own total, which GetValue returns, and Win announces each gain through the events hub with
 * a rising update number. The other components turn a handler's argument or a reward into
 * something visible.
 */
#include "demos/gallery/pages/GalleryRewards.h"

#include <array>

#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Image.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "parts/core/items/ItemConfig.h"
#include "parts/view/animated/GenericAnimatedValue.h"
#include "parts/view/tooltips/TooltipsManager.h"

namespace Parts {

TYPE(GalleryPurse, PlayerStatWithAnimation) {
  Field("_amount", &GalleryPurse::_amount);
  Handler("Win", &GalleryPurse::Win);
}
TYPE(GalleryKeys, InventoryItemAmountWithAnimation) {
  Handler("Win", &GalleryKeys::Win);
}
TYPE(GalleryReward, Component) {
  Field("_picture", &GalleryReward::_picture);
  Field("_amount", &GalleryReward::_amount);
}
TYPE(GalleryNumber, Component) {
  Handler("Roll", &GalleryNumber::Roll);
}
TYPE(GalleryTooltips, Component) {
  Handler("ShowText", &GalleryTooltips::ShowText);
  Handler("ShowItems", &GalleryTooltips::ShowItems);
}

std::shared_ptr<IPlayerUpdateProcessor> GalleryPurse::CreateProcessor() {
  return std::make_shared<PlayerGemsUpdatesProcessor>(Services::Log());
}

void GalleryPurse::Win(int amount) {
  // The total grows before the events are raised, so a listener that asks for GetValue gets the
  // new amount.
  _amount += amount;
  ++_updateNumber;
  EventsHub& hub = *Services::Core()->EventsHub;
  // All three events carry the same update number, which ties the delay and its execution to this
  // gain. Keep the number and the order together.
  hub.Rise(std::make_shared<PlayerGemsUpdatedEventData>(amount, _updateNumber));
  hub.Rise(std::make_shared<GemsUpdateDelay>(_updateNumber));
  hub.Rise(std::make_shared<GemsUpdateExecute>(_updateNumber, Input::Position()));
}

void GalleryKeys::Win(int amount) {
  _amount += amount;
  // The diff holds the gain alone, not the new total.
  const InventoryDiff diff = InventoryDiff::CreateSingleItemDiff(ItemId(), amount);
  Services::Core()->EventsHub->Rise(std::make_shared<InventoryUpdatedEventData>(diff, ++_updateNumber));
}

void GalleryReward::Setup(const std::shared_ptr<IItemConfig>& reward) {
  constexpr std::array Pictures{"icons/gem", "icons/energy", "icons/key", "icons/card"};
  // The cast throws std::bad_cast for a reward that is not an ItemConfig.
  const auto& item = dynamic_cast<const ItemConfig&>(*reward);
  // The remainder picks one of four pictures, so id 5 gets the energy icon.
  _picture->SetSprite(Sprites::Find(Pictures[item.Id % Pictures.size()]));
  _amount->SetText(item.Amount);
}

void GalleryNumber::Roll(int value) {
  Host().GetComponent<GenericAnimatedValue>()->SetValue(value);
}

void GalleryTooltips::ShowText(const std::string& text) {
  FindService<TooltipsManager>()->TextTooltipOpener()->OpenTooltipAtCurrentPanel(Host().Rect().WorldPosition(), text);
}

void GalleryTooltips::ShowItems(int count) {
  ItemConfigs items;
  for (int index = 0; index < count; ++index) {
    // A count of 2 gives item 0 with amount 5 and item 1 with amount 10. A count of 0 or less
    // leaves the list empty.
    items.push_back(std::make_shared<ItemConfig>(index, (index + 1) * 5));
  }
  FindService<TooltipsManager>()->ItemsTooltipOpener()->OpenTooltipAtCurrentPanel(Host().Rect().WorldPosition(), items);
}

}  // namespace Parts

/*
 * Steps through a list of item ids. Setup stores the list, OnEnable shows the first item, and each
 * ShowNext moves _index on until the list ends and the callback runs.
 */
#include "game/shop/chests/opening/NewLegendaryItemPopup.h"

#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(NewLegendaryItemPopup, Component) {
  Field("_animator", &NewLegendaryItemPopup::_animator);
  Field("_skin", &NewLegendaryItemPopup::_skin);
  Field("_nextButtonSwitch", &NewLegendaryItemPopup::_nextButtonSwitch);
  Field("_sound", &NewLegendaryItemPopup::_sound);
  Handler("ShowNext", &NewLegendaryItemPopup::ShowNext);
  Handler("ShowNextButton", &NewLegendaryItemPopup::ShowNextButton);
}

void NewLegendaryItemPopup::Setup(std::vector<std::uint64_t> items, std::function<void()> onFinish) {
  _items = std::move(items);
  _onFinish = std::move(onFinish);
  _index = 0;
  _nextButtonSwitch->SetState(0);
}

// The sound needs an active object, and the popup is set up while it is hidden.
void NewLegendaryItemPopup::OnEnable() {
  if (_items.empty()) return;
  _sound->Play();
  ShowItem();
}

void NewLegendaryItemPopup::ShowNext() {
  if (++_index >= _items.size()) {
    // The callback is taken out before it runs, so another ShowNext past the end cannot run it
    // again.
    if (const auto onFinish = std::exchange(_onFinish, nullptr)) onFinish();
    return;
  }
  _nextButtonSwitch->SetState(0);
  _animator->SetTrigger("next");
  _sound->Play();
  ShowItem();
}

void NewLegendaryItemPopup::ShowItem() {
  const std::uint64_t id = _items[_index];
  if (!GameServices::StaticData()->StaticItems->GetItem(id)) {
    // An unknown id is passed over. If it was the last one, this call finishes the presentation.
    ShowNext();
    return;
  }
  ItemConfig item(id, 1);
  _skin->Setup(item);
}

}  // namespace Zemlo

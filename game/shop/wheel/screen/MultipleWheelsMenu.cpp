/*
 * Keeps track of which open wheel is selected and passes it to the wheel screen. Selecting a tab,
 * forcing a wheel from outside and new data from the controller all end in RefreshData, which
 * checks the selection against the open wheels and rebuilds the tabs.
 */
#include "game/shop/wheel/screen/MultipleWheelsMenu.h"

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/shop/wheel/logic/WheelController.h"
#include "game/shop/wheel/screen/WheelScreen.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

TYPE(WheelMenuTab, Component) {
  Field("_title", &WheelMenuTab::_title);
  Field("_isSelected", &WheelMenuTab::_isSelected);
  Handler("Open", &WheelMenuTab::Open);
}

TYPE(MultipleWheelsMenu, Component) {
  Field("_showSwitches", &MultipleWheelsMenu::_showSwitches);
  Field("_screen", &MultipleWheelsMenu::_screen);
  Field("_tabSlots", &MultipleWheelsMenu::_tabSlots).ListOf<WheelMenuTab>();
}

void WheelMenuTab::Setup(const WheelData& data, bool isSelected, std::function<void()> onSelected) {
  _title->ShowTag(data.StaticChest ? data.StaticChest->ChestNameTag() : "");
  _isSelected = isSelected;
  _onSelected = std::move(onSelected);
}

void WheelMenuTab::Open() {
  // The callback leads to RefreshData, which sets up the tabs again and so replaces _onSelected
  // while it is still running. The local copy keeps it alive until it returns.
  if (const auto onSelected = _onSelected) onSelected();
}

void MultipleWheelsMenu::OnEnable() {
  if (auto* controller = PartsContainer::Get<WheelController>()) {
    controller->OnPlayerWheelsDataUpdated.Subscribe(this, &MultipleWheelsMenu::RefreshData);
  }
  // Catches up with changes made while the menu was disabled and not subscribed.
  RefreshData();
}

void MultipleWheelsMenu::OnDisable() {
  if (auto* controller = PartsContainer::Get<WheelController>()) {
    controller->OnPlayerWheelsDataUpdated.Unsubscribe(this, &MultipleWheelsMenu::RefreshData);
  }
}

void MultipleWheelsMenu::ForceWheel(std::int64_t id) {
  if (id != 0) Select(id);
}

void MultipleWheelsMenu::Select(std::int64_t id) {
  _selectedWheelId = id;
  // An inactive menu just remembers the id; OnEnable applies it later.
  if (Host().IsActiveInHierarchy()) RefreshData();
}

void MultipleWheelsMenu::RefreshData() {
  const auto* controller = PartsContainer::Get<WheelController>();
  const auto wheels = controller == nullptr ? std::vector<WheelData>() : controller->GetCurrentWheels();
  _showSwitches = wheels.size() > 1;
  // With 7 selected and the wheels 3 and 5 open, the selection becomes 3. With no wheel open it
  // becomes 0, which SetWheel ignores.
  if (std::ranges::count(wheels, _selectedWheelId, &WheelData::Id) == 0) {
    _selectedWheelId = wheels.empty() ? 0 : wheels.front().Id();
  }
  _screen->SetWheel(_selectedWheelId);
  _tabSlots->RebuildSlots<WheelMenuTab>(wheels, [&](WheelMenuTab& tab, const auto& wheel) {
    tab.Setup(wheel, wheel.Id() == _selectedWheelId, [this, id = wheel.Id()] { Select(id); });
  });
}

}  // namespace Zemlo

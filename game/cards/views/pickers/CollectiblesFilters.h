#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "game/cards/core/config/ExchangeOption.h"
#include "game/cards/views/pickers/GroupedCollectibleData.h"

namespace Zemlo {

// Leaves the duplicates that can be sent during an exchange event.
class ExchangeEventSendFilter : public IItemPickerDataFilter<GroupedCollectibleData> {
 public:
  explicit ExchangeEventSendFilter(ExchangeEventType type)
      : _exchangeOption(ExchangeOptionExtensions::FromExchangeEventType(type)) {}

  bool Apply(const GroupedCollectibleData& group) const override;
  IWeakObservable<>& FilterChangedEvent() override { return _filterChangedEvent; }

 private:
  const ExchangeOption _exchangeOption;
  WeakEvent<> _filterChangedEvent;
};

// Leaves cards of one exchange option, and only those that the player does not have while a toggle is on.
class OwnedCollectiblesFilter : public Component, public IItemPickerDataFilter<GroupedCollectibleData> {
 public:
  void SetExchangeOption(ExchangeOption option);
  void ToggleFilter(bool isOn);

  bool Apply(const GroupedCollectibleData& group) const override;
  IWeakObservable<>& FilterChangedEvent() override { return _filterChangedEvent; }

  // For a data provider that lives no longer than this component.
  CollectibleGroupsFilter AsFilter() { return CollectibleGroupsFilter(std::shared_ptr<void>(), this); }

 private:
  friend struct OwnedCollectiblesFilterType;

  bool _filterOwned = true;
  std::optional<ExchangeOption> _exchangeOption;
  WeakEvent<> _filterChangedEvent;
};

}  // namespace Zemlo

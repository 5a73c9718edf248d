/*
 * Declares the panel on which the player picks one card for an exchange event. The base class
 * holds the whole flow, from the setup to the callback, and leaves one question to its subclasses:
 * which cards the picker offers. The request and the send panel answer it through GetPickerFilter,
 * which OnSetup calls with the event type from the config.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/cards/core/config/ExchangeOption.h"
#include "game/cards/views/pickers/GroupedCollectibleData.h"
#include "game/shell/panels/GamePanel.h"

namespace Halvik {
class GroupedItemsPicker;
}

namespace Zemlo {

class OwnedCollectiblesFilter;

struct SelectCollectibleForEventPanelConfig : PanelConfig {
  std::function<void(std::optional<std::uint64_t> cardId)> OnClosed;  // called once, after the panel has closed
  // The type needs its namespace here, because the member has the same name and hides it inside
  // the struct.
  Zemlo::ExchangeEventType ExchangeEventType = Zemlo::ExchangeEventType::Golden;
};

// Lets the player choose a card for the running exchange event.
class SelectCollectibleForEventPanel : public ConfiguredPanel<SelectCollectibleForEventPanelConfig> {
 public:
  // An empty optional tells the callback that no card was chosen.
  void Close() override { CloseWith({}); }

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void OnEnable() override;
  void OnDisable() override;
  virtual CollectibleGroupsFilter GetPickerFilter(ExchangeEventType exchangeEventType) = 0;  // may be null

 private:
  friend struct SelectCollectibleForEventPanelType;

  void ShowIfSelected();
  void Apply();
  void CloseWith(std::optional<std::uint64_t> cardId);

  Ref<GroupedItemsPicker> _collectiblesPicker;
  Ref<MultiSwitch> _collectibleSelected;
  EnumMultiSwitchProperty<ExchangeOption> _exchangeOption;

  // Empty if the config brought no callback, and again once the panel is closed.
  std::function<void(std::optional<std::uint64_t>)> _onClosed;
};

class SelectCollectibleForEventRequestPanel : public SelectCollectibleForEventPanel {
 protected:
  CollectibleGroupsFilter GetPickerFilter(ExchangeEventType exchangeEventType) override;

 private:
  friend struct SelectCollectibleForEventRequestPanelType;
  Ref<OwnedCollectiblesFilter> _ownedCollectiblesFilter;
};

class SelectCollectibleForEventSendPanel : public SelectCollectibleForEventPanel {
 protected:
  CollectibleGroupsFilter GetPickerFilter(ExchangeEventType exchangeEventType) override;
};

}  // namespace Zemlo

/*
 * Carries the input of two joker popups together with the promise through which each one answers:
 * the first reports only that it was closed, the second brings back the player's yes or no.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Promise.h"
#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// Announces new jokers.
struct JokerReceivedPanelConfig : PanelConfig {
  JokerReceivedPanelConfig(std::int32_t amount, Promise<> popupClosed)
      : Amount(amount), PopupClosed(std::move(popupClosed)) {}

  std::int32_t Amount;
  Promise<> PopupClosed;
};

// Asks whether the player wants these cards.
struct JokerExchangeConfirmPanelConfig : PanelConfig {
  JokerExchangeConfirmPanelConfig(Promise<bool> confirmResult, std::vector<std::uint64_t> selectedCollectibles)
      : ConfirmResult(std::move(confirmResult)), SelectedCollectibles(std::move(selectedCollectibles)) {}

  Promise<bool> ConfirmResult;
  std::vector<std::uint64_t> SelectedCollectibles;
};

}  // namespace Zemlo

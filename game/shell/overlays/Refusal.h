#pragma once

#include "engine/controls/Input.h"
#include "framework/core/FindService.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "parts/view/tooltips/TooltipsManager.h"

namespace Zemlo {

// Explains beside the player's finger why a tap did nothing. A scene without tooltips shows the banner instead.
template <class... T>
void ShowRefusal(std::string_view tag, const T&... parameters) {
  const auto* tooltips = FindService<Parts::TooltipsManager>();
  auto* opener = tooltips == nullptr ? nullptr : tooltips->TextTooltipOpener();
  if (opener == nullptr) {
    ErrorNotifier::ShowAlert(tag, parameters...);
  } else {
    opener->OpenTooltipAtCurrentPanel(Input::Position(), tag, nullptr, parameters...);
  }
}

}  // namespace Zemlo

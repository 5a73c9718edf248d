#pragma once

#include "engine/math/Vector2.h"
#include "framework/core/FindService.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "parts/view/tooltips/TooltipsManager.h"

namespace Zemlo {

// Returns the top of the tapped control, or the touch position if no control was hit.
Vector2 FindRefusalPosition();

// Explains above the tapped control why the tap did nothing. A scene without tooltips shows the banner instead.
template <class... T>
void ShowRefusal(std::string_view tag, const T&... parameters) {
  const auto* tooltips = FindService<Parts::TooltipsManager>();
  auto* opener = tooltips == nullptr ? nullptr : tooltips->TextTooltipOpener();
  if (opener == nullptr) {
    ErrorNotifier::ShowAlert(tag, parameters...);
  } else {
    opener->OpenTooltipAtCurrentPanel(FindRefusalPosition(), tag, nullptr, parameters...);
  }
}

}  // namespace Zemlo

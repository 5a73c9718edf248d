#pragma once

#include "framework/ui/panels/PanelSettings.h"
#include "game/shell/contracts/ScrollToElement.h"

namespace Zemlo {

struct ShopPanelConfig : PanelConfig {
  // Opens the shop at the section marked with a T: ShopPanelConfig().SetScrollTo<ScrollToEnergyElement>().
  template <class T>
  ShopPanelConfig& SetScrollTo() {
    _isTarget = [](const ScrollToElement& element) { return dynamic_cast<const T*>(&element) != nullptr; };
    return *this;
  }
  bool ShouldScrollTo(const ScrollToElement* element) const {
    return _isTarget != nullptr && element != nullptr && _isTarget(*element);
  }

 private:
  bool (*_isTarget)(const ScrollToElement&) = nullptr;
};

}  // namespace Zemlo

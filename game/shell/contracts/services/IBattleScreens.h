#pragma once

#include <vector>

#include "framework/core/ICustomService.h"
#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

// The screens that the battle modules want in memory, such as the battle screen of a running event.
class IBattleScreens : public ICustomService {
 public:
  virtual std::vector<Halvik::PanelType> GetPanelsToPreload() const = 0;
  virtual bool ShouldKeepScreen(const Halvik::PanelType& type) const = 0;
};

}  // namespace Zemlo

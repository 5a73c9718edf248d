#include <algorithm>
#include <vector>

#include "engine/base/Type.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/dormant/cooking/view/CookingPanelTypes.h"
#include "parts/dormant/cooking/view/CookingView.h"

namespace Parts {

// A jar that fills up as the recipes at home produce dishes.
class HomeIdleJar : public CookingView<Component, &CookingRecipesController::OnIdleChanged> {
 public:
  void RefreshData() override { _switch = GetIndex(); }
  void ShowIdleSummary();

 private:
  friend struct HomeIdleJarType;

  int GetIndex() const;

  std::vector<std::int32_t> _ranges = {0, 25, 50, 100};  // the lowest percentage of each state
  NumberMultiSwitchProperty _switch;
};

TYPE(HomeIdleJar, Component) {
  Field("_ranges", &HomeIdleJar::_ranges);
  Field("_switch", &HomeIdleJar::_switch);
  Handler("ShowIdleSummary", &HomeIdleJar::ShowIdleSummary);
}

// Returns -1 if there is no state for the percentage.
int HomeIdleJar::GetIndex() const {
  const auto* controller = Controller();
  const std::int32_t percent = controller == nullptr ? 0 : controller->GetHomeIdleFullPercent();
  const auto isReached = [&](std::int32_t lowest) { return lowest <= percent; };
  return static_cast<int>(std::find_if(_ranges.rbegin(), _ranges.rend(), isReached).base() - _ranges.begin()) - 1;
}

void HomeIdleJar::ShowIdleSummary() {
  const auto* controller = Controller();
  if (controller != nullptr && controller->HasHomeIdleToCollect())
    ShowCookingPanel(CookingPanelTypes::IdleClaimSummary);
}

}  // namespace Parts

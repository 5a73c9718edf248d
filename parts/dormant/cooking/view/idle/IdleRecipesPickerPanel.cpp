/*
 * Lists the home slots, the first in a place of its own and the others in a rebuilt list. Setup
 * and each later refresh run the same SetupSlots, which hands every slot a callback that closes
 * the panel.
 */
#include <algorithm>

#include "engine/base/Type.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "parts/dormant/cooking/view/idle/HomeRecipeSlot.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Parts {

// All home slots. Picking a recipe for one of them closes the panel.
class IdleRecipesPickerPanel
    : public CookingView<GamePanel<PartsPanelSettings>, &CookingRecipesController::OnIdleChanged> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    SetupSlots();
  }
  void RefreshData() override { SetupSlots(); }

 private:
  friend struct IdleRecipesPickerPanelType;

  void SetupSlots();

  Ref<HomeRecipeSlot> _dishOfTheDaySlot;
  Ref<Slots> _otherSlots;
};

TYPE(IdleRecipesPickerPanel, GamePanel<PartsPanelSettings>) {
  Field("_dishOfTheDaySlot", &IdleRecipesPickerPanel::_dishOfTheDaySlot);
  Field("_otherSlots", &IdleRecipesPickerPanel::_otherSlots).ListOf<HomeRecipeSlot>();
}

void IdleRecipesPickerPanel::SetupSlots() {
  const auto* controller = Controller();
  const auto slots = controller == nullptr ? std::vector<HomeSlotData>() : controller->GetAllHomeSlots();
  // The slots pass this callback on to the book, which may call it when this panel has gone.
  const auto close = WhileAlive(this, [this] { Close(); });
  if (!slots.empty()) _dishOfTheDaySlot->Setup(slots.front().Number, close);
  // The size is cast before the subtraction, so an empty list gives max(0, -1) = 0 instead of
  // wrapping around.
  const int others = std::max(0, static_cast<int>(slots.size()) - 1);
  _otherSlots->RebuildSlots<HomeRecipeSlot>(others, [&](HomeRecipeSlot& slot, int index) {
    // The + 1 skips the dish of the day. Of four slots, indexes 0 to 2 show slots[1] to slots[3].
    slot.Setup(slots[static_cast<std::size_t>(index) + 1].Number, close);
  });
  // The list has activated all of them. This hides the locked ones again.
  _otherSlots->ExecuteOnEach<HomeRecipeSlot>([](HomeRecipeSlot& slot) { slot.RefreshData(); });
}

}  // namespace Parts

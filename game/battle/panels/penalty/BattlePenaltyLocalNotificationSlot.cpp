/*
 * Hides a penalty toast while the very line it speaks of is open on a battle screen, and shows it
 * again once the player leaves. Setup copies the config and subscribes to the opening and closing
 * of panels, and each such event works out the visibility anew from the panel stack. OnHidden ends
 * the subscriptions.
 */
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/panels/line/BattleBasePanel.h"
#include "game/battle/panels/penalty/BattlePenaltyToast.h"
#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/panels/BattlePanels.h"
#include "game/shell/toasts/LocalNotificationSlot.h"

namespace Zemlo {

// Invisible while the player looks at that line.
class BattlePenaltyLocalNotificationSlot : public LocalNotificationSlot<NotificationSlotBattlePenaltyConfig> {
 protected:
  void OnSetup(const NotificationSlotBattlePenaltyConfig* config) override {
    // Without a config the defaults apply, so battle and line are both 0.
    _config = config == nullptr ? NotificationSlotBattlePenaltyConfig() : *config;
    _battleId->SetValue(_config.BattleId);
    _lineIndex->SetValue(_config.LineIndex);
    if (PanelsManager* panels = PanelsManager::Instance()) {
      panels->PanelOpenedEvent().Subscribe(this, &BattlePenaltyLocalNotificationSlot::UpdateVisibility);
      panels->PanelClosedEvent().Subscribe(this, &BattlePenaltyLocalNotificationSlot::UpdateVisibility);
    }
    // The panel events report only later changes, so the present state is worked out here.
    UpdateVisibility();
  }
  void OnHidden() override {
    if (PanelsManager* panels = PanelsManager::Instance()) {
      panels->PanelOpenedEvent().Unsubscribe(this, &BattlePenaltyLocalNotificationSlot::UpdateVisibility);
      panels->PanelClosedEvent().Unsubscribe(this, &BattlePenaltyLocalNotificationSlot::UpdateVisibility);
    }
    LocalNotificationSlot::OnHidden();
  }

 private:
  friend struct BattlePenaltyLocalNotificationSlotType;

  void UpdateVisibility() {
    const PanelsManager* panels = PanelsManager::Instance();
    // This is a local copy, so the pop below leaves the manager's own stack alone.
    auto stack = panels == nullptr ? std::vector<Halvik::PanelType>() : panels->BackStack();
    // The shot is taken over the battle screen.
    if (!stack.empty() && stack.back() == VuderiPanelType::PenaltyShot) stack.pop_back();
    const bool isOnBattle = !stack.empty() && BattlePanels::Contains(stack.back());
    // Stays null when the top panel is no battle screen, and the toast is then visible.
    const auto* battle = isOnBattle ? PanelsManager::GetShowedPanel<BattleBasePanel>(stack.back()) : nullptr;
    const bool isSeen =
        battle != nullptr && battle->BattleId() == _config.BattleId && battle->LineIndex() == _config.LineIndex;
    _visibilitySwitch->SetState(!isSeen);
  }

  Ref<BattleIdProperty> _battleId;
  Ref<BattleLineIndexProperty> _lineIndex;
  Ref<MultiSwitch> _visibilitySwitch;

  NotificationSlotBattlePenaltyConfig _config;
};

TYPE(BattlePenaltyLocalNotificationSlot, LocalNotificationSlotBase) {
  Field("_battleId", &BattlePenaltyLocalNotificationSlot::_battleId);
  Field("_lineIndex", &BattlePenaltyLocalNotificationSlot::_lineIndex);
  Field("_visibilitySwitch", &BattlePenaltyLocalNotificationSlot::_visibilitySwitch);
}

}  // namespace Zemlo

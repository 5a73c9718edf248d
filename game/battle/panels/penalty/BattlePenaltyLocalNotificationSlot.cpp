#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/battle/panels/line/BattleBasePanel.h"
#include "game/battle/panels/penalty/BattlePenaltyToast.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/panels/BattlePanels.h"
#include "game/shell/settings/ProductLocalData.h"
#include "game/shell/toasts/LocalNotificationSlot.h"

namespace Zemlo {

// Stays until the line is over. It is invisible while the player looks at that line.
class BattlePenaltyLocalNotificationSlot : public LocalNotificationSlot<NotificationSlotBattlePenaltyConfig> {
 protected:
  void OnSetup(const NotificationSlotBattlePenaltyConfig* config) override {
    _config = config == nullptr ? NotificationSlotBattlePenaltyConfig() : *config;
    _isPreview->SetValue(false);
    _battleId->SetValue(_config.BattleId);
    _lineIndex->SetValue(_config.LineIndex);
    if (PanelsManager* panels = PanelsManager::Instance()) {
      panels->PanelOpenedEvent().Subscribe(this, &BattlePenaltyLocalNotificationSlot::UpdateVisibility);
      panels->PanelClosedEvent().Subscribe(this, &BattlePenaltyLocalNotificationSlot::UpdateVisibility);
    }
    UpdateVisibility();
  }
  void OnShown() override { GameServices::CoroutineRunner()->Run(HideAfterLine(this)); }
  void OnHidden() override {
    if (PanelsManager* panels = PanelsManager::Instance()) {
      panels->PanelOpenedEvent().Unsubscribe(this, &BattlePenaltyLocalNotificationSlot::UpdateVisibility);
      panels->PanelClosedEvent().Unsubscribe(this, &BattlePenaltyLocalNotificationSlot::UpdateVisibility);
    }
    LocalNotificationSlot::OnHidden();
  }

 private:
  friend struct BattlePenaltyLocalNotificationSlotType;

  static constexpr std::int64_t SecondsAfterLine = 4;
  static constexpr float SecondsAfterShot = 2;

  static bool IsShotInProgress() {
    const auto* localData = ZevovoVarizEzevOdavude::LocalData();
    return localData != nullptr && localData->PenaltyShotInProgress;
  }

  void UpdateVisibility() {
    const PanelsManager* panels = PanelsManager::Instance();
    auto stack = panels == nullptr ? std::vector<Halvik::PanelType>() : panels->BackStack();
    // The shot is taken over the battle screen.
    if (!stack.empty() && stack.back() == VuderiPanelType::PenaltyShot) stack.pop_back();
    const bool isOnBattle = !stack.empty() && BattlePanels::Contains(stack.back());
    const auto* battle = isOnBattle ? PanelsManager::GetShowedPanel<BattleBasePanel>(stack.back()) : nullptr;
    const bool isSeen =
        battle != nullptr && battle->BattleId() == _config.BattleId && battle->LineIndex() == _config.LineIndex;
    _visibilitySwitch->SetState(!isSeen);
  }

  std::int64_t LineEnd() const {
    const Root* root = GameServices::Data();
    const auto battle = root == nullptr ? nullptr : GetOrDefault(root->BattleLog, _config.BattleId);
    BattleActionsBase* queries = battle ? battle->Actions() : nullptr;
    return queries == nullptr ? 0 : queries->GetLineTimestamps(_config.LineIndex).End;
  }

  // Runs outside the toast, whose own sequences would stop if something above it were switched off meanwhile.
  static Sequence HideAfterLine(Ref<BattlePenaltyLocalNotificationSlot> toast) {
    const std::int64_t end = toast->LineEnd();
    if (IsShotInProgress()) {
      while (IsShotInProgress()) co_await Seconds(1);
      co_await Seconds(SecondsAfterShot);
    }
    while (toast && GameServices::GetCurrentTimestamp() < end + SecondsAfterLine) co_await Seconds(1);
    if (toast) toast->Hide();
  }

  Ref<BattleIdProperty> _battleId;
  Ref<BattleLineIndexProperty> _lineIndex;
  Ref<BattleIsPreviewProperty> _isPreview;
  Ref<MultiSwitch> _visibilitySwitch;

  NotificationSlotBattlePenaltyConfig _config;
};

TYPE(BattlePenaltyLocalNotificationSlot, LocalNotificationSlotBase) {
  Field("_battleId", &BattlePenaltyLocalNotificationSlot::_battleId);
  Field("_lineIndex", &BattlePenaltyLocalNotificationSlot::_lineIndex);
  Field("_isPreview", &BattlePenaltyLocalNotificationSlot::_isPreview);
  Field("_visibilitySwitch", &BattlePenaltyLocalNotificationSlot::_visibilitySwitch);
}

}  // namespace Zemlo

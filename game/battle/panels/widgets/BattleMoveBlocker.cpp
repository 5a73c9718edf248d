/*
 * Disables a button when a critical hit or a gift is rolled, and enables it again on the first of
 * several signals: the end of the dice animation, the closing of a battle panel, a timer, or the
 * component being enabled or disabled. They all go through SetInteractable, which also stops the
 * timer.
 */
#include "engine/controls/Button.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/BattlePanels.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

// Keeps the player on the battle screen until a critical hit or a gift has been shown.
class BattleMoveBlocker : public ListeningTo<Component, BattleMove, DiceAnimationFinishedEventData> {
 public:
  void OnEvent(BattleMove& move) override {
    const RollSlotType type = move.Type.Value();
    if (type != RollSlotType::Crit && type != RollSlotType::Gift) return;
    SetInteractable(false);
    // Has to follow SetInteractable, which would otherwise stop the new timer.
    _unblocking = StartSequence(UnblockLater());
  }
  void OnEvent(DiceAnimationFinishedEventData&) override { SetInteractable(true); }

 protected:
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    if (PanelsManager* panels = PanelsManager::Instance()) {
      panels->PanelClosedEvent().Subscribe(this, &BattleMoveBlocker::OnPanelClosed);
    }
    SetInteractable(true);
  }
  void OnDisable() override {
    ListeningWhileEnabled::OnDisable();
    if (PanelsManager* panels = PanelsManager::Instance()) {
      panels->PanelClosedEvent().Unsubscribe(this, &BattleMoveBlocker::OnPanelClosed);
    }
    SetInteractable(true);
  }

 private:
  friend struct BattleMoveBlockerType;

  static constexpr std::int64_t Cooldown = 7;  // seconds of server time

  void OnPanelClosed(GamePanelBase& panel) {
    if (BattlePanels::Contains(panel.Type())) SetInteractable(true);
  }

  Sequence UnblockLater() {
    // At a timestamp of 1000 the end is 1007. The clock is read about once a second, and the
    // button is freed at the first reading of 1007 or more.
    const std::int64_t end = GameServices::GetCurrentTimestamp() + Cooldown;
    while (GameServices::GetCurrentTimestamp() < end) co_await Seconds(1);
    SetInteractable(true);
  }

  void SetInteractable(bool isInteractable) {
    StopSequence(_unblocking);
    // After a restart the settings may not have been loaded yet.
    const bool mayBlock = IsSettingOn(&StaticGameSettings::BlockBackButton) && !IsAnyTutorialActive();
    // The setting and the tutorial can only prevent blocking. Enabling ignores them, so a button
    // that is already blocked is freed even if they have changed since.
    if (_button && (isInteractable || mayBlock)) _button->SetInteractable(isInteractable);
  }

  Ref<Button> _button;
  SequenceHandle _unblocking;
};

TYPE(BattleMoveBlocker, Component) {
  Field("_button", &BattleMoveBlocker::_button);
}

}  // namespace Zemlo

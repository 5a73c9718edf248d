/*
 * Watches the player's progress and queues a toast when the number of unlocked stages grows. The
 * module takes the number from MiniGamesController, compares it with the last one it saw and
 * passes the new one on in a slot config, which the slot writes into its label.
 */
#include "framework/ui/base/TextSetter.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/toasts/LocalNotificationModule.h"
#include "minigames/arithmetic_run/stages/MiniGamesController.h"
#include "minigames/arithmetic_run/stages/StageLevels.h"
#include "parts/core/controller/PartsContainer.h"

// Toasts that announce newly unlocked stages.

namespace Zemlo::ArithmeticRun {

struct ArithmeticRunStageUnlockedNotificationSlotConfig : NotificationSlotConfig {
  explicit ArithmeticRunStageUnlockedNotificationSlotConfig(std::int32_t unlockedStage)
      : UnlockedStage(unlockedStage) {}
  std::string Subject() const override { return std::to_string(UnlockedStage); }
  std::int32_t UnlockedStage;
};

class ArithmeticRunStageUnlockedNotificationSlot
    : public LocalNotificationSlot<ArithmeticRunStageUnlockedNotificationSlotConfig> {
 protected:
  void OnSetup(const ArithmeticRunStageUnlockedNotificationSlotConfig* config) override {
    // The label is optional in the layout, and without a config the slot shows stage 1.
    if (_stage) _stage->SetText(config == nullptr ? 1 : config->UnlockedStage);
  }

 private:
  friend struct ArithmeticRunStageUnlockedNotificationSlotType;
  Ref<TextSetter> _stage;
};

TYPE(ArithmeticRunStageUnlockedNotificationSlot, LocalNotificationSlotBase) {
  Field("_stage", &ArithmeticRunStageUnlockedNotificationSlot::_stage).Optional();
}

class ArithmeticRunNotificationModule : public ListeningTo<LocalNotificationModule, PlayerArithmeticRun> {
 public:
  void OnEvent(PlayerArithmeticRun&) override {
    const auto* controller = PartsContainer::Get<MiniGamesController>();
    if (controller == nullptr) return;
    const std::int32_t unlocked = controller->UnlockedStages();
    // The first event only sets the starting point, so stages unlocked earlier are not announced
    // again. A step from 2 to 4 queues a single toast, for stage 4.
    if (_lastUnlocked && unlocked > *_lastUnlocked) {
      QueueNotification(std::make_shared<ArithmeticRunStageUnlockedNotificationSlotConfig>(unlocked), UsualPriority);
    }
    // Stored even if the number fell, so a later rise is announced again.
    _lastUnlocked = unlocked;
  }
  void ClearCache() override { _lastUnlocked.reset(); }  // the next player has other stages

 protected:
  // Gifts never cause a toast here, only the progress event does.
  bool ShouldQueueNotification(const Gift& /*gift*/) override { return false; }

 private:
  std::optional<std::int32_t> _lastUnlocked;
};

TYPE(ArithmeticRunNotificationModule, LocalNotificationModule) {}

}  // namespace Zemlo::ArithmeticRun

/*
 * Announces completed quests with toasts that open the quests panel when tapped. The module
 * receives the ids of completed quests and queues a toast at once, or holds the id back if the
 * quest's type asks for a delay. A held id is released by a timer or by the closing of a battle or
 * crit panel, whichever comes first. The toast then gets the quest through its config, builds its
 * text, and looks up the quest's group when tapped.
 */
#include <optional>

#include "engine/ui/graphic/Label.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/battle/crit/panels/CritAttackPanelBase.h"
#include "game/battle/panels/line/BattleBasePanel.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/events/quests/panels/QuestsPanel.h"
#include "game/flow/GameServices.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/toasts/LocalNotificationModule.h"

namespace Zemlo {

// Uses the quest's key as the subject, so toasts for different quests have different subjects.
struct NotificationSlotQuestConfig : NotificationSlotConfig {
  explicit NotificationSlotQuestConfig(std::shared_ptr<Zemlo::StaticQuest> quest) : StaticQuest(std::move(quest)) {}
  std::string Subject() const override { return std::to_string(StaticQuest->Key); }
  const std::shared_ptr<Zemlo::StaticQuest> StaticQuest;
};

// Announces completed quests. Those that a roll may complete wait until the dice have shown its result.
class LocalNotificationQuestCompletedModule : public LocalNotificationModule, public IEventListener<CompletedQuest> {
 public:
  // How long a held quest waits if no battle or crit panel closes before.
  static constexpr float DELAY_NOTIFICATION_SECONDS = 7;

  void OnEvent(CompletedQuest& completed) override {
    for (const std::uint64_t id : completed.TakeReported()) OnCompleted(id);
  }
  // Drops a held quest. A timer that is still running then finds nothing to show.
  void ClearCache() override { _delayedQuestId.reset(); }

 protected:
  // Gifts lead to no toast here; this module queues from CompletedQuest alone.
  bool ShouldQueueNotification(const Gift&) override { return false; }

  void Awake() override {
    GameServices::Subscribe<CompletedQuest>(this);
    PanelsManager* panels = PanelsManager::Instance();
    // Without a panels manager the closing of a panel can't release a held quest, which leaves the
    // timer.
    if (panels == nullptr) return;
    panels->PanelOpenedEvent().Subscribe(this, &LocalNotificationQuestCompletedModule::OnPanelOpened);
    panels->PanelClosedEvent().Subscribe(this, &LocalNotificationQuestCompletedModule::OnPanelClosed);
  }

 private:
  // A quest whose type is unknown is treated like one without a delay.
  void OnCompleted(std::uint64_t questId) {
    const auto type = QuestsDataProvider::QuestType(QuestsDataProvider::Quest(questId).get());
    if (!type || !type->DelayNotification) {
      QueueQuestCompletedNotification(questId);
      return;
    }
    _delayedQuestId = questId;
    // Cleared for each held quest, so that a crit panel from an earlier roll doesn't hold this one
    // back.
    _critPanelOpened = false;
    auto* runner = FindService<ICoroutineRunner>();
    // The id stays held without a runner and waits for a panel to close.
    if (runner == nullptr) return;
    // WhileAlive wraps the lambda because it captures a bare this and runs seconds later, when the
    // module may be gone.
    runner->ScheduleWithSeconds(WhileAlive(this, [this] { TryShowQuestNotification(); }), DELAY_NOTIFICATION_SECONDS);
  }

  // An opened crit panel means the result is still being shown, so the timer leaves the quest to
  // OnPanelClosed.
  void TryShowQuestNotification() {
    if (!_critPanelOpened) ShowDelayed();
  }
  // Takes the id and empties the field in one step, so the quest is shown once. If the battle
  // panel closes after 3 seconds, the toast is queued then, and the timer finds nothing at 7.
  void ShowDelayed() {
    if (const auto questId = std::exchange(_delayedQuestId, std::nullopt)) QueueQuestCompletedNotification(*questId);
  }

  void OnPanelOpened(GamePanelBase& panel) {
    if (dynamic_cast<CritAttackPanelBase*>(&panel) != nullptr) _critPanelOpened = true;
  }
  void OnPanelClosed(GamePanelBase& panel) {
    const bool isBattle = dynamic_cast<BattleBasePanel*>(&panel) != nullptr;
    if (isBattle || dynamic_cast<CritAttackPanelBase*>(&panel) != nullptr) ShowDelayed();
  }

  // During a tutorial the toast is dropped, not postponed: a held id has already been cleared by
  // then.
  void QueueQuestCompletedNotification(std::uint64_t questId) {
    const auto quest = QuestsDataProvider::Quest(questId);
    if (!quest || IsAnyTutorialActive()) return;
    QueueNotification(std::make_shared<NotificationSlotQuestConfig>(quest), UsualPriority);
  }

  std::optional<std::uint64_t> _delayedQuestId;
  bool _critPanelOpened = false;
};

TYPE(LocalNotificationQuestCompletedModule, LocalNotificationModule) {}

// A tap on the toast leads to the quest.
class QuestCompletedLocalNotification : public LocalNotificationSlot<NotificationSlotQuestConfig> {
 protected:
  void OnSetup(const NotificationSlotQuestConfig* config) override {
    _staticQuest = config == nullptr ? nullptr : config->StaticQuest;
    const auto type = QuestsDataProvider::QuestType(_staticQuest.get());
    std::string text = type ? ClientStringsExt::Translate(type->NameTag, _staticQuest->Required) : "";
    if (!_oldQuestPointsColor.empty()) {
      // The search goes on behind the inserted piece. If "red" is replaced by "darkred", starting
      // again at the same place would find the "red" just written and never end.
      for (auto at = text.find(_oldQuestPointsColor); at != std::string::npos;
           at = text.find(_oldQuestPointsColor, at + _newQuestPointsColor.size())) {
        text.replace(at, _oldQuestPointsColor.size(), _newQuestPointsColor);
      }
    }
    _goalText->SetText(text);
  }

 private:
  friend struct QuestCompletedLocalNotificationType;

  // Looks for a running group that contains the quest, first among the usual groups, then among
  // those for newcomers.
  void OpenQuestsPanel() {
    if (!_staticQuest) return;
    for (const bool forNewbies : {false, true}) {
      for (const auto& running : QuestsDataProvider::RunningGroups(forNewbies)) {
        // A negative number means that the group doesn't contain the quest.
        if (running.Group->NumberOf(_staticQuest->Key) < 0) continue;
        ShowQuests(running.Group->Key, forNewbies);
        return;
      }
    }
    // The quest's group may have ended since the toast was queued. The first usual group that is
    // running opens instead, or group 0 if there is none.
    const auto others = QuestsDataProvider::RunningGroups(/*forNewbies=*/false);
    ShowQuests(others.empty() ? 0 : others.front().Group->Key, false);
  }

  Ref<Label> _goalText;
  std::string _oldQuestPointsColor;  // a piece of the text, which reads better on the toast if it is replaced
  std::string _newQuestPointsColor;

  std::shared_ptr<StaticQuest> _staticQuest;
};

TYPE(QuestCompletedLocalNotification, LocalNotificationSlotBase) {
  Field("_goalText", &QuestCompletedLocalNotification::_goalText);
  Field("_oldQuestPointsColor", &QuestCompletedLocalNotification::_oldQuestPointsColor);
  Field("_newQuestPointsColor", &QuestCompletedLocalNotification::_newQuestPointsColor);
  Handler("OpenQuestsPanel", &QuestCompletedLocalNotification::OpenQuestsPanel);
}

}  // namespace Zemlo

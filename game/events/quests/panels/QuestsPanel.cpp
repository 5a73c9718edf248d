/*
 * Runs the panel of a quest group from opening to closing. Opening clears the completed-quest
 * badge, asks the server for the quests and draws what is already known; the answer leads to a
 * second Draw. Draw also starts a timer for the group's end, and Refresh compares that end with
 * the current data to decide whether to redraw or to close. The two subclasses differ only in
 * where the end comes from: the season's groups or the player's own record.
 */
#include "game/events/quests/panels/QuestsPanel.h"

#include <algorithm>

#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/events/quests/QuestsPanelType.h"
#include "game/events/quests/logic/PlayerQuestsLogic.h"
#include "game/events/quests/logic/QuestsRequests.h"
#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/events/quests/panels/QuestBanner.h"
#include "game/events/quests/panels/QuestSlot.h"
#include "game/flow/GameServices.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(QuestsPanelBase, GamePanel) {
  Field("_questSlots", &QuestsPanelBase::_questSlots).ListOf<QuestSlot>();
  Field("_loadingSwitch", &QuestsPanelBase::_loadingSwitch);
  Field("_noQuestsSwitch", &QuestsPanelBase::_noQuestsSwitch);
  Field("_timer", &QuestsPanelBase::_timer);
  Field("_banner", &QuestsPanelBase::_banner);
}
TYPE(QuestsSeasonPanel, QuestsPanelBase) {}
TYPE(QuestsNewbiesPanel, QuestsPanelBase) {}

void ShowQuests(std::uint64_t groupId, bool forNewbies) {
  const auto panel = forNewbies ? QuestsPanelType::QuestsNewbiesPanel : QuestsPanelType::QuestsPanel;
  const bool isRunning = std::ranges::any_of(QuestsDataProvider::RunningGroups(forNewbies),
                                             [&](const auto& running) { return running.Group->Key == groupId; });
  // Group 0 stands for a group that is not running, and the panel then has no quests to list.
  PanelsManager::ShowOrReplace(panel, std::make_shared<QuestsPanelConfig>(isRunning ? groupId : 0));
}

void QuestsPanelBase::OnSetup(const Config&, int) {
  ForgetCompletedQuest();
  RequestQuests();
  Draw();
}

void QuestsPanelBase::Close() {
  // The callback runs before the base class closes the panel.
  if (const auto onClose = CurrentConfig().OnClose) onClose();
  GamePanel::Close();
}

// The badges of the group go out once the player has opened it.
void QuestsPanelBase::ForgetCompletedQuest() const {
  // Without a completed quest in this group the badge data stays as it is, since it may concern
  // another group.
  if (!FindService<Logic::PlayerQuests>()->IsCompletedAchievementInGroup(CurrentConfig().GroupId)) return;
  const auto completed = QuestsDataProvider::CompletedQuest();
  completed->Clear();
  Services::Core()->EventsHub->Rise(completed);
}

void QuestsPanelBase::RequestQuests() {
  // Finally also runs after a failure, so the loading display ends either way and the known quests
  // are drawn.
  SendRequest<Messages::QuestsGetQuestsMessage>().Finally(this, [this] {
    _loadingSwitch->SetState(0);
    Draw();
  });
}

void QuestsPanelBase::Draw() {
  const std::uint64_t groupId = CurrentConfig().GroupId;
  const auto quests = FindService<Logic::PlayerQuests>()->Get(groupId);
  _noQuestsSwitch->SetState(quests.empty());
  _questSlots->RebuildSlots<QuestSlot>(quests, [&](QuestSlot& slot, const auto& quest) { slot.Setup(quest, groupId); });
  // A closing sequence left from an earlier end must not close a panel that now shows a new run.
  StopSequence(_closing);
  _endTimestamp = GetEndTimestamp(groupId);
  _timer->SetTimer(GameServices::GetCurrentTimestamp, _endTimestamp,
                   WhileAlive(this, [this] { _closing = StartSequence(CloseWhenOnTop()); }));
  _banner->Setup(groupId);
}

void QuestsPanelBase::Refresh() {
  const std::int64_t end = GetEndTimestamp(CurrentConfig().GroupId);
  // Most updates leave the end alone, and then there is nothing to rebuild.
  if (end == _endTimestamp) return;
  // With a stored end of 500 and a current time of 300, a new end of 800 redraws the panel and
  // restarts its timer, while a new end of 0 closes it.
  if (end > GameServices::GetCurrentTimestamp()) {
    Draw();
    return;
  }
  // Stored so that the next Refresh finds no change and does not start the closing again.
  _endTimestamp = end;
  StopSequence(_closing);
  _closing = StartSequence(CloseWhenOnTop());
}

std::int64_t QuestsSeasonPanel::GetEndTimestamp(std::uint64_t groupId) const {
  const auto groups = QuestsDataProvider::SeasonGroups();
  const auto group = groups ? groups->Get(groupId) : nullptr;
  return group ? group->EndTimestamp.Value() : 0;
}

std::int64_t QuestsNewbiesPanel::GetEndTimestamp(std::uint64_t groupId) const {
  const auto record = QuestsDataProvider::PlayerQuest(groupId);
  return record ? record->EndTimestamp.Value() : 0;
}

}  // namespace Zemlo

/*
 * Shows a quest, or a whole group, with its rewards and progress, and lets the player claim it.
 * The base class drives both: Setup stores what to show and calls Refresh, which asks the subclass
 * for rewards and progress. A claim sends the subclass's message; on success the winnings are
 * shown, the points set off for the milestone bar, and the quests are fetched again before others
 * hear of the claim. Progress is read from the player's data each time and not stored in the slot.
 */
#include "game/events/quests/panels/QuestSlot.h"

#include <algorithm>

#include "engine/controls/Button.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/FindService.h"
#include "framework/core/InputBlock.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/events/quests/logic/PlayerQuestsLogic.h"
#include "game/events/quests/logic/QuestEvents.h"
#include "game/events/quests/logic/QuestRewards.h"
#include "game/events/quests/logic/QuestsRequests.h"
#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(QuestSlotBase, Component) {
  Field("_singleReward", &QuestSlotBase::_singleReward);
  Field("_multipleRewards", &QuestSlotBase::_multipleRewards);
  Field("_multipleRewardsSwitch", &QuestSlotBase::_multipleRewardsSwitch);
  Field("_progressBar", &QuestSlotBase::_progressBar);
  Field("_progressText", &QuestSlotBase::_progressText);
  Field("_progressState", &QuestSlotBase::_progressState);
  Field("_claimButton", &QuestSlotBase::_claimButton);
  Field("_currencyAnimationStart", &QuestSlotBase::_currencyAnimationStart).Optional();
  Handler("ClaimRewards", &QuestSlotBase::ClaimRewards);
}
TYPE(QuestSlot, QuestSlotBase) {
  Field("_goalText", &QuestSlot::_goalText);
  Field("_icon", &QuestSlot::_icon).Optional();
}
TYPE(MainQuestSlot, QuestSlotBase) {}

namespace {

// The rewards of a static entry, which may be missing.
Configs QuestRewardsOf(const std::shared_ptr<Reward>& reward) {
  return reward ? reward->Get() : Configs();
}

// Changes the config objects themselves, so everyone who holds the same pointers sees the flag.
// False is written too, which clears an earlier mark.
void MarkRewardsTaken(const Configs& rewards, bool isTaken) {
  for (const auto& reward : rewards) reward->IsTaken = isTaken;
}

}  // namespace

// A taken reward outranks everything else, even if the progress no longer counts as completed.
QuestSlotBase::State QuestSlotBase::Progress::GetState() const {
  return IsRewardTaken ? State::Claimed : IsCompleted ? State::Finished : State::InProgress;
}
// 3 of 4 gives 0.75. Nothing required counts as full, which also avoids a division by zero.
float QuestSlotBase::Progress::Share() const {
  return Required == 0 ? 1 : static_cast<float>(Current) / static_cast<float>(Required);
}

void QuestSlotBase::Setup(std::shared_ptr<StaticQuest> quest, std::uint64_t groupId) {
  // Setting up the same quest again while its claim is under way keeps the button off. Another
  // quest starts with a fresh state.
  if (quest != _quest || groupId != _groupId) _isClaiming = false;
  _quest = std::move(quest);
  _groupId = groupId;
  ShowGoal();
  Refresh();
}

void QuestSlotBase::Refresh() {
  // Before Setup there is no group, and a single quest's slot would have no quest to read.
  if (_groupId == 0) return;
  ShowRewards(GetRewards());
  const Progress progress = GetProgress();
  _progressState->SetState(progress.GetState());
  _progressBar->SetValue(progress.Share());
  // The text stops at the goal: a count of 7 for a required 5 reads as 5 of 5.
  _progressText->SetText(std::min(progress.Current, progress.Required), progress.Required);
  _claimButton->SetInteractable(progress.GetState() == State::Finished && !_isClaiming);
}

// The switch has the states 0 for no reward, 1 for a single one and 2 for more. Rewards beyond the
// number of slots are not shown: with three slots, only the first three of five appear.
void QuestSlotBase::ShowRewards(const Configs& rewards) {
  _multipleRewardsSwitch->SetState(std::min<std::size_t>(rewards.size(), 2));
  if (rewards.size() == 1) {
    _singleReward->Setup(rewards.front());
    return;
  }
  for (std::size_t index = 0; index < _multipleRewards.size(); ++index) {
    const bool isUsed = index < rewards.size();
    ChangeActive(&_multipleRewards[index]->Host(), isUsed);
    if (isUsed) _multipleRewards[index]->Setup(rewards[index]);
  }
}

void QuestSlotBase::ClaimRewards() {
  // The state is worked out again here, as the data may have changed since the button was last
  // refreshed.
  if (_isClaiming || GetProgress().GetState() != State::Finished) return;
  _isClaiming = true;
  _claimButton->SetInteractable(false);
  // The answer may arrive after the slot is gone, so the callback is tied to its life.
  AttachCallback(ClaimRewardsMessage(),
                 WhileAlive(this, [this](const RequestOutcome& outcome) { OnClaimed(outcome); }));
}

void QuestSlotBase::OnClaimed(const RequestOutcome& outcome) {
  // Must come before Refresh, which keeps the button off during a claim. After a failure the
  // player can thus try again.
  _isClaiming = false;
  Refresh();
  if (!outcome) return;
  ShowWinnings(*outcome.Answer);
  EventsHub& hub = *Services::Core()->EventsHub;
  if (_currencyAnimationStart) {
    hub.Rise(std::make_shared<PlayerQuestPointsExecute>(_currencyAnimationStart->Rect().WorldPosition()));
  }
  // The event waits for the new data, so that listeners do not read old records. The callback does
  // not use the slot, which may be gone by then.
  SendRequest<Messages::QuestsGetQuestsMessage>().Then(
      [] { Services::Core()->EventsHub->Rise(std::make_shared<QuestRewardsClaimedEventData>()); });
}

void QuestSlotBase::ShowWinnings(ServerAnswer answer) {
  ReleaseQuestRewards(answer, _claimButton->Host());
}

// --- One quest

std::int32_t QuestSlot::Number() const {
  const auto group = QuestsDataProvider::Group(GroupId());
  return group ? group->NumberOf(Quest()->Key) : -1;
}

// A type that is missing or has no text falls back to a general goal, which also gets the required
// count.
void QuestSlot::ShowGoal() {
  const auto type = QuestsDataProvider::QuestType(Quest().get());
  const std::string tag = type ? ClientStringsExt::GetTag(type->NameTag) : "";
  _goalText->ShowTag(tag.empty() ? "T_COMPLETE_QUEST_VALUE" : tag, Quest()->Required);
  if (_icon) _icon->LoadAssetAsync(type ? type->IconAssetId : 0);
}

Configs QuestSlot::GetRewards() const {
  // This is a copy of the list, so the points added below do not pile up in the static data.
  Configs rewards = QuestRewardsOf(Quest()->Reward);
  const auto group = QuestsDataProvider::Group(GroupId());
  // Points count as a reward only where milestones can use them. Two items and 30 points make
  // three entries.
  if (group && group->MilestonesId > 0 && Quest()->RewardPoints > 0) {
    rewards.push_back(std::make_shared<IconConfig>(group->RewardAssetId, Quest()->RewardPoints));
  }
  // Marked last, so that the icon for the points is included.
  MarkRewardsTaken(rewards, GetProgress().IsRewardTaken);
  return rewards;
}

// There are two ways to measure. A quest that shows only its state reads its bit and gives 0 of 1
// or 1 of 1. The others compare the counter of their type, so 7 completes both a quest that
// requires 5 and one that requires 7. Without a record the count is 0.
QuestSlotBase::Progress QuestSlot::GetProgress() const {
  const auto record = QuestsDataProvider::PlayerQuest(GroupId());
  const bool isRewardTaken = record && record->IsRewardTaken(Number());
  if (Quest()->ShowCompletionStateOnly) {
    const bool isDone = record && record->IsQuestCompleted(Number());
    return {isDone ? 1u : 0u, 1, isDone, isRewardTaken};
  }
  const std::uint64_t count = record ? record->GetProgress(Quest()->TypeId) : 0;
  return {count, Quest()->Required, count >= Quest()->Required, isRewardTaken};
}

Promise<ServerAnswer> QuestSlot::ClaimRewardsMessage() const {
  return SendRequest<Messages::QuestsCollectMessage>(Quest()->Key, GroupId());
}

// --- All quests

Configs MainQuestSlot::GetRewards() const {
  const auto group = QuestsDataProvider::Group(GroupId());
  const Configs rewards = group ? QuestRewardsOf(group->Reward) : Configs();
  MarkRewardsTaken(rewards, GetProgress().IsRewardTaken);
  return rewards;
}

// The reward may be a surprise. The configs are new ones, because those of the slot are marked as taken.
void MainQuestSlot::ShowWinnings(ServerAnswer answer) {
  const auto group = QuestsDataProvider::Group(GroupId());
  const ItemConfigs rewards =
      group && group->Reward ? Reward::GetAll(*group->Reward, /*isDuplicate=*/false) : ItemConfigs();
  const std::string label = ClientStringsExt::Translate("T_QUESTS_ALL_FINISHED");
  // The popup receives the held rewards, whereas the base class lets them fly from the button at
  // once.
  PanelsManager::Show(PanelType::RewardsPopup,
                      std::make_shared<RewardsPopupConfig>(rewards, label, nullptr, HeldRewards(answer)));
}

// Counts quests instead of actions: three completed out of five fill the bar to 0.6. The service
// is used unchecked, so it must be enabled while such a slot is shown. An empty group can never be
// claimed, because AreAllCompleted is false for it.
QuestSlotBase::Progress MainQuestSlot::GetProgress() const {
  const auto& logic = *FindService<Logic::PlayerQuests>();
  const auto record = QuestsDataProvider::PlayerQuest(GroupId());
  return {logic.Get(GroupId(), true).size(), logic.Get(GroupId()).size(), logic.AreAllCompleted(GroupId()),
          record && record->IsGroupRewardTaken()};
}

Promise<ServerAnswer> MainQuestSlot::ClaimRewardsMessage() const {
  // Leaving out the milestone number asks for the reward of the group itself. Input is blocked
  // until the answer, as a popup follows.
  return BlockInputUntil(SendRequest<Messages::QuestsCollectGroupMessage>(GroupId(), std::nullopt));
}

}  // namespace Zemlo

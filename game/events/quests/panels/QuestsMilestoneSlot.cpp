/*
 * Shows one milestone of a quest group and lets the player collect its reward. Setup stores the
 * milestone and the score, and ShowState draws what GetState derives from them and from the
 * player's record. Claim sends the request, and OnClaimed hands out the winnings and draws the
 * slot again. The state is worked out afresh each time and not stored, so it follows the record.
 */
#include "game/events/quests/panels/QuestsMilestoneSlot.h"

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/events/quests/logic/QuestRewards.h"
#include "game/events/quests/logic/QuestsRequests.h"
#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/shell/items/ItemSpawner.h"

namespace Zemlo {

TYPE(QuestsMilestoneSlot, Component) {
  Field("_requiredPoints", &QuestsMilestoneSlot::_requiredPoints);
  Field("_pointsImage", &QuestsMilestoneSlot::_pointsImage);
  Field("_state", &QuestsMilestoneSlot::_state);
  Field("_alignment", &QuestsMilestoneSlot::_alignment);
  Field("_singleItem", &QuestsMilestoneSlot::_singleItem);
  Field("_claiming", &QuestsMilestoneSlot::_claiming);
  Handler("Claim", &QuestsMilestoneSlot::Claim);
}

void QuestsMilestoneSlot::Setup(const StaticQuestsGroup& group, std::shared_ptr<Milestone> milestone,
                                std::uint64_t currentScore, MilestoneAlignmentY alignment) {
  // A slot reused for another milestone must not inherit the claim in progress, but a redraw of
  // the same milestone keeps it, so a second request stays blocked.
  if (milestone != _milestone) _claiming = false;
  _milestone = std::move(milestone);
  _groupId = group.Key;
  _currentScore = currentScore;
  _alignment->SetState(alignment);
  _requiredPoints->SetText(_milestone->Threshold);
  _pointsImage->LoadAssetAsync(group.RewardAssetId);
  ShowState();
}

QuestsMilestoneSlot::State QuestsMilestoneSlot::GetState() const {
  const auto record = QuestsDataProvider::PlayerQuest(_groupId);
  // Before Setup there is no milestone, so a Claim that comes too early ends here as InProgress.
  if (!_milestone || !record) return State::InProgress;
  // Milestones count from 1 and the record counts from 0: milestone 1 is looked up as 0.
  if (record->IsMilestoneTaken(_milestone->No - 1)) return State::Claimed;
  return _currentScore >= _milestone->Threshold ? State::Finished : State::InProgress;
}

void QuestsMilestoneSlot::ShowState() {
  const State state = GetState();
  const Configs rewards = _milestone->GetRewards(false);
  // Mark the rewards before the item is set up with one of them.
  for (const auto& reward : rewards) reward->IsTaken = state == State::Claimed;
  _singleItem->Setup(rewards.empty() ? nullptr : rewards.front());
  _state->SetState(state);
}

void QuestsMilestoneSlot::Claim() {
  if (_claiming || GetState() != State::Finished) return;
  _claiming = true;
  AttachCallback(SendRequest<Messages::QuestsCollectGroupMessage>(_groupId, _milestone->No),
                 WhileAlive(this, [this](const RequestOutcome& outcome) { OnClaimed(outcome); }));
}

void QuestsMilestoneSlot::OnClaimed(const RequestOutcome& outcome) {
  // Cleared after a failure too, so that the player can try again.
  _claiming = false;
  if (outcome) ReleaseQuestRewards(*outcome.Answer, _singleItem->Host());
  ShowState();
}

}  // namespace Zemlo

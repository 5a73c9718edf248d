/*
 * Fills the head of a quest group with its picture and title, then shows either the milestone bar
 * or the slot for completing all quests, or neither. Milestones take precedence over the group's
 * reward.
 */
#include "game/events/quests/panels/QuestBanner.h"

#include "framework/assets/views/AssetImage.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/events/quests/panels/MilestonesProgress.h"
#include "game/events/quests/panels/QuestSlot.h"

namespace Zemlo {

TYPE(QuestBanner, Component) {
  Field("_mainQuest", &QuestBanner::_mainQuest).Optional();
  Field("_milestonesQuest", &QuestBanner::_milestonesQuest).Optional();
  Field("_banner", &QuestBanner::_banner);
  Field("_title", &QuestBanner::_title);
}

void QuestBanner::Setup(std::uint64_t groupId) {
  const auto group = QuestsDataProvider::Group(groupId);
  _banner->LoadAssetAsync(group ? group->BannerId : 0);
  // A group that is missing or has no name gets a general title.
  _title->ShowTag(group && !group->NameTag.Value().empty() ? group->NameTag.Value() : "B_QUESTS");

  const bool hasMilestones = group && group->MilestonesId > 0;
  // A group without quests or with an empty reward has nothing to claim, so the slot is hidden.
  const bool hasReward =
      !hasMilestones && group && group->AchievementsCount() > 0 && group->Reward && !group->Reward->Get().empty();
  if (_milestonesQuest) {
    if (hasMilestones) _milestonesQuest->Setup(groupId);
    ChangeActive(&_milestonesQuest->Host(), hasMilestones);
  }
  if (_mainQuest) {
    // There is no quest to pass, as this slot stands for the whole group.
    if (hasReward) _mainQuest->Setup(nullptr, groupId);
    ChangeActive(&_mainQuest->Host(), hasReward);
  }
}

}  // namespace Zemlo

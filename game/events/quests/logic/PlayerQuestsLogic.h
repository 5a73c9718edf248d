#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "game/events/quests/model/StaticQuests.h"

namespace Zemlo::Logic {

// Answers questions about the player's quests. A service while it is enabled.
class PlayerQuests : public Component, public ICustomService {
 public:
  using Quests = std::vector<std::shared_ptr<StaticQuest>>;

  // The quests of a group. With `completed`, only those that are completed or not, in the order of the group. Without
  // it, those that can be collected come first and those that were collected last.
  Quests Get(std::uint64_t groupId, std::optional<bool> completed = {}) const;
  bool AreAllCompleted(std::uint64_t groupId) const;  // false for an empty group

  // Milestones do not count.
  bool CanClaimAnyReward(std::uint64_t groupId) const;
  // True until the player has seen the quest that was completed last.
  bool IsCompletedAchievementInGroup(std::uint64_t groupId) const;
  bool ShouldShowBadge(std::uint64_t groupId) const;

  // The next thing to do for a newcomer.
  using GroupAndQuest = std::pair<std::shared_ptr<StaticQuestsGroup>, std::shared_ptr<StaticQuest>>;
  std::optional<GroupAndQuest> GetHomeBannerNewbieQuest() const;

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace Zemlo::Logic

/*
 * Defines the slot that shows a single quest, or the reward for a whole group, with its progress,
 * rewards and claim button. The base class keeps the quest, the group id and the common widgets,
 * and asks its subclasses through virtual methods for the rewards, the progress and the request
 * that claims them. Setup has to come first, since it supplies the quest and the group id that
 * subclasses read through Quest() and GroupId().
 */
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/events/quests/model/PlayerQuests.h"
#include "game/flow/Actions.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Button;
}
namespace Halvik {
class AssetImage;
class MultiSwitch;
class ProgressBarBase;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class ItemSpawner;
class StaticQuest;
// Something to do, its progress and its rewards. It follows the player's record while it is shown.
class QuestSlotBase : public RefreshedAfter<Component, Model::PlayerQuests> {
 public:
  enum class State { InProgress, Finished, Claimed };

  void Setup(std::shared_ptr<StaticQuest> quest, std::uint64_t groupId);
  void ClaimRewards();

 protected:
  struct Progress {
    std::uint64_t Current = 0;
    std::uint64_t Required = 0;
    bool IsCompleted = false;
    bool IsRewardTaken = false;

    State GetState() const;
    float Share() const;
  };

  virtual Configs GetRewards() const = 0;
  virtual Progress GetProgress() const = 0;
  virtual Promise<ServerAnswer> ClaimRewardsMessage() const = 0;
  // Does nothing by default, so a slot that has no goal text of its own, such as MainQuestSlot,
  // can leave it alone.
  virtual void ShowGoal() {}
  // Not pure, unlike the three methods above: QuestSlot keeps this version and MainQuestSlot
  // replaces it.
  virtual void ShowWinnings(ServerAnswer answer);

  // Null in a slot that has not been set up.
  const std::shared_ptr<StaticQuest>& Quest() const { return _quest; }
  std::uint64_t GroupId() const { return _groupId; }

 private:
  friend struct QuestSlotBaseType;

  void Refresh() override;
  void ShowRewards(const Configs& rewards);
  void OnClaimed(const RequestOutcome& outcome);

  Ref<ItemSpawner> _singleReward;
  std::vector<Ref<ItemSpawner>> _multipleRewards;
  Ref<MultiSwitch> _multipleRewardsSwitch;  // 0: no reward, 1: one, 2: several
  Ref<ProgressBarBase> _progressBar;
  Ref<TextSetter> _progressText;
  Ref<MultiSwitch> _progressState;
  Ref<Button> _claimButton;
  Ref<SceneObject> _currencyAnimationStart;  // of the points for the milestones

  std::shared_ptr<StaticQuest> _quest;
  std::uint64_t _groupId = 0;
  bool _isClaiming = false;
};

class QuestSlot : public QuestSlotBase {
 protected:
  Configs GetRewards() const override;
  Progress GetProgress() const override;
  Promise<ServerAnswer> ClaimRewardsMessage() const override;
  void ShowGoal() override;

 private:
  friend struct QuestSlotType;

  std::int32_t Number() const;

  Ref<TextSetter> _goalText;
  Ref<AssetImage> _icon;
};

// The reward for all quests of a group.
class MainQuestSlot : public QuestSlotBase {
 protected:
  Configs GetRewards() const override;
  Progress GetProgress() const override;
  Promise<ServerAnswer> ClaimRewardsMessage() const override;
  void ShowWinnings(ServerAnswer answer) override;
};

}  // namespace Zemlo

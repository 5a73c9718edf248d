/*
 * Declares the milestone bar, which listens both to changes of the player's records and to the
 * signal that points were collected. Two paths lead to the display: ShowPoints jumps to a total,
 * and CollectPoints moves to it as flying points arrive.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/scene/Component.h"
#include "game/events/quests/logic/QuestEvents.h"
#include "game/events/quests/model/PlayerQuests.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Animator;
class Graphic;
}  // namespace Engine
namespace Halvik {
class AssetImage;
class InertProgressBar;
class Slots;
}  // namespace Halvik
namespace Parts {
class CurrencyAnimator;
}

namespace Zemlo {

class AnimatedCounter;
class StaticMilestoneReward;
class StaticQuestsGroup;

// The points of a quest group, on a bar with the milestones. Collected points fly to it.
class MilestonesProgress : public ListeningTo<Component, Model::PlayerQuests, PlayerQuestPointsExecute> {
 public:
  void Setup(std::uint64_t groupId);

  void OnEvent(Model::PlayerQuests&) override;
  void OnEvent(PlayerQuestPointsExecute& event) override;

 protected:
  void OnDisable() override;

 private:
  friend struct MilestonesProgressType;

  std::uint64_t Points() const;
  // Gives a place on the bar from 0 to 1, for the fill and for the milestones alike, so the two
  // line up.
  float ShareOf(std::uint64_t points) const;
  void PlaceMilestones();
  void ShowPoints(std::uint64_t points);
  void CollectPoints(std::uint64_t points, float seconds);
  Sequence StopBumpingIn(float seconds);

  Ref<InertProgressBar> _progressBar;
  Ref<Graphic> _progressBarForeground;
  Ref<AssetImage> _pointsAsset;
  Ref<AnimatedCounter> _points;
  Ref<Slots> _milestones;
  Ref<Parts::CurrencyAnimator> _currencyAnimator;
  Ref<Animator> _currencyBumper;

  std::uint64_t _groupId = 0;
  std::shared_ptr<StaticQuestsGroup> _questsGroup;
  // Null if the group is missing or has no milestones; the bar then has no slots.
  std::shared_ptr<StaticMilestoneReward> _milestoneReward;
  std::uint64_t _shownPoints = 0;  // or on their way to the bar
  // The running wait that ends the bump, kept so that the next arrival can stop it.
  SequenceHandle _bumping;
};

}  // namespace Zemlo

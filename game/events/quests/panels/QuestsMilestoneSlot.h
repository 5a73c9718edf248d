/*
 * Declares the slot for a milestone, which combines a score given by its owner with the player's
 * own record. The score is a copy made in Setup, so the owner has to call Setup again when it
 * changes.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/flow/Actions.h"

namespace Halvik {
class AssetImage;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class ItemSpawner;
class StaticQuestsGroup;
struct Milestone;

// A milestone on the bar of a quest group. The player collects each one once.
class QuestsMilestoneSlot : public Component {
 public:
  // The value goes straight to the _state switch, so the order here has to match the states of
  // that switch.
  enum class State { InProgress, Finished, Claimed };
  enum class MilestoneAlignmentY { Top, Bottom, Middle };

  // The milestone must not be null, because its threshold is read at once.
  void Setup(const StaticQuestsGroup& group, std::shared_ptr<Milestone> milestone, std::uint64_t currentScore,
             MilestoneAlignmentY alignment);
  void Claim();

 private:
  friend struct QuestsMilestoneSlotType;

  State GetState() const;
  void ShowState();
  void OnClaimed(const RequestOutcome& outcome);

  Ref<TextSetter> _requiredPoints;
  Ref<AssetImage> _pointsImage;
  Ref<MultiSwitch> _state;
  Ref<MultiSwitch> _alignment;
  Ref<ItemSpawner> _singleItem;
  BoolMultiSwitchProperty _claiming;

  std::shared_ptr<Milestone> _milestone;
  std::uint64_t _groupId = 0;
  std::uint64_t _currentScore = 0;
};

}  // namespace Zemlo

#pragma once

#include "framework/ui/grids/LoopGridController.h"

namespace Halvik {

class FollowTransformWithinRect;

// Keeps a marker on the slot of one entry, or at the end of the list behind which that entry lies.
class LoopGridSlotFollower : public Component {
 public:
  void Setup(int index);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct LoopGridSlotFollowerType;
  void OnShowingRange(const ShowingRangeEventArg& range);
  void HoldAtEnd(bool isFirstEnd);

  Ref<LoopGridController> _loopGridController;
  bool _horizontal = false;
  bool _inverted = false;
  Ref<FollowTransformWithinRect> _follow;  // none: that of its own object

  int _slotIndex = 0;
  std::optional<ShowingRangeEventArg> _showingRange;
};

}  // namespace Halvik

#pragma once

#include "framework/ui/grids/LoopGridController.h"

namespace Halvik {

class FollowTransformWithinRect;

// Keeps a marker on an entry's slot, or at the nearest edge of the list while the entry is out of view.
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
  Ref<FollowTransformWithinRect> _follow;  // defaults to the one on this object

  int _slotIndex = 0;
  std::optional<ShowingRangeEventArg> _showingRange;
};

}  // namespace Halvik

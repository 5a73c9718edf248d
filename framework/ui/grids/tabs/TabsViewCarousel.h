#pragma once

#include <optional>

#include "engine/scene/Component.h"

namespace Halvik {

class ScrollRectSnap;
class TabsViewDynamic;

// Goes on to the next tab by itself, and leaves the player time when he has turned a page.
class TabsViewCarousel : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct TabsViewCarouselType;

  void Schedule();
  Sequence SwitchAfter(float seconds);
  void ClearSchedule();
  void OnRebuilt();
  void OnDragStart();
  void OnDragEnd();

  Ref<TabsViewDynamic> _tabsView;
  Ref<ScrollRectSnap> _scrollRectSnap;
  float _cooldown = 0;    // after the player, in seconds
  float _switchTime = 0;  // after its own turn

  SequenceHandle _switch;
  std::optional<int> _scheduledTabIndex;
  std::optional<int> _onDragStartTabIndex;
};

}  // namespace Halvik

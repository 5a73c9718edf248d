#pragma once

#include <optional>

#include "engine/scene/Component.h"

namespace Halvik {

class ScrollRectSnap;
class TabsViewDynamic;

// Advances to the next tab automatically, with a separate delay after the player changes the tab.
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
  float _cooldown = 0;    // seconds after a manual switch
  float _switchTime = 0;  // seconds after an automatic switch

  SequenceHandle _switch;
  std::optional<int> _scheduledTabIndex;
  std::optional<int> _onDragStartTabIndex;
};

}  // namespace Halvik

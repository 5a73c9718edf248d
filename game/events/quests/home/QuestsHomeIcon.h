#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Component.h"

namespace Halvik {
class AssetImage;
class GenericTimerBehaviour;
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class StaticQuestsGroup;

// Leads to a quest group, with the time that is left for it.
class QuestsHomeIcon : public Component {
 public:
  // An end of 0 means that no time is shown.
  void Setup(const StaticQuestsGroup& group, std::int64_t endTimestamp, std::function<void()> onTimerFinished,
             bool forNewbies);
  void SetupBadge();
  void ShowQuests();

 private:
  friend struct QuestsHomeIconType;

  Ref<GenericTimerBehaviour> _timer;
  Ref<AssetImage> _assetIcon;
  Ref<MultiSwitch> _badgeSwitch;
  Ref<MultiSwitch> _titleSwitch;  // 1 without a time
  Ref<TextSetter> _name;

  std::uint64_t _groupId = 0;
  bool _forNewbies = false;
};

}  // namespace Zemlo

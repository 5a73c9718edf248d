#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Halvik {
class AssetImage;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class MainQuestSlot;
class MilestonesProgress;

// The head of a quest group, with the reward for all quests or the milestones.
class QuestBanner : public Component {
 public:
  void Setup(std::uint64_t groupId);

 private:
  friend struct QuestBannerType;

  Ref<MainQuestSlot> _mainQuest;
  Ref<MilestonesProgress> _milestonesQuest;
  Ref<AssetImage> _banner;
  Ref<TextSetter> _title;
};

}  // namespace Zemlo

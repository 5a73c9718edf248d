#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Engine {
class ScrollView;
}
namespace Halvik {
class Slots;
}

namespace Zemlo {

class SocialNewsSlot;

// The letters of the inbox. The list is rebuilt only when it is shown or asked for a letter, so that it does not move
// while the player reads.
class SocialNewsContainer : public Component {
 public:
  // Opens a letter and scrolls to it, as soon as the list is shown. 0 is ignored.
  void ShowMessage(std::int64_t messageId);
  void RefreshLetters();

 protected:
  void OnEnable() override;
  void OnDisable() override { _messageId = 0; }

 private:
  friend struct SocialNewsContainerType;

  void RefreshData(std::int64_t showMessageId);
  Sequence ScrollToSlot();

  Ref<Slots> _slots;
  Ref<ScrollView> _scrollRect;

  std::int64_t _messageId = 0;  // 0: none
  Ref<SocialNewsSlot> _slotToShow;
};

}  // namespace Zemlo

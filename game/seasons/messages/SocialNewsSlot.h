#pragma once

#include <memory>
#include <vector>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/core/contracts/MessageContracts.h"

namespace Engine {
class CanvasGroup;
class Label;
}  // namespace Engine
namespace Halvik {
class Slots;
class SlotsWithDifferentTemplates;
}  // namespace Halvik

namespace Zemlo {

class AssetBundleMessagePart;
class MessagePart;

// A letter of the inbox. A tap on its header unfolds it and marks it as read.
class SocialNewsSlot : public Component {
 public:
  void Setup(std::shared_ptr<IPlayerMessage> message, bool isOpened);
  void ToggleOpened();
  void ClaimReward();
  void Refresh();  // shows whether the letter has been read and its reward claimed

 protected:
  void Update() override;

 private:
  friend struct SocialNewsSlotType;

  void ShowParts();
  void RefreshBadge();
  void RefreshRewards();
  void CheckRead();

  std::vector<Ref<MessagePart>> _messageTypes;  // the first that can handle a part is used
  BoolMultiSwitchProperty _isOpened;
  Ref<SlotsWithDifferentTemplates> _slots;
  Ref<Label> _title;
  Ref<Label> _time;
  Ref<Slots> _rewards;
  BoolMultiSwitchProperty _rewardsSwitch;
  BoolMultiSwitchProperty _claimed;
  Ref<AssetBundleMessagePart> _mainGraphic;
  BoolMultiSwitchProperty _hasGraphic;
  BoolMultiSwitchProperty _badge;
  Ref<CanvasGroup> _contentCanvasGroup;
  float _contentAnimationDuration = 0.3f;

  std::shared_ptr<IPlayerMessage> _message;
  float _animationElapsedTime = 0;
  bool _isAnimating = false;
};

}  // namespace Zemlo

/*
 * Shows and changes the likes of one message. Both components are driven by the row's
 * ChatSlotConfigProperty: the button keeps the config so that later clicks know their message,
 * while the counter keeps just the last message and count to detect a new like. A click sends a
 * request and leaves the button's state alone; the button is set again when the property next
 * changes.
 */
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/chat/panels/messages/ChatLikesPopup.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/chat/ChatEntry.h"
#include "game/shell/binding/ChatProperties.h"
#include "game/shell/binding/Property.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The like button of a message.
class ChatSlotLikesBehaviour : public Collectable {
  friend struct ChatSlotLikesBehaviourType;

  void OnPropertyChanged(Ref<ChatSlotConfigProperty> property) {
    _slotConfig = property->Value();
    _isPlayerLiked->SetState(HasMessage() && _slotConfig->Entry->IsPlayerAlreadyLiked(MyPlayerId()));
  }

  // The handlers can run on a row that has no config or no entry, so each of them asks this before
  // it touches the message.
  bool HasMessage() const { return _slotConfig && _slotConfig->Entry; }

  void ShowPopup() {
    if (!HasMessage()) return;
    auto config = std::make_shared<ChatLikesPopupConfig>();
    config->SlotConfig = _slotConfig;
    config->LikeMessageAction = [slot = _slotConfig] { Like(*slot); };  // this row may show another message by then
    PanelsManager::Show(PanelType::ChatLikes, std::move(config));
  }

  void LikeMessage() {
    if (HasMessage()) Like(*_slotConfig);
  }

  // Toggles the like: it sends -1 if the player already likes the message and 1 otherwise. Callers
  // must have checked HasMessage, since the entry is dereferenced here. An outgoing message is
  // left alone.
  static void Like(const ChatSlotConfig& slot) {
    if (slot.Outgoing) return;
    const ChatEntry& message = *slot.Entry;
    GameServices::Game()->ChatActions->LikeChatMessage(
        message.TimestampNano, message.IsPlayerAlreadyLiked(MyPlayerId()) ? -1 : 1,
        FindService<IChatController>()->GetControllerForTab(*slot.Config));
  }

  Ref<MultiSwitch> _isPlayerLiked;

  std::shared_ptr<const ChatSlotConfig> _slotConfig;
};

TYPE(ChatSlotLikesBehaviour, Collectable) {
  Field("_isPlayerLiked", &ChatSlotLikesBehaviour::_isPlayerLiked);
  Handler("OnPropertyChanged", &ChatSlotLikesBehaviour::OnPropertyChanged);
  Handler("ShowPopup", &ChatSlotLikesBehaviour::ShowPopup);
  Handler("LikeMessage", &ChatSlotLikesBehaviour::LikeMessage);
}

// The number of likes, with a burst when one arrives.
class ChatSlotLikesCounter : public Collectable {
  friend struct ChatSlotLikesCounterType;

  void OnPropertyChanged(Ref<ChatSlotConfigProperty> property) {
    const auto& config = property->Value();
    // The timestamp identifies the message; 0 stands for an empty row.
    const std::uint64_t message = config && config->Entry ? config->Entry->TimestampNano : 0;
    const std::int32_t count = config && config->Entry ? config->Entry->LikesCounts() : 0;
    _container->SetState(count > 0);
    _label->SetText(std::to_string(count));
    // A single like shows the container without a number; from two on the number appears as well.
    _label->Host().SetActive(count > 1);
    // The slot may have been reused for another message.
    const bool hasGrown = message == _message && _currentLikesCountCached && *_currentLikesCountCached < count;
    // Going from 2 to 3 likes on the same message plays the burst. Going from 3 to 2 does not, nor
    // does a row that switches to a message with 5 likes.
    if (hasGrown && _particles) {
      // Switching off first restarts the effect if it is still active from an earlier like.
      _particles->SetActive(false);
      _particles->SetActive(true);
    }
    // Stored only after the comparison above, which needs the previous values.
    _message = message;
    _currentLikesCountCached = count;
  }

  Ref<MultiSwitch> _container;
  Ref<Label> _label;
  Ref<SceneObject> _particles;

  std::uint64_t _message = 0;
  std::optional<std::int32_t> _currentLikesCountCached;
};

TYPE(ChatSlotLikesCounter, Collectable) {
  Field("_container", &ChatSlotLikesCounter::_container);
  Field("_label", &ChatSlotLikesCounter::_label);
  Field("_particles", &ChatSlotLikesCounter::_particles).Optional();
  Handler("OnPropertyChanged", &ChatSlotLikesCounter::OnPropertyChanged);
}

}  // namespace Zemlo

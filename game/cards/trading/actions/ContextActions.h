#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/cards/core/logic/ScriptableConfigsService.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Label;
}

namespace Zemlo {

class PlayerItems;
struct CollectibleRequestsDataChanged;

// What can be done with a card: of the player's own album, or of another player's.
enum class ContextActionType : std::int32_t {
  MyCollectionNormalSend = 0,
  MyCollectionNormalRequest = 1,
  MyCollectionNonExchangeableSend = 2,
  MyCollectionNonExchangeableRequest = 3,
  OtherPlayerCollectionNormalSend = 4,
  OtherPlayerCollectionNonExchangeableSend = 5,
  NoAction = 6,
};

enum class ContextActionMessageType : std::int32_t {
  None = 0,
  NormalSendLimitReached = 1,
  ExchangeEventSendLimitReached = 2,
  NormalRequestLimitReached = 3,
  ExchangeEventRequestLimitReached = 4,
  CollectiblesEventInactive = 5,
  ExchangeEventInactive = 6,
  NormalRequestActive = 7,
  PlayerIsNotFriend = 8,
  NoDuplicates = 9,
  HasAny = 10,
  NormalSendToPlayer = 11,
  TimeLocked = 12,
  SuperExchangeEventSendLimitReached = 13,
  SuperExchangeEventRequestLimitReached = 14,
  SuperExchangeEventInactive = 15,
};

// A button below a card, with a text that says what it does or why it cannot be pressed.
class ContextActionBehaviour : public RefreshedOn<Component, PlayerItems, CollectibleRequestsDataChanged,
                                                  CollectibleEventUpdateData, ExchangeEventUpdateData> {
 public:
  // `onActionPerformed` closes the screen on which the card is shown.
  void Setup(const ItemConfig& collectible, std::int64_t playerId, std::function<void()> onActionPerformed);

 protected:
  using Message = ContextActionMessageType;

  void Refresh() override;

  // The first reason why the action is not possible now.
  virtual std::optional<Message> FindObstacle() const = 0;
  virtual Message DefaultInfoMessageType() const { return Message::None; }
  virtual void UpdateUI() {}
  virtual void OnButtonClicked() = 0;

  std::uint64_t CardId() const { return _cardId; }
  std::int64_t PlayerId() const { return _playerId; }
  // May be called after this action has been destroyed.
  const std::function<void()>& OnActionPerformed() const { return _onActionPerformed; }

 private:
  friend struct ContextActionBehaviourType;
  void Click() {
    if (!FindObstacle()) OnButtonClicked();
  }

  Ref<MultiSwitch> _canPerformActionSwitch;
  Ref<Label> _message;

  std::uint64_t _cardId = 0;
  std::int64_t _playerId = 0;  // the album's owner
  std::function<void()> _onActionPerformed;
};

// The template for each type of action.
class ContextActionsObjectConfig : public IScriptableConfig {
 public:
  ScriptableConfigType ConfigType() const override { return ScriptableConfigType::ContextActionsObjectConfig; }
  ContextActionBehaviour* GetObject(ContextActionType type) const;  // null if there is none

  struct DictionaryEntryConfig {
    ContextActionType Type = ContextActionType::NoAction;
    Ref<ContextActionBehaviour> Object;
  };

 private:
  friend struct ContextActionsObjectConfigType;
  std::vector<DictionaryEntryConfig> _configs;
};

// The text for each message.
class ContextActionsMessageConfig : public IScriptableConfig {
 public:
  ScriptableConfigType ConfigType() const override { return ScriptableConfigType::ContextActionsMessageConfig; }
  std::string GetItem(ContextActionMessageType type) const;  // a translation tag, or empty

  struct DictionaryEntryConfig {
    ContextActionMessageType Type = ContextActionMessageType::None;
    std::string MessageTranslationTag;
  };

 private:
  friend struct ContextActionsMessageConfigType;
  std::vector<DictionaryEntryConfig> _configs;
};

struct ContextActionFactory {
  static ContextActionType GetContextActionType(const ItemConfig& collectible, std::int64_t playerId);
  // Replaces what is below the parent. Returns null if there is no template.
  static ContextActionBehaviour* CreateContextAction(std::int64_t playerId, const ItemConfig& collectible,
                                                     SceneObject& parent);
};

}  // namespace Zemlo

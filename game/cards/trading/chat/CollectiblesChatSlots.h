#pragma once

#include <cstdint>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/cards/views/set/CollectiblesSetView.h"
#include "game/chat/panels/messages/ChatSlot.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/TimedCall.h"
#include "game/model/player/PlayerItems.h"

namespace Zemlo {

class CollectibleBehaviour;
class PlayerCollectibles;
struct CollectibleRequestsDataChanged;

// A message in the card channel. If it asks for a card, the other members can send theirs.
class CollectibleRequestChatSlot : public ListeningTo<ChatSlot, PlayerItems, CollectibleRequestsDataChanged> {
 public:
  enum class RequestState : std::int32_t { Pending = 0, Consumed = 1, Expired = 2 };

  void Setup(const ConfigPtr& config) override;

  using ChatSlot::OnEvent;
  void OnEvent(PlayerItems&) override { RefreshCanSend(); }
  void OnEvent(CollectibleRequestsDataChanged&) override { RefreshCanSend(); }

 private:
  friend struct CollectibleRequestChatSlotType;

  void ShowState();
  std::int64_t ExpiryTimestamp() const;
  void RefreshCanSend();
  bool HasSpareForSender() const;
  bool IsWithinExchangeLimit() const;
  void SendCollectible();

  Ref<CollectibleBehaviour> _collectible;
  BoolMultiSwitchProperty _isRequest;
  BoolMultiSwitchProperty _canSend;
  BoolMultiSwitchProperty _isLimitReached;  // has a spare card, but has given all that the exchange event allows
  BoolMultiSwitchProperty _isGoldenCard;
  EnumMultiSwitchProperty<RequestState> _requestState;

  std::uint64_t _collectibleId = 0;
  std::uint64_t _requestId = 0;
  std::uint64_t _exchangeEventId = 0;
  std::int64_t _senderId = 0;
  TimedCall _expiry;
};

// A set that somebody shows to others.
class ChatSharedDeckInfoSlot : public ListeningTo<ChatSlot, PlayerCollectibles> {
 public:
  void Setup(const ConfigPtr& config) override;

  using ChatSlot::OnEvent;
  void OnEvent(PlayerCollectibles&) override { ShowSet(); }

 private:
  friend struct ChatSharedDeckInfoSlotType;

  void ShowSet();

  Ref<CollectiblesSetView> _set;
};

}  // namespace Zemlo

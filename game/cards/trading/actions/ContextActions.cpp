/*
 * Chooses the button that fits a card and drives its state. ContextActionFactory derives a type
 * from the card, its amount and the owner of the album, finds the template for that type in a
 * config and creates it under the given parent. The new button needs Setup, which stores the card
 * and the player and calls Refresh. Refresh asks the subclass for an obstacle and turns the answer
 * into a text and the state of a switch.
 */
#include "game/cards/trading/actions/ContextActions.h"

#include <algorithm>

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/ResourceManager.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/ExchangeOption.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/logic/CollectibleRequests.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

ENUM(ContextActionType, MyCollectionNormalSend, MyCollectionNormalRequest, MyCollectionNonExchangeableSend,
     MyCollectionNonExchangeableRequest, OtherPlayerCollectionNormalSend, OtherPlayerCollectionNonExchangeableSend,
     NoAction);
ENUM(ContextActionMessageType, None, NormalSendLimitReached, ExchangeEventSendLimitReached, NormalRequestLimitReached,
     ExchangeEventRequestLimitReached, CollectiblesEventInactive, ExchangeEventInactive, NormalRequestActive,
     PlayerIsNotFriend, NoDuplicates, HasAny, NormalSendToPlayer, TimeLocked, SuperExchangeEventSendLimitReached,
     SuperExchangeEventRequestLimitReached, SuperExchangeEventInactive);

using ContextActionTemplate = ContextActionsObjectConfig::DictionaryEntryConfig;
using ContextActionMessage = ContextActionsMessageConfig::DictionaryEntryConfig;

TYPE_AS(ContextActionTemplateType, ContextActionTemplate, void) {
  Field("_type", &ContextActionTemplate::Type);
  Field("_object", &ContextActionTemplate::Object);
}
TYPE_AS(ContextActionMessageEntryType, ContextActionMessage, void) {
  Field("_type", &ContextActionMessage::Type);
  Field("_messageTranslationTag", &ContextActionMessage::MessageTranslationTag);
}
TYPE(ContextActionsObjectConfig, IScriptableConfig) {
  Field("_configs", &ContextActionsObjectConfig::_configs);
}
TYPE(ContextActionsMessageConfig, IScriptableConfig) {
  Field("_configs", &ContextActionsMessageConfig::_configs);
}
TYPE(ContextActionBehaviour, Component) {
  Field("_canPerformActionSwitch", &ContextActionBehaviour::_canPerformActionSwitch).Optional();
  Field("_message", &ContextActionBehaviour::_message);
  Handler("OnButtonClicked", &ContextActionBehaviour::Click);
}

ContextActionBehaviour* ContextActionsObjectConfig::GetObject(ContextActionType type) const {
  const auto found = std::ranges::find(_configs, type, &ContextActionTemplate::Type);
  // Null for a type that has no entry; if a type is listed twice, the first entry counts.
  return found == _configs.end() ? nullptr : found->Object.Get();
}

std::string ContextActionsMessageConfig::GetItem(ContextActionMessageType type) const {
  const auto found = std::ranges::find(_configs, type, &ContextActionMessage::Type);
  // An empty tag for a type without an entry, which Refresh shows as an empty text.
  return found == _configs.end() ? std::string() : found->MessageTranslationTag;
}

// The button.

void ContextActionBehaviour::Setup(const ItemConfig& collectible, std::int64_t playerId,
                                   std::function<void()> onActionPerformed) {
  _cardId = collectible.Id;
  _playerId = playerId;
  _onActionPerformed = std::move(onActionPerformed);
  // Has to come last, since the conditions of the subclasses read the card and the player.
  Refresh();
}

void ContextActionBehaviour::Refresh() {
  // Refresh can be called before Setup, for example by an event that a subclass subscribes to in
  // OnEnable. A card id of 0 means that there is nothing to check yet.
  if (_cardId == 0) return;
  const auto obstacle = FindObstacle();
  const auto* configs = FindService<ScriptableConfigsService>();
  const auto* messages =
      configs == nullptr
          ? nullptr
          : configs->GetConfig<ContextActionsMessageConfig>(ScriptableConfigType::ContextActionsMessageConfig);
  // Without an obstacle the default message takes its place, so an open action can have a text as
  // well.
  const std::string tag =
      messages == nullptr ? std::string() : messages->GetItem(obstacle.value_or(DefaultInfoMessageType()));
  // An empty tag clears the label, which would otherwise keep the text of the last refresh.
  _message->SetText(tag.empty() ? std::string() : ClientStringsExt::Translate(tag));
  SetStateSafe(_canPerformActionSwitch, !obstacle);
  UpdateUI();
}

// The choice.

namespace {

// The cards of a card event can be traded as soon as their set is open.
bool CanBeExchanged(std::uint64_t cardId) {
  const auto set = FindCardSetOf(cardId);
  // Only sets of card events can be closed. A card in another set, or in none, passes at once.
  if (!set || set->Type != DeckType::Event) return true;
  const auto event = FindCurrentCardEventWith(set->Key);
  return event && event->IsSetUnlocked(set->Key, GameServices::GetCurrentTimestamp());
}

bool IsNonExchangeable(std::uint64_t cardId) {
  const auto card = FindStaticItem(cardId);
  // A card that is missing from the static data is treated like one that can be traded only in
  // exchange events.
  return !card || StaticItemExtensions::EventExchangeOnly(*card);
}

}  // namespace

ContextActionType ContextActionFactory::GetContextActionType(const ItemConfig& collectible, std::int64_t playerId) {
  using enum ContextActionType;
  // Tested before the owner, so a card of a closed event set gives NoAction in both albums.
  if (!CanBeExchanged(collectible.Id)) return NoAction;
  const bool isNonExchangeable = IsNonExchangeable(collectible.Id);
  // The id 0 stands for the player's own album, just like the player's own id.
  if (playerId != 0 && playerId != MyPlayerId()) {
    return isNonExchangeable ? OtherPlayerCollectionNonExchangeableSend : OtherPlayerCollectionNormalSend;
  }
  // In the own album the amount decides: 0 leads to a request, 1 or more to a send. A single copy
  // therefore gets a send type, although HasMyPlayerDuplicatesCondition asks for more than one.
  if (collectible.Amount >= 1) return isNonExchangeable ? MyCollectionNonExchangeableSend : MyCollectionNormalSend;
  return isNonExchangeable ? MyCollectionNonExchangeableRequest : MyCollectionNormalRequest;
}

ContextActionBehaviour* ContextActionFactory::CreateContextAction(std::int64_t playerId, const ItemConfig& collectible,
                                                                  SceneObject& parent) {
  // Done before the lookup, so that the button of an earlier card disappears even if there is none
  // for this one.
  parent.DestroyChildren();
  const auto* configs = FindService<ScriptableConfigsService>();
  const auto* actions =
      configs == nullptr
          ? nullptr
          : configs->GetConfig<ContextActionsObjectConfig>(ScriptableConfigType::ContextActionsObjectConfig);
  const auto* found = actions == nullptr ? nullptr : actions->GetObject(GetContextActionType(collectible, playerId));
  // Null if the configs are not available or have no template for the type, so callers have to
  // test the result.
  if (found == nullptr) return nullptr;
  return &ResourceManager::Instantiate(*found, &parent);
}

}  // namespace Zemlo

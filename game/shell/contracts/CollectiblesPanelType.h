/*
 * Numbers the card panels from 0 to 25 in a separate enumeration. There is no None here, so a
 * zero-initialised value means CollectiblePreview rather than no panel. The values also overlap
 * with those of PanelType, so a bare number identifies a panel only together with its enumeration.
 */
#pragma once

#include <cstdint>

namespace Zemlo {

// The panels of the cards. See PanelType.
enum class CollectiblesPanelType : std::int32_t {
  CollectiblePreview = 0,
  CollectiblesClaim = 1,
  CollectiblesEventInfoPopup = 2,
  CollectiblesHub = 3,
  CollectiblePointsExchangePanel = 4,
  CollectiblesSetFinishedPopup = 5,
  CollectiblesRequestedPanel = 6,
  SelectFriendPanel = 7,
  CollectiblesSent = 8,
  SelectCollectiblesForSend = 9,
  CollectiblesHubPreview = 10,
  CollectiblesSetViewPanel = 11,
  SelectDuplicatesForExchangePanel = 12,
  CollectiblesRequestPanel = 13,
  SelectCollectibleForEventRequestPanel = 14,
  SelectCollectibleForEventSendPanel = 15,
  ExchangeEventPopup = 16,
  JokerExchange = 17,
  JokerExchangeConfirm = 18,
  JokerRewardsPopup = 19,
  JokerReceivedPanel = 20,
  SelectFriendPanel_CE = 21,
  ExchangeEventPopup_CE = 22,
  SelectCollectibleForExchangeEventRequest_CE = 23,
  SelectCollectibleForExchangeEventSend_CE = 24,
  EventCollectibleSetViewPanel = 25,
};

}  // namespace Zemlo

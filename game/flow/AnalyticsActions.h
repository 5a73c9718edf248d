/*
 * Offers one method for each kind of analytics report. They return nothing and take no callbacks,
 * so game flow must not depend on a report having arrived.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/flow/Actions.h"
#include "game/net/ShopRequests.h"

namespace Zemlo {

// Sends analytics events to the server.
class AnalyticsActions : public Actions {
 public:
  using Actions::Actions;
  using Parameters = Messages::BiArithmeticRunMessage::Parameters;

  void SendBiOfferClickMessage(std::int64_t id, bool isProduct);
  void SendBiPopupClickMessage(std::int32_t popupId, const std::string& popupName, const std::string& playerClick);
  // Pass an empty invitationId if the player was not invited; it is forwarded as it is.
  void SendBiGuildJoinFailMessage(std::int64_t guildId, bool apply, bool tutorialActive, const std::string& failReason,
                                  std::optional<std::int64_t> invitationId);
  void SendBiArithmeticRunMessage(const Parameters& parameters);
  void SendBiArithmeticRunTutorialMessage(const Parameters& parameters, bool isTutorial);
};

}  // namespace Zemlo

/*
 * Turns calls from the screens into analytics requests. The promise of each request is dropped, so
 * the caller neither waits for the answer nor hears of a failure.
 */
#include "game/flow/AnalyticsActions.h"

namespace Zemlo {

void AnalyticsActions::SendBiOfferClickMessage(std::int64_t id, bool isProduct) {
  // An id of zero or less names no offer, and nothing is sent.
  if (id > 0) SendRequest<Messages::BiOfferClickMessage>(id, isProduct);
}

void AnalyticsActions::SendBiPopupClickMessage(std::int32_t popupId, const std::string& popupName,
                                               const std::string& playerClick) {
  SendRequest<Messages::BiPopupClickMessage>(popupId, popupName, playerClick);
}

void AnalyticsActions::SendBiGuildJoinFailMessage(std::int64_t guildId, bool apply, bool tutorialActive,
                                                  const std::string& failReason,
                                                  std::optional<std::int64_t> invitationId) {
  // The two flags combine into one word: apply without a tutorial gives "apply_search", and a
  // tutorial without apply gives "tutorial".
  const std::string joinType = std::string(apply ? "apply_" : "") + (tutorialActive ? "tutorial" : "search");
  SendRequest<Messages::BiGuildJoinFailMessage>(guildId, invitationId, joinType, failReason);
}

void AnalyticsActions::SendBiArithmeticRunMessage(const Parameters& parameters) {
  SendRequest<Messages::BiArithmeticRunMessage>(parameters);
}

void AnalyticsActions::SendBiArithmeticRunTutorialMessage(const Parameters& parameters, bool isTutorial) {
  // The same message as for an ordinary run, with the tutorial flag added.
  SendRequest<Messages::BiArithmeticRunMessage>(parameters, isTutorial);
}

}  // namespace Zemlo

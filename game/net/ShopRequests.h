/*
 * Declares the requests for offers and purchases and the analytics events around them. Both
 * purchase requests block player input until the response arrives; the others don't.
 */
#pragma once

#include "game/net/Request.h"

// Offers, purchases and analytics.

namespace Zemlo::Messages {

struct OfferGetOffersMessage : Request<"offer/getoffers"> {};
struct BuyFreeOfferMessage : BlockingRequest<"offer/freeverify", Number<"offer_id">> {
  using BlockingRequest::BlockingRequest;
};
struct PlayerShopBuyMessage : BlockingRequest<"player/shopbuy", Number<"shop_id">> {
  using BlockingRequest::BlockingRequest;
};

// Only a product adds a type field; for anything else it is absent.
struct BiOfferClickMessage : LoggedMessage {
  BiOfferClickMessage(std::int64_t offerId, bool isProduct) : LoggedMessage("player/biofferclick") {
    Add("offer_id", offerId);
    if (isProduct) Add("type", "Shop");
  }
};
struct BiPopupClickMessage
    : Request<"player/bipopupclick", Digits<"bi_popup_id">, Text<"bi_popup_name">, Text<"bi_player_click">> {
  using Request::Request;
};
// The invitation goes last on the wire but second in the constructor, so the constructor reorders
// its arguments. An empty fail reason and a missing invitation are both omitted.
struct BiGuildJoinFailMessage : Request<"player/biguildjoinfail", Number<"bi_guild_id">, Text<"bi_join_type">,
                                        TextIfNotEmpty<"bi_fail_reason">, NumberIfGiven<"bi_invitation_id">> {
  BiGuildJoinFailMessage(std::int64_t guildId, std::optional<std::int64_t> invitationId, const std::string& joinType,
                         const std::string& failReason)
      : Request(guildId, joinType, failReason, invitationId) {}
};
struct BiArithmeticRunMessage : LoggedMessage {
  using Parameters = std::vector<std::pair<std::string, std::optional<std::string>>>;

  // Adds the pairs in the order given, under the caller's own names. The tutorial flag is sent as
  // the text True or False, unlike the 0 or 1 of Flag, and is left out if not given.
  explicit BiArithmeticRunMessage(const Parameters& parameters, std::optional<bool> isTutorial = {})
      : LoggedMessage("player/arithmeticrunbi") {
    for (const auto& [name, value] : parameters) Add(name, value);
    if (isTutorial) Add("bi_tut", *isTutorial ? "True" : "False");
  }
};

}  // namespace Zemlo::Messages

/*
 * Builds the guild and gift messages that need more than a plain list of parameters: optional
 * lists, a computed time offset, or a constructor shared by two endpoints. Each passes its
 * endpoint to LoggedMessage and then adds its fields.
 */
#include "game/net/GuildRequests.h"

#include "game/net/RequestFacts.h"

namespace Zemlo::Messages {

GuildSearchMessage::GuildSearchMessage(const std::string& query, const std::string& country, std::string_view name)
    : LoggedMessage(name) {
  Add("query", query);
  Add("country", country);
  // Taken when the message is constructed, so the caller never passes it.
  Add("utc_offset", RequestFacts::UtcOffsetMinutes());
}

GuildCreateMessage::GuildCreateMessage(const std::string& name, const std::string& country,
                                       const std::string& description,
                                       const std::optional<std::vector<std::int32_t>>& guildBanner,
                                       std::int32_t reqLevel, bool isOpen, std::string_view request)
    : LoggedMessage(request) {
  IsBlocking = true;
  Add("name", name);
  Add("country", country);
  Add("desc", description);
  // Only a missing banner omits the field; an empty list still reaches AddList.
  if (guildBanner) AddList("banner_csv", *guildBanner);
  AddFlag("is_open", isOpen);
  Add("req_level", reqLevel);
}

GuildEditMessage::GuildEditMessage(const std::string& name, const std::string& country, const std::string& description,
                                   std::int32_t reqLevel, bool isOpen)
    : GuildCreateMessage(name, country, description, {}, reqLevel, isOpen, "guild/edit") {
  // The base constructor has already set this to true, so it must be reset here, after the base
  // has run. The empty banner argument above keeps banner_csv out of an edit.
  IsBlocking = false;
}

GuildSetBannerMessage::GuildSetBannerMessage(const std::optional<std::vector<std::int32_t>>& guildBanner)
    : LoggedMessage("guild/setbanner") {
  if (guildBanner) AddList("banner_csv", *guildBanner);
}

PlayerCollectGiftMessage::PlayerCollectGiftMessage(std::int64_t giftId, std::optional<std::int64_t> battleId)
    : LoggedMessage("player/collectgift") {
  IsBlocking = true;
  Add("gift_id", giftId);
  AddIfGiven("battle_id", battleId);
}

PlayerCollectGiftMessage::PlayerCollectGiftMessage(const std::vector<std::int64_t>& giftIds,
                                                   const std::optional<std::vector<std::uint64_t>>& collectiblesIds)
    : LoggedMessage("player/collectgift") {
  IsBlocking = true;
  // The plural key sets this form apart from the single gift above, since both use the same
  // endpoint.
  AddList("gift_ids", giftIds);
  if (collectiblesIds) AddList("card_ids", *collectiblesIds);
}

}  // namespace Zemlo::Messages

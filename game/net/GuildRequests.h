/*
 * Declares the requests for finding, joining and running a guild, and for collecting gifts. Most
 * are only a parameter list that the Request templates turn into a constructor and fields. Those
 * that derive from LoggedMessage have hand-written constructors in the .cpp file. The order of a
 * parameter list is also the order of the constructor arguments, so changing it affects callers as
 * well as the wire.
 */
#pragma once

#include "game/net/Request.h"

// Guilds, their members and their gifts.

namespace Zemlo::Messages {

// The name argument allows the same fields to be sent to another endpoint.
struct GuildSearchMessage : LoggedMessage {
  GuildSearchMessage(const std::string& query, const std::string& country, std::string_view name = "guild/search");
};
// Blocks player input. The request argument exists so that GuildEditMessage can reuse the fields
// under its own endpoint.
struct GuildCreateMessage : LoggedMessage {
  GuildCreateMessage(const std::string& name, const std::string& country, const std::string& description,
                     const std::optional<std::vector<std::int32_t>>& guildBanner, std::int32_t reqLevel, bool isOpen,
                     std::string_view request = "guild/takeover");
};
// Sends the fields of a creation without the banner and doesn't block input. The banner has its
// own request, GuildSetBannerMessage.
struct GuildEditMessage : GuildCreateMessage {
  GuildEditMessage(const std::string& name, const std::string& country, const std::string& description,
                   std::int32_t reqLevel, bool isOpen);
};
struct GuildSetBannerMessage : LoggedMessage {
  explicit GuildSetBannerMessage(const std::optional<std::vector<std::int32_t>>& guildBanner);
};

// The join type is "tutorial" or "search".
struct GuildJoinMessage
    : BlockingRequest<"guild/join", Number<"guild_id">, NumberIfGiven<"invitation_id">, Text<"bi_join_type">> {
  using BlockingRequest::BlockingRequest;
};
struct ApplyToGuildMessage : Request<"guild/applicationcreate", Number<"guild_id">, Text<"message">> {
  using Request::Request;
};
struct GetApplicationListMessage : Request<"guild/applicationsget"> {};
// The action is "accept" or "reject".
struct GuildApplicationHandleMessage : Request<"guild/applicationhandle", Number<"application_id">, Text<"action">> {
  using Request::Request;
};
struct GetInvitationListMessage : Request<"player/invitationgetlist"> {};
struct InviteToGuildMessage : Request<"player/invitetoguild", Digits<"player_id">, Text<"message">> {
  using Request::Request;
};
// The invitation id goes through AddDigits here but through AddIfGiven in GuildJoinMessage, so the
// two declarations are not interchangeable.
struct RejectInvitationToGuildMessage : Request<"player/rejectinvitationtoguild", Digits<"invitation_id">> {
  using Request::Request;
};
struct JoinPopupStatusMessage : Request<"guild/joinpopupstatus", Text<"type">> {
  using Request::Request;
};

struct GuildLeftListMessage : Request<"guild/leftlist"> {};
// The second argument lists the already known member ids, comma-separated.
struct GuildGetOtherGuildMessage : Request<"guild/getotherguild", Number<"guild_id">, TextIfGiven<"checkmembers_csv">> {
  using Request::Request;
};
// Takes several guild ids and sends them as one comma-separated field: 4, 8 and 15 become
// "4,8,15".
struct GetGuildsMessage : Request<"guild/guildsinfo", List<"gids">> {
  using Request::Request;
};
struct GetGuildHistoryMessage : Request<"guild/gethistory", Number<"id">> {
  using Request::Request;
};
struct GuildGetInfoMessage : Request<"guild/getinfo"> {};
struct GuildGetMembersMessage : Request<"guild/getmembers"> {};

struct GuildGiveOwnerMessage : Request<"guild/giveowner", Number<"member_id">> {
  using Request::Request;
};
struct GuildMakeDeputyMessage : Request<"guild/makedeputy", Number<"member_id">> {
  using Request::Request;
};
struct GuildDemoteDeputyMessage : Request<"guild/demotedeputy", Number<"member_id">> {
  using Request::Request;
};
// Both arguments are integers of the same type, so swapping the member and the reason would still
// compile.
struct GuildRemoveMemberMessage : Request<"guild/removemember", Number<"member_id">, Number<"reason">> {
  using Request::Request;
};

struct PlayerGetGiftsMessage : Request<"player/getgifts"> {};
// Collects one gift or several, depending on the constructor. Only the single form can name a
// battle, and only the list form can carry card ids. Both block player input.
struct PlayerCollectGiftMessage : LoggedMessage {
  // Attack points from the gift go to the given battle.
  explicit PlayerCollectGiftMessage(std::int64_t giftId, std::optional<std::int64_t> battleId = {});
  explicit PlayerCollectGiftMessage(const std::vector<std::int64_t>& giftIds,
                                    const std::optional<std::vector<std::uint64_t>>& collectiblesIds = {});
};

}  // namespace Zemlo::Messages

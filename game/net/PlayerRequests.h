/*
 * Declares the requests about the player: name and profile, rewards, notifications, tutorial
 * progress, friends and the forge. Each is only an endpoint with a parameter list, from which the
 * Request templates build the constructor and the fields. Those derived from BlockingRequest also
 * hold back player input until the response arrives.
 */
#pragma once

#include "game/net/Request.h"

// The player's own account, profile and settings.

namespace Zemlo::Messages {

struct ChangePlayerName : BlockingRequest<"player/changename", Text<"name">> {
  using BlockingRequest::BlockingRequest;
};
struct PlayerSetInfoMessage : Request<"player/setinfo", Text<"info">> {
  using Request::Request;
};
// Item and skin ids are unsigned 64-bit values, unlike the signed ids of players and messages
// below.
struct PlayerActivateMountMessage : Request<"player/mountskin", Unsigned<"skin_id">> {
  using Request::Request;
};
struct PlayerAddPredefinedItemMessage : Request<"player/addpredefineditem", Unsigned<"item_id">> {
  using Request::Request;
};
// The flag is sent as 0 or 1 in either case. Keep the order when calling: an integer and a bool
// convert to each other silently, so swapped arguments would compile.
struct PlayerGetProfileMessage : Request<"player/getprofile", Number<"id">, Flag<"check_invitation_status">> {
  using Request::Request;
};
struct PlayerGetProfilesMessage : Request<"player/playersinfo", List<"pids">> {
  using Request::Request;
};
struct PlayerGetHistoryMessage : Request<"player/gethistory", Number<"id">> {
  using Request::Request;
};

struct CollectDailyRewardsMessage : Request<"player/collectdailyreward"> {};
struct CollectGiftCodeMessage : BlockingRequest<"player/collectgiftcode", Text<"code">> {
  using BlockingRequest::BlockingRequest;
};
// Collecting the rewards of a message and marking it as read are separate requests, both keyed by
// msg_id.
struct ClaimPlayerMessageRewardsMessage : Request<"messages/collect", Number<"msg_id">> {
  using Request::Request;
};
struct MarkMessageAsReadMessage : Request<"messages/markread", Number<"msg_id">> {
  using Request::Request;
};

struct PlayerSetNotificationOptMessage : Request<"player/setnotificationopt", Unsigned<"opt">> {
  using Request::Request;
};
struct PlayerSetNotificationEnabledMessage : Request<"player/setnotificationenabled", Flag<"notification_enabled">> {
  using Request::Request;
};
struct PlayerSendNotificationTokenMessage : Request<"player/setnotificationtoken", Text<"ntoken">> {
  using Request::Request;
};

// Has no default constructor, so a caller without a state must pass std::nullopt explicitly; the
// field is then omitted.
struct SaveTutorialStepMessage : Request<"player/savetutorial", NumberIfGiven<"restore_state">> {
  using Request::Request;
};
// Needs no using line: without parameters, the constructor of BlockingRequest is a default
// constructor.
struct SkipTutorialMessage : BlockingRequest<"player/skiptutorial"> {};
// Email and message may each be left out, but the stars are required and come last.
struct RateGameMessage : Request<"player/addrate", TextIfGiven<"email">, TextIfGiven<"message">, Number<"stars">> {
  using Request::Request;
};
struct DeleteAccountMessage : Request<"player/deleteaccount"> {};

struct PlayerSendAppsFlyerDataMessage : Request<"player/sendappsflyerdata", Text<"appsflyer_id">> {
  using Request::Request;
};
struct PlayerUseDeepLinkMessage : Request<"player/usedeeplink", Text<"code">> {
  using Request::Request;
};
struct PlayerUserFriendCodeMessage : Request<"player/userfriendcode", Text<"code">> {
  using Request::Request;
};
// Takes comma-separated ids and a flag that is set if the list has changed.
struct PlayerFacebookFriendsMessage : Request<"player/fbfriends", Text<"facebookid_csv">, OnlyIfSet<"force">> {
  using Request::Request;
};
struct ClaimFacebookFriendsRewardMessage : Request<"player/collectfacebookfriendsreward", Number<"no">> {
  using Request::Request;
};

// The receipt and the path are both required; the path is sent as text.
struct ForgeUpgradeMessage : Request<"player/forgeupgrade", Number<"forge_receipt_id">, Text<"forge_path">> {
  using Request::Request;
};
struct PlayerNetTest : Request<"player/nettest"> {};

}  // namespace Zemlo::Messages

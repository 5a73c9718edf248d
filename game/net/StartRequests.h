/*
 * Declares the startup and login messages in two styles. Structs with their own constructor gather
 * their fields in the source file, while those built on `UnLoggedRequest` or `Request` spell out
 * command and fields as template arguments and need no further code. Commands under "player/"
 * derive from `LoggedMessage` or `Request`, the others from the unlogged bases.
 */
#pragma once

#include "game/net/Request.h"

// Startup and login requests.

namespace Zemlo::Messages {

// The player's third-party account ids. Empty fields are omitted.
struct PlatformIds {
  std::string FacebookId;
  std::string FacebookToken;
  std::string FacebookAuthorizationToken;
  std::string AppleId;
  std::string GooglePlayId;

  // Adds to the message and leaves its earlier fields alone, so a caller may mix in fields of its
  // own.
  void AddTo(NetworkMessage& message) const;
};

struct StartupConfigMessage : UnLoggedMessage {
  StartupConfigMessage();
};
struct GetStaticDataMessage : UnLoggedMessage {
  explicit GetStaticDataMessage(std::int64_t currentTimestamp);
};
struct GetStaticDataAbMessage : UnLoggedMessage {
  GetStaticDataAbMessage();
};
struct CreatePlayerMessage : UnLoggedMessage {
  CreatePlayerMessage();
};
struct CheckNameMessage : UnLoggedMessage {
  // Left out, the token is an empty optional, not an empty string.
  explicit CheckNameMessage(const std::string& playerName, const std::optional<std::string>& playerToken = {});
};
struct LoginByPlatformIdMessage : UnLoggedMessage {
  explicit LoginByPlatformIdMessage(const PlatformIds& ids);
};
struct PlayerInitMessage : LoggedMessage {
  PlayerInitMessage();
};
struct PlayerSetPlatformIdMessage : LoggedMessage {
  PlayerSetPlatformIdMessage(const PlatformIds& ids, bool confirm);
};

struct CheckForMaintenanceMessage : UnLoggedRequest<"checkmaintenance"> {};
struct CheckLatestVersion : UnLoggedRequest<"getlatestclientversion"> {};
struct NoopMessage : UnLoggedRequest<"nop"> {};
// The inherited constructors take the language from the caller, unlike the messages above, which
// ask `RequestFacts` for it.
struct GetClientStringsMessage : UnLoggedRequest<"getclientstrings", Text<"lang">> {
  using UnLoggedRequest::UnLoggedRequest;
};
struct GetFilesInfoMessage : UnLoggedRequest<"getfilesinfo", Text<"version">, Text<"platform">, Number<"quality">> {
  using UnLoggedRequest::UnLoggedRequest;
};

struct PlayerVoidMessage : Request<"player/void"> {};
// Takes pairs of battle id and last message id ("11,501,12,733") and the known member ids of the player's guild.
struct BackgroundRestoreMessage
    : Request<"player/backgroundrestore", Text<"battle_msg_ids">, TextIfGiven<"checkmembers_csv">> {
  using Request::Request;
};

}  // namespace Zemlo::Messages

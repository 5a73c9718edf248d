#pragma once

#include "game/net/Request.h"

// What is asked around the login.

namespace Zemlo::Messages {

// Who the player is elsewhere; what is empty is left out.
struct PlatformIds {
  std::string FacebookId;
  std::string FacebookToken;
  std::string FacebookAuthorizationToken;
  std::string AppleId;
  std::string GooglePlayId;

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
struct GetClientStringsMessage : UnLoggedRequest<"getclientstrings", Text<"lang">> {
  using UnLoggedRequest::UnLoggedRequest;
};
struct GetFilesInfoMessage : UnLoggedRequest<"getfilesinfo", Text<"version">, Text<"platform">, Number<"quality">> {
  using UnLoggedRequest::UnLoggedRequest;
};

struct PlayerVoidMessage : Request<"player/void"> {};
// The battles with their last messages, "11,501,12,733", and the members that are known of the own guild.
struct BackgroundRestoreMessage
    : Request<"player/backgroundrestore", Text<"battle_msg_ids">, TextIfGiven<"checkmembers_csv">> {
  using Request::Request;
};

}  // namespace Zemlo::Messages

#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The account service's reply to every form.
struct YurtMessageResponse {
  std::optional<std::int32_t> AssignPossible;
  std::optional<std::int32_t> GameConnected;
  std::string Status;
  std::optional<std::int64_t> YurtId;
  std::optional<std::string> Email;
  std::optional<std::string> Token;

  bool IsOk() const { return Status == "ok"; }
  std::string StatusTag() const;  // the translation tag of the status
  bool NeedConfirmation() const { return !IsGameConnected() && PlayerCanBeConnectedToYurt(); }
  // The current game account can be linked to the account.
  bool PlayerCanBeConnectedToYurt() const { return AssignPossible > 0; }
  // The account is already linked to some game account of this game.
  bool IsGameConnected() const { return GameConnected > 0; }
  bool HasUserData() const { return Token.has_value(); }
};

// Empty if no reply arrived.
using YurtReply = std::optional<YurtMessageResponse>;

// The translation tag that explains a refusal or a missing reply.
std::string YurtFailureTag(const YurtReply& reply);

}  // namespace Halvik

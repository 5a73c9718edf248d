#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Opens the mail app with a support email: space for the player's message, followed by player and device details.
struct MailComposer {
  static void SendToSupport(std::string_view gameVersion, std::string_view playerId, std::string_view playerName);
  // Logs an error and returns an empty string if there are no services.
  static std::string UserInfo(std::string_view gameVersion, std::string_view playerId, std::string_view playerName);

  static void SendMail(std::string_view mail, std::string_view title, std::string_view body);
  static std::string EscapeText(std::string_view text);
};

}  // namespace Halvik

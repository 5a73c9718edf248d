#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Opens the device's mail program with a letter to the support: room for the player's words, and below it what the
// support has to know of him and his device.
struct MailComposer {
  static void SendToSupport(std::string_view gameVersion, std::string_view playerId, std::string_view playerName);
  // Empty, and an error, without services.
  static std::string UserInfo(std::string_view gameVersion, std::string_view playerId, std::string_view playerName);

  static void SendMail(std::string_view mail, std::string_view title, std::string_view body);
  static std::string EscapeText(std::string_view text);
};

}  // namespace Halvik

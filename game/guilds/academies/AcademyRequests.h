#pragma once

#include <algorithm>
#include <string>

#include "game/net/GuildRequests.h"
#include "game/net/Request.h"

namespace Zemlo {

struct AcademyRequestMessage : Messages::Request<"guild/academyrequest", Messages::Number<"guild_id">> {
  using Request::Request;
};
struct ConfirmAcademyMessage : LoggedMessage {
  explicit ConfirmAcademyMessage(float status) : LoggedMessage("guild/academyconfim") {
    Add("accept", std::clamp(status, 0.f, 1.f));  // 1 accepts, 0 rejects
  }
};
struct RemoveAcademyMessage : Messages::Request<"guild/academyremove", Messages::Number<"guild_id">> {
  using Request::Request;
};
struct AcademySearchMessage : Messages::GuildSearchMessage {
  AcademySearchMessage(const std::string& name, const std::string& country) : GuildSearchMessage(name, country) {
    Add("for_academy", 1);
  }
};

}  // namespace Zemlo

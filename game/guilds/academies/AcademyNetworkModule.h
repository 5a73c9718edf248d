#pragma once

#include <string>

#include "game/flow/Actions.h"
#include "game/net/GuildRequests.h"

namespace Zemlo {

struct AcademyRequestMessage : Messages::Request<"guild/academyrequest", Messages::Number<"guild_id">> {
  using Request::Request;
};
struct ConfirmAcademyMessage : LoggedMessage {
  explicit ConfirmAcademyMessage(float status);  // 1 accepts, 0 rejects
};
struct RemoveAcademyMessage : Messages::Request<"guild/academyremove", Messages::Number<"guild_id">> {
  using Request::Request;
};
struct AcademySearchMessage : Messages::GuildSearchMessage {
  AcademySearchMessage(const std::string& name, const std::string& country);
};

// Sends the requests about academies.
class AcademyNetworkModule {
 public:
  void SendAcademyRequest(std::int64_t guildId) const;
  void Confirm(float status, Done onFinish) const;
  void Remove(std::int64_t guildId, Done onFinish) const;
  void Search(const std::string& name, const std::string& country, Finished onFinish) const;
};

}  // namespace Zemlo

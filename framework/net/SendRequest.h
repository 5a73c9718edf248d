#pragma once

#include <concepts>
#include <exception>
#include <memory>

#include "framework/net/INetworkClient.h"

namespace Halvik {

// Sends a request to the game server. The promise always settles: every failure rejects it, including a missing
// connection.
Promise<ServerAnswer> SendRequest(std::shared_ptr<NetworkMessage> request);

// Builds the request from its arguments and sends it. A request that cannot be built is rejected too:
//
//   SendRequest<GuildJoinMessage>(guildId).Then(this, [this] { Close(); });
template <std::derived_from<NetworkMessage> TMessage, class... TArgs>
Promise<ServerAnswer> SendRequest(const TArgs&... arguments) {
  std::shared_ptr<TMessage> request;
  try {
    request = std::make_shared<TMessage>(arguments...);
  } catch (const std::exception&) {
    return Promise<ServerAnswer>::Rejected(std::current_exception());
  }
  return SendRequest(std::move(request));
}

}  // namespace Halvik

#pragma once

#include <exception>

#include "framework/core/FindService.h"
#include "framework/net/INetworkClient.h"

namespace Halvik {

// Builds a request and sends it to the game server. Every failure rejects the promise, including a missing connection
// and a request that cannot be built.
template <class TMessage, class... TArgs>
Promise<ServerAnswer> SendRequest(const TArgs&... arguments) {
  auto* client = FindService<INetworkClient>();
  if (client == nullptr) return Promise<ServerAnswer>::Rejected("there is no network client");
  try {
    return client->Send(TMessage(arguments...));
  } catch (const std::exception&) {
    return Promise<ServerAnswer>::Rejected(std::current_exception());
  }
}

}  // namespace Halvik

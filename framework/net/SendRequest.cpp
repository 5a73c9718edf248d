/*
 * Forwards a request to the registered network client, turning a missing client or a standard
 * exception thrown by Send into a rejected promise.
 */
#include "framework/net/SendRequest.h"

#include "framework/core/FindService.h"

namespace Halvik {

Promise<ServerAnswer> SendRequest(std::shared_ptr<NetworkMessage> request) {
  auto* client = FindService<INetworkClient>();
  if (client == nullptr) return Promise<ServerAnswer>::Rejected("there is no network client");
  try {
    return client->Send(std::move(request));
  } catch (const std::exception&) {
    return Promise<ServerAnswer>::Rejected(std::current_exception());
  }
}

}  // namespace Halvik

#pragma once

#include "framework/net/NetworkEvents.h"

namespace Zemlo {

// True for an error of the network client itself, as opposed to a refusal by the server.
inline bool IsConnectionError(const ErrorEventData& error) {
  return error.Message.starts_with("network: ");
}

}  // namespace Zemlo

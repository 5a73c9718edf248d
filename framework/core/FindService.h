#pragma once

#include "framework/core/ServiceLocator.h"

namespace Halvik {

// Returns the service, or null without logging. For views, which may run in a scene without services.
template <class TService>
TService* FindService() {
  return Services::Initialized() ? Services::Core()->TryGetService<TService>() : nullptr;
}

}  // namespace Halvik

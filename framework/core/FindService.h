#pragma once

#include "framework/core/ServiceLocator.h"

namespace Halvik {

// For views, which may stand in a scene without services. None, and no word, when there is no such service.
template <class TService>
TService* FindService() {
  return Services::Initialized() ? Services::Core()->TryGetService<TService>() : nullptr;
}

}  // namespace Halvik

/*
 * Builds an event and raises it on the shared hub, or does nothing while the services are not
 * initialized.
 */
#pragma once

#include <memory>
#include <utility>

#include "framework/core/ServiceLocator.h"

namespace Parts {

template <class TEvent, class... TArgs>
void RaiseEvent(TArgs&&... args) {
  if (Services::Initialized())
    Services::Core()->EventsHub->Rise(std::make_shared<TEvent>(std::forward<TArgs>(args)...));
}

}  // namespace Parts

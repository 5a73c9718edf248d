#pragma once

#include <memory>
#include <utility>

#include "framework/core/ServiceLocator.h"

namespace Zemlo {

// RaiseEvent<XpUpdateExecute>(updateNumber, start) publishes the event on the hub. Does nothing during shutdown.
template <class TEvent, class... TArgs>
void RaiseEvent(TArgs&&... args) {
  if (Services::Initialized()) {
    Services::Core()->EventsHub->Rise(std::make_shared<TEvent>(std::forward<TArgs>(args)...));
  }
}

}  // namespace Zemlo

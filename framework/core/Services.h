#pragma once

#include <memory>

#include "framework/core/ILogger.h"

namespace Halvik {

class ServiceLocator;

// Global access to the service locator, which exists from start-up until shutdown. Do not store its pointer or that of
// a service: components may outlive the services, and a service that belongs to the scene ends with its object. Ask
// again each time (FindService), or keep a Ref if the service is Tracked.
struct Services {
  static ServiceLocator* Core() { return Internal(); }
  // Returns null and writes an error to the engine console if the services do not exist yet.
  static ServiceLocator* Internal();
  // Returns the locator's logger, or a console logger if there is no locator.
  static std::shared_ptr<ILogger> Log();
  static bool Initialized();

  // Passing null shuts the services down: background work stops and the log is flushed.
  static void SetServiceLocator(std::shared_ptr<ServiceLocator> locator);
};

}  // namespace Halvik

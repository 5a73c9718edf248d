#pragma once

#include <memory>

#include "framework/core/ILogger.h"

namespace Halvik {

class ServiceLocator;

// Where every module finds the one service locator.
struct Services {
  static ServiceLocator* Core() { return Internal(); }
  // None, and an error on the engine's console, before the services are made.
  static ServiceLocator* Internal();
  // The locator's logger; before there is one, that of the engine's console.
  static std::shared_ptr<ILogger> Log();
  static bool Initialized();

  // None takes the services down: background work ends, the log is written out.
  static void SetServiceLocator(std::shared_ptr<ServiceLocator> locator);
};

}  // namespace Halvik

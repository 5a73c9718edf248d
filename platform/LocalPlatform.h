#pragma once

namespace Halvik {

class ServiceLocator;

// Registers the desktop replacements for the phone's services. Call after the framework has started.
void AddLocalPlatform(ServiceLocator& services);

}  // namespace Halvik

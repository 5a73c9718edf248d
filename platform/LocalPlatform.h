#pragma once

namespace Halvik {

class ServiceLocator;

// Registers the desktop replacements for the phone's services. Runs before the game's own services exist.
void AddLocalPlatform(ServiceLocator& services);

}  // namespace Halvik

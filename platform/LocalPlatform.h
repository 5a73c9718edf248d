#pragma once

namespace Halvik {

class ServiceLocator;

// What a phone brings along, as far as a desktop can stand in for it. Called once the framework runs.
void AddLocalPlatform(ServiceLocator& services);

}  // namespace Halvik

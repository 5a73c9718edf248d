#pragma once

namespace Halvik {

// Returns true if any non-loopback network interface is up.
bool IsInternetReachable();

}  // namespace Halvik

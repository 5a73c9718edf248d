#pragma once

namespace Halvik {

// Whether the device has any way out: a network interface that is up, besides the one to itself.
bool IsInternetReachable();

}  // namespace Halvik

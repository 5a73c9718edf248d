/*
 * Answers from the simulated device facts when they are set, otherwise by walking the system's
 * list of network interfaces, which is freed before returning.
 */
#include "framework/net/InternetReachability.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

#include "engine/app/DeviceFacts.h"

namespace Halvik {

bool IsInternetReachable() {
  if (DeviceFacts::Simulated) return DeviceFacts::Simulated->Kind != NetworkKind::None;
  ifaddrs* interfaces = nullptr;
  if (getifaddrs(&interfaces) != 0) return true;  // unknown, so assume reachable
  bool isReachable = false;
  for (ifaddrs* each = interfaces; each != nullptr; each = each->ifa_next) {
    bool hasAddress =
        each->ifa_addr != nullptr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
    // Compares with the whole mask because both flags are required; a plain nonzero test would
    // also accept an interface with just one of them.
    bool isUp = (each->ifa_flags & (IFF_UP | IFF_RUNNING)) == (IFF_UP | IFF_RUNNING);
    isReachable |= hasAddress && isUp && (each->ifa_flags & IFF_LOOPBACK) == 0;
  }
  freeifaddrs(interfaces);
  return isReachable;
}

}  // namespace Halvik
